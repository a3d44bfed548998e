// Teams drawn by lot fight each other, to find what only happens when kits meet.
//   DUELS=5000 build/release/unit_tests --gtest_filter='*RandomDuels.End*/0'     also prints each hero's share of wins
#include <map>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_setting_data.h"
#include "data/relics/relic_data.h"
#include "data/units/signature_item_data.h"
#include "data/units/static_unit_data.h"
#include "duel_fixture.h"

namespace {
class RandomDuels : public DuelTest, public testing::WithParamInterface<int> {
protected:
  struct Draw {
    TeamDataTB ours, theirs;
  };

  // Two of three are fought within one tier, the third with relics; every second one with signature items.
  static Draw DrawTeams(int number) {
    Random lot(std::uint64_t(number) + 1);
    std::vector<HeroID> heroes;
    for (const HeroData& hero : GameData::staticData.units->heroes)
      if (!IsWithinTier(number) || (hero.tier == Tier::SR) == (number % 3 == 0)) heroes.push_back(hero.id);
    lot.Shuffle(heroes);
    Draw draw{Team({heroes.begin(), heroes.begin() + 6}), Team({heroes.begin() + 6, heroes.begin() + 12})};
    for (TeamDataTB* team : {&draw.ours, &draw.theirs})
      for (SlotDataTB& slot : team->slots)
        if (number % 2 == 0 && GameData::staticData.signatureItems->Find(slot.heroData.id))
          slot.heroData.signatureItemLevel = 10 * lot.Whole(1, 4);
    return draw;
  }
  static bool IsWithinTier(int number) { return number % 3 != 2; }

  BaseModeTB& BeginDuel(int number) {
    const Draw draw = DrawTeams(number);
    if (IsWithinTier(number)) return Begin(draw.ours, draw.theirs);
    Random lot(std::uint64_t(number) + 1);
    user.maze.Reset();
    user.maze.relics.emplace();
    for (const RelicData& relic : *GameData::staticData.relics)
      if (lot.Roll(.25f)) user.maze.relics->AddRelic({int(relic.id), relic.GetMaxLevel()});
    return Begin(draw.ours, draw.theirs, GameMode::MAZE);
  }
};

struct Share {
  int wins = 0, battles = 0;
};

void PrintShares(const std::map<HeroID, Share>& shares) {
  for (const auto& [id, share] : shares)
    std::printf("%-14s wins %2d %% of %d\n", NameOf(id).c_str(), 100 * share.wins / share.battles, share.battles);
}
}  // namespace

// A turn that does not end logs an error, which fails the test.
TEST_P(RandomDuels, EndInTimeAndTellEachDeathOnce) {
  const char* asked = std::getenv("DUELS");
  const int count = asked ? std::stoi(asked) : 30;
  std::map<HeroID, Share> shares;
  for (int number = GetParam() * count; number < (GetParam() + 1) * count; ++number) {
    SCOPED_TRACE(number);
    BaseModeTB& mode = BeginDuel(number);
    std::map<int, int> deaths;
    Listen(EventID::HeroDieTB, mode, [&](const ProcessedAttackDataTB& hit) { ++deaths[hit.victim->battleId]; });
    Listen(EventID::HeroTakeDamageTB, mode, [&](const ProcessedAttackDataTB& hit) {
      EXPECT_EQ(hit.victim->object.Part("bar").Get<Group>().alpha, 1) << "his loss can't be read";
      for (const Ref<BaseUnitTB>& unit : mode.GetAllHeroes()) EXPECT_EQ(unit->energy, std::clamp(unit->energy, 0, 100));
    });
    Fight(mode);
    EXPECT_LT(mode.roundIndex, 30);

    const bool haveWeWon = mode.GetAliveHeroes(false).empty();
    for (const Ref<BaseUnitTB>& unit : mode.GetAllHeroes()) {
      const HeroID id = unit->battleData.id;
      const int revivals = deaths[unit->battleId] - unit->IsDead();
      EXPECT_GE(revivals, 0) << NameOf(id);
      EXPECT_LE(revivals, id == HeroID::MERCURY ? 2 : 0) << NameOf(id);
      if (!IsWithinTier(number)) continue;
      ++shares[id].battles;
      shares[id].wins += unit->isTeamA == haveWeWon;
    }
  }
  if (asked) PrintShares(shares);
}

TEST_P(RandomDuels, GoTheSameWayAtDoubleSpeed) {
  for (int number = GetParam() * 6; number < (GetParam() + 1) * 6; ++number) {
    user.settings.isX2TurnBased = false;
    const std::string end = Fight(BeginDuel(number));
    user.settings.isX2TurnBased = true;
    EXPECT_EQ(Fight(BeginDuel(number)), end) << number;
  }
}

INSTANTIATE_TEST_SUITE_P(Lots, RandomDuels, testing::Range(0, 8));
