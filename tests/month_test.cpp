// Is the game worth its months? Three who live with it: somebody who never pays and plays all that there is, somebody
// who has ten minutes a day, and somebody who plays all and pays a little. `tools/careers` lets them live to the
// campaign's end, several at once, and prints how they fared; a day of theirs belongs to the checks.
#include "core/ids/heroes.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "engine/base/random.h"
#include "month_player.h"
#include "tools/lane_player.h"

namespace {
class Month : public MonthPlayer {};

TEST_F(Month, ADayOnTheFourthMapLeadsThroughEveryModeToTheLastChest) {
  constexpr int kStage = 425;
  user.campaign.currentStageId = kStage;
  user.campaign.canReceiveAfkRewards = true;
  user.items.gem = 1000;
  GrowTo(TeamThatKeptUp(kStage));
  for (const HeroID hero : {HeroID::KAIN, HeroID::LYNN})
    user.heroes.ReceiveHero(hero, Quality::COMMON, TeamThatKeptUp(kStage).heroes);
  Begin({.battlesASitting = 2});
  LiveDay();
  EXPECT_EQ(daysWithoutLastChest, 0);
  EXPECT_FALSE(playedEvents.empty());
  for (const char* mode : {"campaign", "ARENA", "DUNGEON", "TOWER", "MAZE", "GUILD_BOSS"})
    EXPECT_GT(tallies[mode].won, 0) << mode;
}

// What must hold until the campaign is won.
struct Bounds {
  int firstDay, lastDay;  // of the victory; the first one on average, which tools/careers looks at
  int longestStop;
  int firstDefeat;  // its day, at the latest
};

class Career : public MonthPlayer {
protected:
  void LiveWith(const std::string& name, Habits habits, const Bounds& bounds) {
    constexpr double kLuckiest = .8;  // part of an average life: the heroes of the first days decide much
    constexpr int kWatchedDays = 100;
    int idleDays = 0;  // of the first hundred: without a victory
    const char* seed = std::getenv("CAREER_SEED");
    chance.Seed(seed ? std::uint64_t(std::stoi(seed)) : 1);
    Begin(habits);
    while (day < bounds.lastDay + 30 && !HasWonCampaign()) {
      LiveDay();
      if (day <= kWatchedDays) idleDays = daysWithoutVictory;
    }
    PrintMoney();
    PrintFloors();
    PrintKindsOfStages();
    std::printf("= %-12s %4s %8s %9d days at %d %12d %11ld %% %6d after %-4d not before %d\n", name.c_str(),
                seed ? seed : "1", HasWonCampaign() ? Format("day {0}", day).c_str() : "never", longestStop,
                stageOfLongestStop, idleDays, 100 * Badges() / BadgesEarned(), dayOfFirstDefeat, victoriesBeforeIt,
                bounds.firstDay);
    EXPECT_TRUE(HasWonCampaign());
    EXPECT_GE(day, kLuckiest * bounds.firstDay);
    EXPECT_LE(day, bounds.lastDay);
    EXPECT_LE(longestStop, bounds.longestStop);
    EXPECT_LE(3 * idleDays, std::min(day, kWatchedDays));
    EXPECT_LE(3 * Badges(), BadgesEarned());
    EXPECT_LE(dayOfFirstDefeat, bounds.firstDefeat);
  }
};

TEST_F(Career, DISABLED_Free) {
  LiveWith("free", {}, {.firstDay = 45, .lastDay = 60, .longestStop = 5, .firstDefeat = 3});
  EXPECT_EQ(daysWithoutLastChest, 0);
  EXPECT_EQ(playedEvents.size(), 5u);
  EXPECT_NEAR(tallies["ARENA"].Share(), .5, .2);
  for (const char* mode : {"DUNGEON", "TOWER", "MAZE"}) {
    EXPECT_GE(tallies[mode].won, 10) << mode;
    EXPECT_GE(tallies[mode].lost, 3) << mode;
  }
}
TEST_F(Career, DISABLED_TenMinutes) {
  LiveWith("ten minutes", {.minutes = 10}, {.firstDay = 90, .lastDay = 200, .longestStop = 7, .firstDefeat = 7});
}
TEST_F(Career, DISABLED_Payer) {
  LiveWith("a little money", {.subscribes = true}, {.firstDay = 35, .lastDay = 60, .longestStop = 5, .firstDefeat = 3});
}
}  // namespace
