// What the player meets when something has gone wrong.
#include <sys/resource.h>

#include <csignal>

#include "battle_fixture.h"
#include "core/home_arrival.h"
#include "core/ids/items.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_guild_data.h"
#include "engine/play/sight.h"
#include "startup/tracker_controller.h"

namespace {
class Mishaps : public BattleTest {};
}  // namespace

TEST_F(Mishaps, ABattleThatCannotBeginLeadsHome) {
  user.campaign.currentStageId = 112;
  ExpectError("the battle's start");
  DynamicValue::Instance().lastPlayedCampaignStage = 400;
  LoadScene("Game");
  Frames(4);
  EXPECT_EQ(SceneName(), "Home");
}

TEST_F(Mishaps, AFullDiskIsToldOnceAtHome) {
  user.campaign.currentStageId = 112;
  ThisRun<HomeArrival>().homeNavigation = HomeNavigation::TRIAL_BUNDLE_EVENT;  // no calendar opens
  LoadScene("Home");
  TrackerController::Begin();
  Frames(4);
  rlimit before{};
  getrlimit(RLIMIT_FSIZE, &before);
  // By default SIGXFSZ ends the process when a write passes the size limit; ignored, the write
  // fails with an error that the game can report.
  const auto oldHandler = std::signal(SIGXFSZ, SIG_IGN);
  // Just the soft limit drops to 0. The hard one keeps its value, so that the old limit can be set
  // again without privileges.
  const rlimit full{0, before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  ExpectError("can't be saved now");
  user.guild.PlayGuildBoss();
  user.Save(true);
  Play(2);
  const bool isTold = FindTappable("btnYes").shows;
  UIManager::Instance()->Back();
  Play(3);
  const bool isToldAgain = FindTappable("btnYes").shows;
  // Limit and handler are put back before the checks, because a failed check may have to write to
  // a file itself.
  setrlimit(RLIMIT_FSIZE, &before);
  std::signal(SIGXFSZ, oldHandler);
  EXPECT_TRUE(isTold);
  EXPECT_FALSE(isToldAgain);
}

TEST_F(Mishaps, AHeapOfRandomThingsIsDrawnAtOnce) {
  std::int64_t sum = 0;
  // Two billion still fits a 32-bit int, whose limit is 2,147,483,647.
  for (const RewardData& stones : ItemUtils::IdentifyItems({{ItemType::EVOLUTION_STONE_RANDOM, 2'000'000'000}}))
    sum += stones.quantity;
  EXPECT_EQ(sum, 2'000'000'000);
}
