// A window through which a larger thing is seen and moved with a finger. It moves its own object, so it stands beside
// the layout whose children scroll:
//   { "name": "heroes", "at": [0, -40], "Grid": { "columns": 4 }, "Scroll": { "size": [700, 800] } }
// Where the object stands in the file is the middle of the window; whoever moves the object later moves the window.
#pragma once
#include "engine/ui/box.h"
#include "engine/ui/touchable.h"

ENUM(ScrollWay, DOWN, RIGHT)

class Scroll : public Touchable {
public:
  Vec2 size{100, 100};  // of the window
  ScrollWay way = ScrollWay::DOWN;
  bool canScroll = true;    // off: it stays where it is, whatever fingers do
  bool isCentered = false;  // what is smaller than the window stands in its middle
  float step = 0;           // canvas units between the places where it comes to rest, so that none of its things is cut
  FIELDS(size, way, AS(canScroll, "scrolls"), AS(isCentered, "centered"), step)
  Signal<> tappedBetween;  // its things, while not all of them can be seen; else a tap there reaches what lies behind

  float Offset() const { return offset; }  // how far from the beginning, in canvas units
  float Most() const;                      // at the end; 0 when all can be seen
  void SetOffset(float value);             // at once
  void SetOffset(float value, float seconds, Action done = nullptr);

  // Goes to something inside it: its upper or left edge with as much room as the first one has, or its middle in the
  // middle of the window.
  void ShowPart(const Object& part, bool inMiddle = false, float seconds = 0, Action done = nullptr);
  bool HasInSight(const Object& part) const;                                 // all of it
  float StartOf(const Object& part) const { return StretchOf(part).start; }  // the offset that leads there

  void OnCreate() override;
  void OnDisable() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void Change(DrawState& state) const override;
  bool TakesPresses() const override;
  void OnPress(const Finger&) override;
  void OnTap(const Finger&) override { tappedBetween(); }
  bool TakesDrag(Vec2 direction) const override;
  bool IsAtEnd(Vec2 direction) const override;
  void OnDragStart(const Finger&) override;
  void OnDrag(const Finger&) override;
  void OnDrop(const Finger&) override;
  void OnDragLost() override;
  bool OnWheel(float steps) override;

  Vec2 WindowMiddle() const { return home - placed; }  // from the object's place

private:
  Ref<Visual> background;
  Vec2 home;    // of the window's middle
  Vec2 placed;  // where this class has put the object last
  float offset = 0, speed = 0;
  float draggedNow = 0;  // since the last frame
  bool isDragged = false;
  std::uint32_t travel = 0;  // counts what has moved it; a later one ends an earlier
  float Along(Vec2 v) const { return way == ScrollWay::DOWN ? v.y : -v.x; }
  float Length() const { return way == ScrollWay::DOWN ? size.y : size.x; }
  Box Content() const;
  struct Stretch {
    float start = 0, length = 0;  // from the beginning, as an offset
  };
  Stretch StretchOf(const Object& part) const;
  void Place();
  void GoToStep(float near);
};
