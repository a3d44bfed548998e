// What one tab of the shop shows.
#pragma once
#include "engine/engine.h"

class Shelf : public Component {
public:
  int unlockStage = 0;  // of the campaign
  FIELDS(unlockStage)

  virtual bool HasGoods() const { return true; }  // else its tab is hidden
  virtual bool HasNews() const { return false; }  // something is free: its tab wears a dot
};
