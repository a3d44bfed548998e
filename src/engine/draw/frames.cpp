/*
 * Changes the draw state on its way down the tree: canvases set layer and order, groups fade and
 * grey, windows cut off. DrawList calls Change on a copy of the parent's state, so siblings are
 * not touched.
 */
#include "engine/draw/frames.h"

#include "engine/draw/draw_list.h"
#include "engine/draw/view.h"
#include "engine/objects/model.h"

COMPONENT(Canvas)
COMPONENT(Group)
COMPONENT(Window)

void Canvas::OnCreate() {
  const bool isInner = object.Parent() && object.Parent()->FindAbove<Canvas>();
  // Only the outermost canvas shrinks its object; inner ones inherit that scale and would shrink
  // twice.
  if (!isInner) object.scale = object.scale * (1 / kUnitsInWorldUnit);
}

void Canvas::Change(DrawState& state) const {
  state.inCanvas = true;
  state.layer = int(layer);
  state.order = order;
}

void Group::Change(DrawState& state) const {
  // Groups add up: .5 inside .5 leaves .25. One group is enough to stop taps or to make everything
  // below grey.
  state.alpha *= alpha;
  if (!state.inCanvas) state.order += order;
  state.catchesTaps &= catchesTaps;
  state.isGrey |= isGrey;
}

void Window::Change(DrawState& state) const {
  DrawState moved = state;
  // Only the copy moves to the window's middle; what stands inside keeps its place.
  moved.at += (middle * state.scale).Turned(state.angle);
  state.window = AddWindow(moved, size);
}
