#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/turrets.h"
#include "core/master_info.h"
#include "core/services/analytics.h"
#include "data/profile/account_level.h"
#include "data/profile/premium.h"
#include "data/profile/vip_data.h"
#include "data/records/user_ability_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "engine/base/device_clock.h"
#include "engine/platform/store.h"
#include "server_fixture.h"
#include "startup/net/arena_exchanges.h"
#include "startup/net/server_copy.h"

namespace {
const DateTime kToday(2024, 5, 15);

class Profile : public PlayerTest {
protected:
  UserProfileData& profile = user.profile;
};
}  // namespace

TEST(AccountLevels, RiseFromNothing) {
  const StaticAccountLevelData& levels = *GameData::staticData.accountLevels;
  EXPECT_EQ(levels.expLevels.at(0), 0);
  for (std::size_t i = 1; i < levels.expLevels.size(); ++i) EXPECT_LT(levels.expLevels[i - 1], levels.expLevels[i]);
  EXPECT_EQ(levels.GetLevelByExp(0), 1);
  EXPECT_EQ(levels.GetLevelByExp(levels.expLevels[1] - 1), 1);
  EXPECT_EQ(levels.GetLevelByExp(levels.expLevels[1]), 2);
  EXPECT_EQ(levels.GetLevelProgress(levels.expLevels[1] / 2), 0.5f);
  EXPECT_EQ(levels.GetLevelProgress(levels.MaxExp()), 1);
}

TEST_F(Profile, PaysForEachNewLevelAndStopsAtTheLast) {
  LevelUpData levelUp;
  Component& listener = Object::Create("listener").Add<Tracer>();
  Listen(EventID::LevelUp, listener, [&](const LevelUpData& data) { levelUp = data; });
  const StaticAccountLevelData& levels = *GameData::staticData.accountLevels;
  const int gems = user.items.gem;

  profile.Receive(ItemType::EXP, levels.expLevels[2]);
  EXPECT_EQ(levelUp.levelBefore, 1);
  EXPECT_EQ(levelUp.levelAfter, 3);
  EXPECT_EQ(user.items.gem, gems + 20);
  profile.Receive(ItemType::EXP, 2'000'000'000);
  EXPECT_EQ(profile.exp, levels.MaxExp());
}

TEST_F(Profile, ForgetsWhoLeftTheLastTeam) {
  user.heroes.ReceiveHero(HeroID::DALTON, Quality::COMMON, 1);
  const HeroID dalton = HeroID::DALTON, stranger = HeroID::VERIVUV;
  SaveTeamData team{TurretID::NONE};
  for (const auto& [slot, hero] : {std::pair(0, dalton), {1, stranger}, {4, dalton}}) team.heroes[slot] = hero;
  profile.SaveLastPlayedTeam(team);
  Restart();
  const SaveTeamData found = profile.GetLastPlayedTeam();
  EXPECT_EQ(found.turretId, TurretID::BALISTA);
  EXPECT_EQ(found.heroes.size(), 1u);
  EXPECT_EQ(found.heroes.at(0), dalton);
}

// ---- days
TEST_F(Profile, OfAPlayerWhoBeganWithoutTheServersTimeCountsFromItsFirstAnswer) {
  struct Listener : Analytics {
    explicit Listener(std::string& reported) : reported(reported) {}
    void ReportEvent(const std::string& name) override { reported += name + " "; }
    std::string& reported;
  };
  std::string reported;
  SetService<Analytics>(std::make_unique<Listener>(reported));
  GoTo(kToday);
  EXPECT_EQ(profile.firstTimeLogin, kToday);
  EXPECT_EQ(profile.lastDayLogin, kToday);
  GoTo(kToday.AddDays(4));
  GoTo(kToday.AddDays(5));
  GoTo(kToday.AddDays(7));
  EXPECT_EQ(reported, "Login day 3 Login day 7 ");
  SetService<Analytics>(nullptr);
}

TEST_F(Profile, BeginsItsDayWhenTheServersTimeComesLate) {
  profile.WatchAdsSpin();
  // The device's clock was a year ahead.
  user.campaign.lastTimeGetAfkRewards = user.abilities.lastTimeRecoverTalentPoints = kToday.AddDays(365);
  MasterInfo::SetServerTime(kToday);
  user.CheckDataTime();  // the player taps to play
  EXPECT_EQ(profile.lastDayLogin, kToday);
  EXPECT_EQ(profile.countWatchAdsSpin, 0);
  EXPECT_EQ(user.campaign.lastTimeGetAfkRewards, kToday);
  EXPECT_EQ(user.abilities.lastTimeRecoverTalentPoints, kToday);
}

TEST_F(Profile, CountsOnlyClaimedDaysOfTheCalendar) {
  GoTo(kToday);
  for (int day = 1; day <= 31; ++day) {
    profile.ClaimLoginReward();
    GoTo(kToday.AddDays(2 * day));
    GoTo(kToday.AddDays(2 * day + 1));  // nothing is claimed on this day
  }
  EXPECT_EQ(profile.loginRewardMonthIndex, 1);
  EXPECT_EQ(profile.loginRewardIndex, 1);
}

TEST_F(Profile, CountsVideosAndExchangesAnewEachDay) {
  int* const counts[]{&profile.countWatchAdsSpin,
                      &profile.countWatchAdsOpenChestFreeGems,
                      &profile.countWatchAdsOpenNormalChest,
                      &profile.countWatchAdsExchangeGold,
                      &profile.countExchangeGold2,
                      &profile.countExchangeGold3};
  GoTo(kToday);
  for (int* count : counts) *count = 1;
  GoTo(kToday.AddDays(1));
  for (const int* count : counts) EXPECT_EQ(*count, 0) << count - counts[0];
}

TEST_F(Profile, KeepsTheEightDayOfferOpenForTwoDaysAfterItsLastFreeDay) {
  GoTo(kToday);
  user.campaign.currentStageId = 109;
  EXPECT_FALSE(profile.Is8DayLoginAvailable());
  user.campaign.currentStageId = 110;
  EXPECT_TRUE(profile.Is8DayLoginAvailable());
  profile.Claim8DayLoginFree(0);
  EXPECT_FALSE(profile.IsNotify8DayLoginFree());
  GoTo(kToday.AddDays(7));
  EXPECT_TRUE(profile.IsNotify8DayLoginFree());
  for (int day = 0; day < 8; ++day) profile.Claim8DayLoginFree(day);
  GoTo(kToday.AddDays(8));
  EXPECT_TRUE(profile.Is8DayLoginAvailable());
  GoTo(kToday.AddDays(9));
  EXPECT_FALSE(profile.Is8DayLoginAvailable());
}

// ---- memberships
TEST_F(Profile, AddsBoughtDaysToAMembershipThatStillRuns) {
  GoTo(kToday);
  profile.PurchasePremiumMember(30);
  profile.PurchasePremiumMember(30);
  EXPECT_EQ(profile.timeExpiredPremium, kToday.AddDays(60));
  EXPECT_EQ(profile.vipPoints, 3760);
  EXPECT_EQ(PremiumUtils::GetMaxTimeRechargeMp(), 5);
  GoTo(kToday.AddDays(60));
  EXPECT_FALSE(profile.IsPremiumMember());
  profile.PurchasePremiumMember(14);
  EXPECT_EQ(profile.timeExpiredPremium, kToday.AddDays(74));
  EXPECT_EQ(profile.vipPoints, 3760);
}

TEST_F(Profile, GivesMembersOneGiftADay) {
  GoTo(kToday);
  profile.PurchasePremiumMember(7);
  const std::int64_t gold = user.items.gold;
  profile.ReceivePremiumDailyGifts(true);
  profile.ReceivePremiumDailyGifts(true);
  EXPECT_EQ(user.items.gold, gold + 200'000);
  const int vipGold = VipUtils::GetCurrentVipData()->dailyFreeGold;
  GoTo(kToday.AddDays(1));
  EXPECT_EQ(user.items.gold, gold + 400'000 + vipGold);
}

TEST_F(Profile, GivesVipsOneGiftADay) {
  GoTo(kToday);
  const VipData& level = *GameData::staticData.vip->GetData(2);
  profile.vipPoints = level.point;
  profile.dayGifts = {{kToday.AddDays(400)}};  // he began when the clock was a year ahead
  for (int day = 1; day <= 3; ++day) {
    const std::int64_t gold = user.items.gold;
    const int gems = user.items.gem;
    GoTo(kToday.AddDays(day));
    profile.ReceiveVipDailyGifts(true);
    Restart();
    GoTo(kToday.AddDays(day) + TimeSpan::OfHours(23));
    EXPECT_EQ(user.items.gold, gold + level.dailyFreeGold) << day;
    EXPECT_EQ(user.items.gem, gems + level.dailyFreeGems) << day;
  }
}

// ---- the copy on the server
namespace {
class CopyOnServer : public ServerTest {
protected:
  CopyOnServer() {
    GoTo(kToday);
    LogIn("ada");
    user.profile.exp = GameData::staticData.accountLevels->expLevels[2];
    PassDeviceTime(TimeSpan::OfMinutes(1));
  }
  void Save(bool isForced = false) {
    ServerCopy::SaveDataToServer(isForced, [this](bool isSaved) { told += isSaved ? "saved " : "no "; });
  }
  int SavesAfterAnswer() {
    PlayWithServer(0.1);
    return CountRequests("POST /users");
  }
  std::string told;
};
}  // namespace

TEST_F(CopyOnServer, IsSentOnceADay) {
  standIn.Add({.method = "POST", .path = "/users", .status = 500, .isOnce = true});
  Save();
  ServerCopy::SaveDataToServer(true);  // one is on its way
  EXPECT_EQ(SavesAfterAnswer(), 1);
  Save();  // not again at once
  EXPECT_EQ(SavesAfterAnswer(), 1);
  PassDeviceTime(TimeSpan::OfSeconds(30));
  Save();
  EXPECT_EQ(SavesAfterAnswer(), 2);
  PassDeviceTime(TimeSpan::OfHours(1));
  Save();
  EXPECT_EQ(SavesAfterAnswer(), 2);
  EXPECT_EQ(told, "no no saved no ");
  EXPECT_EQ(user.profile.GetNoteBackup(), "Last time backed up data: 1h ago");

  GoTo(kToday.AddDays(1));
  PassDeviceTime(TimeSpan::OfSeconds(30));
  Save();
  EXPECT_EQ(SavesAfterAnswer(), 3);
  EXPECT_TRUE(user.ReplaceWithNewData(Rows().One<std::string>("SELECT text FROM saves").value()));
}

// Who logs out waits for it.
TEST_F(CopyOnServer, FollowsTheOneOnItsWayWhenSomebodyWaits) {
  Save();
  Save(true);
  user.items.gem += 5;  // unlike a purchase, nothing sends it by itself
  PlayWithServer(0.3);
  EXPECT_EQ(told, "saved saved ");
  EXPECT_EQ(Rows().One<int>("SELECT text ->> '$.items.gem' FROM saves"), int(user.items.gem));
}

TEST_F(CopyOnServer, OfAnotherPlayerSaysNothingAboutThisOne) {
  user.serverCopy.isCompared = true;
  Save(true);
  user.ReplaceWithNewData(user.GetJsonUserData());
  EXPECT_EQ(SavesAfterAnswer(), 1);
  EXPECT_EQ(told, "saved ");
  EXPECT_FALSE(user.profile.savedDataToday);
}

TEST_F(CopyOnServer, IsNotWorthwhileBeforeLevelThree) {
  user.profile.exp -= 1;
  Save(true);
  EXPECT_EQ(SavesAfterAnswer(), 0);
  EXPECT_EQ(told, "no ");
}

TEST_F(CopyOnServer, HoldsAtOnceWhatNobodyGivesASecondTime) {
  const auto buy = [this] {
    user.items.gem += 100;
    SaveHereAndOnServer();
  };
  const auto expectAllThere = [this](const char* when) {
    PlayWithServer(0.2);
    EXPECT_EQ(Rows().One<int>("SELECT text ->> '$.items.gem' FROM saves").value_or(0), user.items.gem) << when;
  };
  user.profile.exp = 0;
  buy();
  expectAllThere("a beginner");
  buy();
  buy();
  expectAllThere("while another copy is on its way");
  ExpireTokens();
  buy();
  expectAllThere("after a long break");

  standIn.Add({.method = "POST", .path = "/users", .status = 500, .isOnce = true});
  buy();
  PlayWithServer(0.2);
  Crash();
  Save();
  expectAllThere("after a failure and a new start");

  for (const char* page : {"<html>We are back soon</html>", "\r\n<html>", "Service is resting", ""}) {
    for (const char* method : {"GET", "POST"}) standIn.Add({.method = method, .path = "/users", .body = page});
    buy();
    PlayWithServer(0.2);
    for (const char* method : {"GET", "POST"}) standIn.Forget(method, "/users");
    Restart();
    Save();
    expectAllThere("after a page in the server's place");
  }

  standIn.delay = 1000;
  buy();
  PlayWithServer(130);
  standIn.delay = 0;
  Save();
  expectAllThere("when the line has died unnoticed");
}

TEST_F(CopyOnServer, FollowsWhatWasWonAfterSomeMinutesAndWhenTheAppIsLeft) {
  GameData::intervalBackup = 600;
  const auto gemsThere = [this] { return Rows().One<int>("SELECT text ->> '$.items.gem' FROM saves").value_or(0); };
  const auto win = [this] { user.items.gem += 5, user.items.isDataChanged = true, user.Save(true); };
  Save();
  PlayWithServer(0.2);
  win();
  PassDeviceTime(TimeSpan::OfSeconds(570));
  Save();
  EXPECT_EQ(SavesAfterAnswer(), 1);
  PassDeviceTime(TimeSpan::OfSeconds(31));
  Save();
  EXPECT_EQ(SavesAfterAnswer(), 2);
  EXPECT_EQ(gemsThere(), int(user.items.gem));

  ServerCopy::SaveBeforeLeaving();
  EXPECT_EQ(SavesAfterAnswer(), 2) << "nothing is new";
  win();
  ServerCopy::SaveBeforeLeaving();
  win();
  ServerCopy::SaveBeforeLeaving();  // behind the one that is on its way
  EXPECT_EQ(SavesAfterAnswer(), 4);
  EXPECT_EQ(gemsThere(), int(user.items.gem));

  ServerCopy::LookAnew();  // he has come back for a moment
  win();
  ServerCopy::SaveBeforeLeaving();
  EXPECT_EQ(CountRequests("POST /users"), 5) << "a page hears no answer from now on";
}

// Then the game goes on with the account's save by itself.
TEST_F(CopyOnServer, IsFollowedWhereNothingWasWonSinceItGrewFromThisSave) {
  SaveHereAndOnServer();
  PlayWithServer(0.2);
  const std::string own = Rows().One<std::string>("SELECT text FROM saves").value();
  const auto withNumbers = [&](const std::string& numbers) {
    return MergeJson(own, "{\"profile\":{\"copiesOnTheirWay\":" + numbers + "}}");
  };
  const std::string number = std::to_string(ServerCopy::NumberOf(own)), grown = withNumbers("[" + number + ",7]");
  EXPECT_TRUE(ServerCopy::HasGrownInto(grown));
  EXPECT_FALSE(ServerCopy::HasGrownInto(MergeJson(grown, R"({"version":1000})")));

  GoTo(kToday.AddDays(1));
  Restart();
  EXPECT_TRUE(ServerCopy::HasGrownInto(grown)) << "a new day is nothing that he has won";
  user.items.gem += 5;
  user.items.isDataChanged = true;
  user.Save(true);
  EXPECT_FALSE(ServerCopy::HasGrownInto(grown));
  EXPECT_FALSE(ServerCopy::HasGrownInto(withNumbers("[6,7]"))) << "it began beside this one";
  EXPECT_TRUE(ServerCopy::HasGrownInto(MergeJson(withNumbers("[6,7]"), R"({"items":{"gem":1000}})")))
      << "it has all of this one but the new day";
}

// On a day when he only opened the other phone, a member's gifts came there, and nothing was won.
TEST_F(CopyOnServer, BringsTheGiftsOfADayThatThisPhoneHasNotBegun) {
  user.profile.timeExpiredPremium = kToday.AddDays(30);
  SaveHereAndOnServer();
  PlayWithServer(0.2);
  const int gems = user.items.gem;
  const auto copy = [this] { return Rows().One<std::string>("SELECT text FROM saves").value(); };
  const auto start = [this](const std::string& save, int day) {
    user.ReplaceWithNewData(save);
    GoTo(kToday.AddDays(day));
    Restart();
    ServerCopy::LookAnew();
    Save();
    PlayWithServer(0.2);
  };
  const std::string onThisPhone = copy();
  start(onThisPhone, 1);
  const std::string onTheOther = copy();
  for (const std::string& save : {onThisPhone, onTheOther}) {
    start(save, 2);
    EXPECT_FALSE(ServerCopy::IsOfOtherPhone());
    EXPECT_EQ(user.items.gem, gems + 2 * 500);
  }

  // A phone with an older version has followed that one: its save names no days, but has the gifts of all.
  const std::string named = copy(), unnamed = MergeJson(named, R"({"profile":{"dayGifts":null}})");
  EXPECT_TRUE(WithGiftsOf(named, unnamed) == unnamed);
  start(unnamed, 2);
  EXPECT_EQ(user.items.gem, gems + 2 * 500);
}

// He has renewed his membership on one phone, and begins the next day on the other, which doesn't know of that yet.
TEST_F(CopyOnServer, BringsAVipsGiftsOfADayBesidesThoseOfAMember) {
  const VipData& level = *GameData::staticData.vip->GetData(2);
  user.profile.vipPoints = level.point;
  SaveHereAndOnServer();
  PlayWithServer(0.2);
  const std::string renewed =
      MergeJson(user.GetJsonUserData(), "{\"profile\":{\"timeExpiredPremium\":" + ToText(kToday.AddDays(30)) + "}}");
  const int gems = user.items.gem;
  GoTo(kToday.AddDays(1));
  Restart();
  EXPECT_EQ(user.items.gem, gems + level.dailyFreeGems);
  user.ReplaceWithNewData(WithGiftsOf(user.GetJsonUserData(), renewed));
  Restart();
  EXPECT_EQ(user.items.gem, gems + level.dailyFreeGems + 500);
}

TEST_F(CopyOnServer, BringsNoGiftsAgainThatThisSaveHasWithoutNamingThem) {
  user.profile.timeExpiredPremium = kToday.AddDays(60);
  for (int day = 1; day <= 10; ++day) GoTo(kToday.AddDays(day));
  SaveHereAndOnServer();
  PlayWithServer(0.2);
  const int gems = user.items.gem;
  const auto look = [this] {
    ServerCopy::LookAnew();
    Save();
    PlayWithServer(0.2);
  };
  // An older version has gone on with it and was updated, and the server's time is late.
  standIn.Add({.method = "GET", .path = "/time", .status = 500});
  MasterInfo::Forget();
  user.ReplaceWithNewData(MergeJson(user.GetJsonUserData(), R"({"profile":{"dayGifts":null}})"));
  Restart();
  look();
  EXPECT_EQ(user.items.gem, gems);

  GoTo(kToday.AddDays(11));
  Restart();
  GoTo(kToday.AddDays(12));  // while he plays
  PassDeviceTime(TimeSpan::OfMinutes(20));
  look();
  PlayerStore().Set("data_user_turrets", "{");
  ExpectError("data_user_turrets can't be read whole");
  Crash();
  look();
  EXPECT_EQ(user.items.gem, gems + 2 * 500) << "another record was damaged";
}

TEST_F(CopyOnServer, IsKnownAgainAfterTheServerHasRefusedManyOthers) {
  SaveHereAndOnServer();
  PlayWithServer(0.2);
  const std::string backup = Rows().One<std::string>("SELECT text FROM saves").value();
  standIn.Add({.method = "POST", .path = "/users", .status = 500});
  for (int purchase = 0; purchase < 110; ++purchase) {
    SaveHereAndOnServer();
    PlayWithServer(0.05);
  }
  EXPECT_TRUE(ServerCopy::HasGrownFrom(backup));
}

// Also in a run that has sent copies already, and when the other phone has spent more than it has won.
TEST_F(CopyOnServer, OfAnotherPhoneStays) {
  Save();
  PlayWithServer(0.2);
  Rows().Run(
      "UPDATE saves SET text = json_set(text, '$.profile.exp', 0, '$.profile.userName', 'Tablet', "
      "'$.profile.copiesOnTheirWay', json('[1, 2]'))");
  const auto expectTablet = [this] {
    PlayWithServer(0.2);
    EXPECT_EQ(Rows().One<std::string>("SELECT text ->> '$.profile.userName' FROM saves"), "Tablet");
  };
  SaveHereAndOnServer();
  expectTablet();
  GoTo(kToday.AddDays(1));
  Save();
  expectTablet();
  Crash();
  SaveHereAndOnServer();
  expectTablet();
}

TEST_F(CopyOnServer, WithoutANumberIsNobodysPredecessor) {
  EXPECT_FALSE(ServerCopy::HasGrownFrom(R"({"profile":{"userName":"Ada"}})"));
}

TEST_F(CopyOnServer, OfANewerGameStays) {
  Save();
  PlayWithServer(0.2);
  Rows().Run("UPDATE saves SET text = json_set(text, '$.version', 1000)");
  Crash();
  SaveHereAndOnServer();
  PlayWithServer(0.2);
  EXPECT_EQ(Rows().One<int>("SELECT text ->> '$.version' FROM saves"), 1000);
}

TEST_F(CopyOnServer, GoesOnAfterTheServerHasGoneBackToABackup) {
  SaveHereAndOnServer();
  PlayWithServer(0.2);
  const std::string backup = Rows().One<std::string>("SELECT text FROM saves").value();
  for (const bool isLost : {false, true}) {
    for (int purchase = 0; purchase < 3; ++purchase) {
      user.items.gem += 100;
      SaveHereAndOnServer();
      PlayWithServer(0.2);
    }
    isLost ? Rows().Run("DELETE FROM saves") : Rows().Run("UPDATE saves SET text = ?1", backup);
    Restart();
    Save();
    PlayWithServer(0.2);
    EXPECT_EQ(Rows().One<int>("SELECT text ->> '$.items.gem' FROM saves"), int(user.items.gem));
  }
}

// ---- other players
TEST_F(CopyOnServer, OfAnotherPlayersArenaTeamIsTwoMinutesOldAtMost) {
  const std::string id = "wanderer-0";  // the first of his league
  const auto pointsOf = [&](const std::string& player) {
    int points = -1;
    GetArenaDataById(player, [&](const PlayerArenaData* found) { points = found ? found->point : 0; });
    PlayWithServer(0.1);
    return points;
  };
  EXPECT_EQ(pointsOf(id), 2200);
  SetArenaPoints(id, 7);
  PassDeviceTime(TimeSpan::OfSeconds(118));
  EXPECT_EQ(pointsOf(id), 2200);
  PassDeviceTime(TimeSpan::OfSeconds(2));
  EXPECT_EQ(pointsOf(id), 7);
  EXPECT_EQ(pointsOf("nobody"), 0);
}
