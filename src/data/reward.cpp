#include "data/reward.h"

#include "core/ids/artifacts.h"
#include "core/ids/gemstones.h"
#include "core/ids/items.h"

namespace {
// Random fragments stay apart: each reward draws a hero of its own.
template <class Detail>
bool IsSame(const std::optional<Detail>& a, const std::optional<Detail>& b) {
  return a && b && int(a->id) != 0 && a->id == b->id;
}

bool IsSameItem(const RewardData& a, const RewardData& b) {
  if (a.type != b.type) return false;
  switch (a.type) {
    case ItemType::HERO: return IsSame(a.heroDetail, b.heroDetail) && a.heroDetail->quality == b.heroDetail->quality;
    case ItemType::TURRET:
      return IsSame(a.turretDetail, b.turretDetail) && a.turretDetail->quality == b.turretDetail->quality;
    case ItemType::HERO_FRAGMENTS: return IsSame(a.heroFragmentDetail, b.heroFragmentDetail);
    case ItemType::TURRET_FRAGMENTS: return IsSame(a.turretFragmentDetail, b.turretFragmentDetail);
    case ItemType::GEMSTONE:  // random ones of one level are drawn one by one all the same
      return a.gemstoneDetail && b.gemstoneDetail && a.gemstoneDetail->id == b.gemstoneDetail->id &&
             (a.gemstoneDetail->id != GemstoneID::NONE || a.gemstoneDetail->level == b.gemstoneDetail->level);
    case ItemType::GEARS: return IsSame(a.gearDetail, b.gearDetail);
    case ItemType::GEARS_CHEST: return IsSame(a.gearChestDetail, b.gearChestDetail);
    case ItemType::OUTFIT:
      return a.outfitDetail && b.outfitDetail && a.outfitDetail->heroId == b.outfitDetail->heroId &&
             a.outfitDetail->outfitId == b.outfitDetail->outfitId;
    case ItemType::AVATAR_FRAME: return a.frameDetail && b.frameDetail && a.frameDetail->id == b.frameDetail->id;
    case ItemType::ARTIFACT:
      return IsSame(a.artifactDetail, b.artifactDetail) &&
             (a.artifactDetail->IsUniversal() || a.artifactDetail->isFragment == b.artifactDetail->isFragment);
    default: return true;
  }
}
}  // namespace

RewardData::RewardData(RewardHeroDetail detail, int quantity)
    : type(ItemType::HERO), quantity(quantity), heroDetail(detail) {}
RewardData::RewardData(RewardTurretDetail detail, int quantity)
    : type(ItemType::TURRET), quantity(quantity), turretDetail(detail) {}
RewardData::RewardData(RewardHeroFragmentDetail detail, int quantity)
    : type(ItemType::HERO_FRAGMENTS), quantity(quantity), heroFragmentDetail(detail) {}
RewardData::RewardData(RewardTurretFragmentDetail detail, int quantity)
    : type(ItemType::TURRET_FRAGMENTS), quantity(quantity), turretFragmentDetail(detail) {}
RewardData::RewardData(RewardGemstoneDetail detail, int quantity)
    : type(ItemType::GEMSTONE), quantity(quantity), gemstoneDetail(detail) {}
RewardData::RewardData(RewardGearDetail detail, int quantity)
    : type(ItemType::GEARS), quantity(quantity), gearDetail(detail) {}
RewardData::RewardData(RewardGearChestDetail detail, int quantity)
    : type(ItemType::GEARS_CHEST), quantity(quantity), gearChestDetail(detail) {}
RewardData::RewardData(RewardOutfitDetail detail, int quantity)
    : type(ItemType::OUTFIT), quantity(quantity), outfitDetail(detail) {}
RewardData::RewardData(RewardFrameDetail detail, int quantity)
    : type(ItemType::AVATAR_FRAME), quantity(quantity), frameDetail(detail) {}
RewardData::RewardData(RewardArtifactDetail detail, int quantity)
    : type(ItemType::ARTIFACT), quantity(quantity), artifactDetail(detail) {}

bool RewardArtifactDetail::IsUniversal() const { return id >= ArtifactID::UniversalR; }

std::vector<RewardData> Shorten(const std::vector<RewardData>& rewards) {
  std::vector<RewardData> merged;
  for (const RewardData& reward : rewards) {
    const auto same =
        std::find_if(merged.begin(), merged.end(), [&](const RewardData& other) { return IsSameItem(reward, other); });
    if (same == merged.end())
      merged.push_back(reward);
    else
      same->quantity = int(std::min(long(same->quantity) + reward.quantity, long(std::numeric_limits<int>::max())));
  }
  return merged;
}

bool RewardData::IsTypeSignatureItem() const {
  return type == ItemType::CHEST_SELECT_EMBLEM_NORMAL || type == ItemType::CHEST_SELECT_EMBLEM_FACTION ||
         (type >= ItemType::SIGNATURE_ITEM_MATERIAL_LV_1 && type <= ItemType::SIGNATURE_ITEM_MEMORY_CARD);
}
