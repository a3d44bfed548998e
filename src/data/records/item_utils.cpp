#include "data/records/item_utils.h"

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
#include "data/user_data.h"

namespace {
// ---- plain items: each category has a record that counts it
struct ItemOwner {
  ItemCategory category;
  long (*have)(ItemType type);
  void (*receive)(ItemType type, int quantity);
  void (*consume)(ItemType type, int quantity);  // none: what was gained stays
};

template <auto kRecord>
constexpr ItemOwner OwnedBy(ItemCategory category) {
  ItemOwner owner{category, [](ItemType type) -> long { return kRecord().GetQuantityHave(type); },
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
  switch (item.type) {
    case ItemType::HERO: return item.heroDetail.has_value();
    case ItemType::HERO_FRAGMENTS: return item.heroFragmentDetail.has_value();
    case ItemType::TURRET: return item.turretDetail.has_value();
    case ItemType::TURRET_FRAGMENTS: return item.turretFragmentDetail.has_value();
    case ItemType::GEMSTONE: return item.gemstoneDetail.has_value();
    case ItemType::GEARS: return item.gearDetail.has_value();
    case ItemType::GEARS_CHEST: return false;  // it would have become gears
    case ItemType::OUTFIT: return item.outfitDetail.has_value();
    case ItemType::AVATAR_FRAME: return item.frameDetail.has_value();
    case ItemType::ARTIFACT: return item.artifactDetail.has_value();
    default: return true;
  }
}

void ReceiveArtifact(const RewardArtifactDetail& artifact, int quantity) {
  UserArtifactData& artifacts = User().artifacts;
  if (artifact.IsFragment())
    artifacts.ReceiveFragment(artifact.id, quantity);
  else
    artifacts.ReceiveNewArtifact(artifact.id, quantity);
}

void ReceiveConcrete(const RewardData& item, const std::string& trackingPosition) {
  UserData& user = User();
  const int quantity = item.quantity;
  switch (item.type) {
    case ItemType::HERO:
      return user.heroes.ReceiveHero(item.heroDetail->id, item.heroDetail->quality, item.heroDetail->level);
    case ItemType::HERO_FRAGMENTS: return user.heroes.ReceiveFragments(item.heroFragmentDetail->id, quantity);
    case ItemType::TURRET:
      return user.turrets.ReceiveTurret(item.turretDetail->id, item.turretDetail->quality, item.turretDetail->level);
    case ItemType::TURRET_FRAGMENTS: return user.turrets.ReceiveFragments(item.turretFragmentDetail->id, quantity);
    case ItemType::GEMSTONE: return user.items.ReceiveGemstone(item.gemstoneDetail->id, quantity);
    case ItemType::GEARS: return user.gears.ReceiveGear(item.gearDetail->id, quantity);
    case ItemType::OUTFIT: return user.heroes.UnlockHeroOutfit(item.outfitDetail->heroId, item.outfitDetail->outfitId);
    case ItemType::AVATAR_FRAME: return user.profile.UnlockFrame(int(item.frameDetail->id));
    case ItemType::ARTIFACT: return ReceiveArtifact(*item.artifactDetail, quantity);
    default: return ItemUtils::Receive(item.type, quantity, trackingPosition);
  }
}
}  // namespace

int ItemUtils::GetQuantityHave(ItemType type) {
  const ItemOwner* owner = OwnerOf(GameData::staticData.items->GetData(type));
  return owner ? int(std::min(owner->have(type), long(std::numeric_limits<int>::max()))) : 0;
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
  for (const RewardData& item : items)  // a fault in one must not cost the player the others
    Guarded("ItemUtils::Receive", [&] { ReceiveConcrete(item, trackingPosition); });
  if (options.showPopup && !rewards.empty()) showPopup(items, options.playSfx);
  return items;
}
