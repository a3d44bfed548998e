/*
 * Turns a reward, hero or turret into the description that cells draw: colour, picture, stars and
 * marks. A reward goes through WithDetail to the overload for its kind of detail, which reads the
 * game's tables. Ids that the tables lack end in a question mark instead of a failure.
 */
#include "views/cells/cell_look.h"

#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/turrets.h"
#include "core/unit_rules.h"
#include "data/game_data.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/items/item_data.h"
#include "data/profile/avatar_frame.h"
#include "data/reward_details.h"
#include "data/units/artifact_data.h"
#include "data/units/factions.h"
#include "data/units/outfit_data.h"
#include "data/units/static_unit_data.h"

namespace {
constexpr char kUnknown[] = "icon/glyph?g=❔&w=58";  // what this version of the game doesn't have
constexpr char kFragment[] = "icon/glyph?g=🧩&w=34";
constexpr char kOutfit[] = "icon/glyph?g=👘&w=34";
constexpr char kBehindGemstones[] = "night";  // on a tile of its own colour a stone looks like an empty socket

std::string ColorOf(Quality quality) { return GameData::staticData.units->GetQualityData(quality).color; }
// Grade 1 gives quality 0 and grade 6 gives 5; anything outside is pulled in, so 9 also gives 5.
std::string ColorOfGrade(int grade) { return ColorOf(Quality(std::clamp(grade, 1, 6) - 1)); }  // from 1

template <class Unit>
CellLook LookOfUnit(const Unit* unit, Quality quality) {
  // Returns before `quality` is used, so callers may pass any quality along with a null unit.
  if (!unit) return {.icon = kUnknown};
  return {.color = ColorOf(quality), .puppet = unit->Avatar(), .faction = unit->GetFactionData().Icon()};
}

template <class Unit>
CellLook WithStars(const Unit* unit, Quality quality) {
  CellLook look = LookOfUnit(unit, quality);
  // Quality 0 has one star, and each step up to MYTHIC adds one. Beyond it these stay full and the
  // immortal stars count on: two steps above MYTHIC gives two.
  look.stars = std::min(int(quality), int(Quality::MYTHIC)) + 1;
  look.immortalStars = std::max(int(quality) - int(Quality::MYTHIC), 0);
  return look;
}

template <class Unit>
CellLook LookOfFragments(const Unit* unit, Quality quality) {
  CellLook look = LookOfUnit(unit, quality);
  look.mark = kFragment;
  return look;
}

// ---- things that come with a detail
CellLook LookOf(const RewardHeroDetail& hero) { return LookOf(hero.id, hero.quality); }
// A whole unit takes the overload by id and quality, which adds the stars; fragments go another
// way and have none.
CellLook LookOf(const RewardTurretDetail& turret) { return LookOf(turret.id, turret.quality); }

CellLook LookOf(const RewardHeroFragmentDetail& hero) {
  // NONE stands for a hero not yet settled: only his tier is known, and it gives the colour.
  if (hero.id == HeroID::NONE) return {.color = ColorOf(GetQualityByTier(hero.tierRandom)), .icon = "item/1001"};
  const HeroData* data = GameData::staticData.units->GetHeroData(hero.id);
  // Tier::R only fills the argument when there is no data; the unknown look ignores it.
  return LookOfFragments(data, GetQualityByTier(data ? data->tier : Tier::R));
}
CellLook LookOf(const RewardTurretFragmentDetail& turret) {
  // Turret fragments take the elite colour whether or not the turret is settled.
  if (turret.id == TurretID::NONE) return {.color = ColorOf(Quality::ELITE), .icon = "item/1003"};
  return LookOfFragments(GameData::staticData.units->GetTurretData(turret.id), Quality::ELITE);
}

CellLook LookOf(const RewardGemstoneDetail& gemstone) {
  // Of a stone not yet settled only the level is known, so it gives both the tile's colour and the
  // stars.
  if (gemstone.id == GemstoneID::NONE)
    return {.color = ColorOfGrade(gemstone.level), .icon = "icon/gemstone?color=lilac&g=❓", .stars = gemstone.level};
  const GemstoneData* data = GameData::staticData.gemstones->GetData(gemstone.id);
  if (!data) return {.icon = kUnknown};
  return {.color = kBehindGemstones, .icon = data->Icon(), .stars = data->level};
}

CellLook LookOf(const RewardGearDetail& gear) {
  const GearData* data = GameData::staticData.gears->GetGearData(gear.id);
  if (!data) return {.icon = kUnknown};
  // The hundreds of the id are the grade: 312 gives grade 3, which is quality 2.
  return {.color = ColorOfGrade(int(gear.id) / 100),
          .icon = data->Icon(),
          .stars = data->Stars(),
          .maxStars = data->setData->maxStars};
}
CellLook LookOf(const RewardGearChestDetail& chest) {
  // The set is looked up only to see that it exists; the look itself comes from the id.
  if (!GameData::staticData.gears->GetSetData(chest.id)) return {.icon = kUnknown};
  const std::string color = ColorOfGrade(int(chest.id) / 10);
  // The id's tens are the grade and its units the stars less one: 34 is grade 3 with five stars.
  return {.color = color, .icon = "icon/chest?color=" + color, .stars = int(chest.id) % 10 + 1};
}

CellLook LookOf(const RewardOutfitDetail& outfit) {
  const HeroData* hero = GameData::staticData.units->GetHeroData(outfit.heroId);
  // An unknown hero and an unknown outfit both end as null here, so one check serves for both.
  const OutfitData* data = hero ? hero->GetOutfitData(outfit.outfitId) : nullptr;
  if (!data) return {.icon = kUnknown};
  // The hero's picture, in the colour of the outfit's tier and not of the hero's quality.
  CellLook look = LookOfUnit(hero, GetQualityByTier(data->tier));
  look.skin = std::to_string(data->id);
  look.mark = kOutfit;
  return look;
}
CellLook LookOf(const RewardFrameDetail& frame) {
  const AvatarFrameData* data = GameData::staticData.avatarFrames->GetData(frame.id);
  return {.color = "elite", .icon = data ? data->image : kUnknown};
}
CellLook LookOf(const RewardArtifactDetail& artifact) {
  const std::string mark = artifact.IsFragment() ? kFragment : "";
  // Answered before the table is asked, since a universal one belongs to no single artifact: its
  // tier alone gives the colour.
  if (artifact.IsUniversal())
    return {.color = ColorOf(GetQualityByTier(ArtifactUtils::TierOfUniversal(artifact.id))),
            .icon = "item/1009",
            .mark = mark};
  const ArtifactData* data = GameData::staticData.artifacts->GetData(artifact.id);
  if (!data) return {.icon = kUnknown};
  return {.color = ColorOf(GetQualityByTier(data->tier)), .icon = data->icon, .mark = mark};
}

CellLook LookOf(NoDetail plain) {
  const ItemData* item = GameData::staticData.items->GetData(plain.type);
  // The colour is the item's own, not worked out from a quality.
  return item ? CellLook{.color = item->bgItem, .icon = item->Icon()} : CellLook{.icon = kUnknown};
}
CellLook LookOf(MissingDetail) { return {.icon = kUnknown}; }
}  // namespace

// An id that the tables lack comes as null and gets the question mark, though still with the stars
// of its quality.
CellLook LookOf(HeroID id, Quality quality) { return WithStars(GameData::staticData.units->GetHeroData(id), quality); }
CellLook LookOf(TurretID id, Quality quality) {
  return WithStars(GameData::staticData.units->GetTurretData(id), quality);
}

CellLook LookOf(const RewardData& reward) {
  // The overload is picked by the detail's type when this is compiled, so a new kind of detail
  // needs a LookOf of its own above.
  return WithDetail(reward, [](const auto& detail) { return LookOf(detail); });
}
