// The sounds of one object: a fire that crackles while it shows, the shots of a unit. Silent once it is hidden.
//   { "name": "fire", "Speaker": { "clip": "sfx_fire", "loops": true } }
//   speaker->PlayOnce("sfx_enemy_gun_1");
#pragma once
#include "engine/objects/object.h"
#include "engine/sound/sound.h"

class Speaker : public Component {
public:
  std::string clip;    // plays at each showing
  bool loops = false;  // as long as it shows
  float volume = 1;
  float rest = 0;  // real seconds in which the same sound is not played a second time
  FIELDS(clip, loops, volume, rest)

  void PlayOnce(const std::string& name, float ownVolume = 1);  // over whatever else sounds here
  void Silence() { source.Stop(); }
  SoundSource& Source() { return source; }

  void OnEnable() override;
  void OnDisable() override { Silence(); }

private:
  SoundSource source;
  std::string lastName;
  double lastTime = 0;
};
