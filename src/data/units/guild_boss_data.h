// The boss that a guild fights together, in turns: content/tables/guild_boss.json. His faction changes with the day,
// and his ultimate with it.
#pragma once
#include "data/units/hero_data.h"

struct UltimateTB;

struct GuildBossData : HeroData {
  static constexpr const char* kFile = "tables/guild_boss";
  static constexpr int MAX_TURN_GUILD_BOSS = 20;

  const UltimateTB& GetUltimate(FactionType faction) const;  // `turnBasedSkills` has one for each, in their order

  float hp = 0, attack = 0, defense = 0, speed = 0;

  FIELDS_OF(HeroData, hp, attack, defense, speed)
};
