// Which tabs and filters are chosen in a screen, to choose them again when it is made anew:
//   const ChosenTabs tabs(screen.object);      tabs.ChooseIn(newScreen.object);
#pragma once
#include "engine/engine.h"

class ChosenTabs {
public:
  explicit ChosenTabs(const Object& screen);
  void ChooseIn(const Object& screen) const;

private:
  static constexpr std::size_t kNone = std::size_t(-1);
  std::vector<std::size_t> chosen;  // in each group the place of the one that is on
};
