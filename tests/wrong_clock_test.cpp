// The date of a phone may be wrong, and may change while the game runs. Nobody gains or loses by it: what is begun
// before the server's time is known ends as if the phone had been right.
#include "../server/own_remote_config.h"
#include "../server/own_server.h"
#include "core/game_config.h"
#include "core/ids/game_event.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "data/events/game_event_data.h"
#include "data/events/hero_evolution_data.h"
#include "data/events/remote_config.h"
#include "data/records/item_utils.h"
#include "data/records/user_ability_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_event_data.h"
#include "data/records/user_mission_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/rules/offer_lists.h"
#include "engine/base/device_clock.h"
#include "engine/base/json_values.h"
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
      const std::string save =
          MergeJson(user.GetJsonUserData(), R"({"profile":{"nextCopy":0}})");  // it is drawn by lot
      if (days == 0) right = save;
      EXPECT_EQ(save, right);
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

// Who plays alone has the phone's date for the server's, and his server announces events by it.
TEST_F(WrongClock, OfOneStartEndsNothingThatLastsLonger) {
  const auto start = [&](DateTime now) {
    MasterInfo::Forget();
    HearOfTheTime(now);
    const auto told = FromText<RemoteConfigResponse>(MakeRemoteConfig(now, ""));
    for (const auto& [event, begin] : told.eventStarts)
      GameConfig::Instance()->SetTimeEventStart(event, DateTime::FromUnixMilliseconds(begin));
    EventHeroEvolutionData::remoteData = told.eventHeroEvolution;
    RemoteConfig::response = told;
    RemoteConfig::isFetchedData = true;
    user.CheckDataTime();
    Restart();
  };
  start(kNoon);
  const HeroID featured = EventHeroEvolutionData::remoteData.at(0).heroId;
  for (const BaseGameEventData& event : *GameData::staticData.events) {
    ItemUtils::Receive(event.item, 7, "");
    user.events.PurchaseBattlePass(event.id);
    user.events.claimedPaidPass[int(event.id)] = {0, 1};
  }
  user.events.evolution.GetData(featured)->totalSummons = 40;
  user.purchases.PurchaseBattlePass();
  user.purchases.ReceiveBattlePassExp(120);
  user.maze.PurchaseBattlePass(true);
  ItemUtils::Receive(ItemType::MAZE_BATTLE_PASS_POINT, 30, "");
  user.missions.weekly.missions.at(0).isClaimed = true;
  user.challenges.worldBossBestScore = 5000;
  const auto lasting = [&] {
    std::string all =
        Format("{0} {1} {2} {3} {4} {5}", user.purchases.isPurchasedBattlePass, int(user.purchases.battlePassExp),
               user.maze.isPurchasedPassPremium, ItemUtils::GetQuantityHave(ItemType::MAZE_BATTLE_PASS_POINT),
               std::int64_t(user.challenges.worldBossBestScore), ToText(user.missions.weekly));
    all += Format(" {0} {1} {2}", user.challenges.dungeonStageIndex,
                  ItemUtils::GetQuantityHave(ItemType::DUNGEON_STONE), user.maze.floorIndex);
    for (const BaseGameEventData& event : *GameData::staticData.events)
      all += Format(" {0} {1} {2}", ItemUtils::GetQuantityHave(event.item), user.events.IsPurchasedBattlePass(event.id),
                    user.events.IsClaimedPaidBattlePass(event.id, 1));
    return all + Format(" {0}", user.events.evolution.GetData(featured)->totalSummons);
  };
  user.challenges.dungeonStageIndex = 7;
  ItemUtils::Receive(ItemType::DUNGEON_STONE, 4, "");
  user.maze.floorIndex = 2;
  const std::string before = lasting();
  for (const int days : {-3000, -400, -31, -14, -3, 3, 14, 31, 60, 400}) {
    SCOPED_TRACE(Format("wrong by {0} days", days));
    start(kNoon.AddDays(days));
    if (days > 30) user.purchases.ReceiveBattlePassExp(20);  // that month's own
    start(kNoon);
    EXPECT_EQ(lasting(), before);
  }
}

TEST_F(WrongClock, OfManyStartsEndsNothingThatWasPaidFor) {
  const auto start = [&](DateTime now) {
    MasterInfo::Forget();
    HearOfTheTime(now);
    RemoteConfig::isFetchedData = true;
    GameConfig::Instance()->SetTimeEventStart(GameEvent::BINGO, now.StartOfDay());
    user.CheckDataTime();
    Restart();
  };
  start(kNoon);
  user.purchases.PurchaseBattlePass();
  user.maze.PurchaseBattlePass(false);
  user.events.PurchaseBattlePass(GameEvent::BINGO);
  for (int month = 1; month <= 20; ++month) start(kNoon.AddDays(31 * month));
  start(kNoon);
  EXPECT_TRUE(user.purchases.isPurchasedBattlePass);
  EXPECT_TRUE(user.maze.isPurchasedPass);
  EXPECT_TRUE(user.events.IsPurchasedBattlePass(GameEvent::BINGO));
}

TEST_F(WrongClock, OfSomeStartsKeepsTheWeeksMissions) {
  const auto start = [&](int week) {
    MasterInfo::Forget();
    HearOfTheTime(kNoon.AddDays(7 * week));
    Restart();
    user.missions.weekly.missions.at(0).isClaimed = true;
  };
  start(0);
  user.missions.weekly.missions.at(1).isClaimed = true;
  for (int week = 1; week <= 6; ++week) start(week);
  start(0);
  EXPECT_TRUE(user.missions.weekly.missions.at(1).isClaimed);
}

TEST_F(WrongClock, APassThatWasBoughtUnderALaterDateIsForThatMonthAlone) {
  const auto hasPass = [&](int month) {
    MasterInfo::Forget();
    HearOfTheTime(DateTime(2024, month, 15));
    return user.purchases.isPurchasedBattlePass;
  };
  hasPass(3);
  hasPass(8);
  user.purchases.PurchaseBattlePass();
  for (int month = 3; month <= 9; ++month) EXPECT_EQ(hasPass(month), month == 8) << month;
}

TEST_F(WrongClock, OfAMonthsFirstStartDoesNotKeepTheNextFromBeginning) {
  const auto pointsIn = [&](int month) {
    MasterInfo::Forget();
    HearOfTheTime(DateTime(2024, month, 15));
    return int(user.purchases.battlePassExp);
  };
  pointsIn(3);
  pointsIn(5);
  EXPECT_EQ(pointsIn(4), 0);
  user.purchases.ReceiveBattlePassExp(20);
  EXPECT_EQ(pointsIn(5), 0);
}

TEST_F(WrongClock, ThatHasLostItsDateIsNoServersTime) {
  SetDeviceClock(DateTime(1970, 1, 1));
  SetHttpTransport(std::make_unique<OwnServerTransport>(""));
  const auto ask = [] {
    std::string told;
    SendHttp({.address = "own://server/time"}, [&](const HttpAnswer& answer) { told = answer.body; });
    StepHttp(.1f);
    return ParseDateTime(told);
  };
  EXPECT_FALSE(ask());
  MasterInfo::SetServerTime(DateTime(2020, 12, 31));
  EXPECT_FALSE(MasterInfo::IsFetchedData()) << "what is sold for a time waits for one";
  SetDeviceClock(kNoon);
  EXPECT_EQ(ask(), kNoon);
  SetHttpTransport(nullptr);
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
