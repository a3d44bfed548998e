// Screens are always 720 units wide, but some are higher than 1280 and some lower. This keeps a header at the top, a
// footer at the bottom, and stretches the list between them. What lies between spreads by its share:
//   "ScreenEdge": { "side": "BOTTOM", "share": 0.5 }
#pragma once
#include "engine/base/enums.h"
#include "engine/ui/follows_screen.h"

ENUM(ScreenSide, TOP, BOTTOM, BOTH)

class ScreenEdge : public FollowsScreen {
public:
  ScreenSide side = ScreenSide::TOP;  // BOTH: its picture, scroll view or window grows instead of moving
  float share = 1;                    // of the way that the edge moves
  FIELDS(side, share)
  void Follow() override;

private:
  float used = 0;  // of the room that the screen has more, above and below each
};

// What lies between a screen's header and its buttons, with the ground that is painted to go with it. Where there is
// less room than usual it is drawn smaller as a whole: an edge inside moves on higher screens only.
//   { "name": "middle", "BetweenBars": {}, "children": [
class BetweenBars : public FollowsScreen {
public:
  float top = 520, bottom = -500;  // of the usual room, in canvas units
  FIELDS(top, bottom)
  void Follow() override;
};
