// What can be seen. Measures are canvas units, inside and outside of canvases.
#pragma once
#include <optional>

#include "engine/draw/place.h"
#include "engine/objects/object.h"

class Pen;
struct Sprite;

class Visual : public Component {
public:
  Color tint;               // multiplies the picture's colours; its alpha fades
  int order = 0;            // higher is drawn later; below a canvas the tree alone decides
  bool catchesTaps = true;  // else fingers reach what lies behind
  FIELDS(tint, order, catchesTaps)

  // What the screen notes of it, see new_pictures.h.
  int paintedIn = 0;   // the last pass that has painted it; 0: none
  int shownIn = 0;     // the last frame
  double drawnAt = 0;  // on the real clock, on a frame or beside it: what rests for long has to be painted anew

  virtual void Draw(Pen& pen, const Place& place) = 0;
  virtual Vec2 Size() const = 0;              // around the object's place; what layouts and fingers go by
  virtual Vec2 Middle() const { return {}; }  // of that size, from the object's place
  bool Covers(Vec2 point) const;              // from the object's place, in canvas units
  virtual std::vector<std::string> SpriteNames() const { return {}; }  // what it is going to draw
  virtual const Sprite* Ground() const { return nullptr; }             // what fills its whole size
  virtual bool HidesAll() const;                                       // that lies behind it, when nothing fades it
  virtual bool MayComeLate() const { return false; }                   // by a moment: nobody misses it in the world
};

// Of all visuals below, hidden ones too: PaintAhead(SpritesOf(ModelTemplate("effects/explosion")), 5) before a battle
// spares it the first one's stutter.
std::vector<std::string> SpritesOf(const Object& model);

// A component that changes how everything below its object is drawn.
struct DrawState {
  Vec2 at, scale{1, 1};  // in the world
  float angle = 0;
  float alpha = 1;
  int layer = 0, order = 0;
  bool inCanvas = false, catchesTaps = true, isGrey = false;
  int window = -1;  // which window cuts it off
};
class Frame : public Component {
public:
  virtual void Change(DrawState& state) const = 0;
};
