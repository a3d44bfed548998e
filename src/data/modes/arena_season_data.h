// The arena's settings: content/tables/arena_season.json.
#pragma once
#include "core/ids/heroes.h"
#include "engine/base/type_rules.h"

struct ArenaSeasonData {
  static constexpr const char* kFile = "tables/arena_season";

  std::vector<HeroID> sellHeroIds;  // whose fragments the shop begins with
  FIELDS(sellHeroIds)
};
