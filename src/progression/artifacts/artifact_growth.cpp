/*
 * Prices each step of artifact growth and carries it out. The Requirement functions only describe
 * a price or an obstacle, while Summon, ClaimGuarantee, Unlock and LevelUp check nothing and take
 * no payment, so a caller has to settle the matching requirement first. Each step changes the
 * player's records before it posts its event, so that whoever redraws on the event reads the new
 * state. The two lists at the end are sorted copies for display and leave the records alone.
 */
#include "progression/artifacts/artifact_growth.h"

#include <algorithm>

#include "core/event_dispatcher.h"
#include "core/ids/artifacts.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "data/items/item_data.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/units/artifact_data.h"
#include "data/user_data.h"
#include "engine/base/random.h"

namespace {
const StaticArtifactData& ArtifactTable() { return *GameData::staticData.artifacts; }

RewardData ArtifactFragments(ArtifactID id, int count) { return RewardData(RewardArtifactDetail{id, true}, count); }

const ArtifactTierData& DrawArtifactTier() {
  // A weighted draw: each tier's chance is taken off the roll in table order until it falls below
  // zero. With chances of, say, 0.7, 0.25 and 0.05, a roll of 0.8 leaves 0.1 after the first tier
  // and -0.15 after the second, which wins.
  float roll = chance.Unit();
  for (const ArtifactTierData& tier : ArtifactTable().tiers)
    if ((roll -= tier.summonChance) < 0) return tier;
  // Reached when the chances add up to no more than the roll, as float rounding can bring about.
  // The table needs at least one tier for this.
  return ArtifactTable().tiers[0];
}

RewardData DrawSummoned() {
  const ArtifactSummonData& summon = ArtifactTable().summon;
  const ArtifactTierData& tier = DrawArtifactTier();
  // One roll decides between three outcomes, so the shares are stacked. With shares of, say, 0.2
  // universal and 0.1 whole, a roll below 0.2 gives universal fragments, one from there to 0.3 a
  // whole artifact, and the rest fragments of the drawn artifact.
  const float roll = chance.Unit();
  if (roll < summon.shareUniversal)
    return ArtifactFragments(ArtifactUtils::UniversalOf(tier.tier), tier.fragmentsSummoned);
  const ArtifactID id = ArtifactUtils::DrawArtifact(tier.tier);
  const bool isWhole = roll < summon.shareUniversal + summon.shareWhole;
  return isWhole ? RewardData(RewardArtifactDetail{id}) : ArtifactFragments(id, tier.fragmentsSummoned);
}

int ExpOfDust() { return GameData::staticData.items->GetData(ItemType::ARTIFACT_DUST)->value; }
int DustToNextLevel(const UserArtifact& artifact) {
  const int exp = ArtifactTable().GetData(artifact.Kind())->GetTierData().GetExpToNextLevel(artifact.exp);
  // Rounds up, so that the dust covers the missing exp: 25 exp at 10 for each dust is (25 + 9) /
  // 10 = 3. No missing exp gives 0, which LevelUpRequirement takes as fully grown. The dust's
  // value must be above zero, as it divides.
  return (exp + ExpOfDust() - 1) / ExpOfDust();
}
}  // namespace

// ---- summons
Requirement ArtifactGrowth::SummonRequirement(int times) {
  return {.price = {{ItemType::ARTIFACT_SUMMON_TICKET, times}}};
}

void ArtifactGrowth::Summon(int times) {
  std::vector<RewardData> drawn;
  drawn.reserve(std::size_t(times) + 1);
  for (int i = 0; i < times; ++i) drawn.push_back(DrawSummoned());
  // The dust of the whole batch is one entry, hence the one extra place reserved above.
  drawn.emplace_back(ItemType::ARTIFACT_DUST, ArtifactTable().summon.dust * times);
  User().artifacts.CountSummons(times);
  ItemUtils::Receive(drawn, "summon_artifact", {.showPopup = true});
  PostEvent(EventID::SummonArtifact);
}

int ArtifactGrowth::GetSummonsTowardsGuarantee() {
  const UserArtifactData& record = User().artifacts;
  // Claims are counted and the total is left as it is, so a surplus carries over: 130 summons with
  // one claim at 50 each leave 80, enough for the next claim.
  return record.totalSummons - record.claimedGuarantee * ArtifactTable().summon.summonsPerGuarantee;
}

Requirement ArtifactGrowth::GuaranteeRequirement() {
  // Tested before the summons, so who lacks both is told about the VIP level only.
  if (VipUtils::GetCurrentVipLevel() < kVipForGuarantee)
    return {.obstacle = Localize("Guaranteed rewards can be claimed from VIP {0}", kVipForGuarantee)};
  const int lacking = ArtifactTable().summon.summonsPerGuarantee - GetSummonsTowardsGuarantee();
  return {.obstacle = lacking > 0 ? Localize("Summons still needed: {0}", lacking) : ""};
}

void ArtifactGrowth::ClaimGuarantee() {
  User().artifacts.CountGuarantee();
  ItemUtils::Receive(ArtifactTable().summon.guaranteeRewards, "artifact_guarantee", {.showPopup = true});
  PostEvent(EventID::ClaimArtifactGuarantee);
}

// ---- fragments
Requirement ArtifactGrowth::UnlockRequirement(ArtifactID fragmentId) {
  return {.price = {ArtifactFragments(fragmentId, ArtifactUtils::GetRequiredFragments(fragmentId))}};
}

void ArtifactGrowth::Unlock(ArtifactID fragmentId) {
  // Ids from UniversalR upwards count as universal, so an ordinary artifact must have a lower id.
  // Universal fragments bring a random artifact of their tier, others the very artifact they
  // belong to.
  const bool isUniversal = fragmentId >= ArtifactID::UniversalR;
  const ArtifactID id =
      isUniversal ? ArtifactUtils::DrawArtifact(ArtifactUtils::TierOfUniversal(fragmentId)) : fragmentId;
  ItemUtils::Receive({RewardData(RewardArtifactDetail{id})}, "unlock_artifact", {.showPopup = true});
  PostEvent(isUniversal ? EventID::UpgradeUniversalArtifact : EventID::UnlockArtifact);
}

// ---- levels
Requirement ArtifactGrowth::LevelUpRequirement(const UserArtifact& artifact) {
  const int dust = DustToNextLevel(artifact);
  if (dust == 0) return Grown();
  return {.price = {{ItemType::ARTIFACT_DUST, dust}}};
}

void ArtifactGrowth::LevelUp(const UserArtifact& artifact) {
  // Credits the exp of all the dust paid, including what rounding up adds: with 25 missing and 3
  // dust of 10, 30 are passed on. Price and exp both come from DustToNextLevel, which keeps them
  // in step.
  User().artifacts.AddExp(artifact.id, DustToNextLevel(artifact) * ExpOfDust());
  PostEvent(EventID::LevelUpArtifact);
}

// ---- lists
std::vector<UserArtifact> ArtifactGrowth::GetOwned() {
  std::vector<UserArtifact> owned = User().artifacts.inventory;
  // Has to come before the sort, whose key dereferences what Find returns for each kind.
  std::erase_if(owned, [](const UserArtifact& artifact) { return !ArtifactTable().Find(artifact.Kind()); });
  std::ranges::stable_sort(owned, std::greater(), [](const UserArtifact& artifact) {
    // The higher tier leads, then more exp, then the higher sourceId. Pieces equal in all three
    // keep the inventory's order.
    return std::tuple(ArtifactTable().Find(artifact.Kind())->tier, artifact.exp, artifact.sourceId);
  });
  return owned;
}

std::vector<RewardData> ArtifactGrowth::GetFragmentsHeld() {
  std::vector<RewardData> held;
  // Two maps hold the fragments. Entries with nothing left, or for which no number of fragments is
  // required, are passed over.
  for (const auto* kind : {&User().artifacts.universal, &User().artifacts.fragments})
    for (const auto& [id, count] : *kind)
      if (count > 0 && ArtifactUtils::GetRequiredFragments(ArtifactID(id)) > 0)
        held.push_back(ArtifactFragments(ArtifactID(id), count));
  std::ranges::sort(held, std::greater(), [](const RewardData& fragments) {
    const ArtifactID id = fragments.artifactDetail->id;
    // True sorts above false here, so fragments ready for exchange lead, and within both groups
    // the higher id comes first.
    return std::tuple(User().artifacts.IsReadyExchange(id), id);
  });
  return held;
}
