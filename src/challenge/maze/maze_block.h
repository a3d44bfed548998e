// One tile of the maze's board: content/cells/maze_block.json. It shows what it is told, and keeps nothing of the run.
#pragma once
#include "data/records/user_mode_maze_data.h"
#include "engine/engine.h"
#include "engine/ui/bar.h"

// Where the player can go on a board, and where not.
struct MazeWays {
  explicit MazeWays(const UserModeMazeData& maze);

  const UserModeMazeData& maze;
  std::vector<int> readyBlocks, aroundMonsterBlocks_4, aroundMonsterBlocks_8;
  bool isCompletedFloor;
};

class MazeBlock : public Component {
public:
  Action tapped;
  void ReloadState(const MazeBlockData& data, const MazeWays& ways);
  void HighlightForItem(bool isOn);
  void ShowHp(float share) { hp->value = share; }

  FIELDS(ground, box, invite, objDisableMove, thing, relic, fxGateReady, hp, txAbility, txWereWolfBuffs, fxFreeze,
         target)
  void OnCreate() override;

private:
  Ref<Image> ground, box, objDisableMove, thing;
  Ref<Object> invite, relic, fxGateReady, fxFreeze, target;
  Ref<Bar> hp;
  Ref<Text> txAbility, txWereWolfBuffs;

  void ShowMonster(const MazeBlockData& data, const UserModeMazeData& maze);
  void SetColor(Color color);
};
