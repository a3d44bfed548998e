// What a reasonable player brings to the lane and does there, for the campaign's bot and the bench.
#pragma once
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/hud/button_active_skill.h"
#include "battle_realtime/hud/ui_game_play.h"
#include "core/ids/heroes.h"
#include "core/ids/turrets.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_turret_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/draw/view.h"

struct TeamLevels {
  int heroes, turret, castle;
};

// On a line between the levels at each map's end. Nobody wears anything here, so from the third map on all are about a
// third above those who live through the campaign (tools/careers).
inline TeamLevels TeamThatKeptUp(int stageId) {
  constexpr TeamLevels kAtEndOfMap[] = {{1, 1, 1},    {12, 10, 6},    {27, 22, 13},    {50, 42, 28},   {71, 60, 46},
                                        {92, 79, 64}, {126, 106, 89}, {160, 133, 115}, {188, 157, 138}};
  const int map = stageId / 100, stages = map <= 2 ? 20 : 40;
  const TeamLevels &from = kAtEndOfMap[map - 1], &to = kAtEndOfMap[map];
  const auto now = [&](int TeamLevels::* level) {
    return from.*level + (to.*level - from.*level) * (stageId % 100) / stages;
  };
  return {now(&TeamLevels::heroes), now(&TeamLevels::turret), now(&TeamLevels::castle)};
}

// The strongest heroes, as many as the castle has room for.
inline void LineUp() {
  UserData& user = User();
  SaveTeamData team = user.profile.GetLastPlayedTeam();
  team.heroes.clear();
  int slot = 0;
  for (const UserHero* hero : user.heroes.GetHighestLevelHeroes(user.castle.GetAvailableHeroSlots()))
    team.heroes[slot++] = HeroID(hero->id);
  user.profile.SaveLastPlayedTeam(team);
}

inline Quality LowestQuality(int level) {
  int quality = 0;
  while (GameData::staticData.units->GetQualityData(Quality(quality)).maxLevelUpgrade < level) ++quality;
  return Quality(quality);
}

// Four plain heroes and the first turret.
inline void GrowTo(const TeamLevels& levels) {
  UserData& user = User();
  user.heroes.acquired.clear();
  for (const HeroID hero : {HeroID::DALTON, HeroID::PAVEL, HeroID::ALLERIA, HeroID::MAREK})
    user.heroes.ReceiveHero(hero, LowestQuality(levels.heroes), levels.heroes);
  user.turrets.acquired.clear();
  user.turrets.ReceiveTurret(TurretID::BALISTA, LowestQuality(levels.turret), levels.turret);
  user.castle.level = levels.castle;
  user.castle.mpLevel = std::min(levels.castle, CastleData::MAX_MP_LEVEL);
  user.castle.regenMpLevel = std::clamp(levels.castle / 5, 1, CastleData::MAX_REGEN_MP_LEVEL);
  LineUp();
}

inline float HeightOnScreen(float shareFromTop) { return View::Top() - (View::Top() - View::Bottom()) * shareFromTop; }

// All that are ready, at the foremost enemy. He lets them come towards mid-lane first, where a blast catches more.
inline void CastSkills() {
  const float nearEnough = HeightOnScreen(.3f);
  Vec2 foremost{0, nearEnough};
  for (const Ref<BaseUnit>& enemy : GameController::Instance()->GetEnemies())
    if (enemy->IsInBattleField() && !enemy->IsDead() && enemy->GetCenterBodyPoint().y < foremost.y)
      foremost = enemy->GetCenterBodyPoint();
  if (foremost.y >= nearEnough) return;
  const Finger finger{.pixel = View::ToPixels(foremost)};
  for (ButtonActiveSkill* button : UIGamePlay::Instance()->object.FindBelow<ButtonActiveSkill>()) {
    if (!button->object.Shown()) continue;
    if (!button->TakesDrag({}))
      button->OnTap(finger);
    else
      button->OnDragStart(finger), button->OnDrop(finger);
  }
}
