// One of the pages below a hero's stats on his own screen.
#pragma once
#include "core/ids.h"
#include "engine/engine.h"

class HeroPage : public Component {
public:
  virtual bool IsFor(HeroID) const { return true; }
  virtual bool HasNews(HeroID) const { return false; }         // a red dot on its tab
  virtual bool IsOfTurnBasedBattles() const { return false; }  // then the stats above are, too
  virtual void Load(HeroID hero) = 0;
};
