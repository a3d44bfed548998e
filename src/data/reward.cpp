#include "data/reward.h"

#include "core/ids/artifacts.h"
#include "core/ids/gemstones.h"
#include "core/ids/items.h"
#include "data/reward_details.h"

namespace {
// What tells apart things of one type. None: nothing is the same.
using Mark = std::optional<std::pair<int, int>>;

template <class Id>
Mark ById(Id id, int kind = 0) {  // each random one draws a thing of its own
  return int(id) != 0 ? Mark({int(id), kind}) : Mark();
}
Mark MarkOf(const RewardHeroDetail& hero) { return ById(hero.id, int(hero.quality)); }
Mark MarkOf(const RewardTurretDetail& turret) { return ById(turret.id, int(turret.quality)); }
Mark MarkOf(const RewardHeroFragmentDetail& hero) { return ById(hero.id); }
Mark MarkOf(const RewardTurretFragmentDetail& turret) { return ById(turret.id); }
Mark MarkOf(const RewardGemstoneDetail& gemstone) {  // random ones of one level are drawn one by one all the same
  return {{int(gemstone.id), gemstone.id == GemstoneID::NONE ? gemstone.level : 0}};
}
Mark MarkOf(const RewardGearDetail& gear) { return ById(gear.id); }
Mark MarkOf(const RewardGearChestDetail& chest) { return ById(chest.id); }
Mark MarkOf(const RewardOutfitDetail& outfit) { return {{int(outfit.heroId), outfit.outfitId}}; }
Mark MarkOf(const RewardFrameDetail& frame) { return {{int(frame.id), 0}}; }
Mark MarkOf(const RewardArtifactDetail& artifact) { return ById(artifact.id, artifact.IsFragment()); }
Mark MarkOf(NoDetail) { return {{0, 0}}; }
Mark MarkOf(MissingDetail) { return {}; }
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

bool IsSameItem(const RewardData& a, const RewardData& b) {
  const auto mark = [](const auto& detail) { return MarkOf(detail); };
  return a.type == b.type && WithDetail(a, mark) && WithDetail(a, mark) == WithDetail(b, mark);
}

std::vector<RewardData> Shorten(const std::vector<RewardData>& rewards) {
  std::vector<RewardData> merged;
  for (const RewardData& reward : rewards) {
    const auto same =
        std::find_if(merged.begin(), merged.end(), [&](const RewardData& other) { return IsSameItem(reward, other); });
    if (same == merged.end())
      merged.push_back(reward);
    else
      same->quantity =
          int(std::min(std::int64_t(same->quantity) + reward.quantity, std::int64_t(std::numeric_limits<int>::max())));
  }
  return merged;
}

bool RewardData::IsTypeSignatureItem() const {
  return type == ItemType::CHEST_SELECT_EMBLEM_NORMAL || type == ItemType::CHEST_SELECT_EMBLEM_FACTION ||
         (type >= ItemType::SIGNATURE_ITEM_MATERIAL_LV_1 && type <= ItemType::SIGNATURE_ITEM_MEMORY_CARD);
}
