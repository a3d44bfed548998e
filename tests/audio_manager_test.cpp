#include "core/audio_manager.h"

#include "engine/platform/store.h"
#include "engine/ui/toggle.h"
#include "engine/ui/widget_sound.h"
#include "player_fixture.h"

namespace {
class Audio : public PlayerTest {
protected:
  Ref<AudioManager> audio = MakeAudio();

  static AudioManager& MakeAudio() { return Object::Create("audio").Add<AudioManager>(); }
};

TEST_F(Audio, TracksFadeOverAndTheLastOneAskedForWins) {
  audio->PlayMusic(AudioTag::MUSIC_HOME, true, .7f);
  Play(.5);
  EXPECT_FLOAT_EQ(audio->Music().Volume(), .7f);
  audio->PlayMusic(AudioTag::MUSIC_BATTLE_1);
  EXPECT_FLOAT_EQ(audio->Music().Volume(), .3f);
  EXPECT_EQ(audio->Music().Clip(), AudioTag::MUSIC_HOME);
  Play(.1);
  audio->PlayMusic(AudioTag::MUSIC_ARENA);
  Play(.7);
  EXPECT_EQ(audio->Music().Clip(), AudioTag::MUSIC_ARENA);
  EXPECT_FLOAT_EQ(audio->Music().Volume(), 1);
  audio->PlayMusic("music_nobody_wrote");
  Play(.5);
  EXPECT_FALSE(audio->Music().Playing());
}

TEST_F(Audio, MusicThatWasSwitchedOffStaysOffAndRemembersItsTrack) {
  audio->ToggleMusic(false);
  EXPECT_EQ(PlayerStore().Int("is_music_on"), 1);
  audio->object.Destroy();
  audio = MakeAudio();
  audio->PlayMusic(AudioTag::MUSIC_HOME);
  Play(1);
  EXPECT_FALSE(audio->Music().Playing());
  audio->ToggleMusic(true);
  Play(1);
  EXPECT_TRUE(audio->Music().Playing());
  EXPECT_EQ(audio->Music().Clip(), AudioTag::MUSIC_HOME);
}

TEST_F(Audio, TheSettingsShowItsSwitchesAndLeaveItAlone) {
  audio->PlayMusic(AudioTag::MUSIC_HOME, true, .7f);
  Play(1);
  const Toggle& music = Object::Instantiate("ui/ui_settings").Part("toggleMusic").Get<Toggle>();
  Play(1);
  EXPECT_TRUE(music.IsOn());
  EXPECT_FLOAT_EQ(audio->Music().Volume(), .7f);
}

TEST_F(Audio, WidgetsAreSilentWhenSoundsAreOff) {
  PlayWidgetSound(AudioTag::SFX_SELECT);
  EXPECT_TRUE(audio->Sfx().Playing());
  StepSounds(5);  // it has ended
  audio->ToggleSfx(false);
  PlayWidgetSound(AudioTag::SFX_SELECT);
  EXPECT_FALSE(audio->Sfx().Playing());
}
}  // namespace
