// What one tab of the shop shows.
#pragma once
#include "engine/engine.h"

class Shelf : public Component {
public:
  FIELDS()

  virtual int OpensAt() const { return 0; }       // a stage, as CampaignUtils::STAGE_UNLOCK_GEMSTONES
  virtual bool HasGoods() const { return true; }  // else its tab is hidden, too
  virtual bool HasNews() const { return false; }  // something is free: its tab wears a dot
};
