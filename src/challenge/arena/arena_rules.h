// What the arena's screens do with the player's records and the game server.
#pragma once
#include <functional>

#include "data/modes/player_arena_data.h"
#include "data/reward.h"
#include "engine/objects/component.h"

struct ArenaRules {
  // ---- his profile
  static PlayerArenaData GetLocalPlayerArenaData();  // of his save, without points and today's battles
  static bool IsNeedUpdateProfileData(const PlayerArenaData& onServer);
  static int CalculateNewSeasonPoint(int lastSeasonPoint);
  static void PayForQuitting(Action then);  // of a battle that never ended; `then` runs in any case

  // ---- Pays last season's reward and then the day's, each once. Without an answer it is tried again next time.
  static void CheckSeasonRewards();

  // ---- battles
  static constexpr std::size_t RECORDS_SHOWN = 5;
  // The newest first; the server may forget the others.
  static std::vector<ArenaRecordData> KeepNewest(const Dictionary<ArenaRecordData>& records);

  enum class Entry { FREE, TICKET, TICKET_MISSING, NO_MORE_TODAY };
  static Entry NextEntry();
  // Opens the prepare screen. A revenge names the time of the record that it is for.
  static void Challenge(const PlayerArenaData& opponent, const std::string& name, std::int64_t revengeBattleTime = 0);

private:
  static void CheckDailyRewards(std::vector<RewardData> seasonRewards);
};
