#include "home/campaign/line_map_row.h"

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_stage.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_campaign_data.h"
#include "data/user_data.h"
#include "home/prepare/begin_battle.h"

COMPONENT(CellCampaignLineMap)
COMPONENT(CellCampaignLineMapPassed)

int ShownCampaign::CurrentStage() const {
  const UserCampaignData& campaign = User().campaign;
  return isHard ? campaign.currentStageIdHard : campaign.currentStageId;
}
int ShownCampaign::StarsOf(int stageId) const { return User().campaign.GetStageStars(stageId, isHard); }

CampaignStageStatus ShownCampaign::StatusOf(int stageId) const {
  if (StarsOf(stageId) > 0) return CampaignStageStatus::PASSED;
  return stageId == CurrentStage() ? CampaignStageStatus::BATTLING : CampaignStageStatus::LOCKED;
}

namespace {
// ---- what both kinds of rows do
void FightAt(int stageId, const ShownCampaign& shown) {
  DynamicValue& values = DynamicValue::Instance();
  values.lastPlayedCampaignStage = stageId;
  values.isPlayingCampaignHard = shown.isHard;
  values.isPlayingCompletedStage = shown.StatusOf(stageId) == CampaignStageStatus::PASSED;
  PrepareBattle(GameMode::CAMPAIGN);
}

const Color kYellow{1, 235 / 255.f, 4 / 255.f}, kRed{1, 0, 0};

// By the mode, once there are two.
Color ColorOfMode(bool isHard) {
  if (!HasReached(CampaignUtils::STAGE_UNLOCK_CAMPAIGN_HARD)) return kYellow;
  return Color::Named(isHard ? "ember" : "gold");
}

std::string NameOfStage(int stageId) { return Localize("Stage {0}", CampaignUtils::GetStageNameId(stageId)); }

void ShowStars(const std::vector<Ref<Image>>& stars, int won) {
  for (int i = 0; i < int(stars.size()); ++i)
    stars[std::size_t(i)]->sprite = i < won ? "ui/star?w=56" : "ui/star_off?w=56";
}
}  // namespace

// ---- a stage of a map
void CellCampaignLineMap::OnCreate() {
  for (const Ref<Button>& button : {btBattleSmall, btBattleBig})
    button->clicked.Connect(*this, [this] { FightAt(stageId, shown); });
}

void CellCampaignLineMap::Load(int newStageId, ShownCampaign campaign) {
  stageId = newStageId;
  shown = campaign;
  const CampaignStageData& stage = *GameData::staticData.campaign->GetStageData(stageId);
  const CampaignStageStatus status = shown.StatusOf(stageId);
  const bool isPassed = status == CampaignStageStatus::PASSED, isBattling = status == CampaignStageStatus::BATTLING;

  background->sprite = isBattling ? "ui/row?color=heather" : "ui/row";
  txStageNameId->text = NameOfStage(stageId);
  txStageNameId->color = ColorOfMode(shown.isHard);
  objBoss->SetShown(stage.isStageBoss);
  groupIdleRewards->SetShown(!shown.isHard);
  if (!shown.isHard) ShowIdleRates(stage);

  objInfo->SetShown(!isPassed);
  if (!isPassed) rewardCells->Show(stage.GetCompleteRewards(shown.isHard));
  objStars->SetShown(isPassed);
  ShowStars(stars, shown.StarsOf(stageId));
  btBattleSmall->object.SetShown(isPassed);
  btBattleBig->object.SetShown(isBattling);
  objLock->SetShown(status == CampaignStageStatus::LOCKED);
}

void CellCampaignLineMap::ShowIdleRates(const CampaignStageData& stage) {
  txGoldPerMinute->text = Localize("{0}/min", ToShortString(stage.goldPerMinute));
  txExpPerMinute->text = Localize("{0}/min", ToShortString(stage.expAccountPerMinute));
  txTokenPerHour->text = Localize("{0}/h", ToShortString(stage.tokenPerHour));
}

// ---- a stage with so many stars
void CellCampaignLineMapPassed::OnCreate() {
  btBattle->clicked.Connect(*this, [this] { FightAt(stageId, shown); });
}

void CellCampaignLineMapPassed::Load(int newStageId, ShownCampaign campaign) {
  stageId = newStageId;
  shown = campaign;
  txStageNameId->text = NameOfStage(stageId);
  txStageNameId->color = shown.isHard ? kRed : kYellow;
  ShowStars(stars, shown.StarsOf(stageId));
}
