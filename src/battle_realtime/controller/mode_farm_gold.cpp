// Gold farming: for five minutes ever larger and stronger waves run against the castle. Everybody who falls drops gold
// and experience, and who holds out to the end gets at least twelve hours of idle gold.
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/ui/ui_key.h"
#include "data/campaign/campaign_stage.h"
#include "data/campaign/campaign_utils.h"
#include "data/profile/premium.h"
#include "data/records/item_utils.h"
#include "data/rules/event_earnings.h"
#include "data/user_data.h"

namespace {
constexpr float kSeconds = 300;
constexpr float kHoursOfGold = 12, kHoursOfExp = 2;  // idle income, for a whole run
constexpr int kEnemiesForAll = 400;                  // so many drop as much

struct Wave {
  int count, level;
  float interval, pause;  // seconds between two of its enemies, and after the last one
};

// Numbers begin at 1.
Wave GetWave(int number, int highestLevelOfStage) {
  const int weakest = std::max(1, highestLevelOfStage - 15);
  return {.count = 20 + 5 * number,
          .level = weakest + 5 * number,
          .interval = std::max(.1f, .5f - .1f * float(number)) + chance.Range(0, .5f),
          .pause = std::max(5.f, 10.f - float(number))};
}

class ModeFarmGold : public BaseMode {
public:
  bool OffersPowerUp() const override { return true; }
  void StartGame() override;
  std::optional<float> TimeLeft() const override;
  std::optional<std::vector<RewardData>> LostByLeaving() const override { return GetWinRewards(); }
  std::string WhyEarnedMore() const override;
  void OnCreate() override;
  void OnPhysicsStep() override;

protected:
  void SetLayoutMap() override { LayGround("lane_gold"); }
  void Finish(bool isWin) override;
  const char* ResultScreen(bool) const override { return UIKey::GAME_RESULT_GOLD_FARM; }
  bool HoldsEnemiesBehindResult() const override { return false; }

private:
  const int maximumGold = CampaignUtils::GetIdleGold(kHoursOfGold), maximumExp = CampaignUtils::GetIdleExp(kHoursOfExp);
  std::vector<EnemyID> enemyIDs;
  int highestLevel = 0;  // of the stage that the player has reached
  int waveNumber = 0;
  RoutineId waves = 0;      // 0 before the start
  bool mayHurryOn = false;  // an empty field brings the next wave at once

  Routine SendWaves();
  void SpawnEnemy(int level);
  void OnEnemyDie();
  std::vector<RewardData> GetWinRewards() const;
  float GoldForHoldingOut() const { return std::min(1.f, PlayedSeconds() / kSeconds) * float(maximumGold); }
};
COMPONENT(ModeFarmGold)

void ModeFarmGold::OnCreate() {
  Listen(EventID::EnemyDie, *this, [this] { OnEnemyDie(); });
}

void ModeFarmGold::StartGame() {
  BaseMode::StartGame();
  enemyIDs = CampaignUtils::GetListEnemyByCurrentMap();
  if (const CampaignStageData* stage = CampaignUtils::CurrentStageData()) highestLevel = stage->GetHighestLevel();
  DebugCustom::LogFormat("Level Enemy Max:-{0}", highestLevel);
  waves = Start(SendWaves());
}

// ---- the waves
Routine ModeFarmGold::SendWaves() {
  mayHurryOn = false;
  for (;;) {
    const Wave wave = GetWave(++waveNumber, highestLevel);
    DebugCustom::LogFormat("Interval Spawn enemy:_{0}", wave.interval);
    for (int left = wave.count; left > 0; --left) {
      SpawnEnemy(wave.level);
      co_await Seconds(wave.interval);
    }
    mayHurryOn = true;
    co_await Seconds(wave.pause);
  }
}

void ModeFarmGold::SpawnEnemy(int level) {
  const Ref<BaseEnemy> enemy = SpawnOneOf(enemyIDs, level);
  if (!enemy) return;
  enemy->bounty = std::nearbyint(float(maximumGold) / kEnemiesForAll);
  enemy->exp = std::nearbyint(float(maximumExp) / kEnemiesForAll);
}

void ModeFarmGold::OnEnemyDie() {
  ++monsterKilled;
  if (isEndMode || !mayHurryOn || GameController::Instance()->IsAnyEnemyAlive()) return;
  DebugCustom::Log("Spawn enemy immediate");
  Stop(waves);
  waves = Start(SendWaves());
}

// ---- the clock
std::optional<float> ModeFarmGold::TimeLeft() const {
  return waves ? std::max(0.f, kSeconds - PlayedSeconds()) : kSeconds;
}

// Time ends every run that the castle survives: as a defeat, which pays in full.
void ModeFarmGold::OnPhysicsStep() {
  if (!isEndMode && TimeLeft() <= 0.f) EndGame(false);
}

// ---- its end
void ModeFarmGold::Finish(bool) {
  Stop(waves);
  rewards = ItemUtils::Receive(WithEventEarnings(GetWinRewards(), EventSource::GOLD_FARMING), "mode_farm_gold");
  User().Save(true);
}

std::vector<RewardData> ModeFarmGold::GetWinRewards() const {
  const GameController& battle = *GameController::Instance();
  const float share = std::min(1.f, PlayedSeconds() / kSeconds);
  const float more = PremiumUtils::GetChallengeModeRewardMultiply();
  std::vector<RewardData> won;
  if (battle.goldCollected > 0) {
    const float gold = more * std::max(GoldForHoldingOut(), battle.goldCollected);
    won.emplace_back(ItemType::GOLD, int(std::nearbyint(gold)));
  }
  if (battle.expCollected > 0) {
    const float exp = std::max(share * float(maximumExp), battle.expCollected);
    won.emplace_back(ItemType::EXP, int(std::nearbyint(exp)));
  }
  return won;
}

std::string ModeFarmGold::WhyEarnedMore() const {
  const float collected = GameController::Instance()->goldCollected;
  std::string why;
  if (collected > 0 && GoldForHoldingOut() > collected)
    why = Localize("That is more gold than you picked up: time pays, too.");
  if (collected > 0 && PremiumUtils::GetChallengeModeRewardMultiply() > 1)
    why += (why.empty() ? "" : "\n") + Localize("As a Premium Member you get twice the gold.");
  return why;
}
}  // namespace
