// The document with which the game server switches features and events on and off. It is asked for once in each run,
// and again when the days of its offers have ended: it tells only those that are on.
//   RemoteConfig::response.data_package_step
#pragma once
#include <optional>

#include "data/events/event_time_data.h"

// When each timed event begins, in Unix milliseconds; its table names its key in the document.
struct RemoteEventStarts {
  OrderedMap<GameEvent, std::int64_t> eventStarts;
  void VisitFields(FieldVisitor& visitor);
};

// What the document leaves out has these values. Its windows are asked for where their offers are; all else goes to
// GameConfig and to whom it belongs.
struct RemoteConfigResponse : RemoteEventStarts {
  int should_update_version_android = 0, force_update_version_android = 0;
  std::string url_ping = "https://www.example.com/";
  int interval_save_data = 900;  // seconds
  float ratePurchase = .7f;
  std::optional<EventTimeData> data_package_monthly, data_package_step, data_event_ultimate_forge;
  std::optional<EventTimeData> data_event_hero_evolution;  // servers send it; eventHeroEvolution has taken its place

  // Switches: only 1 is on.
  int enable_theme_lobby_android = 0, is_enable_gift_code = 1, is_enable_guild = 0, is_enable_chat = 1;
  int android_enable_banner = 0, is_enable_maze = 1;

  std::string community_discord, link_more_game_android;
  std::vector<int> locked_hero, event_legion_war_heroes;  // may name heroes of later versions
  int android_interval_ad_battle = 2;
  int version_unlock_tower_android = 0;  // 0: the tower is off
  std::vector<EventHeroEvolutionRemoteData> eventHeroEvolution;

  std::vector<EventTimeData> Windows() const;

  FIELDS_OF(RemoteEventStarts, should_update_version_android, force_update_version_android, url_ping,
            interval_save_data, ratePurchase, data_package_monthly, data_package_step, data_event_ultimate_forge,
            data_event_hero_evolution, enable_theme_lobby_android, is_enable_gift_code, is_enable_guild, is_enable_chat,
            community_discord, link_more_game_android, locked_hero, event_legion_war_heroes, android_enable_banner,
            android_interval_ad_battle, version_unlock_tower_android, is_enable_maze, eventHeroEvolution)
};

struct RemoteConfig {
  static inline bool isFetchedData = false;  // it has come and was applied; before, no event has a start
  static inline RemoteConfigResponse response;

  static bool IsActivateNow(const std::optional<EventTimeData>& window);  // none is while the server is unheard of
  static bool IsActiveEventUltimateForge() { return IsActivateNow(response.data_event_ultimate_forge); }
};
