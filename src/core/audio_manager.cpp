#include "core/audio_manager.h"

#include <map>

#include "core/debug_custom.h"
#include "engine/base/random.h"
#include "engine/objects/clock.h"
#include "engine/objects/model.h"
#include "engine/platform/store.h"
#include "engine/ui/widget_sound.h"

COMPONENT(AudioManager)

namespace {
// { "name": "music", "SceneMusic": { "track": "music_home", "volume": 0.7 } }        the music of a scene
class SceneMusic : public Component {
public:
  std::string track;
  float volume = 1;
  FIELDS(track, volume)
  void OnStart() override {
    // The scene shows first: to take over minutes of music lasts longer than a frame.
    AtEndOfFrame([this] { AfterReal(0, [this] { Play(); }); });
  }

private:
  void Play() {
    if (const Ref<AudioManager> audio = AudioManager::Instance()) audio->PlayMusic(track, true, volume);
  }
};
COMPONENT(SceneMusic)

constexpr float kFade = .3f;            // seconds, and the share of the volume at which it begins or ends
constexpr double kSameSoundRest = .05;  // seconds of real time

// The settings' keys in the player's store. The switches hold 1 while they are OFF.
constexpr const char *kMuteMusic = "is_music_on", *kMuteSfx = "is_sfx_on";
constexpr const char *kVolumeMusic = "volume_music", *kVolumeSfx = "volume_sfx";
}  // namespace

void AudioManager::OnCreate() {
  isMuteMusic = PlayerStore().Int(kMuteMusic) == 1;
  isMuteSfx = PlayerStore().Int(kMuteSfx) == 1;
  music.SetVolume(PlayerStore().Float(kVolumeMusic, 1));
  sfx.SetVolume(PlayerStore().Float(kVolumeSfx, 1));
  FadeSounds(SoundGroup::EFFECTS, isMuteSfx ? 0 : 1, 0);  // units have speakers of their own
  SetWidgetSounds([](const std::string& name) { Instance()->PlaySfx(name); });
}

void AudioManager::OnDestroy() { SetWidgetSounds(nullptr); }

// ---- music
void AudioManager::PlayMusic(const std::string& name, bool loop, float volume) {
  const bool isKnown = HasSound(name);
  if (!isKnown) DebugCustom::LogWarning("Music clip not found=" + name);
  CrossFadePlayMusic(isKnown ? name : "", loop, volume);
}

void AudioManager::CrossFadePlayMusic(std::string track, bool loop, float volume) {
  music.SetLoop(loop);
  PlayerStore().Set(kVolumeMusic, volume);
  Stop(fade);  // two at once would pull the volume to and fro
  fade = Start(RoutineCrossFade(std::move(track)));
}

Routine AudioManager::RoutineCrossFade(std::string track) {
  if (!track.empty()) currentTrack = track;
  const float full = PlayerStore().Float(kVolumeMusic, 1);
  if (!music.Clip().empty())
    for (float left = kFade; left > 0; left -= Time::realFrame) {
      music.SetVolume(left * full);
      co_await NextFrame();
    }
  music.SetClip(track);
  if (track.empty() || isMuteMusic) {
    music.Stop();
    co_return;
  }
  if (!music.Playing()) music.Play();
  for (float passed = 0; passed < kFade; passed += Time::realFrame) {
    music.SetVolume(passed * full);
    co_await NextFrame();
  }
  music.SetVolume(full);
}

// ---- effects
void AudioManager::PlaySfx(const std::string& name) {
  if (isMuteSfx || name.empty()) return;
  const auto [played, isNew] = lastPlayed.try_emplace(name, Time::real);
  if (isNew && !HasSound(name)) {
    lastPlayed.erase(played);
    return DebugCustom::LogWarning("Sfx clip not found=" + name);
  }
  if (!isNew && Time::real - played->second < kSameSoundRest) return;
  played->second = Time::real;
  sfx.PlayOnce(name);
}

void AudioManager::PlaySfxClick() {
  if (!isMuteSfx) sfx.PlayOnce("sfx_click");
}

void AudioManager::PlaySfxError() {
  if (!isMuteSfx) sfx.PlayOnce(AudioTag::SFX_ERROR);
}

std::string AudioManager::OneOf(const std::string& name) {
  static std::map<std::string, int> counts;  // counting asks the disk, and every hit of a battle comes here
  const auto [known, isNew] = counts.try_emplace(name);
  int& count = known->second;
  while (isNew && HasSound(name + "_" + std::to_string(count + 1))) ++count;
  return count > 0 ? name + "_" + std::to_string(looks.Whole(1, count)) : "";
}

// ---- settings
void AudioManager::ToggleMusic(bool on) {
  isMuteMusic = !on;
  PlayerStore().Set(kMuteMusic, on ? 0 : 1);
  CrossFadePlayMusic(on ? currentTrack : "", true, 1);
}

void AudioManager::ToggleSfx(bool on) {
  isMuteSfx = !on;
  PlayerStore().Set(kMuteSfx, on ? 0 : 1);
  FadeSounds(SoundGroup::EFFECTS, on ? 1 : 0, .1f);
}

void AudioManager::ChangeMusicVolume(float volume) {
  PlayerStore().Set(kVolumeMusic, volume);
  music.SetVolume(volume);
}

void AudioManager::ChangeSfxVolume(float volume) {
  PlayerStore().Set(kVolumeSfx, volume);
  sfx.SetVolume(volume);
}

void AudioManager::Mute(bool on) {
  music.SetMute(on);
  sfx.SetMute(on);
}
