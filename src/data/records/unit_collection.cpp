#include "data/records/unit_collection.h"

#include "core/static_value.h"
#include "data/items/item_data.h"
#include "data/records/item_utils.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

template <class Unit>
Unit* UnitCollection<Unit>::GetData(ID id) {
  if (IsAcquired(id)) return acquired.Find(id);
  DebugCustom::LogError(Format("{0} not acquired={1}", Unit::kKind, int(id)));
  return nullptr;
}

template <class Unit>
const Unit* UnitCollection<Unit>::Find(ID id) const {
  return Unit::Table().Find(id) ? acquired.Find(id) : nullptr;
}

template <class Unit>
std::vector<const Unit*> UnitCollection<Unit>::GetOwned() const {
  std::vector<const Unit*> owned;
  for (const auto& [id, unit] : acquired)
    if (Unit::Table().Find(ID(id))) owned.push_back(&unit);
  return owned;
}

template <class Unit>
void UnitCollection<Unit>::Receive(ID id, Quality quality, int level) {
  if (IsAcquired(id) || !Unit::Table().GetData(id)) return;
  acquired[id] = Unit(id, quality, level);
  isDataChanged = true;
}

template <class Unit>
void UnitCollection<Unit>::ValidateData() {
  for (auto& [id, unit] : acquired) {
    if (!Unit::Table().Find(ID(id))) continue;
    isDataChanged |= std::exchange(unit.id, id) != id;
    LimitGrowth(unit.level, 1, StaticValue::MAX_LEVEL_UPGRADE_TEAM);
    LimitGrowth(unit.quality, int(Quality::COMMON), int(Quality::IMMORTAL_VI));
    unit.ValidateGears();
  }
}

// ---- fragments and ads
template <class Unit>
int UnitCollection<Unit>::GetQuantityFragmentHave(ID id) const {
  return fragments.ValueOr(id, 0);
}

template <class Unit>
void UnitCollection<Unit>::ReceiveFragments(ID id, int quantity) {
  if (quantity <= 0 || !Unit::Table().GetData(id)) return;
  fragments[id] += quantity;
  isDataChanged = true;
}

template <class Unit>
void UnitCollection<Unit>::ConsumeFragments(ID id, int quantity) {
  ProtectedInt* held = fragments.Find(id);
  if (quantity <= 0 || !held) return;
  *held -= quantity;
  if (*held <= 0) fragments.Remove(id);
  isDataChanged = true;
}

template <class Unit>
int UnitCollection<Unit>::GetCountViewAds(ID id) const {
  return countViewAds.ValueOr(id, 0);
}

template <class Unit>
void UnitCollection<Unit>::CountViewAd(ID id) {
  ++countViewAds[id];
  isDataChanged = true;
}

// ---- evolving
template <class Unit>
RewardData UnitCollection<Unit>::Fragments(ID id, int count) {
  if constexpr (std::is_same_v<ID, HeroID>)
    return RewardData(RewardHeroFragmentDetail{id}, count);
  else
    return RewardData(RewardTurretFragmentDetail{id}, count);
}

template <class Unit>
RewardData UnitCollection<Unit>::EvolutionStones(ID id, int count) {
  return {EvolutionStoneData::GetStoneItemType(Unit::Table().GetData(id)->factionType), count};
}

template <class Unit>
std::vector<RewardData> UnitCollection<Unit>::GetEvolveCosts(const Unit& unit) {
  const UnitQualityData& grade = unit.GetQualityData();
  return {Fragments(ID(unit.id), grade.fragmentEvolveNextLevel),
          EvolutionStones(ID(unit.id), grade.requireEvolutionStones)};
}

template <class Unit>
bool UnitCollection<Unit>::IsReadyEvolve(ID id) const {
  const Unit* unit = Find(id);
  const auto isHeld = [](const RewardData& cost) { return ItemUtils::GetQuantityHave(cost) >= cost.quantity; };
  return unit && unit->CanEvolve() && std::ranges::all_of(GetEvolveCosts(*unit), isHeld);
}

template <class Unit>
bool UnitCollection<Unit>::IsNotifyReadyEvolve() const {
  return std::any_of(acquired.begin(), acquired.end(), [&](const auto& unit) { return IsReadyEvolve(ID(unit.first)); });
}

// ---- joining
template <class Unit>
bool UnitCollection<Unit>::IsReadySummon(ID id) const {
  const auto* data = Unit::Table().Find(id);
  if (!data || IsAcquired(id)) return false;
  return (data->countViewAdsToGet > 0 && GetCountViewAds(id) >= data->countViewAdsToGet) ||
         GetQuantityFragmentHave(id) >= StaticValue::FRAGMENTS_UNLOCK_SUMMON;
}

template <class Unit>
bool UnitCollection<Unit>::IsNotifyReadySummon() const {
  for (const auto& data : Unit::Table())
    if (IsReadySummon(data.id)) return true;
  return false;
}

template class UnitCollection<UserHero>;
template class UnitCollection<UserTurret>;
