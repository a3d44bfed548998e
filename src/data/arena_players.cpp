#include "core/debug_custom.h"
#include "data/game_data.h"
#include "engine/base/device_clock.h"
#include "startup/platform/db_arena.h"

namespace {
struct CachedArenaData {
  TimeSpan fetched;
  std::optional<PlayerArenaData> player;  // none: the server knows nobody of that id

  const PlayerArenaData* Player() const { return player ? &*player : nullptr; }
};
std::map<std::string, CachedArenaData> cachedPlayers;
}  // namespace

void GameData::GetArenaDataById(const std::string& id, std::function<void(const PlayerArenaData*)> answer) {
  const auto cached = cachedPlayers.find(id);
  if (cached != cachedPlayers.end() && DeviceUptime() - cached->second.fetched < TimeSpan::OfMinutes(2))
    return answer(cached->second.Player());

  Service<DBArena>().GetDataInCurrentWeek(id, [id, answer](bool isSuccess, const std::string& text) {
    if (!isSuccess) return answer(nullptr);
    CachedArenaData fetched{DeviceUptime()};
    try {
      const auto players = FromText<std::vector<PlayerArenaData>>(text, "arena profile of " + id);
      if (!players.empty()) fetched.player = players.back();
    } catch (const std::exception& error) {
      DebugCustom::LogError(Format("[RequestArenaData] {0}", error.what()));
      return answer(nullptr);
    }
    answer((cachedPlayers[id] = fetched).Player());
  });
}
