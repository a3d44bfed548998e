/*
 * Holds the rules of bingo over two things: the event's tables, which are read, and the player's
 * run, which is changed. A board must be dealt before Play, which turns cards and pays their
 * tokens. Completed lines are not stored but worked out from the open cards, and they make extras
 * ready. An extra may draw a lottery number, which then waits in the run until its prize is
 * claimed.
 */
#include "events/bingo/bingo_rules.h"

#include <numeric>

#include "core/ids/game_event.h"
#include "core/ids/items.h"
#include "data/records/item_utils.h"
#include "data/records/user_event_data.h"
#include "data/user_data.h"
#include "events/shared/event_goods.h"
#include "events/shared/lottery.h"

namespace {
const EventDefinition<EventBingoData> kBingoDefinition("tables/events/bingo");
const EventRunKind<UserEventBingo> kBingoRun("bingo");

// The place of a line's first card, and the distance from each card to the next.
struct BingoLine {
  int first, step;
};
// The position here is the line's number, which the screen uses to pick the light to show, so the
// order matters. The diagonals are {0, 6}, places 0, 6, 12, 18, 24, and {4, 4}, places 4, 8, 12,
// 16, 20.
constexpr BingoLine kBingoLines[]{{0, 1}, {5, 1}, {10, 1}, {15, 1}, {20, 1}, {0, 5},
                                  {1, 5}, {2, 5}, {3, 5},  {4, 5},  {0, 6},  {4, 4}};
}  // namespace

std::vector<int> EventBingoData::GenerateTokens() {
  std::vector<int> tokens;
  // 12 + 8 + 4 + 1 = 25 cards. The sum has to stay TOTAL_BLOCKS, since ResetBoard deals one place
  // per amount.
  for (const auto& [cards, amount] : {std::pair{12u, 10}, {8u, 20}, {4u, 50}, {1u, 200}})
    tokens.insert(tokens.end(), cards, amount);
  return tokens;
}

// It keeps just two references, so callers make one wherever they need it.
BingoRules::BingoRules()
    : data(GetEventData<EventBingoData>(GameEvent::BINGO)), run(User().events.Of<UserEventBingo>()) {}

// ---- the board
bool BingoRules::ValidateBoard() {
  // One missing place is enough to deal the whole board anew.
  for (int index = 0; index < EventBingoData::TOTAL_BLOCKS; ++index)
    if (!run.blocks.Has(index)) {
      DebugCustom::Log("NEW-BOARD");
      ResetBoard();
      return true;
    }
  return false;
}

void BingoRules::ResetBoard() {
  std::vector<int> tokens = EventBingoData::GenerateTokens();
  chance.Shuffle(tokens);
  run.blocks.clear();
  for (int index = 0; const int amount : tokens) {
    run.blocks[index] = {.index = index, .tokens = amount};
    ++index;
  }
  run.turns = EventBingoData::MAX_TURNS_PER_BOARD;
  run.claimedBingoExtra.clear();
  run.MarkChanged();
}

// The board must be complete, as at() doesn't tolerate a missing place. The chosen card comes
// first in the result, the random one after it.
std::vector<int> BingoRules::Play(int index) {
  if (run.items <= 0 || run.blocks.at(index).isOpened) return {};
  std::vector<int> turned{index}, others;
  for (const auto& [place, block] : run.blocks)
    if (place != index && !block.isOpened) others.push_back(place);
  // The last closed card is turned alone.
  if (!others.empty()) {
    turned.push_back(others[std::size_t(chance.Index(int(others.size())))]);
    DebugCustom::LogFormat("[Open] Block={0}, RandomBlock={1}", index, turned.back());
  }

  // Both cards are paid as one sum: 10 and 50 give 60.
  int tokens = 0;
  for (const int place : turned) {
    run.blocks.at(place).isOpened = true;
    tokens += run.blocks.at(place).tokens;
  }
  run.turns -= 1;
  ItemUtils::Consume(ItemType::EVENT_BINGO_ITEM_PLAY, 1, "");
  ItemUtils::Receive(ItemType::EVENT_BINGO_TOKEN_EXCHANGE_REWARD, tokens, "");
  User().Save(true);
  return turned;
}

bool BingoRules::IsLineCompleted(int line) const {
  for (int i = 0; i < EventBingoData::COLUMNS; ++i)
    if (!run.blocks.ValueOr(kBingoLines[line].first + i * kBingoLines[line].step, {}).isOpened) return false;
  return true;
}

// In rising order, so two results can be compared directly to see whether a line was added.
std::vector<int> BingoRules::GetCompletedLines() const {
  std::vector<int> lines;
  for (int line = 0; line < int(std::size(kBingoLines)); ++line)
    if (IsLineCompleted(line)) lines.push_back(line);
  return lines;
}

bool BingoRules::IsBoardResetable() const {
  return run.turns <= 0 || GetCompletedLines().size() >= EventBingoData::MAX_BINGO;
}

// ---- extras
RewardState BingoRules::StateOfExtra(int index) const {
  return StateOfReward(std::ranges::count(run.claimedBingoExtra, index) > 0,
                       int(GetCompletedLines().size()) >= data.extraRewards.at(std::size_t(index)).requirements);
}

int BingoRules::TakeExtras(const std::vector<int>& indexes, const char* trackingPosition) {
  std::vector<RewardData> rewards;
  int lastNumber = 0;
  for (const int index : indexes) {
    // Lets Replay pass every index without sorting them out first.
    if (StateOfExtra(index) != RewardState::READY) continue;
    // Noted before paying, so an index that comes twice in the list is paid once.
    run.claimedBingoExtra.push_back(index);
    const EventBingoExtraData& extra = data.extraRewards[std::size_t(index)];
    if (!extra.specialReward) {
      rewards.push_back(extra.reward);
    } else if (const int number = RandomLotteryNumber()) {
      // The entry is made at once, so the next draw in this loop already takes it into account.
      // With several draws only the last number is returned; the others are still in the run.
      run.claimedLotteryRewards[lastNumber = number] = false;
    } else {
      rewards.push_back({ItemType::EVENT_BINGO_ITEM_PLAY, 1});  // all numbers are out
    }
  }
  GiveEventRewards(rewards, trackingPosition);
  return lastNumber;
}

int BingoRules::ClaimExtraReward(int index) { return TakeExtras({index}, "bingo_extra_reward"); }

int BingoRules::Replay() {
  if (!IsBoardResetable()) return 0;
  std::vector<int> all(data.extraRewards.size());
  std::iota(all.begin(), all.end(), 0);
  // Has to come before the new deal, which clears the lines that make extras ready.
  const int number = TakeExtras(all, "bingo_extra_rewards");
  ResetBoard();
  return number;
}

// ---- prizes for tokens
int BingoRules::ExchangesLeft(const EventTokenPrizeData& prize) const {
  // Stays at 0 if a table's limit falls below what was already taken: limit 2 with 3 taken gives
  // 0, not -1.
  return std::max(prize.limit - run.claimedTokenRewards.ValueOr(prize.id, 0), 0);
}

RewardState BingoRules::StateOf(const EventTokenPrizeData& prize) const {
  return StateOfReward(ExchangesLeft(prize) == 0, run.tokens >= prize.requirements);
}

void BingoRules::ExchangeToken(const EventTokenPrizeData& prize) {
  if (StateOf(prize) != RewardState::READY) return;
  // Price and count are settled before the reward is given, so that whatever reacts to it finds
  // them up to date.
  ItemUtils::Consume(ItemType::EVENT_BINGO_TOKEN_EXCHANGE_REWARD, prize.requirements, "");
  ++run.claimedTokenRewards[prize.id];
  GiveEventRewards({prize.reward}, "");
}

// ---- the lottery
int BingoRules::RandomLotteryNumber() const {
  std::vector<int> numbers;
  for (const EventLotteryPrizeData& prize : data.lotteryPrizes) numbers.push_back(prize.number);
  // Positions 0 to 2 are the first three prizes of the table, so their order there matters.
  return DrawLotteryNumber(numbers, run.claimedLotteryRewards,
                           {{.position = 0, .needed = 4}, {.position = 1, .needed = 2}, {.position = 2, .needed = 3}});
}

int BingoRules::GetReadyLotteryTickets() const { return CountReadyNumbers(run.claimedLotteryRewards); }

RewardState BingoRules::StateOf(const EventLotteryPrizeData& prize) const {
  return StateOfNumber(run.claimedLotteryRewards, prize.number);
}

void BingoRules::ClaimLotteryPrize(const EventLotteryPrizeData& prize) {
  if (StateOf(prize) == RewardState::READY) Give(prize);
}

bool BingoRules::CanBuy(const EventLotteryPrizeData& prize) const {
  // Without the check for more than 0, a prize that isn't for sale would pass with no fragments at
  // all.
  return StateOf(prize) != RewardState::CLAIMED && prize.fragments > 0 && run.lotteryFragments >= prize.fragments;
}

void BingoRules::Buy(const EventLotteryPrizeData& prize) {
  if (!CanBuy(prize)) return;
  ItemUtils::Consume(ItemType::EVENT_BINGO_LOTTERY_FRAGMENT, prize.fragments, "");
  Give(prize);
}

void BingoRules::Give(const EventLotteryPrizeData& prize) {
  // A bought number gets an entry too, just like one that was drawn and claimed.
  run.claimedLotteryRewards[prize.number] = true;
  GiveEventRewards({prize.rewards}, "event_bingo_lottery_prize");
}
