// Boss hunting: a boss whom the player has met in the campaign comes back, two of them in hard mode, in a crowd of
// enemies of all maps so far. Also a lost hunt pays for the health that was taken.
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "core/ui/ui_key.h"
#include "data/campaign/campaign_stage.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/dynamic_value.h"
#include "data/profile/premium.h"
#include "data/records/item_utils.h"
#include "data/rules/event_earnings.h"
#include "data/user_data.h"

namespace {
constexpr int kEnemies = 20;                            // the last burst may bring a few more
constexpr int kBurst = 4;                               // at least
constexpr float kBeforeWarning = 1, kBeforeBosses = 5;  // seconds
constexpr int kLeastBossLevel = 10;
constexpr float kMostForLostHunt = .6f;  // a share of the rewards

struct Difficulty {
  int burstBonus;                              // at most so many more come at once
  int bossLevelsLess;                          // than the stage that the player has reached
  std::vector<std::pair<int, int>> bossLanes;  // each boss comes on one of its lanes
  float gems, hoursOfGold, hoursOfExp, hoursOfTokens;
};
const Difficulty kNormal{7, 5, {{2, 4}}, 75, 2, 1, 6}, kHard{3, 15, {{1, 2}, {4, 5}}, 150, 2.5f, 2, 8};

class ModeBoss : public BaseMode {
public:
  bool OffersPowerUp() const override { return true; }
  void StartGame() override;
  std::optional<std::vector<RewardData>> LostByLeaving() const override { return GetWinRewards(); }
  void OnPhysicsStep() override;

protected:
  void SetLayoutMap() override { LayGroundOfCampaign(); }
  void Finish(bool isWin) override;
  const char* ResultScreen(bool) const override { return UIKey::GAME_RESULT_BOSS_HUNT; }

private:
  const Difficulty& difficulty = DynamicValue::Instance().isBossHard ? kHard : kNormal;
  int highestLevel = 0;  // of the stage that the player has reached
  std::vector<Ref<BaseEnemy>> bosses;
  RoutineId enemies = 0;

  Routine SendEnemies();
  Routine SendBosses();
  bool IsEveryBossDead() const;
  float RewardShare() const;
  std::vector<RewardData> GetWinRewards() const;
};
COMPONENT(ModeBoss)

void ModeBoss::StartGame() {
  BaseMode::StartGame();
  if (const CampaignStageData* stage = CampaignUtils::CurrentStageData()) highestLevel = stage->GetHighestLevel();
  DebugCustom::LogFormat("Level Enemy Max:-{0}", highestLevel);
  enemies = Start(SendEnemies());
  Start(SendBosses());
}

Routine ModeBoss::SendEnemies() {
  const std::vector<EnemyID> kinds = CampaignUtils::GetEnemiesOfReachedMaps();
  const float interval = chance.Range(.5f, 1);
  for (int left = kEnemies; left > 0; co_await Seconds(interval))
    for (int burst = kBurst + chance.Whole(0, difficulty.burstBonus); burst > 0; --burst, --left)
      SpawnOneOf(kinds, highestLevel);
}

Routine ModeBoss::SendBosses() {
  co_await Seconds(kBeforeWarning);
  bossComes();
  co_await Seconds(kBeforeBosses);
  const std::vector<EnemyID> met = CampaignUtils::GetBossesToHunt();
  const int level = std::max(kLeastBossLevel, highestLevel - difficulty.bossLevelsLess);
  for (const auto& [first, last] : difficulty.bossLanes) {
    const Vec2 place = GameController::Instance()->GetLanePosition(chance.Whole(first, last));
    const EnemyID kind = met[std::size_t(chance.Index(int(met.size())))];
    bosses.emplace_back(BaseEnemy::Spawn(kind, object, {.place = place, .level = level}));
  }
}

// ---- its end
bool ModeBoss::IsEveryBossDead() const {
  return !bosses.empty() && std::ranges::all_of(bosses, [](const Ref<BaseEnemy>& boss) { return boss->IsDead(); });
}

void ModeBoss::OnPhysicsStep() {
  if (isEndMode || !IsEveryBossDead()) return;
  Stop(enemies);
  if (!GameController::Instance()->IsAnyEnemyAlive()) EndGame(true);
}

void ModeBoss::Finish(bool) {
  StopRoutines();
  rewards = ItemUtils::Receive(WithEventEarnings(GetWinRewards(), EventSource::BOSS_HUNTING), "mode_world_boss");
  User().Save(true);
}

// Nothing for bosses that have not come.
float ModeBoss::RewardShare() const {
  if (bosses.empty()) return 0;
  if (IsEveryBossDead()) return 1;
  float taken = 0;
  for (const Ref<BaseEnemy>& boss : bosses) taken += boss->IsDead() ? 1 : 1 - boss->HpPercent();
  return kMostForLostHunt * taken / float(bosses.size());
}

std::vector<RewardData> ModeBoss::GetWinRewards() const {
  const float share = RewardShare() * PremiumUtils::GetChallengeModeRewardMultiply();
  const std::pair<ItemType, float> whole[] = {
      {ItemType::GEM, difficulty.gems},
      {ItemType::GOLD, float(CampaignUtils::GetIdleGold(difficulty.hoursOfGold))},
      {ItemType::EXP, float(CampaignUtils::GetIdleExp(difficulty.hoursOfExp))},
      {ItemType::TOKEN_LEVEL_UP, float(CampaignUtils::GetIdleTokens(difficulty.hoursOfTokens))}};
  std::vector<RewardData> won;
  for (const auto& [type, quantity] : whole)
    if (const int count = int(std::nearbyint(quantity * share)); count > 0) won.emplace_back(type, count);
  if (&difficulty == &kHard && IsEveryBossDead() && IsBattlePassExpLeft())
    won.emplace_back(ItemType::BATTLE_PASS_EXP, 1);
  return won;
}
}  // namespace
