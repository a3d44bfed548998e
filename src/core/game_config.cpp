#include "core/game_config.h"

#include <algorithm>

#include "core/debug_custom.h"

COMPONENT(GameConfig)

void GameConfig::OnCreate() { DebugCustom::isOn = isEnableLog; }

bool GameConfig::IsLockedSummon(HeroID hero) const {
  return std::find(lockedHeroes.begin(), lockedHeroes.end(), hero) != lockedHeroes.end();
}

void GameConfig::SetTimeEventStart(GameEvent event, DateTime start) { eventStarts[event] = start; }

DateTime GameConfig::GetTimeEventStart(GameEvent event) const {
  return eventStarts.ValueOr(event, DateTime::FromUnixMilliseconds(0));
}
