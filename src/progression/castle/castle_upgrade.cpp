#include "progression/castle/castle_upgrade.h"

#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/static_value.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_profile_data.h"
#include "data/units/level_up_cost.h"
#include "data/units/static_unit_data.h"
#include "data/units/team_data.h"
#include "data/user_data.h"
#include "progression/units/unit_upgrade.h"

namespace {
const UserCastleData& Castle() { return User().castle; }
const CastleData& Data() { return GameData::staticData.units->castle; }

Requirement MpRequirement(int level, int maxLevel, int castleLevel) {
  if (level >= maxLevel) return Grown();
  if (Castle().level < castleLevel)
    return {.obstacle = Localize("Upgrade your castle to level {0} first", castleLevel),
            .first = {"icon/glyph?g=🏰&w=34", Localize("Lv. {0}", castleLevel)}};
  return {.price = {{ItemType::GOLD, GameData::staticData.castleLevelUpCost->GetGoldToNextMpLevel(level, maxLevel)}}};
}

float MostMp(const TeamData& team, float ofUnits) {
  StatsModifiers modifiers = team.GetCastleModifiers();
  modifiers.push_back({StatsModifierType::MAX_MP_BY_PERCENT, ofUnits});
  modifiers.push_back({StatsModifierType::MAX_MP_BY_POINT, Data().GetMaxMp(Castle().mpLevel) - Data().GetMaxMp(1)});
  return StatsUtils::CalculateCastleStats(Castle().level, modifiers).maxMp;
}

float MpForSkill(const BaseUnitData& unit, int level, const Stats& stats) {
  const BaseSkillData& first = unit.skills.front().At(SkillUtils::GetSkillLevel(0, level));
  const auto* skill = dynamic_cast<const BaseActiveSkillData*>(&first);
  return skill ? skill->GetMpConsume(level, stats) : 0;
}
}  // namespace

Requirement CastleLevelRequirement() {
  const int level = Castle().level, next = level + 1;
  if (level >= StaticValue::MAX_LEVEL_UPGRADE_CASTLE) return Grown();
  const int stage = Data().GetStageUnlockLevel(next), heroesLevel = Data().GetTeamLevelRequire(next);
  if (User().campaign.GetStageStars(stage, false) == 0)
    return {.obstacle = Localize("Win stage {0} first", CampaignUtils::GetStageNameId(stage)),
            .first = {"icon/glyph?g=⚔️&w=34", CampaignUtils::GetStageNameId(stage)}};
  if (GetHeroesLevel() < heroesLevel)
    return {.obstacle = Localize("Your best four heroes must reach level {0}", heroesLevel),
            .first = {"icon/hero", Localize("Lv. {0}", heroesLevel)}};
  const StaticCastleLevelUpCostData& costs = *GameData::staticData.castleLevelUpCost;
  return {
      .price = {{ItemType::GOLD, costs.GetGoldToNextLevel(level)}, {ItemType::GEM, costs.GetGemToNextLevel(level)}}};
}

Requirement MaxMpRequirement() {
  const int level = Castle().mpLevel;
  return MpRequirement(level, CastleData::MAX_MP_LEVEL, level + 1);
}
Requirement RegenMpRequirement() {
  const int level = Castle().regenMpLevel;
  return MpRequirement(level, CastleData::MAX_REGEN_MP_LEVEL, Data().GetLevelUnlockMpRegenUpgrade(level + 1));
}

float GetMpOutOfReach() {
  const StaticUnitData& units = *GameData::staticData.units;
  const TeamData team = TeamData::Of(User().profile.GetLastPlayedTeam());
  const StatsModifiers ofTeam = team.GetModifiers();
  float most = 0, ofUnits = 0;
  const auto count = [&](const BaseUnitData& unit, int level, const Stats& stats) {
    most = std::max(most, MpForSkill(unit, level, stats));
    ofUnits += stats.buffCastleMp;
  };
  if (const auto& turret = team.turret)
    count(*units.GetTurretData(turret->id), turret->level, turret->GetStats(ofTeam));
  for (const auto& [slot, hero] : team.heroes)
    count(*units.GetHeroData(hero.id), hero.level, hero.GetStats(ofTeam, false));
  return most > MostMp(team, ofUnits) ? most : 0;
}
