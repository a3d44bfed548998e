// The relics of one run, and the choices of new ones that it may be offered.
//   for (const RelicModelData& held : run.GetHighestLevelRelics()) Act(*held.GetStaticData(), held.level);
#pragma once
#include "engine/base/type_rules.h"

struct RelicData;

// One relic at a level, as it is offered, picked and stored.
struct RelicModelData {
  const RelicData* GetStaticData() const;  // none for a kind that is not in the game
  bool operator==(const RelicModelData&) const = default;

  int id = 0, level = 0;
  FIELDS(id, level)
};

struct RelicBattleData {
  void AddRelic(RelicModelData data);

  int GetLevel(int relicId) const;    // the highest that is held, within the kind's levels; 0 when it is not held
  float GetValue(int relicId) const;  // the highest that is held; not used yet

  // What acts in a battle: each kind of the game once, at its highest level, in the order of their first picks.
  std::vector<RelicModelData> GetHighestLevelRelics() const;
  std::vector<RelicModelData> GetAllPicks() const;

  std::vector<RelicModelData> RandomRelics(int pool) const;  // offers of pool 1, 2 or 3, in random order

  OrderedMap<int, std::vector<RelicModelData>> acquiredRelics;  // by id; a kind that was picked again is there twice
  FIELDS(acquiredRelics)
};
