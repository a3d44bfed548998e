// The last monster that was beaten in battle. What its death does is in the record at once; the maze's screen shows it
// when the heroes are back.
#pragma once
#include "core/this_run.h"
#include "data/records/user_mode_maze_data.h"
#include "data/rules/maze_rules.h"

struct MazeDeath {
  UserModeMazeData before;  // while it stood
  std::vector<MazeNews> news;
};
