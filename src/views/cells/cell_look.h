// What a cell shows of one thing: how rare it is, its picture, its stars.
#pragma once
#include "data/reward.h"

struct CellLook {
  std::string color = "common";  // the palette's
  std::string icon;              // a sprite, or
  std::string puppet, skin;      // a face, in an outfit
  std::string faction;           // sprites in the upper corners
  std::string mark;              // says that it is only a fragment, or an outfit
  int stars = 0, maxStars = 0;
  int immortalStars = 0;  // of those, in another colour
};

CellLook LookOf(const RewardData& reward);
CellLook LookOf(HeroID id, Quality quality);
CellLook LookOf(TurretID id, Quality quality);
