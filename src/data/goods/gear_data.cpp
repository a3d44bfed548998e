#include "data/goods/gear_data.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/game_data.h"
#include "data/goods/gear_recipe.h"
#include "data/static_table.h"
#include "engine/base/content_files.h"
#include "engine/base/random.h"

namespace {
constexpr std::array kSlots{GearSlotType::WEAPON, GearSlotType::HEAD, GearSlotType::ARMOR, GearSlotType::BOOTS};

GearID GearOf(GearSetID set, GearSlotType slot) { return GearID(int(set) * 10 + int(slot)); }

StatsModifiers AfterSteps(int steps, const std::vector<RisingModifier>& recipe) {
  StatsModifiers modifiers;
  for (const RisingModifier& rising : recipe)
    modifiers.push_back({rising.type, rising.first + rising.step * float(steps)});
  return modifiers;
}

GearSetData MakeSet(GearSetID id, const GearRecipe& recipe, int rank) {
  GearSetData set;
  set.id = id;
  const GearGrade& grade = recipe.grades.at(std::size_t(int(id) / 10 - 1));
  const GearStats& bonus = recipe.setBonuses.at(std::size_t(set.Stars() - 1));
  set.setName = grade.name;
  set.goldForge = grade.goldForge * set.Stars();
  set.goldSell = grade.goldSell * set.Stars();
  if (const GearSetID* material = recipe.materials.Find(id)) set.materialSetType = *material;
  set.setBonus = AfterSteps(recipe.stepsInDuels.at(std::size_t(rank)), bonus.turnBased);
  set.campaignSetBonus = AfterSteps(rank, bonus.campaign);
  return set;
}

GearData MakeGear(const GearSetData& set, GearSlotType slot, const GearRecipe& recipe, int rank) {
  const std::size_t index = std::size_t(slot);
  GearData gear;
  gear.id = GearOf(set.id, slot);
  gear.gearName = recipe.grades.at(std::size_t(int(set.id) / 10 - 1)).gearNames[index];
  gear.setData = &set;
  gear.modifiers = AfterSteps(recipe.stepsInDuels.at(std::size_t(rank)), recipe.gears[index].turnBased);
  gear.campaignModifiers = AfterSteps(rank, recipe.gears[index].campaign);
  return gear;
}

template <class Row, class Id>
const Row* FindRow(const std::vector<Row>& rows, Id id) {
  const auto place = std::ranges::lower_bound(rows, id, {}, &Row::id);
  return place != rows.end() && place->id == id ? &*place : nullptr;
}
}  // namespace

// ---- one set, one gear
std::string GearSetData::GetName() const { return Format("{0} {1}", Localize(setName), ToRomanNumeral(Stars())); }
std::string GearSetData::GetSetName() const {
  return Localize("{0} Set Bonus - {1}", Localize(setName), ToRomanNumeral(Stars()));
}

std::vector<GearID> GearSetData::GetListGearInSet() const {
  std::vector<GearID> gears;
  for (const GearSlotType slot : kSlots) gears.push_back(GearOf(id, slot));
  return gears;
}

GearID GearData::MaterialGearID() const {
  if (setData->materialSetType == GearSetID::NONE) return GearID::NONE;
  return GearOf(setData->materialSetType, SlotType());
}

std::string GearData::GetName() const { return Format("{0} {1}", Localize(gearName), ToRomanNumeral(Stars())); }
std::string GearData::Icon() const { return Format("gear/{0}_{1}", int(SlotType()), int(id) / 100); }

// ---- the table
StaticGearData::StaticGearData() {
  const GearRecipe recipe = LoadContent<GearRecipe>("tables/gears");
  for (const auto& [id, name] : NamesOf(GearSetID()).All())
    if (GearSetID(id) != GearSetID::NONE) sets.push_back(MakeSet(GearSetID(id), recipe, int(sets.size())));
  for (GearSetData& set : sets)
    set.maxStars =
        int(std::ranges::count(sets, int(set.id) / 10, [](const GearSetData& other) { return int(other.id) / 10; }));

  for (std::size_t rank = 0; rank < sets.size(); ++rank)
    for (const GearSlotType slot : kSlots) inventory.push_back(MakeGear(sets[rank], slot, recipe, int(rank)));
}

const GearData* StaticGearData::Find(GearID id) const { return FindRow(inventory, id); }

const GearData* StaticGearData::GetGearData(GearID id) const {
  const GearData* gear = Find(id);
  if (!gear) DebugCustom::LogError("Gear data null=" + NameOrNumber(id));
  return gear;
}

const GearSetData* StaticGearData::GetSetData(GearSetID id) const {
  const GearSetData* set = FindRow(sets, id);
  if (!set) DebugCustom::LogError("Gear set data null=" + NameOrNumber(id));
  return set;
}

std::vector<const GearData*> StaticGearData::GetListGearBySet(GearSetID id) const {
  std::vector<const GearData*> gears;
  for (const GearData& gear : inventory)
    if (gear.SetID() == id) gears.push_back(&gear);
  return gears;
}

const GearData* StaticGearData::GetRandomGearBySet(GearSetID id) const {
  const std::vector<const GearData*> gears = GetListGearBySet(id);
  if (!gears.empty()) return gears[std::size_t(chance.Index(int(gears.size())))];
  DebugCustom::LogError("NoPoolGears=" + NameOrNumber(id));
  return nullptr;
}

// ---- what several gears give together
OrderedMap<GearSetID, int> GearUtils::GetSetBonuses(const std::vector<GearID>& gears) {
  OrderedMap<GearSetID, int> pieces;
  for (const GearID id : gears)
    if (const GearData* gear = GameData::staticData.gears->Find(id)) ++pieces[gear->SetID()];
  return pieces;
}

int GearUtils::GetNumberGearSameSet(const std::vector<GearID>& gears, GearSetID set) {
  return GetSetBonuses(gears).ValueOr(set, 0);
}

StatsModifiers GearUtils::GetModifierSetBonus(const std::vector<GearID>& gears, bool isTurnBased) {
  StatsModifiers modifiers;
  for (const auto& [set, pieces] : GetSetBonuses(gears)) {
    const StatsModifiers& bonus = GameData::staticData.gears->GetSetData(set)->GetBonus(isTurnBased);
    const std::size_t earned = std::min(bonus.size(), std::size_t(pieces - 1));  // none for a single piece
    modifiers.insert(modifiers.end(), bonus.begin(), bonus.begin() + std::int64_t(earned));
  }
  return modifiers;
}

std::string GearUtils::GetGearSlotName(GearSlotType slot) {
  static const std::array<std::string, 4> names{"Weapon", "Helm", "Armor", "Boots"};
  return Localize(names.at(std::size_t(slot)));
}
