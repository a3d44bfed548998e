// What a reward says besides its type and quantity: which hero, which gear. Whoever treats each kind in a way of its
// own overloads one function for all of them, so the compiler names every place that doesn't know a new kind yet.
//   return WithDetail(reward, [&](const auto& detail) { return LookOf(detail); });
#pragma once
#include "core/ids/items.h"
#include "data/reward.h"

struct NoDetail {
  ItemType type;  // gold, and whatever else says it all by its type
};
struct MissingDetail {};  // of a reward whose type asks for one

template <class Step>
auto WithDetail(const RewardData& reward, Step step) {
  const auto known = [&](const auto& detail) { return detail ? step(*detail) : step(MissingDetail()); };
  switch (reward.type) {
    case ItemType::HERO: return known(reward.heroDetail);
    case ItemType::TURRET: return known(reward.turretDetail);
    case ItemType::HERO_FRAGMENTS: return known(reward.heroFragmentDetail);
    case ItemType::TURRET_FRAGMENTS: return known(reward.turretFragmentDetail);
    case ItemType::GEMSTONE: return known(reward.gemstoneDetail);
    case ItemType::GEARS: return known(reward.gearDetail);
    case ItemType::GEARS_CHEST: return known(reward.gearChestDetail);
    case ItemType::OUTFIT: return known(reward.outfitDetail);
    case ItemType::AVATAR_FRAME: return known(reward.frameDetail);
    case ItemType::ARTIFACT: return known(reward.artifactDetail);
    default: return step(NoDetail{reward.type});
  }
}
