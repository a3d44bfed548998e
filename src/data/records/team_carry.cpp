#include "data/records/team_carry.h"

#include <algorithm>

#include "data/records/user_challenge_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/user_data.h"

std::optional<TeamCarry> TeamCarry::Of(GameMode mode) {
  UserChallengeData& challenges = User().challenges;
  UserModeMazeData& maze = User().maze;
  if (mode == GameMode::DUNGEON)
    return TeamCarry(challenges.dungeonTeamHp, challenges.dungeonTeamEnergy, challenges.isDataChanged);
  if (mode == GameMode::MAZE) return TeamCarry(maze.teamHp, maze.teamEnergy, maze.isDataChanged);
  return std::nullopt;
}

void TeamCarry::SetHpPercent(SavedId hero, float percent) const {
  hp[hero] = std::clamp(percent, 0.0f, kFullHp);
  isDataChanged = true;
}

void TeamCarry::SetEnergy(SavedId hero, int amount) const {
  energy[hero] = std::clamp(amount, 0, kFullEnergy);
  isDataChanged = true;
}
