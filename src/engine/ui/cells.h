// As many cells of one file as a screen has things to show. Stands where they go, often beside a Grid and a Scroll:
//   { "name": "rewards", "Grid": { "columns": 5, "cell": [120, 120] }, "Cells": { "file": "cells/reward" } }
//   Ref<Cells> rewards;
//   rewards->Show<CellReward>(stage.rewards);
#pragma once
#include "engine/objects/object.h"

class Cells : public Component {
public:
  std::string file;
  FIELDS(file)

  // Makes cells until there are enough, loads one for each thing and hides the rest. A cell is shown before it is
  // loaded; `load` may also take the thing's place in the list as a third argument.
  template <class Cell, class List, class Load>
  void Show(const List& things, const Load& load) {
    int index = 0;
    for (const auto& thing : things) {
      Cell& cell = At<Cell>(index);
      if constexpr (std::is_invocable_v<Load, Cell&, decltype(thing), int>)
        load(cell, thing, index);
      else
        load(cell, thing);
      ++index;
    }
    HideFrom(index);
  }

  template <class Cell, class List>
  void Show(const List& things) {  // each cell by its own Load
    Show<Cell>(things, [](Cell& cell, const auto& thing) { cell.Load(thing); });
  }

  template <class Cell>
  Cell& At(int index) {  // shown; made when there are not so many yet
    return CellAt(index).template Get<Cell>();
  }
  void HideFrom(int index);  // and all after it
  int Count() const;         // of those that show

private:
  Object& CellAt(int index);
};
