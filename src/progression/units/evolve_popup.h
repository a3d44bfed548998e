// Shows what the next grade of a hero or turret brings, before it is bought; then celebrates it.
#pragma once
#include "core/ui/base_ui.h"
#include "progression/stat_rows.h"
#include "progression/upgrade_button.h"
#include "views/cells/cell_look.h"

struct Evolution {
  CellLook before, after;
  std::string name;                     // in the player's language
  std::string gradeBefore, gradeAfter;  // in their colours
  std::vector<ShownStat> stats;         // also the level that can be reached
  std::function<Requirement()> requirement;
  std::string place;  // for statistics
  Action evolve;
};

void OpenEvolvePopup(Evolution evolution);
