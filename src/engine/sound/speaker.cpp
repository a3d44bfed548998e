/*
 * Hands the clip and its settings to the source at each enabling, and holds back a single sound
 * only when it repeats the last name within rest.
 */
#include "engine/sound/speaker.h"

#include "engine/objects/clock.h"
#include "engine/objects/model.h"

COMPONENT(Speaker)

void Speaker::OnEnable() {
  source.SetClip(clip);
  source.SetLoop(loops);
  source.SetVolume(volume);
  if (!clip.empty()) source.Play();
}

void Speaker::PlayOnce(const std::string& name, float ownVolume) {
  if (name == lastName && !Time::Reached(Time::real, lastTime + double(rest))) return;
  lastName = name;
  lastTime = Time::real;
  source.PlayOnce(name, ownVolume);
}
