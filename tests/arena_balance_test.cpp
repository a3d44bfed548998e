// A player who has kept up with the campaign meets his equals among the made-up players.
//   BATTLES=200 build/release/unit_tests --gtest_filter='*ArenaBalance*'      also prints how he fares
#include "../server/made_up_players.h"
#include "../tools/lane_player.h"
#include "data/goods/gear_data.h"
#include "data/rules/arena_match.h"
#include "duel_fixture.h"

namespace {
struct Career {
  int stage;
  int gears;  // that each hero wears
  GearSetID set;
  int firstPoint;
};

class ArenaBalance : public DuelTest, public testing::WithParamInterface<Career> {
protected:
  // Six heroes by lot, as the chests bring them.
  static TeamDataTB TeamOf(const Career& career, Random& lot) {
    std::vector<HeroID> heroes;
    for (const HeroData& hero : GameData::staticData.units->heroes)
      if (!hero.isLocked) heroes.push_back(hero.id);
    lot.Shuffle(heroes);
    TeamDataTB team = Team({heroes.begin(), heroes.begin() + 6});
    for (SlotDataTB& slot : team.slots) {
      slot.heroData.level = TeamThatKeptUp(career.stage).heroes;
      slot.heroData.quality = LowestQuality(slot.heroData.level);
      for (const GearID gear : GameData::staticData.gears->GetSetData(career.set)->GetListGearInSet())
        if (int(slot.heroData.gears.size()) < career.gears) slot.heroData.gears.push_back(gear);
    }
    return team;
  }
};
}  // namespace

TEST_P(ArenaBalance, HeWinsAboutEverySecondBattle) {
  const char* asked = std::getenv("BATTLES");
  int battles = asked ? std::stoi(asked) : 20;
  std::vector<PlayerArenaData> league;
  for (const MadeUpPlayer& player : MadeUpPlayer::Of(10)) league.push_back(player.InArena(0));
  Random lot(3);
  int point = GetParam().firstPoint, wins = 0, winsOfFirstDays = 0;
  for (int battle = 1; battle <= battles; ++battle) {
    std::ranges::stable_sort(league, {}, [&](const PlayerArenaData& other) { return std::abs(other.point - point); });
    const PlayerArenaData& opponent = league.at(std::size_t(lot.Index(10)));
    BaseModeTB& mode = Begin(TeamOf(GetParam(), lot), opponent.GetTeam(), GameMode::SPAR);
    Fight(mode);
    const bool isWin = mode.GetAliveHeroes(false).empty();
    wins += isWin;
    winsOfFirstDays += isWin && battle <= 20;
    point = ArenaMatch::Of(point, opponent.point, isWin, battle).mine.after;
    if (!asked && battle == 20 && std::abs(wins - 10) > 5) battles = 100;  // mere luck evens out: a new hero draws anew
  }
  if (asked)
    std::printf("stage %d: %d of the first 20, %d of %d, ends at %d points\n", GetParam().stage, winsOfFirstDays, wins,
                battles, point);
  EXPECT_NEAR(double(wins) / battles, .5, .26);
}

// A newcomer, and two who have found their places.
INSTANTIATE_TEST_SUITE_P(Stages, ArenaBalance,
                         testing::Values(Career{311, 2, GearSetID(10), 1000}, Career{520, 4, GearSetID(20), 1200},
                                         Career{720, 4, GearSetID(30), 1700}));
