/*
 * Keeps one clip for each name and fills in its samples when they are first wanted. FindClip reads
 * a recording or, if there is none, a recipe; a recording has its samples at once, while a recipe
 * is rendered by PrepareClip, on the spot or beside the game. What is made beside waits in
 * MadeBeside until TakeMadeClips hands it to the clip, where the mixer finds it.
 */
#include "engine/sound/clip.h"

#include <filesystem>
#include <map>
#include <memory>
#include <stdexcept>
#include <utility>

#include "engine/base/content_files.h"
#include "engine/base/log.h"
#include "engine/sound/recording.h"
#include "engine/sound/render.h"

namespace {
std::function<Samples()> PrepareSound(const std::string& name) {
  return [score = ReadScore(LoadRecipe(name))] { return RenderSound(score); };
}
const BesideMaker<Samples> sounds("sound", Haste::LATER, PrepareSound);

std::vector<SoundClip*>& MadeBeside() {
  static auto& clips = *new std::vector<SoundClip*>;
  return clips;
}

std::string RecordingOf(const std::string& name) {
  const std::string path = ContentFolder() + "/sounds/" + name + ".wav";
  return std::filesystem::exists(path) ? path : "";
}

SoundClip* MakeClip(const std::string& name) {
  auto clip = std::make_unique<SoundClip>();
  clip->name = name;
  if (const std::string recording = RecordingOf(name); !recording.empty()) {
    const Samples* samples = new Samples(ReadRecording(recording));
    clip->samples = samples;
    clip->seconds = float(samples->size()) / kSampleRate;
    // The samples are there already, so PrepareClip must not render the empty score over them.
    clip->asked = true;
  } else {
    clip->score = ReadScore(LoadRecipe(name));
    clip->seconds = clip->score.seconds;
    clip->vary = clip->score.recipe.vary;
  }
  return clip.release();
}
}  // namespace

SoundRecipe LoadRecipe(const std::string& name) {
  SoundRecipe recipe = LoadContent<SoundRecipe>("sounds/" + name);
  if (recipe.like.empty()) return recipe;
  SoundRecipe made = LoadContent<SoundRecipe>("sounds/" + recipe.like);
  if (!made.like.empty()) throw std::runtime_error(recipe.like + " is itself like another sound");
  // Shift and level add up: 2 semitones there and 3 here make 5. The seed replaces the other's,
  // and whatever else this recipe says is dropped.
  made.shift += recipe.shift;
  made.level += recipe.level;
  made.seed = recipe.seed;
  return made;
}

bool HasClip(const std::string& name) {
  return !name.empty() && (!RecordingOf(name).empty() || HasContent("sounds/" + name));
}

SoundClip* FindClip(const std::string& name) {
  static auto& clips = *new std::map<std::string, SoundClip*>;  // lives as long as the sound device's thread
  const auto [found, isNew] = clips.try_emplace(name);
  // The null entry is stored before the clip is made, so a name that fails stays null and is
  // neither tried nor logged again.
  if (isNew) Guarded(("sound " + name).c_str(), [&] { found->second = MakeClip(name); });
  return found->second;
}

void PrepareClip(SoundClip& clip, bool aside) {
  if (std::exchange(clip.asked, true)) return;
  if (aside) {
    clip.beside = sounds.Begin(clip.name);
    MadeBeside().push_back(&clip);
  } else {
    clip.samples = new Samples(RenderSound(clip.score));
  }
}

void TakeMadeClips() {
  std::erase_if(MadeBeside(), [](SoundClip* clip) {
    if (!clip->beside.IsReady()) return false;
    // The clip leaves the list even if this fails, and then stays silent.
    Guarded(("sound " + clip->name).c_str(), [&] { clip->samples = new Samples(clip->beside.Take()); });
    return true;
  });
}
