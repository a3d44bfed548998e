// The odds of the lucky wheels and of all the events' draws, over many of them.
#include <cmath>
#include <map>

#include "core/ids/heroes.h"
#include "data/goods/spin_data.h"
#include "data/records/user_event_data.h"
#include "data/units/static_unit_data.h"
#include "event_fixture.h"
#include "events/legion_war/legion_war_rules.h"
#include "events/pool_party/pool_party_rules.h"
#include "events/slot_machine/slot_machine_rules.h"
#include "events/treasure_hunt/treasure_hunt_rules.h"

namespace {
// One row of the table. What draw returns must equal a key of shares letter for letter, and the
// shares of a row add up to 1, because an outcome without a key fails the test as well.
struct EventOddsCase {
  const char* name;
  std::function<std::string()> draw;
  std::map<std::string, double> shares;  // of all that can come
};

// The count of missed lotteries goes back to zero before each draw, so that every draw starts from
// the same state. A prize with a lottery number is told as "lottery", another one by its first
// reward, such as "30 GEM".
std::function<std::string()> PrizeOfBall(PoolBallType type) {
  return [type]() -> std::string {
    User().events.Of<UserEventPoolParty>().countMissLottery = 0;
    const PoolBallPrize prize = PoolPartyRules().GetBallReward(type);
    if (prize.lotteryNumber > 0) return "lottery";
    return Format("{0} {1}", prize.rewards.at(0).quantity, NameOf(prize.rewards.at(0).type));
  };
}

// Outcomes are slot indexes and not rewards, so two slots that pay the same would still be counted
// apart.
std::function<std::string()> SlotOfWheel(ItemType ticket) {
  return [ticket] { return Format("{0}", GameData::staticData.spins->GetData(ticket)->GetRandomRewardIndex()); };
}

// Soren is in no pool, so he comes only as the featured hero.
std::string RollForSoren() {
  const RewardData roll = EventHeroEvolutionData::GetSummonRewards(HeroID::GOKU, 1).at(0);
  const HeroData& hero = *GameData::staticData.units->GetHeroData(roll.heroFragmentDetail->id);
  return Format("{0} {1}", roll.quantity, hero.id == HeroID::GOKU ? "featured" : NameOf(hero.tier));
}

// Rewards 0 to 11 are marked as claimed first. Of the 36 indexes from 0 to 35 that leaves 24, and
// index 35 is expected once in 24 draws like each of the others.
std::string ThirteenthSquare() {
  const TreasureHuntRules rules;
  for (int square = 0; square < 12; ++square) rules.run.claimedRewards[square] = square;
  return rules.GetRandomRewardIndex() == 35 ? "ultimate" : "normal";
}

const EventOddsCase kEventOddsCases[]{
    {"LuckyWheel",
     SlotOfWheel(ItemType::TICKET_SPIN),
     {{"0", .245}, {"1", .245}, {"2", .21}, {"3", .091}, {"4", .104}, {"5", .065}, {"6", .024}, {"7", .016}}},
    {"GoldenWheel",
     SlotOfWheel(ItemType::TICKET_SPIN_GOLDEN),
     {{"0", .075}, {"1", .2}, {"2", .1}, {"3", .3}, {"4", .075}, {"5", .2}, {"6", .04}, {"7", .01}}},
    {"BlueBall",
     PrizeOfBall(PoolBallType::Blue),
     {{"1 EVENT_POOL_PARTY_TICKET_B", .2},
      {"30 GEM", .2},
      {"30000 GOLD", .2},
      {"50 TOKEN_LEVEL_UP", .2},
      {"5 ARTIFACT_DUST", .2}}},
    {"YellowBall",
     PrizeOfBall(PoolBallType::Yellow),
     {{"1 EVENT_POOL_PARTY_TICKET_A", .2},
      {"1 EVENT_POOL_PARTY_TICKET_B", .3},
      {"100 GEM", .125},
      {"100000 GOLD", .125},
      {"150 TOKEN_LEVEL_UP", .125},
      {"20 ARTIFACT_DUST", .125}}},
    {"RedBall",
     PrizeOfBall(PoolBallType::Red),
     {{"1 EVENT_POOL_PARTY_TICKET_S", .25}, {"1 EVENT_POOL_PARTY_TICKET_A", .45}, {"1 EVENT_POOL_PARTY_TICKET_B", .3}}},
    {"RainbowBall", PrizeOfBall(PoolBallType::Rainbow), {{"lottery", .6}, {"1 EVENT_POOL_PARTY_TICKET_S", .4}}},
    {"SlotSpin",
     [] { return NameOf(SlotMachineRules::GetResultByRate()); },
     {{"BRUN_X3", .003},
      {"THOR_X3", .02425},
      {"HEIRANI_X3", .07275},
      {"MISS", .25},
      {"MINA_X3", .0975},
      {"RANDOM_X3", .195},
      {"MINA_X1", .3575}}},
    {"MinasOnThePayline",
     [] {
       // Icons equal to 1 are counted, the number that .mina was given. A payline with none or
       // three of them would fail, since "0" and "3" have no share.
       return Format("{0}",
                     int(std::ranges::count(SlotIcons{.count = 7, .mina = 1}.Payline(SlotMachineResult::MINA_X1), 1)));
     },
     {{"1", .67}, {"2", .33}}},
    {"LegionDamage",
     [] { return Format("{0}", LegionWarRules::RollDamage()); },
     {{"8", .02}, {"3", .08}, {"2", .15}, {"1", .5}, {"0", .25}}},
    {"EvolutionRoll", RollForSoren, {{"20 featured", .02}, {"20 SR", .18}, {"5 R", .8}}},
    {"ThirteenthSquare", ThirteenthSquare, {{"ultimate", 1. / 24}, {"normal", 23. / 24}}},
};

class EventOdds : public EventTest, public testing::WithParamInterface<EventOddsCase> {};
// The row's name ends the test's name, so googletest needs it to be unique and made of letters,
// digits or underscores.
INSTANTIATE_TEST_SUITE_P(, EventOdds, testing::ValuesIn(kEventOddsCases), [](auto& row) { return row.param.name; });
}  // namespace

// A frequency may miss its share by four standard deviations. For .5 that is 4 * sqrt(.25 / 10000)
// = .02, so 4,800 to 5,200 hits pass; for .003 it is about .0022, so BRUN_X3 has to come at least
// 9 times.
TEST_P(EventOdds, HoldOverManyDraws) {
  constexpr int kDraws = 10'000;
  std::map<std::string, int> drawn;
  for (int i = 0; i < kDraws; ++i) ++drawn[GetParam().draw()];
  // The loop after this one goes by the known shares and would not notice an outcome outside them.
  for (const auto& [result, times] : drawn) EXPECT_TRUE(GetParam().shares.contains(result)) << result;
  // An outcome that was not drawn is added here with a count of 0 and so is measured against its
  // share too.
  for (const auto& [result, share] : GetParam().shares)
    EXPECT_NEAR(double(drawn[result]) / kDraws, share, 4 * std::sqrt(share * (1 - share) / kDraws)) << result;
}
