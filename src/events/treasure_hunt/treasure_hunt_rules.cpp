/*
 * Runs the board of the treasure hunt: it picks the ultimate reward, sells the squares one by one
 * and resets the board. SetUpBoard() stores the chosen ultimate, and from then on HasBoard() holds
 * and OpenBlock() can work. run.claimedRewards maps each opened square to its reward index, and
 * what is left, what a reset costs and whether the ultimate was found all follow from that map.
 * run.ultimateClaimed counts the ultimates won and limits which of them a later board may get.
 */
#include "events/treasure_hunt/treasure_hunt_rules.h"

#include <numeric>

#include "core/ids/game_event.h"
#include "core/ids/items.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/item_utils.h"
#include "data/records/user_event_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "engine/base/random.h"

namespace {
const EventDefinition<EventTreasureHuntData> kTreasureHuntDefinition("tables/events/treasure_hunt");
const EventRunKind<UserEventTreasureHunt> kTreasureHuntRun("treasureHunt");

int OneOf(const std::vector<int>& candidates, int whenNone) {
  return candidates.empty() ? whenNone : candidates[std::size_t(chance.Index(int(candidates.size())))];
}
}  // namespace

// A place beyond the list counts as a limit of 1. So does a negative index, which turns into a
// huge number in the cast.
int EventTreasureHuntData::GetLimit(int ultimateIndex) const {
  const auto place = std::size_t(ultimateIndex);
  return place < limitUltimateRewards.size() ? limitUltimateRewards[place] : 1;
}

// Groups stand in the order in which their first reward appears. Three rewards of type A with 10
// each and one of type B with 5 give two groups, with quantities 3 and 1. Other details come from
// the first of each group.
std::vector<TreasureRewardData> EventTreasureHuntData::GroupNormalRewards() const {
  std::vector<TreasureRewardData> groups;
  for (const RewardData& reward : normalRewards) {
    const auto group = std::ranges::find_if(groups, [&](const TreasureRewardData& other) {
      return other.rewardData.type == reward.type && other.rewardData.quantity == reward.quantity;
    });
    if (group == groups.end())
      groups.push_back({reward, 1});
    else
      ++group->quantity;
  }
  return groups;
}

TreasureHuntRules::TreasureHuntRules()
    : data(GetEventData<EventTreasureHuntData>(GameEvent::TREASURE_HUNT_6X6)),
      run(User().events.Of<UserEventTreasureHunt>()) {}

// ---- boards
void TreasureHuntRules::SetUpBoard() {
  // A board that exists keeps its ultimate, so a repeated call can't draw a better one.
  if (HasBoard()) return;
  run.ultimateRewardIndex = GetRandomUltimateRewardIndex();
  run.MarkChanged();
  User().Save(true);
}

bool TreasureHuntRules::ResetBoard() {
  // Taken before run.ResetBoard(), because ResetCost() depends on the squares claimed on the old
  // board: it is 0 once the ultimate was found.
  const int cost = ResetCost();
  if (!HasBoard() || run.items < cost) return false;
  run.ResetBoard();
  run.MarkChanged();
  if (cost > 0) ItemUtils::Consume(ItemType::EVENT_TREASURE_HUNT_MEDAL, cost, "reset_board_treasure_hunt");
  User().Save(true);
  return true;
}

int TreasureHuntRules::GetRemainingStock(int ultimateIndex) const {
  // Kept at 0 when more were claimed than the limit now allows: a limit of 2 with 3 claimed leaves
  // 0, not -1.
  return std::max(data.GetLimit(ultimateIndex) - run.ultimateClaimed.ValueOr(ultimateIndex, 0), 0);
}

int TreasureHuntRules::GetRandomUltimateRewardIndex() const {
  // These are places in ultimateRewards. The ones that are used up drop out below, and when none
  // remains the last entry of the table is taken without a look at its stock.
  std::vector<int> candidates{0, 2, 3, 4, 5, 8, 9};
  if (HasReached(CampaignUtils::STAGE_UNLOCK_SIGNATURE_ITEMS)) candidates.insert(candidates.end(), {1, 6, 7});
  std::erase_if(candidates, [this](int index) { return GetRemainingStock(index) == 0; });
  return OneOf(candidates, int(data.ultimateRewards.size()) - 1);
}

// ---- squares
bool TreasureHuntRules::IsGotUltimateReward() const {
  return std::ranges::any_of(run.claimedRewards,
                             [](const auto& square) { return square.second == EventTreasureHuntData::kUltimate; });
}

int TreasureHuntRules::GetRandomRewardIndex() const {
  // Holds the ultimate back while more rewards than this are left. With 24, twelve of the 36
  // squares must be opened first, and the 13th has a chance of 1 in 24. With 30 it can come from
  // the 7th on.
  const std::size_t mostLeftForUltimate = User().purchases.isEverPurchased ? 30 : 24;
  std::vector<int> candidates(EventTreasureHuntData::kSquares);
  std::iota(candidates.begin(), candidates.end(), 0);
  // Each reward index is used once per board, so the found ones leave the draw and 36 openings
  // empty it.
  for (const auto& [square, found] : run.claimedRewards) std::erase(candidates, found);
  if (candidates.size() > mostLeftForUltimate) std::erase(candidates, EventTreasureHuntData::kUltimate);
  return OneOf(candidates, -1);
}

const RewardData* TreasureHuntRules::RewardAt(int rewardIndex) const {
  const bool isUltimate = rewardIndex == EventTreasureHuntData::kUltimate;
  const std::vector<RewardData>& table = isUltimate ? data.ultimateRewards : data.normalRewards;
  // An index of -1 becomes a huge number here and fails the range check below, so "no reward" and
  // "no board" both end as null.
  const auto place = std::size_t(isUltimate ? run.ultimateRewardIndex : rewardIndex);
  return place < table.size() ? &table[place] : nullptr;
}

std::optional<RewardData> TreasureHuntRules::FoundAt(int square) const {
  const RewardData* reward = RewardAt(run.claimedRewards.ValueOr(square, -1));
  if (!reward) return {};
  // A copy, since the hero written into it belongs to this square and the table's reward must stay
  // as it is.
  RewardData found = *reward;
  if (const int* hero = run.fragmentHeroes.Find(square); hero && found.heroFragmentDetail)
    found.heroFragmentDetail->id = HeroID(*hero);
  return found;
}

std::optional<TreasureFound> TreasureHuntRules::OpenBlock(int square) {
  const bool isClosed = square >= 0 && square < EventTreasureHuntData::kSquares && !run.claimedRewards.Has(square);
  if (!HasBoard() || !isClosed || !CanPayOpening()) return {};
  // Drawn and looked up before anything changes: if the table has no such reward, the medals and
  // the square are untouched.
  const int index = GetRandomRewardIndex();
  const RewardData* reward = RewardAt(index);
  if (!reward) return {};

  TreasureFound found{.reward = *reward, .isUltimate = index == EventTreasureHuntData::kUltimate};
  run.claimedRewards[square] = index;
  // Counts over all boards of the run, and GetRemainingStock() subtracts it from the limit.
  if (found.isUltimate) ++run.ultimateClaimed[run.ultimateRewardIndex];
  ItemUtils::Consume(ItemType::EVENT_TREASURE_HUNT_MEDAL, data.medalOpen, "play_event_treasure_hunt");
  found.received = ItemUtils::Receive({*reward}, "");
  // Keeps the hero that the fragments turned out to be for, so that FoundAt() can name the same
  // one when the board is loaded again.
  for (const RewardData& received : found.received)
    if (received.heroFragmentDetail) run.fragmentHeroes[square] = int(received.heroFragmentDetail->id);
  User().Save(true);
  return found;
}
