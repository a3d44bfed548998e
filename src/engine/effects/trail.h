// What a moving object leaves behind it: a bullet's streak, a blade's sweep. Its strokes run from the object backwards.
#pragma once
#include "engine/effects/stroke.h"

class Trail : public Visual {
public:
  float seconds = .25f;   // how long each piece stays
  bool outlives = false;  // stays where it is and fades when its object is hidden or destroyed
  std::vector<Stroke> strokes;
  FIELDS_OF(Visual, seconds, outlives, strokes)
  Trail() { catchesTaps = false; }

  void Clear() { way.clear(); }  // before the object jumps

  void OnEnable() override { Clear(); }
  void OnDisable() override;
  void Draw(Pen& pen, const Place& place) override;
  Vec2 Size() const override { return {}; }
  std::vector<std::string> SpriteNames() const override { return SpritesOfStrokes(strokes); }
  bool MayComeLate() const override { return true; }

private:
  struct Passed {
    Vec2 world;
    double time;
  };
  std::vector<Passed> way;  // oldest first; only pictures add to it
  bool isLeft = false;      // its object has gone
  void LeaveBehind();
};
