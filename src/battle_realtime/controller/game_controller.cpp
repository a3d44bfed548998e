#include "battle_realtime/controller/game_controller.h"

#include <algorithm>

#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/hud/power_up.h"
#include "battle_realtime/hud/ui_game_play.h"
#include "core/audio_manager.h"
#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ui/ui_manager.h"
#include "data/modes/dynamic_value.h"

COMPONENT(GameController)

namespace {
constexpr float kAboveScreen = .2f;
constexpr float kSpawnHalfWidth = 3;
constexpr float kLaneHalfWidth = .3f;

std::string AnyBattleMusic() {
  const std::array tracks{AudioTag::MUSIC_BATTLE_1, AudioTag::MUSIC_BATTLE_2, AudioTag::MUSIC_BATTLE_3};
  return tracks[std::size_t(looks.Index(int(tracks.size())))];
}

void SetUnitActive(BaseUnit& unit, bool isActive) {
  unit.Enable(isActive);
  unit.PauseAnimation(!isActive);
}
}  // namespace

void GameController::OnCreate() {
  Listen(EventID::CollectGold, *this, [this](float value) {
    if (!IsIdleFight()) goldDisplay += std::max(value, 0.f);
  });
}

// Without its mode a battle has no end, and no pause to leave it by.
void GameController::OnStart() {
  if (!Guarded("the battle's start", [this] { BeginMode(); }) && SceneName() != "Home") LoadScene("Home");
}

void GameController::BeginMode() {
  DynamicValue& battle = DynamicValue::Instance();
  battle.isPowerUpWatchAds = false;
  const std::string* model = modes.Find(battle.curGameMode);
  if (!model) return;
  mode = Object::Instantiate(*model, &object).Get<BaseMode>();
  mode->Initialize();
  const Ref<AudioManager> audio = AudioManager::Instance();
  if (audio && !mode->IsOnlyLookedAt()) audio->PlayMusic(AnyBattleMusic());
  if (!mode->OffersPowerUp()) return mode->StartGame();
  mode->SetPause(true);
  constexpr float kFirstLook = 1;  // seconds; at the field
  After(kFirstLook, [this] { OfferPowerUp(); });
}

void GameController::OfferPowerUp() {
  OpenUI<LPowerUp>(UIKey::POWER_UP,
                   [mode = mode](LPowerUp& offer) {
                     offer.Open([mode] {
                       if (!mode) return;  // he went home
                       mode->SetPause(false);
                       for (const Ref<BaseUnit>& ally : mode->Allies()) ally->ReloadStats();
                       mode->StartGame();
                       if (const Ref<UIGamePlay> hud = UIGamePlay::Instance())
                         hud->Resume();  // it paused while the video played
                     });
                   },
                   {.isUnasked = true});
}

bool GameController::IsIdleFight() {
  const Ref<GameController> battle = Instance();
  return battle && battle->mode && battle->mode->IsOnlyLookedAt();
}

void GameController::AddUnit(BaseUnit& unit) {
  if (std::erase(units, Ref<BaseUnit>(unit)) > 0)
    DebugCustom::LogError("[ADD UNIT] Key already exist: " + unit.object.name);
  unit.battleId = nextBattleId++;
  units.push_back(unit);
  if (!areEnemiesActive && unit.object.tag == TAG_ENEMY) SetUnitActive(unit, false);
}

void GameController::RemoveUnit(BaseUnit& unit) {
  if (std::erase(units, Ref<BaseUnit>(unit)) == 0)
    DebugCustom::LogError("[REMOVE UNIT] Not found: " + unit.object.name);
}

std::vector<Ref<BaseUnit>> GameController::GetEnemies() const {
  std::vector<Ref<BaseUnit>> enemies;
  for (const Ref<BaseUnit>& unit : units)
    if (unit && unit->object.tag == TAG_ENEMY) enemies.push_back(unit);
  return enemies;
}

bool GameController::IsAnyEnemyAlive() const {
  return std::ranges::any_of(
      units, [](const Ref<BaseUnit>& unit) { return unit && unit->object.tag == TAG_ENEMY && !unit->IsDead(); });
}

void GameController::SetActiveAllUnits(bool isActive) {
  areEnemiesActive = isActive;
  for (const Ref<BaseUnit>& unit : std::vector(units))
    if (unit) SetUnitActive(*unit, isActive);
}

void GameController::SetActiveEnemies(bool isActive) {
  areEnemiesActive = isActive;
  SetActive(TAG_ENEMY, isActive);
}

void GameController::SetActive(std::string_view tag, bool isActive) {
  for (const Ref<BaseUnit>& unit : std::vector(units))
    if (unit && unit->object.tag == tag) SetUnitActive(*unit, isActive);
}

Vec2 GameController::GetRandomSpawnPosition() const {
  return {chance.Range(-kSpawnHalfWidth, kSpawnHalfWidth), View::Top() + kAboveScreen};
}

Vec2 GameController::GetSpawnPosition(int lane) const {
  return GetLanePosition(lane) + Vec2{chance.Range(-kLaneHalfWidth, kLaneHalfWidth), 0};
}

Vec2 GameController::GetLanePosition(int lane) const {
  return {lanes.at(std::size_t(lane)), View::Top() + kAboveScreen};
}
