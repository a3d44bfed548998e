#include "data/rules/unfinished_run.h"

#include <algorithm>

#include "core/ids/items.h"
#include "core/ids/missions.h"
#include "data/records/item_utils.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_mission_data.h"
#include "data/rules/chest_utils.h"
#include "data/rules/event_earnings.h"
#include "data/user_data.h"

namespace {
struct Challenge {
  GameMode mode;
  EventSource source;
  int UserChallengeData::* playedToday;
  std::optional<MissionType> mission;  // that has counted its beginning
};
constexpr Challenge kChallenges[] = {
    {GameMode::FARM_GOLD, EventSource::GOLD_FARMING, &UserChallengeData::countPlayedGoldFarming,
     MissionType::BATTLE_GOLD_FARM},
    {GameMode::BOSS, EventSource::BOSS_HUNTING, &UserChallengeData::countPlayedBossHunting, MissionType::BATTLE_BOSS},
    {GameMode::WORLD_BOSS, EventSource::WORLD_BOSS, &UserChallengeData::countPlayedWorldBoss, {}}};

// Whatever its beginning has counted, or who ends the game again and again would be done with a week's missions in a
// day. Where a new day or week has begun since, nothing is left of that.
std::vector<RewardData> TakeBackBeginning(const Challenge& challenge, bool hasTakenTicket) {
  int& played = User().challenges.*challenge.playedToday;
  played = std::max(0, played - 1);
  if (challenge.mission) User().missions.Count(*challenge.mission, -1);
  if (!hasTakenTicket) return {};
  return ItemUtils::Receive({{ItemType::TICKET_WORLD_BOSS, 1}}, "unfinished_run");
}

std::vector<RewardData> Pay(const Challenge& challenge, const UnfinishedRun& run) {
  if (run.bestScore) User().challenges.TakeScore(*run.bestScore);
  return ItemUtils::Receive(WithEventEarnings(ChestUtils::OpenWorldBossChests(run.rewards), challenge.source),
                            "unfinished_run");
}
}  // namespace

std::vector<RewardData> SettleUnfinishedRun() {
  const UnfinishedRun run = User().challenges.unfinishedRun;
  const auto* const challenge = std::ranges::find(kChallenges, run.mode, &Challenge::mode);
  if (challenge == std::end(kChallenges)) return {};
  std::vector<RewardData> received;
  // Another phone that has gone on with this save does the same: so this is nothing that was won here.
  User().ChangeByItself([&] {
    User().challenges.EndRun();
    received = run.rewards.empty() ? TakeBackBeginning(*challenge, run.hasTakenTicket) : Pay(*challenge, run);
  });
  return received;
}
