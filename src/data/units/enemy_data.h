// What is fixed for one kind of enemy: content/tables/enemies/.
#pragma once
#include "core/ids/enemies.h"
#include "data/units/unit_data.h"

struct EnemyData : BaseUnitData {
  Stats CalculateBaseStats(int level) const;

  EnemyID id{};
  EnemyCategory category = EnemyCategory::BALANCE;

  FIELDS(id, category, baseStats)
};

const char* HowItFights(EnemyID id);  // in English
