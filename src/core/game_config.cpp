#include "core/game_config.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/static_value.h"

COMPONENT(GameConfig)

void GameConfig::OnCreate() { DebugCustom::isOn = isEnableLog; }

bool GameConfig::IsLockedSummon(HeroID hero) const {
  return std::find(lockedHeroes.begin(), lockedHeroes.end(), hero) != lockedHeroes.end();
}

const GameConfig::TimedEvent* GameConfig::Find(GameEvent event) const {
  for (const TimedEvent& timed : timedEvents)
    if (timed.event == event) return &timed;
  DebugCustom::LogError("Not implements=" + NameOf(event));
  return nullptr;
}

void GameConfig::SetTimeEventStart(GameEvent event, DateTime start) {
  for (TimedEvent& timed : timedEvents)
    if (timed.event == event) timed.start = start;
}

DateTime GameConfig::GetTimeEventStart(GameEvent event) const {
  const TimedEvent* timed = Find(event);
  return timed ? timed->start : StaticValue::defaultDate;
}

ItemType GameConfig::GetEventItemType(GameEvent event) const {
  const TimedEvent* timed = Find(event);
  return timed ? timed->item : ItemType::GOLD;
}
