#include "startup/tracker_controller.h"

#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/home_screen.h"
#include "core/ids/event_id.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/missions/mission_data.h"
#include "data/profile/vip_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/rules/mission_object.h"
#include "data/user_data.h"
#include "engine/platform/store.h"
#include "startup/net/db_service.h"
#include "startup/net/player_guild.h"
#include "startup/net/server_copy.h"
#include "startup/outside/mediation_ads.h"
#include "startup/remote_config_manager.h"
#include "startup/server_time.h"
#include "startup/shown_in_run.h"
#include "startup/tutorial/tutorial_controller.h"

namespace {
constexpr double kReconnectRest = 5;  // real seconds from one question to the next
constexpr int kFirstStageWithAds = 110;
constexpr float kLevelUpAtHome = .5f;  // seconds, so that the player sees what brought the level

DateTime NextDay() { return MasterInfo::GetCurrentDateTime().StartOfDay().AddDays(1); }
bool IsHome() { return SceneName() == "Home"; }
}  // namespace

std::string TrackerController::FormattedTimeLeftNewDay() {
  return GetFormattedTimerShort(NextDay() - MasterInfo::GetCurrentDateTime());
}
std::string TrackerController::FormattedTimeLeftNewWeek() {
  return GetFormattedTimerLong(MasterInfo::GetWeekTimeLeft());
}
std::string TrackerController::FormattedTimeLeftNewMonth() {
  return GetFormattedTimerLong(MasterInfo::GetMonthTimeLeft());
}

void TrackerController::Begin() {
  if (Instance()) return;
  Object& object = Object::Create("TrackerController");
  object.Keep();
  object.Add<TrackerController>();
}

void TrackerController::Reset() {
  if (const Ref<TrackerController> tracker = Instance()) tracker->object.Destroy();
}

void TrackerController::OnCreate() {
  isTimeMissing = !MasterInfo::IsFetchedData();
  std::set<MissionType> missions;
  for (const MissionData& mission : GameData::staticData.dailyMissions->missions) missions.insert(mission.type);
  for (const MissionType mission : missions) object.Add<MissionObject>().Init(mission);
  SceneLoaded().Connect(*this, [this] { OnSceneLoaded(); });
  AppLeft().Connect(*this, ServerCopy::SaveBeforeLeaving);  // a phone may end the game without another word
  AppReturned().Connect(*this, [this] {
    CheckNewDay();  // before a finger meets yesterday
    ServerCopy::LookAnew();
  });
  OnSceneLoaded();
}

void TrackerController::OnStart() { Start(RoutineTick()); }

// The event bus of the scene before is gone, with all who listened.
void TrackerController::OnSceneLoaded() {
  for (MissionObject* mission : object.FindBelow<MissionObject>()) mission->RegisterListeners();
  Listen(EventID::LevelUp, *this, [this](const LevelUpData& reached) {
    levelUp = reached;
    if (IsHome()) ShowLevelUp(kLevelUpAtHome);
  });
  Listen(EventID::NewDay, *this, [] {
    if (const Ref<DBService> server = DBService::Instance()) server->OnNewDay();
  });
  ShowLevelUp(IsHome() ? kLevelUpAtHome : 0);  // there a tab may come first, and close what is open
  if (!IsHome()) return;
  PlayerStore().Flush();
  MediationAds::HideBannerAd();  // also when he has paid since it showed
}

// ---- every second
Routine TrackerController::RoutineTick() {
  while (true) {
    Guarded("tracker", [this] { Tick(); });
    co_await Seconds(1);
  }
}

void TrackerController::Tick() {
  CheckNewDay();
  CheckWindows();
  User().Save(false);
  if (User().TakeChange() && EventDispatcher::Instance().IsHeard(EventID::PlayerChanged))  // else no page is open
    PostEvent(EventID::PlayerChanged);
  if (IsHome()) TickAtHome();
}

// Also when the server's time comes late: the save was loaded without a look at the date.
void TrackerController::CheckNewDay() {
  if (!MasterInfo::IsFetchedData() || MasterInfo::GetCurrentDateTime() < newDay) return;
  newDay = NextDay();
  User().CheckNewDay();
  if (!std::exchange(isTimeMissing, false)) return;
  DebugCustom::Log("MasterInfo Reconnected Success");
  PostEvent(EventID::MasterInfoReconnect);
}

void TrackerController::CheckWindows() {
  if (knowsWindows || !MasterInfo::IsFetchedData() || !RemoteConfig::isFetchedData) return;
  knowsWindows = true;
  User().CheckDataTime();
}

void TrackerController::TickAtHome() {
  if (const Ref<HomeScreen> home = HomeScreen::Instance()) home->CheckNotifications();
  if (Time::real - lastTimeTryReconnect >= kReconnectRest) Reconnect();
  WarnIfNotSaved();
  ServerCopy::AskWhenHomeIsFree();
  // There the player may be about to change his account.
  if (!UIManager::Instance()->IsOpen(UIKey::SETTINGS)) ServerCopy::SaveDataToServer(false);
}

void TrackerController::Reconnect() {
  lastTimeTryReconnect = Time::real;
  if (const Ref<DBService> server = DBService::Instance()) server->SendReports();
  AskForGuild();
  if (!MasterInfo::IsFetchedData()) {
    DebugCustom::Log("MasterInfo Reconnecting...");
    ServerTime::GetData();
  }
  if (RemoteConfigManager::IsNewsDue()) {
    DebugCustom::Log("RemoteConfigManager is fetching...");
    RemoteConfigManager::Fetch([self = Ref(*this)](bool isTaken) {
      if (self && isTaken) self->knowsWindows = false;
    });
  }
}

// Which calls him by the red dot of its button.
void TrackerController::AskForGuild() {
  if (!DBService::IsLoginSuccess() || !HasReached(CampaignUtils::STAGE_UNLOCK_GUILD)) return;
  if (ThisRun<GuildOfRun>().isGettingUserGuild || std::exchange(isAskingForGuild, true)) return;
  DBService::Instance()->dbGuild.GetUserGuild([self = Ref(*this)](bool) {
    if (self) self->isAskingForGuild = false;
  });
}

// When nothing is open and no lesson runs: a notice would take the place of another, or count as a lesson's step.
void TrackerController::WarnIfNotSaved() {
  if (hasWarned || PlayerStore().IsSaved() || UIManager::Instance()->IsBusy() || TutorialController::IsActivating())
    return;
  hasWarned = true;
  UIManager::Instance()->ShowNotice(
      {.content = "Your progress can't be saved on this device.\nPlease free some space before you close the game.",
       .isUnasked = true});
}

// ---- account levels
bool TrackerController::ShowLevelUp(float delay) {
  if (!levelUp) return false;
  UIManager::Instance()->ActiveShield(true);
  After(delay, [this] {
    UIManager::Instance()->ActiveShield(false);
    if (!levelUp) return;  // it was asked for twice
    OpenUI<LevelUpScreen>(UIKey::LEVEL_UP, [reached = *levelUp](LevelUpScreen& screen) { screen.Open(reached); });
    levelUp.reset();
  });
  return true;
}

// ---- ads
void TrackerController::ShowAdBattle() {
  const UserData& user = User();
  const int interval = GameConfig::Instance()->intervalAdBattle;
  if (interval <= 0 || user.purchases.isEverPurchased || VipUtils::IsUnlockFastAds()) return;
  if (user.campaign.currentStageId < kFirstStageWithAds) return;
  if (MasterInfo::GetCurrentDateTime() - user.profile.firstTimeLogin < TimeSpan::OfDays(1)) return;
  if (++ThisRun<ShownInRun>().countBattleShowAds < interval) return;
  MediationAds::Instance()->ShowInterstitialAd("interstitial_win_battle", [](ShowResult result) {
    if (result == ShowResult::Finished) ThisRun<ShownInRun>().countBattleShowAds = 0;  // else the next battle tries
  });
}

void TrackerController::ShowLevelUpOrAd() {
  constexpr float kReading = 1;  // seconds
  if (const Ref<TrackerController> tracker = Instance(); !tracker || !tracker->ShowLevelUp(kReading)) ShowAdBattle();
}
