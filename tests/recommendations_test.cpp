#include "views/recommendations.h"

#include "core/ids/offers.h"
#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "data/events/remote_config.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "engine/base/device_clock.h"
#include "engine_fixture.h"
#include "startup/shown_in_run.h"

namespace {
class Recommendations : public EngineTest {
protected:
  void SetUp() override {
    EngineTest::SetUp();
    Object::Instantiate("ui/ui_manager").Keep();
    user.Forget();
    user.campaign.currentStageId = 201;
  }
  void TearDown() override {
    user.Forget();
    UseRealDeviceClock();
    EngineTest::TearDown();
  }

  std::string Next() {  // what comes when the last one was long ago; no frame runs, so nothing opens
    ShownInRun& shown = ThisRun<ShownInRun>();
    const std::set<std::string> before = shown.recommendedScreens;
    shown.lastTimeShowRecommendPopups = -1000;
    ShowRecommendPopup();
    for (const std::string& key : shown.recommendedScreens)
      if (!before.contains(key)) return key;
    return "";
  }

  UserData& user = User();
};
}  // namespace

TEST_F(Recommendations, EachOfferComesOnceInItsOrder) {
  SetDeviceClock(DateTime(2024, 6, 30));  // a Sunday: the weekly bundle comes before the hero's
  user.purchases.isActivePackageCampaignGems = true;
  for (const char* key :
       {"ui_bundle_weekly", "ui_package_raizin", "ui_package_gokun", "ui_shop_offers", "ui_package_campaign_gems", ""})
    EXPECT_EQ(Next(), key);
}

TEST_F(Recommendations, NoneForBeginnersAndNoneTwoMinutesAfterAnother) {
  user.campaign.currentStageId = 200;
  EXPECT_EQ(Next(), "");
  user.campaign.currentStageId = 201;
  EXPECT_NE(Next(), "");
  ShowRecommendPopup();
  EXPECT_EQ(ThisRun<ShownInRun>().recommendedScreens.size(), 1u);
}

TEST_F(Recommendations, ThePackagesOfTheMonthComeWhileTheServerSellsThem) {
  Object::Instantiate("config/game_config");  // offers ask for the game's version
  const DateTime now(2024, 7, 3);
  MasterInfo::SetServerTime(now);
  RemoteConfig::isFetchedData = true;
  RemoteConfig::response.data_package_monthly =
      EventTimeData{.timeBegin = (now - TimeSpan::OfDays(1)).UnixMilliseconds(), .dayDuration = 3};
  EXPECT_EQ(Next(), "ui_package_monthly");
  user.purchases.isPurchasedPackageMonthly = true;
  ThisRun<ShownInRun>().recommendedScreens.clear();
  EXPECT_NE(Next(), "ui_package_monthly");
  MasterInfo::Forget();
  RemoteConfig::isFetchedData = false;
  RemoteConfig::response = {};
}

TEST_F(Recommendations, EachOpensAnOfferThatStays) {
  Object::Instantiate("config/game_config");
  const DateTime now(2024, 6, 29);  // a Saturday
  MasterInfo::SetServerTime(now);
  RemoteConfig::isFetchedData = true;
  RemoteConfig::response.data_package_monthly = RemoteConfig::response.data_package_step =
      EventTimeData{.timeBegin = (now - TimeSpan::OfDays(1)).UnixMilliseconds(), .dayDuration = 3};
  user.purchases.ActiveCampaignBundle(1);
  user.purchases.ActivePackageCampaignGem();
  user.purchases.BuySubscription(SubscriptionPackID::Basic);
  for (const char* key :
       {"ui_bundle_campaign", "ui_package_step", "ui_package_monthly", "ui_bundle_weekly", "ui_package_raizin",
        "ui_package_subscription", "ui_package_gokun", "ui_shop_offers", "ui_package_campaign_gems"}) {
    EXPECT_EQ(Next(), key);
    Play(1.5);
    EXPECT_TRUE(UIManager::Instance()->IsOpen(key)) << key;
    UIManager::Instance()->HideAllActiveUI();
  }
  MasterInfo::Forget();
  RemoteConfig::isFetchedData = false;
  RemoteConfig::response = {};
}
