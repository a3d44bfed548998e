// The sign on a button that something waits behind it. A tab wears the strongest of those on its page.
#pragma once
#include <algorithm>

#include "engine/engine.h"

enum class Dot {
  NONE,
  NEWS,    // small and pale: there is something to see
  GROWTH,  // a green arrow: the next level can be paid
  READY,   // red: something can be taken or done
};

inline Dot DotIf(bool isShown, Dot dot = Dot::READY) { return isShown ? dot : Dot::NONE; }
void ShowDot(Object& object, Dot dot);  // of cells/dot

template <class All, class DotOf>
Dot Strongest(const All& all, const DotOf& dotOf) {
  Dot strongest = Dot::NONE;
  for (const auto& one : all) strongest = std::max(strongest, dotOf(one));
  return strongest;
}
