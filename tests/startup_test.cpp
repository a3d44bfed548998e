// The clock, the remote configuration and the tracker that goes along with every scene.
#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/ids/event_id.h"
#include "core/ids/game_event.h"
#include "core/ids/heroes.h"
#include "core/ids/missions.h"
#include "core/master_info.h"
#include "core/this_run.h"
#include "data/modes/mode_maze_data.h"
#include "data/records/user_mission_data.h"
#include "data/records/user_profile_data.h"
#include "engine/base/device_clock.h"
#include "server_fixture.h"
#include "startup/remote_config_manager.h"
#include "startup/server_time.h"
#include "startup/tracker_controller.h"

namespace {
class Startup : public ServerTest {
protected:
  Startup() {
    standIn.game.clock = [this] { return serverTime; };
  }
  ~Startup() override {
    RemoteConfig::isFetchedData = false;
    RemoteConfig::response = {};
    ModeMazeData::isOpen = false;
  }
  void AnswerRemote(const std::string& document) {
    standIn.Add({.method = "GET", .path = "/static/remote_config.txt", .body = document, .isOnce = true});
    RemoteConfigManager::Fetch();
    PlayWithServer(.1);
  }
  DateTime serverTime{2024, 5, 17};
};
}  // namespace

TEST_F(Startup, TheServersTimeGoesOnWhateverTheDeviceShows) {
  EXPECT_EQ(MasterInfo::GetCurrentDateTime(), DeviceNow());
  standIn.Add({.method = "GET", .path = "/time", .body = "<html>soon</html>", .isOnce = true});
  std::string told;
  const auto tell = [&](const char* name) {
    return [&told, name](const auto& clock) { told += name + ToIsoText(clock ? clock->dateTime : DateTime()) + " "; };
  };
  ServerTime::GetData(false, tell("none="));
  PlayWithServer(.1);
  EXPECT_FALSE(MasterInfo::IsFetchedData());

  ServerTime::GetData(false, tell("never="));
  ServerTime::GetData(false, tell("first="));
  PlayWithServer(.1);
  EXPECT_EQ(CountRequests("GET /time"), 2);
  ServerTime::GetData(false, tell("known="));
  EXPECT_EQ(CountRequests("GET /time"), 2);
  const std::string first = ToIsoText(serverTime);
  EXPECT_EQ(told, "none=" + ToIsoText(DateTime()) + " first=" + first + " known=" + first + " ");
  SetDeviceClock(DateTime(2031, 1, 1));
  PassDeviceTime(TimeSpan::OfSeconds(90));
  EXPECT_EQ(MasterInfo::GetCurrentDateTime(), serverTime + TimeSpan::OfSeconds(90));

  MasterInfo::SetServerTime(serverTime);  // late, from another question
  EXPECT_EQ(MasterInfo::GetCurrentDateTime(), serverTime + TimeSpan::OfSeconds(90));
}

TEST_F(Startup, TheTimeMayComeFromAPlainPage) {
  std::optional<DateTime> told;
  const auto ask = [&](const std::string& body) {
    const int version = GameConfig::Instance()->version;
    standIn.Add({.method = "GET", .path = Format("/clock?platform=0&version={0}", version), .body = body});
    told.reset();
    ServerTime::RoutineGetData("own://server/clock", [&](const auto& clock) {
      if (clock) told = clock->dateTime;
    });
    PlayWithServer(.1);
    return told;
  };
  EXPECT_FALSE(ask("soon"));
  EXPECT_EQ(ask(R"({"dateTime":"2024-05-17T00:00:00Z"})"), serverTime);
  EXPECT_EQ(ask(R"({"dateTime":"2023-01-01T00:00:00Z"})"), serverTime) << "the clock only moves forward";
}

TEST_F(Startup, TheRemoteConfigurationReachesWhomItBelongsTo) {
  GameConfig& config = *GameConfig::Instance();
  config.version = 50;
  config.eventLegionWarHeroes = {HeroID::MINA, HeroID::DALTON};
  AnswerRemote(R"({"is_enable_chat": "maybe", "is_enable_guild": 1})");  // makes no sense: nothing of it counts
  EXPECT_FALSE(RemoteConfig::isFetchedData);

  AnswerRemote(R"({"time_event_bingo": 5000, "is_enable_chat": 2, "event_legion_war_heroes": [3], "unheard_of": 1,
                   "interval_save_data": 1200, "version_unlock_tower_android": 51, "locked_hero": [7],
                   "should_update_version_android": 55, "force_update_version_android": 40,
                   "data_package_step": {"timeBegin": 1000, "dayDuration": 7},
                   "data_event_ultimate_forge": {"timeBegin": 1715700000000, "dayDuration": 7}})");
  EXPECT_TRUE(RemoteConfig::isFetchedData);
  EXPECT_EQ(config.GetTimeEventStart(GameEvent::BINGO), DateTime::FromUnixMilliseconds(5000));
  EXPECT_FALSE(config.isEnableChat);                             // only 1 is on
  EXPECT_FALSE(config.isEnableGuild);                            // off unless the server says so ...
  EXPECT_TRUE(config.isEnableGiftcode && ModeMazeData::isOpen);  // ... which are on
  EXPECT_FALSE(config.isEnableTower);
  EXPECT_EQ(config.eventLegionWarHeroes.size(), 2u);  // one is not enough for a war
  EXPECT_TRUE(config.IsLockedSummon(HeroID(7)));
  EXPECT_EQ(GameData::intervalBackup, 1200);
  EXPECT_EQ(MasterInfo::GetAppStatus(), AppStatus::SHOULD_UPDATE);
  EXPECT_EQ(RemoteConfig::response.data_package_step->dayDuration, 7);
  EXPECT_FALSE(RemoteConfig::IsActiveEventUltimateForge()) << "the server's time is not known yet";
  MasterInfo::SetServerTime(serverTime);
  EXPECT_TRUE(RemoteConfig::IsActiveEventUltimateForge());

  RemoteConfigManager::Fetch();
  PlayWithServer(.1);
  EXPECT_EQ(CountRequests("GET /static/remote_config.txt"), 2);
  MasterInfo::shouldUpdateVersion = MasterInfo::forceUpdateVersion = 0;
  GameData::intervalBackup = 600;
}

TEST_F(Startup, OffersWhoseDaysHaveEndedAreAskedForAnewForAMinute) {
  const auto answer = [&](DateTime begin) {
    AnswerRemote(Format(R"({"data_package_step": {"timeBegin": {0}, "dayDuration": 2}})", begin.UnixMilliseconds()));
    return RemoteConfig::response.data_package_step->GetDateTimeBegin();
  };
  MasterInfo::SetServerTime(serverTime);
  const DateTime first = serverTime.AddDays(-1), next = serverTime.AddDays(1);
  EXPECT_EQ(answer(first), first);
  EXPECT_FALSE(RemoteConfigManager::IsNewsDue());
  PassDeviceTime(TimeSpan::OfDays(1));
  EXPECT_TRUE(RemoteConfigManager::IsNewsDue());
  EXPECT_EQ(answer(serverTime.AddDays(400)), first) << "that server's date isn't the game's";
  EXPECT_EQ(answer(next), next);
  PassDeviceTime(TimeSpan::OfDays(3));
  EXPECT_EQ(answer(next), next);
  EXPECT_FALSE(RemoteConfigManager::IsNewsDue()) << "they ended long ago: none follow";
}

TEST_F(Startup, ADayBeginsOnceAtTheServersMidnightInEveryScene) {
  MasterInfo::SetServerTime(DateTime({2024, 5, 17, 23, 59, 58}));
  user.CheckNewDay();
  TrackerController::Begin();
  Component& listener = KeeperOfRun().Add<Tracer>();
  int days = 0;
  Listen(EventID::NewDay, listener, [&] { ++days; });
  PlayWithServer(1);
  EXPECT_EQ(TrackerController::FormattedTimeLeftNewDay(), "00:00:02");  // the device's clock stands still
  PassDeviceTime(TimeSpan::OfSeconds(3));
  PlayWithServer(3);
  EXPECT_EQ(days, 1);
  EXPECT_EQ(user.profile.lastDayLogin, DateTime(2024, 5, 18));

  TrackerController::Reset();
  PassDeviceTime(TimeSpan::OfDays(1));
  PlayWithServer(2);
  EXPECT_EQ(days, 1);
}

TEST_F(Startup, TellsOfTheServersTimeOnlyWhenItCameLate) {
  int told = 0;
  Listen(EventID::MasterInfoReconnect, Object::Create("listener").Add<Tracer>(), [&] { ++told; });
  TrackerController::Begin();
  PlayWithServer(2);
  EXPECT_EQ(told, 0);
  MasterInfo::SetServerTime(serverTime);
  PlayWithServer(3);
  EXPECT_EQ(told, 1);
  TrackerController::Reset();
  PlayWithServer(0.1);
  TrackerController::Begin();
  PlayWithServer(2);
  EXPECT_EQ(told, 1);
}

TEST_F(Startup, WhatThePlayerDoesCountsForHisMissionsInEveryScene) {
  TrackerController::Begin();
  for (int scene = 0; scene < 2; ++scene) {
    LoadScene("examples/Win");
    PlayWithServer(.1);
    PostEvent(EventID::SpinStart);
  }
  EXPECT_EQ(user.missions.daily.GetData(MissionType::LUCKY_SPIN)->progress, 2);
}
