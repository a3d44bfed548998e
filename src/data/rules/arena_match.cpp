#include "data/rules/arena_match.h"

#include <algorithm>
#include <cmath>

#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/arena_season_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "engine/base/random.h"

namespace {
PointChange AfterBattle(int own, int other, bool isWin) {
  constexpr float kAtStake = 32, kTenfold = 400;
  const float a = std::pow(10.f, float(own) / kTenfold), b = std::pow(10.f, float(other) / kTenfold);
  return {own, std::max(int(std::nearbyint(float(own) + kAtStake * (float(isWin) - a / (a + b)))), 0)};
}
}  // namespace

ArenaMatch ArenaMatch::Of(int myPoint, int opponentPoint, bool isWin, int countOfSeason) {
  constexpr int kMostPoints = 15'000;  // nobody has them, and a float can't reckon with more
  myPoint = std::clamp(myPoint, 0, kMostPoints);
  opponentPoint = std::clamp(opponentPoint, 0, kMostPoints);
  ArenaMatch match{isWin, AfterBattle(myPoint, opponentPoint, isWin), AfterBattle(opponentPoint, myPoint, !isWin)};
  if (isWin && countOfSeason <= ArenaSeasonData::NUMBER_BATTLE_DOUBLE_POINT) {
    match.mine.after += match.mine.Change();
    DebugCustom::LogFormat("[X2Point] MyNewPoint={0}", match.mine.after);
  }
  return match;
}

std::vector<RewardData> ArenaMatch::GetWinRewards() {
  constexpr int kWinsWithDraw = 10;
  const UserData& user = User();
  if (user.challenges.dailyArenaWins > kWinsWithDraw) return {{ItemType::GOLD, 5000}};
  const float drawn = chance.Unit();
  std::vector<RewardData> rewards{drawn <= .01f  ? RewardData(ItemType::CHEST_ARENA_SPECIAL, 1)
                                  : drawn <= .5f ? RewardData(ItemType::GOLD, chance.Whole(5000, 11'999))
                                                 : RewardData(ItemType::TOKEN_LEVEL_UP, chance.Whole(20, 49))};
  if (HasReached(CampaignUtils::STAGE_UNLOCK_BATTLE_PASS) &&
      user.purchases.battlePassExpToday < UserPurchaseData::kMaxBattlePassExpToday)
    rewards.emplace_back(ItemType::BATTLE_PASS_EXP, 1);
  return rewards;
}
