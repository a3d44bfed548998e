#include "data/records/owned_unit.h"

#include <ranges>

#include "core/static_value.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_item_data.h"
#include "data/units/level_up_cost.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

namespace {
constexpr int kGemstoneSlots = 3;
constexpr GearSlotType kGearSlots[] = {GearSlotType::WEAPON, GearSlotType::HEAD, GearSlotType::ARMOR,
                                       GearSlotType::BOOTS};
UserGearData& Stock() { return User().gears; }
}  // namespace

void OwnedUnit::MarkChanged() const { Record().isDataChanged = true; }

// ---- levels and grades
const UnitQualityData& OwnedUnit::GetQualityData() const {
  return GameData::staticData.units->GetQualityData(Quality(int(quality)));
}

int OwnedUnit::GetMaxLevelUpgrade() const {
  return std::min(GetQualityData().maxLevelUpgrade, StaticValue::MAX_LEVEL_UPGRADE_TEAM);
}

void OwnedUnit::LevelUp(int levels) {
  if (!CanLevelUp(levels)) return;
  level += levels;
  MarkChanged();
}

void OwnedUnit::Evolve() {
  if (!CanEvolve()) return;
  ++quality;
  MarkChanged();
}

void OwnedUnit::ResetLevel() {
  if (level < 2) return;
  level = 1;
  quality = std::min<int>(quality, int(Quality::MYTHIC));
  MarkChanged();
}

int OwnedUnit::GetGoldUsed() const { return CostUpToLevel(Costs().gold, level); }
int OwnedUnit::GetTokenUsed() const { return CostUpToLevel(Costs().tokens, level); }
int OwnedUnit::GetEvolutionStoneUsed() const {
  return SumOfGradesAboveMythic(&UnitQualityData::requireEvolutionStones);
}
int OwnedUnit::GetFragmentExtraUsed() const {
  return SumOfGradesAboveMythic(&UnitQualityData::fragmentEvolveNextLevel);
}

int OwnedUnit::SumOfGradesAboveMythic(int UnitQualityData::* cost) const {
  int sum = 0;
  for (int grade = int(Quality::MYTHIC); grade < quality; ++grade)
    sum += GameData::staticData.units->GetQualityData(Quality(grade)).*cost;
  return sum;
}

// ---- gemstones
bool OwnedUnit::CanWear(const GemstoneData& stone) const { return level >= stone.levelData->levelRequire; }

int OwnedUnit::AddGemstone(GemstoneID gemstone) {
  if (gemstone == GemstoneID::NONE) return -1;
  for (int slot = 0; slot < kGemstoneSlots; ++slot)
    if (!addedGemstones.Has(slot)) {
      SetGemstone(slot, gemstone);
      return slot;
    }
  return -1;
}

void OwnedUnit::SetGemstone(int slot, GemstoneID gemstone) {
  addedGemstones[slot] = int(gemstone);
  MarkChanged();
}

void OwnedUnit::RemoveGemstone(int slot) {
  if (addedGemstones.Remove(slot)) MarkChanged();
}

bool OwnedUnit::AutoEquipGemstones(bool isTurnBased) {
  bool hasAdded = false;
  while (AddGemstone(BestUnusedGemstone(isTurnBased)) >= 0) hasAdded = true;
  return hasAdded;
}

// A stone of a higher level takes a worn one's place if it is of the same kind, or makes its wearer stronger on the
// lane and no weaker in duels. That depends on all else that he wears: a share counts less beside many others. Kinds
// that help the castle or save magic add nothing to his power. They count as much as a ruby of their level.
GemstoneID OwnedUnit::BetterGemstone(int slot) const {
  const int* id = addedGemstones.Find(slot);
  if (!id) return BestUnusedGemstone(false);
  const GemstoneData* worn = GameData::staticData.gemstones->Find(GemstoneID(*id));
  if (!worn) return GemstoneID::NONE;
  IdMap<int> stones = addedGemstones;
  const auto powerWith = [&](const GemstoneData* stone, bool isTurnBased) {
    stones[slot] = int(stone->id);
    return GetPowerWith(stones, isTurnBased);
  };
  const float power = powerWith(worn, false), powerInDuels = powerWith(worn, true);
  stones.Remove(slot);
  const bool addsPower = power > GetPowerWith(stones, false);
  const GemstoneID ruby = GemstoneID(int(GemstoneID::RUBY_LEVEL_1) + worn->level - 1);
  const float worth = addsPower ? power : powerWith(GameData::staticData.gemstones->GetData(ruby), false);
  std::pair best{power, worn->level};
  GemstoneID better = GemstoneID::NONE;
  for (const GemstoneData* stone : UnusedGemstones()) {
    if (stone->level <= worn->level) continue;
    const std::pair rank{powerWith(stone, false), stone->level};
    const bool isBetter =
        stone->typeData == worn->typeData || (rank.first > worth && powerWith(stone, true) >= powerInDuels);
    if (!isBetter || rank <= best) continue;
    best = rank;
    better = stone->id;
  }
  return better;
}

bool OwnedUnit::ExchangeGemstones() {
  bool hasChanged = false;
  for (int slot = 0; slot < kGemstoneSlots; ++slot) {
    const GemstoneID better = addedGemstones.Has(slot) ? BetterGemstone(slot) : GemstoneID::NONE;
    if (better == GemstoneID::NONE) continue;
    SetGemstone(slot, better);
    hasChanged = true;
  }
  return hasChanged;
}

int OwnedUnit::LevelForNextGemstone() const {
  int lowestWorn = std::numeric_limits<int>::max();
  for (int slot = 0; slot < kGemstoneSlots; ++slot) {
    const int* id = addedGemstones.Find(slot);
    const GemstoneData* worn = id ? GameData::staticData.gemstones->Find(GemstoneID(*id)) : nullptr;
    lowestWorn = std::min(lowestWorn, worn ? worn->level : 0);
  }
  int next = 0;
  for (const GemstoneData& stone : GameData::staticData.gemstones->gemstones) {
    const int needed = stone.levelData->levelRequire;
    const bool isForLater = !CanWear(stone) && stone.level > lowestWorn;
    if (isForLater && (next == 0 || needed < next) && User().items.GetQuantityUnusedGemstone(stone.id) > 0)
      next = needed;
  }
  return next;
}

float OwnedUnit::PowerWith(const GemstoneData& stone, bool isTurnBased) const {
  return StatsWith(stone.GetModifiers(isTurnBased)).GetCombatPower(isTurnBased);
}

std::vector<const GemstoneData*> OwnedUnit::UnusedGemstones() const {
  std::vector<const GemstoneData*> found;
  for (const auto& [id, count] : User().items.gemstones)
    if (const GemstoneData* stone = GameData::staticData.gemstones->GetData(GemstoneID(id));
        stone && CanWear(*stone) && User().items.GetQuantityUnusedGemstone(stone->id) > 0)
      found.push_back(stone);
  return found;
}

GemstoneID OwnedUnit::BestUnusedGemstone(bool isTurnBased) const {
  GemstoneID best = GemstoneID::NONE;
  float bestPower = 0;
  for (const GemstoneData* stone : UnusedGemstones()) {
    const float power = PowerWith(*stone, isTurnBased);
    if (power <= bestPower) continue;
    best = stone->id;
    bestPower = power;
  }
  return best;
}

// ---- gears
std::vector<GearID> OwnedUnit::GetEquippedGears() const {
  std::vector<GearID> worn;
  for (const SavedId gear : gears)
    if (gear > 0) worn.push_back(GearID(gear));
  return worn;
}

GearID OwnedUnit::GetEquippedGearBySlot(GearSlotType slot) const {
  for (const SavedId gear : gears)
    if (const GearData* data = GameData::staticData.gears->Find(GearID(gear)); data && data->SlotType() == slot)
      return data->id;
  return GearID::NONE;
}

bool OwnedUnit::IsNotifyStrongerGear(GearSlotType slot) const {
  return Stock().GetStrongestAvailableGear(slot) > GetEquippedGearBySlot(slot);
}

void OwnedUnit::EquipGear(GearID gear) {
  const GearData* data = GameData::staticData.gears->Find(gear);
  if (!data || Stock().GetQuantityAvailableEquip(gear) <= 0) return;
  UnequipGear(GetEquippedGearBySlot(data->SlotType()));
  gears.push_back(gear);
  Stock().ConsumeGear(gear, 1);
  MarkChanged();
}

void OwnedUnit::UnequipGear(GearID gear) {
  const auto worn = std::find(gears.begin(), gears.end(), SavedId(gear));
  if (gear == GearID::NONE || worn == gears.end()) return;
  gears.erase(worn);
  Stock().ReceiveGear(gear, 1);
  MarkChanged();
}

void OwnedUnit::UnequipAllGears() {
  for (const GearID gear : GetEquippedGears()) UnequipGear(gear);
}

GearID OwnedUnit::BestGear(GearSlotType slot) const {
  return IsNotifyStrongerGear(slot) ? Stock().GetStrongestAvailableGear(slot) : GetEquippedGearBySlot(slot);
}

std::vector<GearID> OwnedUnit::BestGears() const {
  std::vector<GearID> best;
  for (const GearSlotType slot : kGearSlots) best.push_back(BestGear(slot));
  std::erase(best, GearID::NONE);
  return best;
}

bool OwnedUnit::AutoEquipGears() {
  bool hasEquipped = false;
  for (const GearID gear : BestGears()) {
    if (std::ranges::count(gears, SavedId(gear)) > 0) continue;
    EquipGear(gear);
    hasEquipped = true;
  }
  return hasEquipped;
}

// A newer version may know more gears, and an older one that didn't has put on a second one of the same slot.
void OwnedUnit::ValidateGears() {
  std::vector<GearSlotType> taken;
  const std::vector<GearID> worn = GetEquippedGears();
  for (const GearID gear : std::views::reverse(worn)) {  // the last one put on counts
    const GearData* data = GameData::staticData.gears->Find(gear);
    const bool isSecond = data && std::ranges::count(taken, data->SlotType()) > 0;
    if (isSecond) DebugCustom::LogError("Duplicate slot gear=" + NameOf(data->SlotType()));
    if (!data || isSecond)
      UnequipGear(gear);
    else
      taken.push_back(data->SlotType());
  }
}
