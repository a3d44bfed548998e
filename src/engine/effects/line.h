// Lightning, beams, ropes: a line between points that may follow objects.
//   beam->Join({hero, {0, .6f}}, {target});
#pragma once
#include "engine/base/random.h"
#include "engine/effects/stroke.h"

struct LinePoint {
  LinePoint(Vec2 world) : at(world) {}
  LinePoint(Object& followed, Vec2 away = {}) : on(followed), away(away), at(followed.World() + away) {}
  Ref<Object> on;
  Vec2 away;  // from that object, in world units
  Vec2 at;    // in the world; where the object was last, when it has gone
};

class Line : public Visual {
public:
  std::vector<Vec2> points;  // from the object's place, in canvas units; used until it joins two
  std::vector<Stroke> strokes;
  float jag = 0;        // how far it strays to both sides, as lightning does ...
  float piece = 50;     // ... with a corner after about so much of its way ...
  float change = .07f;  // ... in a new shape every so many seconds of game time; 0: always the same
  FIELDS_OF(Visual, points, strokes, jag, piece, change)
  Line() { catchesTaps = false; }

  void Join(LinePoint from, LinePoint to) { path.assign({from, to}); }

  void OnEnable() override;
  void Draw(Pen& pen, const Place& place) override;
  Vec2 Size() const override { return {}; }
  std::vector<std::string> SpriteNames() const override { return SpritesOfStrokes(strokes); }
  bool MayComeLate() const override { return true; }

private:
  void AddJagged(std::vector<Vec2>& pixels, Vec2 to, float scale, Random& dice) const;
  std::vector<LinePoint> path;
  std::uint64_t seed = 1;
};
