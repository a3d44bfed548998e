#include "startup/remote_config_manager.h"

#include <algorithm>

#include "core/audio_tag.h"
#include "core/debug_custom.h"
#include "core/game_config.h"
#include "core/master_info.h"
#include "core/ping_manager.h"
#include "core/scenes.h"
#include "core/ui/ui_manager.h"
#include "data/events/hero_evolution_data.h"
#include "data/game_data.h"
#include "data/modes/mode_maze_data.h"
#include "data/records/user_event_evolution.h"
#include "engine/app/app.h"
#include "engine/base/device_clock.h"
#include "engine/platform/device.h"
#include "engine/ui/widget_sound.h"
#include "startup/net/db_service.h"

namespace {
Ref<DBService> asked;  // its answer is on its way
TimeSpan heardAt;      // of the device's uptime: dates may be wrong

std::vector<HeroID> ToHeroes(const std::vector<int>& ids) {
  std::vector<HeroID> heroes;
  for (const int id : ids) heroes.push_back(HeroID(id));
  return heroes;
}

void Apply(const RemoteConfigResponse& remote, GameConfig& config) {
  for (const auto& [event, begin] : remote.eventStarts)
    config.SetTimeEventStart(event, DateTime::FromUnixMilliseconds(begin));
  config.lockedHeroes = ToHeroes(remote.locked_hero);
  if (remote.event_legion_war_heroes.size() >= 2)
    config.eventLegionWarHeroes = ToHeroes(remote.event_legion_war_heroes);
  config.isEnableGuild = remote.is_enable_guild == 1;
  config.isEnableChat = remote.is_enable_chat == 1;
  config.isEnableGiftcode = remote.is_enable_gift_code == 1;
  config.isEnableBanner = remote.android_enable_banner == 1;
  config.intervalAdBattle = remote.android_interval_ad_battle;
  config.isEnableTower =
      remote.version_unlock_tower_android > 0 && config.version >= remote.version_unlock_tower_android;
  if (config.buildMode == BuildMode::Production) config.enableEventTheme = remote.enable_theme_lobby_android == 1;
  config.moreGameUrl = remote.link_more_game_android;
  config.communityDiscordUrl = remote.community_discord;
}

void Apply(const RemoteConfigResponse& remote) {
  MasterInfo::shouldUpdateVersion = remote.should_update_version_android;
  MasterInfo::forceUpdateVersion = remote.force_update_version_android;
  GameData::intervalBackup = float(remote.interval_save_data);
  if (const Ref<PingManager> ping = PingManager::Instance()) ping->defaultUrl = remote.url_ping;
  EventHeroEvolutionData::remoteData = remote.eventHeroEvolution;
  ModeMazeData::isOpen = remote.is_enable_maze == 1;
  Apply(remote, *GameConfig::Instance());
}

bool TakeRemoteConfig(const ServerAnswer& answer) {
  const auto remote = answer.Read<std::optional<RemoteConfigResponse>>();
  if (!remote || !*remote) {
    DebugCustom::LogWarning(remote ? "RemoteResponse=NULL" : "DBUtility GetRemote error");
    return false;
  }
  heardAt = DeviceUptime();
  if (RemoteConfig::isFetchedData && std::ranges::none_of((*remote)->Windows(), &EventTimeData::IsActivateNow))
    return false;  // no others follow, or its date isn't the game's
  RemoteConfig::response = **remote;
  DebugCustom::Log("Remote=" + ToText(RemoteConfig::response));
  RemoteConfig::isFetchedData = Guarded("DBUtility GetRemote error", [] { Apply(RemoteConfig::response); });
  return RemoteConfig::isFetchedData;
}

void DemandUpdate() {
  PlayWidgetSound(AudioTag::SFX_NOTIFICATION);
  UIManager::Instance()->ShowNotice({.content = "A new version is available.\nPlease update game!",
                                     .isBackable = false,
                                     .isUnasked = true,
                                     .labelYes = LabelForUpdate(),
                                     .yes = LeaveForUpdate});
}
}  // namespace

void LeaveForUpdate() {
  ThisDevice().OpenLink(GameConfig::Instance()->gameUrl);
  QuitApp();
}
std::string LabelForUpdate() { return GameConfig::Instance()->gameUrl.empty() ? "Exit game" : "Confirm"; }

bool RemoteConfigManager::IsNewsDue() {
  if (!RemoteConfig::isFetchedData) return true;
  if (!MasterInfo::IsFetchedData()) return false;
  const TimeSpan kClocksDiffer = TimeSpan::OfMinutes(1);  // the server may have told old days just before their end
  const DateTime now = MasterInfo::GetCurrentDateTime(), heard = now - (DeviceUptime() - heardAt) - kClocksDiffer;
  return std::ranges::any_of(RemoteConfig::response.Windows(), [=](const EventTimeData& window) {
    return window.GetDateTimeEnd() > heard && window.GetDateTimeEnd() <= now;
  });
}

void RemoteConfigManager::Fetch(std::function<void(bool isSuccess)> done) {
  if (!done) done = [](bool) {};
  const Ref<DBService> server = DBService::Instance();
  if (!server || asked) return;
  if (!IsNewsDue()) return done(true);
  asked = server;
  server->dbUtility.GetRemote([done](const ServerAnswer& answer) {
    asked = {};
    const bool isTaken = !IsInBattle() && TakeRemoteConfig(answer);  // home asks again
    done(isTaken);
    if (isTaken && MasterInfo::GetAppStatus() == AppStatus::FORCE_UPDATE) DemandUpdate();
  });
}
