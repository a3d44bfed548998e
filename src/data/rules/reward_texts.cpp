/*
 * Puts a reward into words for the player: title, name, description and the message that he has
 * too little of it. RewardData's public methods fetch title and description through TextsOf, where
 * WithDetail hands over the reward's detail and overloading picks the matching function. Most
 * overloads look up a record in the static game data, which must be loaded by then, and give empty
 * texts when there is none. Names take another path: OwnName prefers the particular hero, turret,
 * gear or artifact and otherwise falls back to the title.
 */
#include <algorithm>

#include "core/game_config.h"
#include "core/ids/heroes.h"
#include "core/ids/turrets.h"
#include "core/localize_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/game_data.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/items/item_data.h"
#include "data/profile/avatar_frame.h"
#include "data/reward_details.h"
#include "data/rules/chest_utils.h"
#include "data/units/artifact_data.h"
#include "data/units/outfit_data.h"
#include "data/units/static_unit_data.h"

namespace {
struct Texts {
  std::string title, description;
};

const StaticUnitData& Units() { return *GameData::staticData.units; }

// ---- fragments
std::string FragmentsOf(const std::string& name) {
  return Localize("{0} Fragments [of a hero, turret or artifact]", name);
}
Texts TextsOf(const RewardHeroFragmentDetail& hero) {
  // NONE stands for fragments of a hero not yet decided, so it is answered before the table is
  // asked for a record.
  if (hero.id == HeroID::NONE) return {Localize("Random hero fragments"), Localize("Get random hero fragments")};
  const HeroData* data = Units().GetHeroData(hero.id);
  // An id without a record gives two empty texts, and Colored then adds no tags to the empty
  // title.
  if (!data) return {};
  const std::string name = Localize(data->heroName);
  return {FragmentsOf(name), Localize("Used to unlock and evolve hero {0}.", name)};
}
Texts TextsOf(const RewardTurretFragmentDetail& turret) {
  if (turret.id == TurretID::NONE)
    return {Localize("Random turret fragments"), Localize("Get random turret fragments")};
  const TurretData* data = Units().GetTurretData(turret.id);
  if (!data) return {};
  const std::string name = Localize(data->turretName);
  return {FragmentsOf(name), Localize("Used to unlock and evolve turret {0}.", name)};
}

// ---- what they wear
Texts TextsOf(const RewardGemstoneDetail& gemstone) {
  if (gemstone.id == GemstoneID::NONE)
    return {Localize("Random gemstone"), Localize("Get a random level {0} gemstone", gemstone.level)};
  const GemstoneData* data = GameData::staticData.gemstones->GetData(gemstone.id);
  if (!data) return {};
  // The title brings the colour of its gemstone type even when the caller asks for none;
  // GetTitle(true) puts its own tag around this one.
  return {Format("<color={0}>{1}</color>", data->typeData->color, data->GetTitle()), data->GetDescriptionAllModes()};
}
Texts TextsOf(const RewardGearChestDetail& chest) {
  const GearSetData* data = GameData::staticData.gears->GetSetData(chest.id);
  if (!data) return {};
  return {Localize("Gear chest"), Localize("Get a random gear of set {0}", data->GetName())};
}
Texts TextsOf(const RewardOutfitDetail& outfit) {
  const HeroData* hero = Units().GetHeroData(outfit.heroId);
  // An outfit is found only through its hero, so an unknown hero counts as an unknown outfit too.
  const OutfitData* data = hero ? hero->GetOutfitData(outfit.outfitId) : nullptr;
  const std::string others = Localize("You will receive fragments if you've already owned hero outfit.");
  // Without a record the title is empty, but the note about owned outfits still holds and is kept.
  if (!data) return {"", others};
  return {Localize("Outfit {0}", data->GetOutfitName(true)), data->GetDescriptionStats() + "\n\n" + others};
}

// ---- others
Texts TextsOf(const RewardFrameDetail& frame) {
  const AvatarFrameData* data = GameData::staticData.avatarFrames->GetData(frame.id);
  if (!data) return {};
  return {data->GetTitle(), Localize("A frame for your avatar. Tap your avatar at home to choose it.")};
}
Texts TextsOf(ItemType type) {
  const ItemData* item = GameData::staticData.items->GetData(type);
  return item ? Texts{item->GetName(), item->GetDescription()} : Texts();
}
// These four describe the kind of item and ignore which one it is. A hero reward therefore has the
// general title of heroes, while OwnName gives the hero's own name.
Texts TextsOf(const RewardHeroDetail&) { return TextsOf(ItemType::HERO); }
Texts TextsOf(const RewardTurretDetail&) { return TextsOf(ItemType::TURRET); }
Texts TextsOf(const RewardGearDetail&) { return TextsOf(ItemType::GEARS); }
Texts TextsOf(const RewardArtifactDetail&) { return TextsOf(ItemType::ARTIFACT); }
Texts TextsOf(NoDetail plain) {
  // The two idle types borrow the texts of what they turn into, matching the types that AsShown
  // returns.
  if (plain.type == ItemType::GOLD_MULTIPLY_BY_IDLE) return TextsOf(ItemType::GOLD);
  if (plain.type == ItemType::TOKEN_MULTIPLY_BY_IDLE) return TextsOf(ItemType::TOKEN_LEVEL_UP);
  return TextsOf(plain.type);
}
Texts TextsOf(MissingDetail) { return {}; }

Texts TextsOf(const RewardData& reward) {
  // The call is resolved separately for each detail type, so a new type needs its overload above
  // this function.
  return WithDetail(reward, [](const auto& detail) { return TextsOf(detail); });
}

// Both the type and the detail are checked, because a reward may lack its detail; it then gets its
// title as a name. If the detail is there but its hero, turret or gear has no record, the name is
// empty instead.
std::string OwnName(const RewardData& reward) {
  if (reward.type == ItemType::ARTIFACT && reward.artifactDetail) return ArtifactUtils::GetName(*reward.artifactDetail);
  if (reward.type == ItemType::HERO && reward.heroDetail) {
    const HeroData* hero = Units().GetHeroData(reward.heroDetail->id);
    return hero ? Localize(hero->heroName) : "";
  }
  if (reward.type == ItemType::TURRET && reward.turretDetail) {
    const TurretData* turret = Units().GetTurretData(reward.turretDetail->id);
    return turret ? Localize(turret->turretName) : "";
  }
  if (reward.type == ItemType::GEARS && reward.gearDetail) {
    const GearData* gear = GameData::staticData.gears->GetGearData(reward.gearDetail->id);
    return gear ? gear->GetName() : "";
  }
  return reward.GetTitle();
}

// Looks through the prizes of the DELUXE_SUPER chest alone. The lots are built anew for each call,
// so this suits a single message better than a loop over many rewards.
bool IsInHeroChests(const RewardData& fragments) {
  return std::ranges::any_of(ChestUtils::GetLots(ChestDetailType::DELUXE_SUPER), [&](const ChestLot& lot) {
    return std::ranges::any_of(lot.prizes, [&](const RewardData& prize) { return IsSameItem(prize, fragments); });
  });
}

// An empty result means that there is no hint to give, and TellLack then leaves out the second
// line.
std::string SourceOf(const RewardData& item) {
  switch (item.type) {
    case ItemType::HERO_FRAGMENTS: return IsInHeroChests(item) ? Localize("Hero chests bring more.") : "";
    case ItemType::TURRET_FRAGMENTS:
      // Turret fragments outside the chest's lots still get a hint, whereas hero fragments in that
      // case get none.
      return IsInHeroChests(item) ? Localize("Hero chests bring more.") : Localize("Recruiting Letters bring more.");
    case ItemType::TOKEN_LEVEL_UP: return Localize("Idle rewards bring more.");
    case ItemType::TICKET_SPIN:
    case ItemType::TICKET_SPIN_GOLDEN: return Localize("Missions bring more.");
    case ItemType::ARTIFACT_SUMMON_TICKET: return Localize("Tower, dungeon, guild and maze bring tickets.");
    case ItemType::EVOLUTION_STONE_FIRE:
    case ItemType::EVOLUTION_STONE_NATURE:
    case ItemType::EVOLUTION_STONE_THUNDER:
    case ItemType::EVOLUTION_STONE_WATER:
    case ItemType::EVOLUTION_STONE_LIGHT:
    case ItemType::EVOLUTION_STONE_DARK: return Localize("Tower, dungeon, guild and maze bring stones.");
    default: return "";
  }
}

// Empty titles stay empty, since bare tags around nothing would no longer pass a test for
// emptiness.
std::string Colored(const std::string& title, bool isColored) {
  return isColored && !title.empty() ? Format("<color=#FEBE4B>{0}</color>", title) : title;
}
}  // namespace

std::string RewardData::GetTitle(bool isColored) const { return Colored(TextsOf(*this).title, isColored); }
std::string RewardData::GetName(bool isColored) const { return Colored(OwnName(*this), isColored); }
std::string RewardData::GetDescription() const { return TextsOf(*this).description; }

std::string RewardData::TellLack() const {
  if (type == ItemType::GOLD) return Localize("Not enough gold");  // many languages bend the noun
  if (type == ItemType::GEM) return Localize("Not enough gems");
  // The name is coloured before it goes into the sentence, so only the item stands out and not the
  // whole message.
  const std::string needed = Localize("Not enough {0}", GetName(true)), source = SourceOf(*this);
  return source.empty() ? needed : needed + "\n" + source;
}

// Turns a reward measured in idle income into a plain amount. For those two types quantity is a
// factor and not a number of coins: a quantity of 2 reaches GetIdleGold as 2.0, and the result
// becomes the new quantity. Any other reward comes back as an unchanged copy.
RewardData RewardData::AsShown(const CampaignStageData* stage) const {
  if (type == ItemType::GOLD_MULTIPLY_BY_IDLE)
    return {ItemType::GOLD, CampaignUtils::GetIdleGold(float(quantity), stage)};
  if (type == ItemType::TOKEN_MULTIPLY_BY_IDLE)
    return {ItemType::TOKEN_LEVEL_UP, CampaignUtils::GetIdleTokens(float(quantity), stage)};
  return *this;
}
