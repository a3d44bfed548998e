// The player's own line-up for a battle on the lane.
#include "data/records/user_ability_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_turret_data.h"
#include "data/units/team_data.h"
#include "data/user_data.h"

TeamData TeamData::Of(const SaveTeamData& lineUp) {
  const UserData& user = User();
  TeamData team;
  team.castle = user.castle.GetBattleCastleData();
  if (const UserTurret* turret = user.turrets.Find(lineUp.turretId)) team.turret = turret->GetBattleTurretData();
  for (const auto& [slot, id] : lineUp.heroes)
    if (const UserHero* hero = user.heroes.Find(id)) team.heroes[slot] = hero->GetBattleHeroData();
  for (const auto& [talent, level] : user.abilities.upgradedTalents) team.talents[talent] = level;
  return team;
}
