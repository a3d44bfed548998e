// A stage in the lists of the campaign map, with the way into its battle.
#pragma once
#include "core/ui/base_ui.h"
#include "views/cells/reward_row.h"

ENUM(CampaignStageStatus, PASSED, BATTLING, LOCKED)

// The campaign in the mode that the map shows.
struct ShownCampaign {
  bool isHard = false;
  int CurrentStage() const;
  int StarsOf(int stageId) const;  // 0: not won yet
  CampaignStageStatus StatusOf(int stageId) const;
};

// Among the stages of its map: what its first victory brings, or the stars won there. content/cells/line_map_stage.json
class CellCampaignLineMap : public Component {
public:
  void Load(int newStageId, ShownCampaign campaign);

  FIELDS(background, txStageNameId, objBoss, groupIdleRewards, txGoldPerMinute, txExpPerMinute, txTokenPerHour, objInfo,
         rewardCells, objStars, stars, btBattleSmall, btBattleBig, objLock)
  void OnCreate() override;

private:
  Ref<Image> background;
  Ref<Text> txStageNameId, txGoldPerMinute, txExpPerMinute, txTokenPerHour;
  Ref<Object> objBoss, groupIdleRewards, objInfo, objStars, objLock;
  Ref<RewardRow> rewardCells;
  std::vector<Ref<Image>> stars;
  Ref<Button> btBattleSmall, btBattleBig;
  int stageId = 0;
  ShownCampaign shown;

  void ShowIdleRates(const struct CampaignStageData& stage);
};

// Among the stages with the same stars: content/cells/line_map_passed.json
class CellCampaignLineMapPassed : public Component {
public:
  void Load(int newStageId, ShownCampaign campaign);

  FIELDS(txStageNameId, stars, btBattle)
  void OnCreate() override;

private:
  Ref<Text> txStageNameId;
  std::vector<Ref<Image>> stars;
  Ref<Button> btBattle;
  int stageId = 0;
  ShownCampaign shown;
};
