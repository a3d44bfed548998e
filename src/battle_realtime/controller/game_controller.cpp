#include "battle_realtime/controller/game_controller.h"

#include "core/event_dispatcher.h"

COMPONENT(GameController)

namespace {
constexpr float kAboveScreen = .2f;
constexpr float kSpawnHalfWidth = 3;
constexpr float kLaneHalfWidth = .3f;

void SetUnitActive(BaseUnit& unit, bool isActive) {
  unit.Enable(isActive);
  unit.ActiveAnimation(!isActive);
}
}  // namespace

void GameController::OnCreate() {
  Listen(EventID::CollectGold, *this, [this](float value) { goldDisplay += std::max(value, 0.f); });
}

void GameController::AddUnit(BaseUnit& unit) {
  RemoveUnit(unit);
  unit.battleId = nextBattleId++;
  units.push_back(unit);
}

std::vector<Ref<BaseUnit>> GameController::GetEnemies() const {
  std::vector<Ref<BaseUnit>> enemies;
  for (const Ref<BaseUnit>& unit : units)
    if (unit && unit->object.tag == TAG_ENEMY) enemies.push_back(unit);
  return enemies;
}

void GameController::SetActiveAllUnits(bool isActive) {
  for (const Ref<BaseUnit>& unit : std::vector(units))
    if (unit) SetUnitActive(*unit, isActive);
}

void GameController::SetActive(std::string_view tag, bool isActive) {
  for (const Ref<BaseUnit>& unit : std::vector(units))
    if (unit && unit->object.tag == tag) SetUnitActive(*unit, isActive);
}

Vec2 GameController::GetRandomSpawnPosition() const {
  return {chance.Range(-kSpawnHalfWidth, kSpawnHalfWidth), View::Top() + kAboveScreen};
}

Vec2 GameController::GetSpawnPosition(int lane) const {
  return {lanes.at(std::size_t(lane)) + chance.Range(-kLaneHalfWidth, kLaneHalfWidth), View::Top() + kAboveScreen};
}
