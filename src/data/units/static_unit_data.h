// The tables of all units: GameData::staticData.units->GetHeroData(HeroID::DALTON). What is not there reads as null.
#pragma once
#include "data/game_data.h"
#include "data/static_table.h"
#include "data/units/castle_data.h"
#include "data/units/enemy_data.h"
#include "data/units/hero_data.h"
#include "data/units/turret_data.h"
#include "data/units/unit_quality.h"

struct StaticHeroData : StaticTable<HeroData, &HeroData::id> {
  StaticHeroData();

  // Whom chests and summons may give. Heroes held back for now count only for `isSummonAllHeroes`.
  std::vector<const HeroData*> GetSummonPoolHeroes(Tier tier, bool isSummonAllHeroes) const;
  const HeroData* GetSummonRandomHeroID(Tier tier, bool isSummonAllHeroes) const;
};

struct StaticTurretData : StaticTable<TurretData, &TurretData::id> {
  StaticTurretData();
  std::vector<const TurretData*> GetSummonPoolTurrets(Tier tier) const;
  const TurretData* GetSummonRandomTurretID(Tier tier) const;
};

struct StaticEnemyData : StaticTable<EnemyData, &EnemyData::id> {
  StaticEnemyData();
};

struct StaticUnitData {
  const HeroData* GetHeroData(HeroID id) const { return id == HeroID() ? nullptr : heroes.GetData(id); }
  const TurretData* GetTurretData(TurretID id) const { return turrets.GetData(id); }
  const EnemyData* GetEnemyData(EnemyID id) const { return enemies.GetData(id); }
  const UnitQualityData& GetQualityData(Quality quality) const {  // a newer version's grade reads as our best
    return *qualityData.GetData(std::clamp(quality, Quality::COMMON, Quality::IMMORTAL_VI));
  }

  StaticHeroData heroes;
  StaticEnemyData enemies;
  StaticTurretData turrets;
  CastleData castle = LoadContent<CastleData>("tables/castle");
  StaticUnitQualityData qualityData;
};
