#include "core/game_config.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "core/static_value.h"

COMPONENT(GameConfig)

void GameConfig::OnCreate() { DebugCustom::isOn = isEnableLog; }

bool GameConfig::IsLockedSummon(HeroID hero) const {
  return std::find(lockedHeroes.begin(), lockedHeroes.end(), hero) != lockedHeroes.end();
}

const GameConfig::TimedEvent* GameConfig::Find(GameEvent event) const {
  for (const TimedEvent& timed : timedEvents)
    if (timed.event == event) return &timed;
  return nullptr;
}

void GameConfig::SetTimeEventStart(GameEvent event, DateTime start) {
  for (TimedEvent& timed : timedEvents)
    if (timed.event == event) timed.start = start;
}

DateTime GameConfig::GetTimeEventStart(GameEvent event) const {
  if (const TimedEvent* timed = Find(event)) return timed->start;
  DebugCustom::LogError("[GetTimeEventStart] Not implements=" + NameOf(event));
  return StaticValue::defaultDate;
}

ItemType GameConfig::GetEventItemType(GameEvent event) const {
  if (const TimedEvent* timed = Find(event)) return timed->item;
  DebugCustom::LogError("Not implements=" + NameOf(event));
  return ItemType::GOLD;
}
