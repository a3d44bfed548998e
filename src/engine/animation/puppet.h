// Draws a unit from a few sprites; the Clips on the same object move them. It stands on its object's place.
//   { "name": "dalton", "Puppet": { "puppet": "hero/1" }, "Clips": { "play": "idle" } }
#pragma once
#include "engine/animation/pose.h"
#include "engine/draw/pen.h"
#include "engine/draw/visual.h"

class Puppet final : public Visual {
public:
  std::string puppet;        // of content/puppets/
  std::string skin;          // "" is the plain one
  bool mirrored = false;     // looks to the left
  bool onlyBust = false;     // without feet and shadow, for cards
  bool isSharp = false;      // for who is drawn half as large again, or more
  std::optional<float> aim;  // where its weapon points: 0 is up, degrees counter-clockwise; none: as it is held
  Flash flash;               // one colour over all of it: hit, frozen, burning
  FIELDS_OF(Visual, puppet, skin, AS(mirrored, "mirror"), onlyBust, AS(isSharp, "sharp"), aim)

  // Where a part is at this moment, in the world. Throws for a part that its rig does not have.
  Vec2 PartPlace(PartName part) const;
  Vec2 PartTip(PartName part) const;  // its upper end: the muzzle of a "weapon"

  const Clip* FindClip(const std::string& name) const { return FindPuppet(puppet).FindClip(name); }

  void Draw(Pen& pen, const Place& place) override;
  Vec2 Size() const override;  // at rest, with all it wears and holds
  Vec2 Middle() const override;
  std::vector<std::string> SpriteNames() const override;
  bool MayComeLate() const override { return true; }

private:
  const PuppetLook& Look() const;
  void Measure() const;
  std::vector<PosedPart>& Posed() const;
  Vec2 ToWorld(Vec2 units) const;
  const PosedPart& FindPosed(PartName part) const;

  mutable const PuppetLook* look = nullptr;
  mutable std::string lookOf, lookSkin;
  mutable Vec2 low, high;  // corners of the look at rest
};
