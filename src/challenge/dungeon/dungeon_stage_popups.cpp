#include "challenge/dungeon/dungeon_stage_popups.h"

#include <numbers>

#include "challenge/dungeon/dungeon_rules.h"
#include "core/debug_custom.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "data/user_data.h"
#include "engine/objects/clock.h"
#include "home/prepare/prepare_battle_tb.h"
#include "views/cells/element_dungeon_bot.h"

COMPONENT(PopupDungeonStageBotInfo)
COMPONENT(DungeonRewardCard)
COMPONENT(PopupDungeonCards)

// ---- a fight
void PopupDungeonStageBotInfo::OnCreate() {
  const BattleStartTB start = [](const SavedTeamTB&, const Action& begin) {
    if (!User().challenges.dungeonBotTeams.empty()) return begin();
    UIManager::Instance()->Back();  // the run has ended while he chose his heroes
    UIManager::Instance()->ShowToastMessage("A new run has begun!");
  };
  btBattle->clicked.Connect(*this, [this, start] {
    if (!DungeonRules::HasLivingHero()) return lacksHeroes();
    OpenPrepareBattleTB(GameMode::DUNGEON, DungeonRules::LivingEnemies(), start);
  });
}

void PopupDungeonStageBotInfo::Open(int stageIndex) {
  const std::vector<DungeonBotData>& bots = DungeonRules::GetEnemies();
  object.Show();
  textTitle->text = Localize("Stage {0}", stageIndex + 1);
  heroCells->Show<ElementDungeonBot>(bots);
  txPower->text = Format("{0:n0}", DungeonRules::LivingEnemies().GetBattlePower());
  rewardCells->Show<CellReward>(GameData::staticData.dungeon->GetRewards(stageIndex));
}

// ---- cards
void DungeonRewardCard::OnEnable() {
  object.scale.x = object.scale.y;
  contentCard->Hide();
  SetHighlight(false);
}

void DungeonRewardCard::Flip(const RewardData& reward) {
  cellReward->Load(reward, false);
  txDescription->text = Format("<color=black>{0}</color>", reward.GetTitle());
  Start(RoutineFlip());
}

Routine DungeonRewardCard::RoutineFlip() {
  constexpr float ROTATE_SPEED = 720, FLIP_LIMIT_DEGREE = 180;
  for (float angle = 0; angle < FLIP_LIMIT_DEGREE; angle += ROTATE_SPEED * Time::frame) {
    object.scale.x = object.scale.y * std::abs(std::cos(angle / 180 * std::numbers::pi_v<float>));
    contentCard->SetShown(angle > 90);
    co_await NextFrame();
  }
  object.scale.x = object.scale.y;
  contentCard->Show();
}

void PopupDungeonCards::OnCreate() {
  for (std::size_t index = 0; index < cards.size(); ++index)
    cards[index]->object.Get<Button>().clicked.Connect(*this, [this, index] { PickReward(index); });
  btOk->clicked.Connect(*this, [this] { ClickBtOk(); });
}

void PopupDungeonCards::Open(const DungeonStageData& ofStage) {
  stage = &ofStage;
  btOk->object.Hide();
  object.Show();
}

void PopupDungeonCards::PickReward(std::size_t cardIndex) {
  if (!stage) return;
  std::vector<RewardData> rewards = stage->GetCardRewards();
  const int drawn = stage->DrawCardReward();
  DebugCustom::LogFormat("chosenCardIndex={0}, RewardIndex={1}", cardIndex, drawn);
  const RewardData chosenReward = rewards.at(std::size_t(drawn));
  received = DungeonRules::TakeCard(std::exchange(stage, nullptr)->stageIndex, chosenReward);

  rewards.erase(rewards.begin() + drawn);
  rewards.insert(rewards.begin() + std::int64_t(cardIndex), chosenReward);
  for (std::size_t index = 0; index < cards.size(); ++index) cards[index]->Flip(rewards.at(index));
  After(1, [this, cardIndex] {
    btOk->object.Show();
    cards[cardIndex]->SetHighlight(true);
  });
}

void PopupDungeonCards::ClickBtOk() {
  object.Hide();
  ItemUtils::showPopup(received, true);
  confirmed();
}
