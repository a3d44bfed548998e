#include "data/game_data.h"
#include "startup/net/db_service.h"

void GameData::GetArenaDataById(const std::string& id, std::function<void(const PlayerArenaData*)> answer) {
  DBService::Instance()->dbArena.GetDataInCurrentWeek(
      id, [answer](bool, const std::optional<PlayerArenaData>& player) { answer(player ? &*player : nullptr); });
}
