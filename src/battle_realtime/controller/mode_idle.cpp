/*
 * Keeps a small battle going for as long as the mode runs, with no win or loss. LoadTeam and
 * CreateCastle prepare it: the first writes the line-up into the shared DynamicValue, the second
 * loads the map that supplies the castle, the entry heights and the kinds of enemies. Fight needs
 * that map and sends wave after wave, while isPause freezes the units and holds back newcomers.
 */
#include "battle_realtime/controller/mode_idle.h"

#include <algorithm>

#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/camera_controller.h"
#include "core/game_config.h"
#include "core/master_info.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"

COMPONENT(MapLobby)
COMPONENT(ModeIdle)

namespace {
constexpr int kAllyLevel = 21;
constexpr float kBesideScreen = 1;
constexpr std::size_t kMostEnemies = 31;

bool IsEventOn() { return MasterInfo::GetAppStatus() == AppStatus::NORMAL && GameConfig::Instance()->enableEventTheme; }

std::string MapModel() {
  if (IsEventOn()) return "models/maps/lobby_event";
  return Format("models/maps/lobby_{0}", CampaignUtils::GetMapIndex(User().campaign.currentStageId) + 1);
}
}  // namespace

void ModeIdle::LoadTeam() {
  const SaveTeamData played = User().profile.GetLastPlayedTeam();
  // Emptied first, so that nothing of an earlier battle's line-up stays in a slot that this team
  // leaves free.
  TeamData& team = DynamicValue::Instance().playerTeamData = {};
  team.turret.emplace();
  team.turret->id = played.turretId;
  team.turret->level = kAllyLevel;
  for (const auto& [slot, id] : played.heroes) {
    BattleHeroData& hero = team.heroes[slot];
    hero.id = id;
    hero.level = kAllyLevel;
  }
}

void ModeIdle::CreateCastle() {
  const std::string wanted = MapModel();
  // A map without a lobby of its own, or whose content isn't there, falls back on the first.
  map = Object::Instantiate(HasContent(wanted) ? wanted : "models/maps/lobby_1", &object).Get<MapLobby>();
  CameraController::Instance()->ShowFxUI(IsEventOn());
  castle = map->castle;
  castle->Init(0);
  castle->Renew();
}

// On a low screen the buttons below come up, and would hide the team. The field goes half as far: the plate between
// them gives way, and the banners above leave the castle in sight.
void ModeIdle::OnFrame() {
  // A screen 200 units lower than usual moves the camera by -50 before the conversion to world
  // units; a higher one leaves it at 0.
  View::camera.y = std::min(View::Height() - View::kUsualHeight, 0.f) / 4 / kUnitsInWorldUnit;
}

void ModeIdle::SetPaused(bool isPaused) {
  // Only a real change reaches the units; pausing twice does nothing more.
  if (std::exchange(isPause, isPaused) != isPaused) GameController::Instance()->SetActiveAllUnits(!isPaused);
}

// ---- the waves
Routine ModeIdle::Fight() {
  for (;;) {
    // Kind, level and interval are drawn once, so a whole wave shares them. The map must name at
    // least one enemy.
    const EnemyID id = map->enemies.at(std::size_t(looks.Index(int(map->enemies.size()))));
    const int level = EnemyLevel();
    const float interval = looks.Range(.3f, 1.2f);
    for (int remaining = looks.Whole(2, 4); remaining > 0; co_await Seconds(interval)) {
      // The loop still waits its interval after this, and remaining stays as it is: the wave is
      // delayed, not shortened.
      if (isPause || IsCrowded()) continue;
      SpawnEnemy(id, level);
      --remaining;
    }
    co_await Seconds(looks.Range(1, 2.5f));
  }
}

bool ModeIdle::IsCrowded() const { return GameController::Instance()->GetEnemies().size() >= kMostEnemies; }

// The more there are to beat them, the stronger they come: most fall on their way.
int ModeIdle::EnemyLevel() const {
  // A turret with two heroes makes 3, so levels from 10 to 24; a lone fighter meets level 1.
  switch (heroes.size() + (turret ? 1 : 0)) {
    case 2: return 10;
    case 3: return looks.Whole(10, 24);
    case 4: return looks.Whole(25, 35);
    case 5: return looks.Whole(40, 45);
    default: return 1;
  }
}

void ModeIdle::SpawnEnemy(EnemyID id, int level) {
  const Vec2 place{View::Right() + kBesideScreen, map->entry.Pick(looks)};
  BaseEnemy::Spawn(id, object, {.place = place, .level = level, .heading = {-1, 0}});
}
