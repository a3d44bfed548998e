#include "data/records/item_utils.h"

#include <set>

#include "core/ids/items.h"
#include "data/items/item_data.h"
#include "data/records/user_ability_data.h"
#include "data/records/user_artifact_data.h"
#include "data/records/user_event_data.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_turret_data.h"
#include "data/reward_details.h"
#include "data/user_data.h"

namespace {
// ---- plain items: each category has a record that counts it
struct ItemOwner {
  ItemCategory category;
  std::int64_t (*have)(ItemType type);
  void (*receive)(ItemType type, int quantity);
  void (*consume)(ItemType type, int quantity);  // none: what was gained stays
};

template <auto kRecord>
constexpr ItemOwner OwnedBy(ItemCategory category) {
  ItemOwner owner{category, [](ItemType type) -> std::int64_t { return kRecord().GetQuantityHave(type); },
                  [](ItemType type, int quantity) { kRecord().Receive(type, quantity); }, nullptr};
  if constexpr (requires { kRecord().Consume(ItemType(), 1); })
    owner.consume = [](ItemType type, int quantity) { kRecord().Consume(type, quantity); };
  return owner;
}

const ItemOwner* OwnerOf(const ItemData* item) {
  static constexpr ItemOwner kOwners[] = {OwnedBy<[]() -> auto& { return User().profile; }>(ItemCategory::PROFILE),
                                          OwnedBy<[]() -> auto& { return User().items; }>(ItemCategory::CONSUMABLES),
                                          OwnedBy<[]() -> auto& { return User().abilities; }>(ItemCategory::ABILITY),
                                          OwnedBy<[]() -> auto& { return User().events; }>(ItemCategory::EVENTS)};
  for (const ItemOwner& owner : kOwners)
    if (item && owner.category == item->category) return &owner;
  return nullptr;
}

// ---- things that come with a detail
bool HasDetail(const RewardData& item) {
  return WithDetail(item, []<class Detail>(const Detail&) { return !std::is_same_v<Detail, MissingDetail>; });
}

struct GiveToPlayer {
  int quantity;
  const std::string& trackingPosition;
  UserData& user = User();

  void operator()(const RewardHeroDetail& hero) { user.heroes.ReceiveHero(hero.id, hero.quality, hero.level); }
  void operator()(const RewardTurretDetail& turret) {
    user.turrets.ReceiveTurret(turret.id, turret.quality, turret.level);
  }
  void operator()(const RewardHeroFragmentDetail& hero) { user.heroes.ReceiveFragments(hero.id, quantity); }
  void operator()(const RewardTurretFragmentDetail& turret) { user.turrets.ReceiveFragments(turret.id, quantity); }
  void operator()(const RewardGemstoneDetail& gemstone) { user.items.ReceiveGemstone(gemstone.id, quantity); }
  void operator()(const RewardGearDetail& gear) { user.gears.ReceiveGear(gear.id, quantity); }
  void operator()(const RewardGearChestDetail&) {}  // it has become gears
  void operator()(const RewardOutfitDetail& outfit) { user.heroes.UnlockHeroOutfit(outfit.heroId, outfit.outfitId); }
  void operator()(const RewardFrameDetail& frame) { user.profile.UnlockFrame(int(frame.id)); }
  void operator()(const RewardArtifactDetail& artifact) {
    if (artifact.IsFragment())
      user.artifacts.ReceiveFragment(artifact.id, quantity);
    else
      user.artifacts.ReceiveNewArtifact(artifact.id, quantity);
  }
  void operator()(NoDetail plain) { ItemUtils::Receive(plain.type, quantity, trackingPosition); }
  void operator()(MissingDetail) {}  // it was left out
};

// An outfit also brings its hero to who lacks him.
std::vector<RewardData> WithHeroesOfOutfits(std::vector<RewardData> items) {
  std::set<HeroID> had;
  for (const RewardData& item : items)
    if (item.heroDetail) had.insert(item.heroDetail->id);
  std::vector<RewardData> joining;
  for (const RewardData& item : items)
    if (item.outfitDetail && !User().heroes.IsAcquired(item.outfitDetail->heroId) &&
        had.insert(item.outfitDetail->heroId).second)
      joining.emplace_back(RewardHeroDetail{item.outfitDetail->heroId, Quality::COMMON, 1});
  items.insert(items.begin(), joining.begin(), joining.end());
  return items;
}
}  // namespace

int ItemUtils::GetQuantityHave(ItemType type) {
  const ItemOwner* owner = OwnerOf(GameData::staticData.items->GetData(type));
  return owner ? int(std::min(owner->have(type), std::int64_t(std::numeric_limits<int>::max()))) : 0;
}

int ItemUtils::GetQuantityHave(const RewardData& cost) {
  const UserData& user = User();
  switch (cost.type) {
    case ItemType::HERO_FRAGMENTS: return user.heroes.GetQuantityFragmentHave(cost.heroFragmentDetail.value().id);
    case ItemType::TURRET_FRAGMENTS: return user.turrets.GetQuantityFragmentHave(cost.turretFragmentDetail.value().id);
    case ItemType::GEMSTONE: return user.items.GetQuantityUnusedGemstone(cost.gemstoneDetail.value().id);
    case ItemType::GEARS: return user.gears.GetQuantityAvailableEquip(cost.gearDetail.value().id);
    case ItemType::ARTIFACT: return user.artifacts.GetFragments(cost.artifactDetail.value().id);
    default: return GetQuantityHave(cost.type);
  }
}

void ItemUtils::Receive(ItemType type, int quantity, const std::string& trackingPosition) {
  const ItemData* item = quantity > 0 ? GameData::staticData.items->GetData(type) : nullptr;
  if (!item) return;
  const ItemOwner* owner = OwnerOf(item);
  if (!owner) return DebugCustom::LogError(Format("Receive item not implement type={0}", NameOf(type)));
  owner->receive(type, quantity);
  DebugCustom::LogFormat("[Items] {0} +{1} {2}", trackingPosition, quantity, NameOf(type));
}

void ItemUtils::Consume(ItemType type, int quantity, const std::string& trackingPosition) {
  const ItemData* item = quantity > 0 ? GameData::staticData.items->GetData(type) : nullptr;
  if (!item) return;
  const ItemOwner* owner = OwnerOf(item);
  if (!owner || !owner->consume)
    return DebugCustom::LogError(Format("Consume item not implement type={0}", NameOf(type)));
  owner->consume(type, quantity);
  DebugCustom::LogFormat("[Items] {0} -{1} {2}", trackingPosition, quantity, NameOf(type));
}

std::vector<RewardData> ItemUtils::Receive(const std::vector<RewardData>& rewards, const std::string& trackingPosition,
                                           const ReceiveOptions& options) {
  std::vector<RewardData> items = IdentifyItems(rewards);
  std::erase_if(items, [&](const RewardData& item) {
    if (HasDetail(item)) return false;
    DebugCustom::LogError(Format("[Items] {0}: {1} does not say which", trackingPosition, NameOf(item.type)));
    return true;
  });
  const std::vector<RewardData> shown = options.showPopup ? WithHeroesOfOutfits(items) : items;
  for (const RewardData& item : items)  // a fault in one must not cost the player the others
    Guarded("ItemUtils::Receive", [&] { WithDetail(item, GiveToPlayer{item.quantity, trackingPosition}); });
  if (options.showPopup && !rewards.empty()) showPopup(shown, options.playSfx);
  return items;
}
