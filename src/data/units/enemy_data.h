// What is fixed for one kind of enemy: content/tables/enemies/.
#pragma once
#include "core/ids/enemies.h"
#include "data/units/hero_data.h"

struct EnemyData : BaseUnitData {
  Stats CalculateBaseStats(int level) const;

  EnemyID id = EnemyID::NONE;
  EnemyCategory category = EnemyCategory::BALANCE;

  FIELDS(id, category, baseStats)
};

// The boss that a guild fights together, in turns.
struct GuildBossData : HeroData {
  static constexpr int MAX_TURN_GUILD_BOSS = 20;

  float hp = 0, attack = 0, defense = 0, speed = 0;

  FIELDS_OF(HeroData, hp, attack, defense, speed)
};
