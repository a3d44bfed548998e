// The game's music and sounds, with the player's switches for both.
//   AudioManager::Instance()->PlayMusic(AudioTag::MUSIC_HOME, true, .7f);
//   AudioManager::Instance()->PlaySfx(AudioTag::SFX_LEVEL_UP);
// Buttons and toggles click by themselves. PlayWidgetSound(AudioTag::SFX_LEVEL_UP) does the same as PlaySfx, also where
// no manager is loaded.
#pragma once
#include <map>

#include "core/audio_tag.h"
#include "core/singleton.h"
#include "engine/sound/sound.h"

class AudioManager : public Singleton<AudioManager> {
public:
  // The old track fades out, the new one in. Each track brings its own volume.
  void PlayMusic(const std::string& name, bool loop = true, float volume = 1);
  void StopMusic() { CrossFadePlayMusic("", true, 1); }

  // The same sound is heard once, however many ask for it in one moment.
  void PlaySfx(const std::string& name);
  void PlaySfxClick();  // not used yet
  void PlaySfxError();
  void StopSfx() { sfx.Stop(); }

  // One of several that sound alike.
  static std::string GetSfxTakeCrit() { return OneOf("sfx_take_crit"); }
  static std::string GetSfxEnemyDie() { return OneOf("sfx_enemy_die"); }
  static std::string GetSfxEnemyMelee() { return OneOf("sfx_enemy_melee"); }
  static std::string GetSfxEnemySharp() { return OneOf("sfx_enemy_sharp"); }
  static std::string GetSfxEnemyGun() { return OneOf("sfx_enemy_gun"); }

  // The player's settings. They are stored at once.
  void ToggleMusic(bool on);
  void ToggleSfx(bool on);
  void ChangeMusicVolume(float volume);  // not used yet, as the next
  void ChangeSfxVolume(float volume);
  bool IsMuteMusic() const { return isMuteMusic; }
  bool IsMuteSfx() const { return isMuteSfx; }

  void Mute(bool on);  // both, as during an ad; not used yet
  const SoundSource& Music() const { return music; }
  const SoundSource& Sfx() const { return sfx; }

  void OnCreate() override;
  void OnDestroy() override;

private:
  SoundSource music{SoundGroup::MUSIC}, sfx{SoundGroup::EFFECTS};
  std::string currentTrack;  // the last one that was asked for, also while music is off
  bool isMuteMusic = false, isMuteSfx = false;
  RoutineId fade = 0;
  std::map<std::string, double> lastPlayed;  // real time by name

  void CrossFadePlayMusic(std::string track, bool loop, float volume);
  Routine RoutineCrossFade(std::string track);
  static std::string OneOf(const std::string& name);
};
