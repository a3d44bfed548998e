// What the maze tells and asks: content/cells/maze_*.json. Each is a child of its screen, and does nothing to the run.
#pragma once
#include "core/ui/base_ui.h"
#include "data/modes/mode_maze_data.h"

// The name, the picture and the rule of a kind of tile, above what is special about it.
class PopupMazeBlock : public BaseUI {
public:
  FIELDS_OF(BaseUI, txName, txDescription, icon)

protected:
  bool Show(MazeBlockType type);  // false: the maze has no such kind, and it stays hidden
  void Answer(Action action);     // closes first

  Ref<Text> txName, txDescription;
  Ref<Image> icon;
};

class PopupMazeMonsterInfo : public PopupMazeBlock {
public:
  void Open(const MazeMonsterData& monsterData, bool isBattle, Action battle);

  FIELDS_OF(PopupMazeBlock, cells, btBattle, noteNoPath)
  void OnCreate() override;

private:
  Ref<Cells> cells;
  Ref<Button> btBattle;
  Ref<Object> noteNoPath;
  Action actionBattle;
};

class PopupMazeItemInfo : public PopupMazeBlock {
public:
  void Open(MazeBlockType itemType, Action use, Action store);  // `store` may be none

  FIELDS_OF(PopupMazeBlock, btUse, btStore)
  void OnCreate() override;

private:
  Ref<Button> btUse, btStore;
  Action actionUse, actionStore;
  void ClickBtStore();
};

class PopupMazeTemple : public PopupMazeBlock {
public:
  void Open(std::function<void(MazeTempleBlessing)> chosen);

  FIELDS_OF(PopupMazeBlock, AS(buttons, "blessing"))
  void OnCreate() override;

private:
  std::vector<Ref<Button>> buttons;  // by MazeTempleBlessing
  std::function<void(MazeTempleBlessing)> callback;
  void ChooseBlessing(MazeTempleBlessing blessing);
};

// For bags and chests: it shows all that may be in there.
class PopupMazeBagRewards : public PopupMazeBlock {
public:
  void Open(bool isChest, const std::vector<RewardData>& poolRewards, std::function<void(bool isX3)> claim);

  FIELDS_OF(PopupMazeBlock, cells, btClaimX1, btClaimMultiply, txLabelX)
  void OnCreate() override;

private:
  Ref<Cells> cells;
  Ref<Button> btClaimX1, btClaimMultiply;
  Ref<Text> txLabelX;
  bool isChestFloor = false;
  std::function<void(bool isX3)> confirmAction;
  void WatchVideo();
  void ClaimDone(bool isX3);
};

class PopupResurrectionPotion : public PopupMazeBlock {
public:
  void Open(Action confirm);

  FIELDS_OF(PopupMazeBlock, txOwned, txMaxStored, txBonus, btUse)
  void OnCreate() override;

private:
  Ref<Text> txOwned, txMaxStored, txBonus;
  Ref<Button> btUse;
  Action confirmAction;
};
