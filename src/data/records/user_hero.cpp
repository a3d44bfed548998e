#include "data/records/user_hero.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/base_user_data.h"
#include "data/records/user_artifact_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/units/artifact_data.h"
#include "data/units/level_up_cost.h"
#include "data/units/signature_item_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

namespace {
bool AreSignatureItemsOpen() { return HasReached(CampaignUtils::STAGE_UNLOCK_SIGNATURE_ITEMS); }
}  // namespace

const StaticHeroData& UserHero::Table() { return GameData::staticData.units->heroes; }
BaseUserData& UserHero::Record() const { return User().heroes; }
const TeamLevelUpCost& UserHero::Costs() const { return *GameData::staticData.heroLevelUpCost; }
Stats UserHero::StatsWith(const StatsModifiers& modifiers) const {
  return StatsUtils::CalculateHeroStats(HeroID(id), Quality(int(quality)), level, modifiers);
}

const HeroData* UserHero::GetHeroData() const { return Table().Find(HeroID(id)); }

BattleHeroData UserHero::GetBattleHeroData() const {
  BattleHeroData hero;
  hero.id = HeroID(id);
  hero.quality = Quality(int(quality));
  hero.level = level;
  hero.outfitId = usingOutfit;
  hero.SetGemstones(addedGemstones);
  hero.SetGears(gears);
  if (const UserArtifact* artifact = GetEquippedArtifact())
    hero.artifact = ArtifactBattleData{artifact->Kind(), artifact->GetLevel()};
  hero.signatureItemLevel = std::min<int>(signatureLevel, kMaxSignatureLevel);
  return hero;
}

float UserHero::GetCombatPower(bool isTurnBased) const { return GetPowerWith(addedGemstones, isTurnBased); }

float UserHero::GetPowerWith(const IdMap<int>& gemstones, bool isTurnBased) const {
  BattleHeroData hero = GetBattleHeroData();
  hero.SetGemstones(gemstones);
  return hero.GetStats(User().GetOtherModifiers(), isTurnBased).GetCombatPower(isTurnBased);
}

void UserHero::Evolve() {
  if (!CanEvolve()) return;
  OwnedUnit::Evolve();
  PostEvent(EventID::EvolveHero);
}

void UserHero::SetOutfit(int outfit) {
  if (!User().heroes.IsAcquiredOutfit(HeroID(id), outfit)) return;
  usingOutfit = outfit;
  MarkChanged();
}

// One that only a newer version has stays in the save, but here nobody wears it.
const UserArtifact* UserHero::GetEquippedArtifact() const {
  for (const UserArtifact& artifact : User().artifacts.inventory)
    if (artifact.equippedHeroId == id && GameData::staticData.artifacts->Find(artifact.Kind())) return &artifact;
  return nullptr;
}

bool UserHero::IsReadyDismantle() const { return AreSignatureItemsOpen() && quality > int(Quality::LEGENDARY); }

bool UserHero::IsReadyEnhanceSignatureItem() const {
  const HeroData* hero = GetHeroData();
  if (!hero || hero->tier != Tier::SR) return false;
  if (!AreSignatureItemsOpen() || quality <= int(Quality::LEGENDARY) || signatureLevel >= kMaxSignatureLevel)
    return false;
  const SignatureItemLevelData* next = GameData::staticData.signatureItems->GetLevelData(signatureLevel);
  const ItemType material = SignatureItemUtils::GetMaterialTypeToEnhance(signatureLevel, hero->factionType);
  const UserItemData& items = User().items;
  return next && items.GetQuantityHave(ItemType::GOLD) >= next->goldToNextLevel &&
         items.GetQuantityHave(material) >= next->materialToNextLevel &&
         items.GetQuantityHave(ItemType::SIGNATURE_ITEM_MEMORY_CARD) >= next->memoryCardToNextLevel;
}

void UserHero::EnhanceSignatureItem() {
  if (signatureLevel >= kMaxSignatureLevel) return;
  ++signatureLevel;
  MarkChanged();
}
