#include "battle_realtime/bosses/shrinking_reach.h"

void ShrinkingReach::Begin(Sensor& ofBoss, float reach) {
  sensor = ofBoss;
  now = reach;
  shots = 0;
  isAtEnd = false;
  sensor->Resize(now);
}

bool ShrinkingReach::CountShot() {
  if (isAtEnd || ++shots < shotsInWave) return false;
  shots = 0;
  now -= loss;
  isAtEnd = now < least;
  if (isAtEnd) now = last;
  sensor->Resize(now);
  return true;
}
