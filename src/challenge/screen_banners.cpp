// The challenges with screens of their own.
#include "challenge/challenge_banner.h"
#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/modes/mode_maze_data.h"
#include "data/modes/tower_floor_data.h"
#include "data/profile/vip_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/user_data.h"
#include "home/lobby/online_play.h"
#include "startup/net/db_service.h"
#include "startup/outside/player_account.h"
#include "views/account_door.h"

namespace {
class ScreenBanner : public ChallengeBanner {
public:
  std::string screen;  // its key
  FIELDS_OF(ChallengeBanner, screen)
  void Enter() override { OpenUI(screen); }

protected:
  static std::string SeasonEnds(TimeSpan left) { return Localize("Season ends in: {0}", GetFormattedTimerLong(left)); }
  static std::string Refreshes(DateTime when) {
    return Localize("Refreshed after {0}", GetFormattedTimerLong(when - MasterInfo::GetCurrentDateTime()));
  }
};

// Those that players fight on the game server, with a game of today.
class OnlineBanner : public ScreenBanner {
public:
  void Enter() override {
    if (CheckOnlinePlay()) ScreenBanner::Enter();
  }
};

class BannerModeWorldBoss : public OnlineBanner {
  std::optional<Entries> Today() const override {
    return Entries{User().challenges.countPlayedWorldBoss, VipUtils::GetDailyLimitWorldBoss()};
  }
  std::string State() const override { return SeasonEnds(MasterInfo::GetWeekTimeLeft()); }
};
COMPONENT(BannerModeWorldBoss)

// Only who is logged in can be fought by others.
class BannerModeArena : public OnlineBanner {
public:
  FIELDS_OF(OnlineBanner, btConnect)
  void OnCreate() override {
    OnlineBanner::OnCreate();
    btConnect->clicked.Connect(*this, [] { LinkAccount(); });
    Listen(EventID::LinkFacebookDone, *this, [this] { Refresh(); });
  }

private:
  Ref<Button> btConnect;

  std::vector<Ref<Button>> WaysIn() const override { return {btPlay, btConnect}; }
  std::optional<Entries> Today() const override {
    return Entries{.played = User().challenges.countPlayedArena,
                   .limit = StaticValue::DAILY_FREE_ARENA_BATTLE,
                   .canBuyMore = true};
  }
  std::string State() const override {
    const bool isLoggedIn = Service<PlayerAccount>().IsLoggedIn();
    btPlay->object.SetShown(isLoggedIn);
    btConnect->object.SetShown(!isLoggedIn);
    return SeasonEnds(DBArena::GetSeasonTimeLeft());
  }
  void Play() override {
    DBService::Instance()->dbUser.CheckBlock(nullptr, WhileOpen(*this, [this] { Enter(); }));
  }
};
COMPONENT(BannerModeArena)

class BannerModeDungeon : public ScreenBanner {
  std::string State() const override { return Refreshes(UserChallengeData::GetDungeonDayEnd()); }
  bool IsDone() const override { return User().challenges.HasConqueredDungeon(); }
};
COMPONENT(BannerModeDungeon)

class BannerModeTower : public ScreenBanner {
  bool IsOffered() const override { return GameConfig::Instance()->isEnableTower; }
  std::string State() const override {
    const int next = User().challenges.towerFloorPassed + 1;
    return Localize("Floor {0}", std::min(next, GameData::staticData.tower->GetTotalFloors()));
  }
  bool IsDone() const override {
    return User().challenges.towerFloorPassed >= GameData::staticData.tower->GetTotalFloors();
  }
};
COMPONENT(BannerModeTower)

class BannerModeMaze : public OnlineBanner {
public:
  FIELDS_OF(OnlineBanner, btReset)
  void OnCreate() override {
    OnlineBanner::OnCreate();
    btReset->clicked.Connect(*this, [this] {
      btReset->object.Hide();
      User().maze.Reset();
    });
  }
  void OnEnable() override { btReset->object.SetShown(GameConfig::Instance()->isDisableBlock); }

private:
  Ref<Button> btReset;

  bool IsOffered() const override { return ModeMazeData::isOpen; }
  std::string State() const override { return Refreshes(UserModeMazeData::GetDayEnd()); }
  bool IsDone() const override { return User().maze.IsConquered(); }
};
COMPONENT(BannerModeMaze)
}  // namespace
