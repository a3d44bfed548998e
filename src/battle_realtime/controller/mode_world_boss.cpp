#include "battle_realtime/controller/mode_world_boss.h"

#include "battle_realtime/bosses/world_boss.h"
#include "core/event_dispatcher.h"
#include "core/ids/enemies.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/ui/ui_key.h"
#include "data/modes/dynamic_value.h"
#include "data/profile/premium.h"
#include "data/records/item_utils.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_event_data.h"
#include "data/rules/chest_utils.h"
#include "data/rules/event_earnings.h"
#include "data/user_data.h"
#include "startup/net/db_service.h"
#include "startup/outside/player_account.h"

COMPONENT(ModeWorldBoss)

namespace {
constexpr float kFightSeconds = 90;
constexpr float kWarning = 2;  // seconds
constexpr float kBossAboveScreen = 1;
constexpr float kMostGold = 2'000'000;
constexpr std::int64_t kScoreForBattlePass = 50'000'000;  // the pass's own screen names it

// For a thousand points. High scores pay less, so that they don't outshine all else.
float GoldRate(std::int64_t score) { return score < 20'000'000 ? 3 : score < 50'000'000 ? 2 : 1; }

bool IsOnLeaderboard() { return DBService::Instance() && Service<PlayerAccount>().IsLoggedIn(); }

WorldBossTeamData LineUp() {
  const TeamData& team = DynamicValue::Instance().playerTeamData;
  WorldBossTeamData told;
  if (team.turret) told.turret = {int(team.turret->id), team.turret->level, int(team.turret->quality)};
  for (const auto& [slot, hero] : team.heroes) told.heroes.push_back({int(hero.id), hero.level, int(hero.quality)});
  return told;
}
}  // namespace

void ModeWorldBoss::OnCreate() {
  Listen(EventID::BeginTimer, *this, [this] {
    timeBeginBattle = Time::now;
    isTimerOn = true;
  });
}

void ModeWorldBoss::StartGame() {
  BaseMode::StartGame();
  bossComes();
  After(kWarning, [this] {
    const Vec2 place{0, View::Top() + kBossAboveScreen};
    boss = BaseEnemy::Spawn(EnemyID::WORLD_BOSS_ROBOT, object, {.place = place}).object.Get<WorldBossRobot>();
  });
}

std::optional<float> ModeWorldBoss::TimeLeft() const {
  return isTimerOn ? std::max(0.f, kFightSeconds - PlayedSeconds()) : kFightSeconds;
}

void ModeWorldBoss::OnFrame() {
  if (isEndMode || !boss) return;
  score = boss->totalTakenDamage;
  if (PlayedSeconds() > kFightSeconds) EndGame(false);
}

// ---- the score
int ModeWorldBoss::ChestsWon() const {
  const int last = int(rewardMilestones.size()) - 1;
  if (score >= rewardMilestones.back()) return last;
  const auto next = std::ranges::lower_bound(rewardMilestones, score);
  return std::max(0, int(next - rewardMilestones.begin()) - 1);
}

std::int64_t ModeWorldBoss::NextMilestone() const {
  const std::size_t next = std::size_t(ChestsWon()) + 1;
  return next < rewardMilestones.size() ? rewardMilestones[next] : 0;
}

int ModeWorldBoss::Rage() const { return boss ? boss->rage : 0; }

// ---- its end
const char* ModeWorldBoss::ResultScreen(bool) const { return UIKey::GAME_RESULT_WORLD_BOSS; }

void ModeWorldBoss::Finish(bool) {
  if (boss) score = boss->totalTakenDamage;
  chestsWon = ChestsWon();
  const std::vector<RewardData> won = ChestUtils::OpenWorldBossChests(GetWinRewards());
  rewards = ItemUtils::Receive(WithEventEarnings(won, EventSource::WORLD_BOSS), "mode_world_boss");
  SaveBestScore();
  User().Save(true);
}

std::vector<RewardData> ModeWorldBoss::GetGold() const {
  const float gold = PremiumUtils::GetChallengeModeRewardMultiply() * float(score) * GoldRate(score) / 1000;
  if (gold < 1) return {};
  return {{ItemType::GOLD, int(std::nearbyint(std::min(gold, kMostGold)))}};
}

// What is in the chests shows only when they open.
std::vector<RewardData> ModeWorldBoss::GetWinRewards() const {
  std::vector<RewardData> won = GetGold();
  if (ChestsWon() > 0) won.emplace_back(ItemType::CHEST_WORLD_BOSS, ChestsWon());
  if (score >= kScoreForBattlePass && IsBattlePassExpLeft()) won.emplace_back(ItemType::BATTLE_PASS_EXP, 1);
  return won;
}

bool ModeWorldBoss::HasTakenTicket() const { return User().challenges.unfinishedRun.hasTakenTicket; }

std::optional<WorldBossScore> ModeWorldBoss::BestScore() const {
  if (score <= User().challenges.worldBossBestScore) return {};
  WorldBossScore best{.score = score, .team = LineUp(), .week = User().events.ended.week};
  if (IsOnLeaderboard()) best.report = DBService::Instance()->dbWorldBoss.ReportOf(best.score, best.team);
  return best;
}

void ModeWorldBoss::SaveBestScore() {
  isBestScore = score > User().challenges.worldBossBestScore;
  if (!isBestScore) return;
  User().challenges.SaveLocalWorldBossHighScore(score, LineUp());
  if (IsOnLeaderboard()) DBService::Instance()->dbWorldBoss.SavePlayerData();
}
