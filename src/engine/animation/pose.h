// Where the parts of a puppet are at one moment. Needs no picture: bullets leave from muzzles in tests too.
#pragma once
#include "engine/animation/rig.h"

class Clips;

struct PosedPart {  // in canvas units from between the feet, y up
  PartName name;
  const Sprite* sprite;
  Vec2 at, scale;
  float angle = 0, alpha = 1;
  bool isShadow = false;
  Vec2 aside;  // it is drawn so far from there
};

struct PoseOptions {
  bool onlyBust = false;
  std::optional<float> aim;  // where aiming parts point: 0 is up, degrees counter-clockwise
};

// From back to front, parts without a sprite too. Without clips the puppet rests.
void Pose(const PuppetLook& look, const Clips* clips, const PoseOptions& options, std::vector<PosedPart>& parts);
