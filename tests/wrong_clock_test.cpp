// The date of a phone may be wrong, and may change while the game runs. Nobody gains or loses by it: what is begun
// before the server's time is known ends as if the phone had been right.
#include "../server/own_server.h"
#include "core/master_info.h"
#include "data/records/user_ability_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/rules/offer_lists.h"
#include "engine/base/device_clock.h"
#include "engine/base/random.h"
#include "engine/platform/store.h"
#include "player_fixture.h"

namespace {
const DateTime kNoon = DateTime(2024, 5, 15) + TimeSpan::OfHours(12);  // what the server will say

class WrongClock : public PlayerTest {
protected:
  // Lives the same hours with each clock, from a new player's first start on, and compares what is in the save then.
  void ExpectTheSameEnd(const std::function<void(int days)>& live) {
    std::string right;
    for (const int days : {0, -400, -14, -1, 1, 100}) {
      SCOPED_TRACE(Format("wrong by {0} days", days));
      PlayerStore().DeleteAll("data_user_");
      chance.Seed(1);
      looks.Seed(2);
      MasterInfo::Forget();
      SetDeviceClock(kNoon.AddDays(days));
      Crash();
      live(days);
      if (days == 0) right = user.GetJsonUserData();
      EXPECT_EQ(user.GetJsonUserData(), right);
    }
  }
  void HearOfTheTime(DateTime now) {
    MasterInfo::SetServerTime(now);
    user.CheckDataTime();
  }
};
}  // namespace

TEST_F(WrongClock, ChangesNothingForWhoComesBackWithoutTheServer) {
  ExpectTheSameEnd([&](int days) {
    HearOfTheTime(kNoon.AddDays(-2));
    user.profile.PurchasePremiumMember(30);
    user.campaign.currentStageId = 310;
    user.campaign.canReceiveAfkRewards = true;
    user.campaign.ResetAfkTime();
    MasterInfo::Forget();
    Restart();
    EXPECT_TRUE(user.profile.IsPremiumMember());
    user.campaign.WinStage(false);  // talents open, and eight offers begin with the next start
    user.purchases.ActiveCampaignBundle(1);
    SetDeviceClock(kNoon.AddDays(2 * days));
    EXPECT_EQ(user.abilities.HoursToRecover(), 0);
    Restart();
    EXPECT_EQ(user.abilities.HoursToRecover(), 0);
    EXPECT_FALSE(user.purchases.IsAnyCampaignBundleActivating());

    HearOfTheTime(kNoon);
    EXPECT_EQ(user.profile.timeExpiredPremium, kNoon.AddDays(28));
    EXPECT_EQ(user.purchases.GetExpiredTime(OfferPackageID::LIMITED_BUNDLE_HEIRANI), kNoon.AddDays(3));
    EXPECT_EQ(user.purchases.GetCampaignBundlesOnSale().at(0).end, kNoon.AddDays(1));
    EXPECT_EQ(user.abilities.HoursToRecover(), 0);
    EXPECT_EQ(user.campaign.GetAfkTimeInSeconds(), 12 * 3600);
    PassDeviceTime(TimeSpan::OfHours(2));
    EXPECT_EQ(user.abilities.HoursToRecover(), 2);
  });
}

TEST_F(WrongClock, ChangesNothingForWhoBeginsWithoutTheServer) {
  ExpectTheSameEnd([&](int) {
    user.ReplaceWithNewData(UserData::SaveOfNewPlayer());  // he has logged out
    user.Load();
    user.campaign.WinStage(false);
    user.profile.ClaimLoginReward();
    PassDeviceTime(TimeSpan::OfHours(3));
    Restart();

    HearOfTheTime(kNoon);
    EXPECT_EQ(user.campaign.GetAfkTimeInSeconds(), 3 * 3600);
    EXPECT_TRUE(user.profile.IsNotify8DayLoginFree());
    user.profile.Claim8DayLoginFree(0);
    EXPECT_FALSE(user.profile.IsNotify8DayLoginFree()) << "one welcome gift a day";
  });
}

TEST_F(WrongClock, FillsNoChestThatWasEmptiedWithoutTheServer) {
  ExpectTheSameEnd([&](int) {
    HearOfTheTime(kNoon.AddDays(-1));
    user.campaign.currentStageId = 103;  // up to the next one the chest opens without the server's time
    user.campaign.canReceiveAfkRewards = true;
    MasterInfo::Forget();
    user.campaign.ResetAfkTime();
    PassDeviceTime(TimeSpan::OfHours(3));
    Restart();
    HearOfTheTime(kNoon);
    EXPECT_EQ(user.campaign.GetAfkTimeInSeconds(), 3 * 3600);
  });
}

// Who plays alone has no other clock than the device's.
TEST_F(WrongClock, LeavesNothingBehindThatWasDatedAhead) {
  const auto play = [&](DateTime now) {
    MasterInfo::Forget();
    SetDeviceClock(now);
    HearOfTheTime(now);
  };
  play(kNoon.AddDays(400));
  user.campaign.currentStageId = 311;
  user.purchases.ActiveCampaignBundle(1);
  play(kNoon.AddDays(401));
  play(kNoon);
  EXPECT_TRUE(user.profile.IsNotify8DayLoginFree());
  EXPECT_EQ(user.purchases.GetExpiredTime(OfferPackageID::LIMITED_BUNDLE_HEIRANI), kNoon.AddDays(3));
  EXPECT_EQ(user.purchases.GetCampaignBundlesOnSale().at(0).end, kNoon.AddDays(1));
  play(kNoon.AddDays(1));
  EXPECT_EQ(user.purchases.GetExpiredTime(OfferPackageID::LIMITED_BUNDLE_HEIRANI), kNoon.AddDays(3));
}

TEST_F(WrongClock, IsCorrectedForTheGameAndItsOwnServerTogether) {
  SetDeviceClock(kNoon.AddDays(40));
  SetHttpTransport(std::make_unique<OwnServerTransport>(""));
  SetDeviceClock(kNoon);
  PassDeviceTime(TimeSpan::OfHours(1));
  std::string told;
  SendHttp({.address = "own://server/time"}, [&](const HttpAnswer& answer) { told = answer.body; });
  StepHttp(.1f);
  EXPECT_EQ(ParseDateTime(told), kNoon.AddDays(40) + TimeSpan::OfHours(1));
  SetHttpTransport(nullptr);
}
