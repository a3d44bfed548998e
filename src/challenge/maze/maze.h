// The maze's screen: the floor's tiles, and what a tap on each does. The rules are MazeRules; maze.cpp shows the board
// and its monsters, maze_finds.cpp the items, places and relics on it.
#pragma once
#include "challenge/maze/maze_block.h"
#include "challenge/maze/maze_popups.h"
#include "challenge/maze/relic_screens.h"
#include "data/rules/maze_rules.h"

class LMaze : public BaseUI {
public:
  void Back() override;
  void CheckNotify() override;

  FIELDS_OF(BaseUI, blocks, floorDots, txTimeLeft, task, txTask, noteFallen, txFallen, chestFloor, groupStorageItems,
            storageItems, txResurrect, objNotifyBattlePass, groupFx, objBoomerang, objPickedRelic, btHeroes, btRelics,
            btShop, btGuide, btResurrect, popupHeroList, popupMonsterInfo, popupItemInfo, popupTemple, popupBagRewards,
            popupResurrect, popupGuide)
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;

private:
  // An item on a tile or in a slot of the storage.
  struct HeldItem {
    MazeBlockType type;
    int index;
    bool isStored;
  };

  Ref<Cells> blocks, floorDots, storageItems;
  Ref<Text> txTimeLeft, txTask, txFallen, txResurrect;
  Ref<Button> chestFloor, btHeroes, btRelics, btShop, btGuide, btResurrect;
  Ref<Object> task, noteFallen, groupStorageItems, objNotifyBattlePass, groupFx, objBoomerang;
  Ref<RelicCardCircle> objPickedRelic;
  Ref<BaseUI> popupHeroList, popupGuide;
  Ref<PopupMazeMonsterInfo> popupMonsterInfo;
  Ref<PopupMazeItemInfo> popupItemInfo;
  Ref<PopupMazeTemple> popupTemple;
  Ref<PopupMazeBagRewards> popupBagRewards;
  Ref<PopupResurrectionPotion> popupResurrect;
  std::optional<HeldItem> usingItem;  // the next tile that is tapped is its target
  int dateIndex = 0;                  // of the run that shows

  // ---- maze.cpp
  void LoadProgression();
  void LoadFloorDots();
  void ReloadBlocks();
  void ShowBoard(const UserModeMazeData& maze);
  void ShowIfAllHaveFallen();
  std::vector<Ref<BaseUI>> Popups() const;  // as the back key closes them
  Routine ShowLastDeath();
  void ClickBlock(int index);
  void ShowPopupMonsterInfo(const MazeBlockData& data);
  void LeadToPotions();  // who has nobody left for a fight
  void AskForNextFloor();
  void Complete(int index);
  Object& Tile(int index) const { return blocks->At<MazeBlock>(index).object; }
  void Show(const std::vector<MazeNews>& news);
  Routine WatcherAttack(int index);
  Wait Fly(Object& thing, Vec2 to, float secondsPerUnit);

  // ---- maze_finds.cpp
  void ReloadStorageItems();
  void ShowPopupItemInfo(HeldItem item);
  void UseItem(HeldItem item);
  void UseItemOnBlock(int target);
  void Spend(HeldItem item);
  Routine ThrowBoomerang(Vec2 from, int target);
  void ShowPopupUtility(const MazeBlockData& data);
  void CheckFloorChest();
  void ClickChest();
  Routine OpenChest(std::vector<RewardData> rewards);
  void ClickBtResurrect();
  void PickRelic(int index);
  Routine CarryRelic(int index, RelicModelData relic);
};
