#include "engine/sound/sound.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/base/content_files.h"
#include "engine/base/random.h"
#include "engine/sound/clip.h"
#include "engine/sound/render.h"
#include "engine/sound/tape.h"

namespace {
// Sounds of known lengths in a content folder of their own.
class Sounds : public testing::Test {
protected:
  Sounds() : before(ContentFolder()), folder(std::filesystem::temp_directory_path() / "fellmarch_sounds") {
    std::filesystem::create_directories(folder / "sounds");
    Write("long.json", R"({ "beats": 4, "layers": [ { "notes": ["a4 e5"] } ] })");
    Write("short.json", R"({ "layers": [ { "attack": 0, "decay": 0.5 } ] })");
    SetContentFolder(folder.string());
  }
  ~Sounds() override {
    SetContentFolder(before);
    std::filesystem::remove_all(folder);
  }
  void Write(const std::string& name, const std::string& text) const {
    std::ofstream(folder / "sounds" / name) << text;
  }

  std::string before;
  std::filesystem::path folder;
};

std::vector<float> PitchesOf(const std::string& notes) {
  SoundRecipe recipe;
  recipe.beats = 8;
  recipe.chords = {"C:4 Dm7"};
  recipe.layers.push_back({.notes = {notes}});
  std::vector<float> pitches;
  const SoundScore score = ReadScore(recipe);
  for (const SoundNote& note : score.layers[0]) pitches.push_back(std::round(note.hertz));
  return pitches;
}
}  // namespace

TEST_F(Sounds, ASourcePlaysForAsLongAsItsClipLasts) {
  SoundSource source;
  source.SetClip("long");
  EXPECT_FALSE(source.Playing());
  source.Play();
  StepSounds(3.9f);
  EXPECT_TRUE(source.Playing());
  StepSounds(0.2f);
  EXPECT_FALSE(source.Playing());

  source.SetLoop(true);
  source.Play();
  StepSounds(9);
  EXPECT_TRUE(source.Playing());
  source.SetLoop(false);  // the round that has begun is played to its end
  StepSounds(2.9f);
  EXPECT_TRUE(source.Playing());
  StepSounds(0.2f);
  EXPECT_FALSE(source.Playing());
}

TEST_F(Sounds, AnotherClipStopsASourceAndTheSameDoesNot) {
  SoundSource source;
  source.SetClip("long");
  source.Play();
  source.SetClip("long");
  EXPECT_TRUE(source.Playing());
  source.SetClip("short");
  EXPECT_FALSE(source.Playing());
  source.SetClip("");
  source.Play();
  EXPECT_FALSE(source.Playing());
}

TEST_F(Sounds, WhatPlaysOnceNeedsNoClipAndEndsWithStop) {
  SoundSource source;
  source.PlayOnce("short");
  StepSounds(0.3f);
  source.PlayOnce("short");
  StepSounds(0.3f);
  EXPECT_TRUE(source.Playing());
  source.Stop();
  EXPECT_FALSE(source.Playing());
}

TEST_F(Sounds, OfMusicOnlyTheLastTracksStayInMemory) {
  RecordSounds((folder / "tape.wav").string());
  SoundSource source;
  const auto play = [&](const char* track) {
    source.SetClip(track);
    source.Play();
    StepSounds(0.1f);
    EXPECT_TRUE(FindClip(track)->samples) << track;
  };
  for (const char* track : {"home", "fight", "arena"}) {
    Write(track + std::string(".json"), R"({ "beats": 25, "layers": [ { "notes": ["a4 e5"] } ] })");
    play(track);
  }
  EXPECT_FALSE(FindClip("home")->samples);
  EXPECT_TRUE(FindClip("fight")->samples);
  play("home");
  CloseSounds();
}

TEST_F(Sounds, GoOnWithoutADevice) {
  setenv("SDL_AUDIODRIVER", "none of this name", 1);
  OpenSounds();
  SoundSource source;
  source.PlayOnce("short");
  EXPECT_TRUE(source.Playing());
  StepSounds(0.6f);
  EXPECT_FALSE(source.Playing());
  CloseSounds();
  unsetenv("SDL_AUDIODRIVER");
}

TEST_F(Sounds, ARecordingReplacesTheRecipe) {
  // Half a second of silence: 8 bits, one side, 8,000 a second.
  std::string wave("RIFF\xc4\x0f\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0\x40\x1f\0\0\x40\x1f\0\0\x01\0\x08\0data\xa0\x0f\0\0",
                   44);
  Write("spoken.json", R"({ "beats": 9 })");
  Write("spoken.wav", wave + std::string(4000, '\x80'));
  EXPECT_NEAR(SoundSeconds("spoken"), 0.5, 0.01);
}

TEST(Mixer, SpreadsChangesOfVolumeSoThatNothingClicks) {
  static const Samples samples(kSampleRate, {16384, 16384});
  static MixerSound sound;
  sound.samples = &samples;
  Mixer mixer;
  const int owner = 0;
  mixer.Start({.sound = &sound, .owner = &owner, .loop = true}, 1);
  const auto mix = [&mixer] {
    std::vector<float> stereo(2000);
    mixer.Mix(stereo.data(), 1000);
    return stereo;
  };
  EXPECT_GT(mix()[0], 0.5);
  mixer.Stop(&owner, true);
  const std::vector<float> end = mix();
  for (std::size_t i = 2; i < end.size(); ++i) ASSERT_NEAR(end[i], end[i - 2], 0.01);
  EXPECT_NEAR(end.back(), 0, 0.01);
  EXPECT_EQ(mix()[0], 0);
}

TEST(Mixer, ACrowdIsPressedTogetherWhereItWouldBeCutOff) {
  static const Samples samples{{8000, -8000}, {16000, -16000}, {32000, -32000}};
  static MixerSound sound;
  sound.samples = &samples;
  Mixer mixer;
  for (int voice = 0; voice < 6; ++voice) mixer.Start({.sound = &sound, .owner = &mixer}, 1);
  float stereo[6]{};
  mixer.Mix(stereo, 3);
  EXPECT_LE(stereo[4], 1);
  EXPECT_GE(stereo[5], -1);
  EXPECT_GE(stereo[4], stereo[2]);
}

TEST(Mixer, TurnsALongDinDownAndAShortOneNot) {
  static const Samples samples = [] {
    Samples wave(kSampleRate);
    for (std::size_t i = 0; i < wave.size(); ++i) wave[i].left = wave[i].right = i / 50 % 2 == 0 ? 8000 : -8000;
    return wave;
  }();
  static MixerSound sound;
  sound.samples = &samples;
  Mixer mixer;
  const auto loudestOf = [&mixer](int seconds) {
    float loudest = 0;
    for (int piece = 0; piece < 60 * seconds; ++piece) {
      std::vector<float> stereo(2 * kSampleRate / 60);
      mixer.Mix(stereo.data(), int(stereo.size() / 2));
      loudest = *std::ranges::max_element(stereo);
    }
    return loudest;
  };
  mixer.Start({.sound = &sound, .owner = &mixer}, .2f);
  const float alone = loudestOf(1);
  mixer.Start({.sound = &sound, .owner = &mixer, .loop = true}, 1);
  std::vector<float> begin(20);
  mixer.Mix(begin.data(), 10);
  EXPECT_NEAR(begin[0], 5 * alone, .1f);
  EXPECT_LT(loudestOf(10), .5f * begin[0]);
  mixer.Stop(&mixer, true);
  loudestOf(10);
  mixer.Start({.sound = &sound, .owner = &mixer}, .2f);
  EXPECT_NEAR(loudestOf(1), alone, .01f);
}

TEST(Notes, AreReadByNameAndByTheirPlaceInTheChord) {
  EXPECT_EQ(PitchesOf("a4:4 c5+e5"), (std::vector<float>{440, 523, 659}));
  EXPECT_EQ(PitchesOf("1:4 3"), (std::vector<float>{262, 349}));
  EXPECT_EQ(PitchesOf("- bb3:7"), (std::vector<float>{233}));
  EXPECT_EQ(PitchesOf("8:1.5! 7~ | -:5"), (std::vector<float>{523, 523}));
  for (const char* wrong : {"h4", "a", "a4:", "a4:0", "a4+", "a4:1x", ":2", "!"})
    EXPECT_THROW(PitchesOf(wrong), std::runtime_error);
}

// Every sound of the game can be heard, and none hurts.
TEST(SoundContent, IsHeardAndNeverClipsOrJumps) {
  const std::vector<std::string> paths = ContentIn("sounds");
  ASSERT_FALSE(paths.empty());
  for (const std::string& path : paths) {
    const SoundRecipe recipe = LoadRecipe(path.substr(path.find('/') + 1));
    const Samples samples = RenderSound(ReadScore(recipe));
    int peak = 0;
    for (const StereoSample& sample : samples) peak = std::max({peak, std::abs(sample.left), std::abs(sample.right)});
    // A loop goes on from its end; other sounds begin and end in silence.
    const int jump = std::abs(samples.front().left - samples.back().left);
    EXPECT_GT(peak, 1000) << path;
    EXPECT_LT(peak, 32000) << path;
    EXPECT_LT(jump, 1500) << path;
  }
}
