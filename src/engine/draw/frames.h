// Components that change how everything below their object is drawn.
#pragma once
#include "engine/draw/visual.h"

ENUM(CanvasLayer, WORLD, UI, POPUP, OVERLAY)

// The interface. Below it places are in canvas units: 720 across, from the middle of the screen, y up. A canvas inside
// another only sorts itself anew. One in the layer WORLD belongs to the world, like the bars above its units.
class Canvas final : public Frame {
public:
  CanvasLayer layer = CanvasLayer::UI;
  int order = 0;  // within its layer
  FIELDS(layer, order)
  void OnCreate() override;
  void Change(DrawState& state) const override;
};

// Fades, greys, sorts or switches off for fingers what belongs together.
class Group final : public Frame {
public:
  float alpha = 1;
  int order = 0;            // added to that of all visuals below, outside of canvases
  bool catchesTaps = true;  // false: nothing below does
  bool isGrey = false;      // as what is locked or used up
  FIELDS(alpha, order, catchesTaps, AS(isGrey, "grey"))
  void Change(DrawState& state) const override;
};

// Shows what is below it only inside a box.
class Window : public Frame {
public:
  Vec2 size{100, 100}, middle;
  FIELDS(size, middle)
  void Change(DrawState& state) const override;
};
