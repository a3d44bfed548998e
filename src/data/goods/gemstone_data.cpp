#include "data/goods/gemstone_data.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/unlock_stages.h"
#include "engine/base/content_files.h"
#include "engine/base/random.h"
#include "engine/base/utf8.h"

namespace {
struct GemstoneRecipe {
  std::vector<GemstoneTypeData> types;
  std::vector<GemstoneLevelData> levels;  // from the first
  FIELDS(types, levels)
};
}  // namespace

// ---- one gemstone
StatsModifiers GemstoneData::GetModifiers(bool isTurnBased) const {
  const StatsModifierType stat = isTurnBased ? typeData->bonusStatsTB : typeData->bonusStats;
  if (stat == StatsModifierType::NONE) return {};
  return {{stat, (isTurnBased ? typeData->bonusValuesTB : typeData->bonusValues).at(std::size_t(level - 1))}};
}

std::string GemstoneData::GetTitle() const { return Localize("{0} Level {1}", Localize(typeData->displayName), level); }

std::string GemstoneData::GetDescription(bool isTurnBased) const {
  return StatsUtils::GetText(GetModifiers(isTurnBased));
}

std::string GemstoneData::GetDescriptionAllModes() const {
  if (!HasReached(UnlockStages::STAGE_UNLOCK_MODE_ARENA)) return GetDescription(false);
  return Localize("Campaign: {0}", GetDescription(false)) + "\n" + Localize("Arena: {0}", GetDescription(true));
}

std::string GemstoneData::Icon() const { return "gemstone/" + ToLower(NameOf(typeData->type)); }

// ---- the table
StaticGemstoneData::StaticGemstoneData() {
  GemstoneRecipe recipe = LoadContent<GemstoneRecipe>("tables/gemstones");
  types = std::move(recipe.types);
  levels = std::move(recipe.levels);
  for (const GemstoneTypeData& type : types)
    for (int level = 1; level <= int(levels.size()); ++level)
      gemstones.push_back({.id = GemstoneID(int(type.type) * 10 + level),
                           .level = level,
                           .typeData = &type,
                           .levelData = &levels[std::size_t(level - 1)]});
}

const GemstoneData* StaticGemstoneData::Find(GemstoneID id) const {
  const auto place = std::ranges::find(gemstones, id, &GemstoneData::id);
  return place == gemstones.end() ? nullptr : &*place;
}

const GemstoneData* StaticGemstoneData::GetData(GemstoneID id) const {
  const GemstoneData* gemstone = Find(id);
  if (!gemstone) DebugCustom::LogError(Format("[StaticGemstoneData] Not found={0}", int(id)));
  return gemstone;
}

GemstoneID StaticGemstoneData::GetRandomGemstone(int level) const {
  std::vector<GemstoneID> pool;
  for (const GemstoneData& gemstone : gemstones)
    if (gemstone.level == level) pool.push_back(gemstone.id);
  return pool.empty() ? GemstoneID::NONE : pool[std::size_t(chance.Index(int(pool.size())))];
}
