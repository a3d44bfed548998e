// An amount of something: what is won, paid, sold or drawn.
//   RewardData(ItemType::GOLD, 500)
//   RewardData(RewardHeroFragmentDetail{HeroID::MINA}, 20)       the detail says what type it is
#pragma once
#include "core/ids/artifacts.h"
#include "core/ids/gears.h"
#include "core/ids/gemstones.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "core/ids/turrets.h"
#include "core/ids/units.h"
#include "engine/base/type_rules.h"

struct RewardHeroDetail {
  HeroID id = HeroID::NONE;
  Quality quality = Quality::COMMON;
  int level = 0;
  FIELDS(id, quality, level)
};
struct RewardHeroFragmentDetail {  // without an id: of a random hero
  HeroID id = HeroID::NONE;
  Tier tierRandom = Tier::R;
  bool isHideHeroSpecial = false;  // no special hero is drawn
  FIELDS(id, tierRandom, isHideHeroSpecial)
};
struct RewardTurretDetail {
  TurretID id = TurretID::NONE;
  Quality quality = Quality::COMMON;
  int level = 0;
  FIELDS(id, quality, level)
};
struct RewardTurretFragmentDetail {  // without an id: of a random turret
  TurretID id = TurretID::NONE;
  Tier tierRandom = Tier::R;
  FIELDS(id, tierRandom)
};
struct RewardGemstoneDetail {  // without an id: a random one of that level
  GemstoneID id = GemstoneID::NONE;
  int level = 0;
  FIELDS(id, level)
};
struct RewardGearDetail {
  GearID id = GearID::NONE;
  FIELDS(id)
};
struct RewardGearChestDetail {  // holds a random gear of the set
  GearSetID id = GearSetID::NONE;
  FIELDS(id)
};
struct RewardOutfitDetail {
  HeroID heroId = HeroID::NONE;
  int outfitId = 0;
  FIELDS(heroId, outfitId)
};
struct RewardFrameDetail {
  AvatarFrameId id = AvatarFrameId::DEFAULT;
  FIELDS(id)
};
struct RewardArtifactDetail {
  bool IsUniversal() const { return id >= ArtifactID::UniversalR; }
  bool IsFragment() const { return isFragment || IsUniversal(); }

  ArtifactID id = ArtifactID::None;
  bool isFragment = false;
  int exp = 0;
  FIELDS(id, isFragment, exp)
};

struct RewardData {
  RewardData() = default;
  RewardData(ItemType type, int quantity) : type(type), quantity(quantity) {}
  explicit RewardData(RewardHeroDetail detail, int quantity = 1)
      : type(ItemType::HERO), quantity(quantity), heroDetail(detail) {}
  explicit RewardData(RewardTurretDetail detail, int quantity = 1)
      : type(ItemType::TURRET), quantity(quantity), turretDetail(detail) {}
  explicit RewardData(RewardHeroFragmentDetail detail, int quantity = 1)
      : type(ItemType::HERO_FRAGMENTS), quantity(quantity), heroFragmentDetail(detail) {}
  explicit RewardData(RewardTurretFragmentDetail detail, int quantity = 1)
      : type(ItemType::TURRET_FRAGMENTS), quantity(quantity), turretFragmentDetail(detail) {}
  explicit RewardData(RewardGemstoneDetail detail, int quantity = 1)
      : type(ItemType::GEMSTONE), quantity(quantity), gemstoneDetail(detail) {}
  explicit RewardData(RewardGearDetail detail, int quantity = 1)
      : type(ItemType::GEARS), quantity(quantity), gearDetail(detail) {}
  explicit RewardData(RewardGearChestDetail detail, int quantity = 1)
      : type(ItemType::GEARS_CHEST), quantity(quantity), gearChestDetail(detail) {}
  explicit RewardData(RewardOutfitDetail detail, int quantity = 1)
      : type(ItemType::OUTFIT), quantity(quantity), outfitDetail(detail) {}
  explicit RewardData(RewardFrameDetail detail, int quantity = 1)
      : type(ItemType::AVATAR_FRAME), quantity(quantity), frameDetail(detail) {}
  explicit RewardData(RewardArtifactDetail detail, int quantity = 1)
      : type(ItemType::ARTIFACT), quantity(quantity), artifactDetail(detail) {}

  ItemType type = ItemType::EXP;
  int quantity = 0;

  // Only the one that belongs to the type counts.
  std::optional<RewardHeroDetail> heroDetail;
  std::optional<RewardTurretDetail> turretDetail;
  std::optional<RewardHeroFragmentDetail> heroFragmentDetail;
  std::optional<RewardTurretFragmentDetail> turretFragmentDetail;
  std::optional<RewardGemstoneDetail> gemstoneDetail;
  std::optional<RewardGearDetail> gearDetail;
  std::optional<RewardGearChestDetail> gearChestDetail;
  std::optional<RewardOutfitDetail> outfitDetail;
  std::optional<RewardFrameDetail> frameDetail;
  std::optional<RewardArtifactDetail> artifactDetail;
  FIELDS(type, quantity, heroDetail, turretDetail, heroFragmentDetail, turretFragmentDetail, gemstoneDetail, gearDetail,
         gearChestDetail, outfitDetail, frameDetail, artifactDetail)

  std::string GetTitle(bool isColored = false) const;  // in the player's language, as the next two
  std::string GetName(bool isColored = false) const;   // the title, but heroes, gears and artifacts have their own
  std::string GetDescription() const;
  RewardData AsShown() const;  // hours of idle income show as the gold or badges that they bring
  bool IsTypeSignatureItem() const;
};

// Adds up what is the same, in the order in which it came.
std::vector<RewardData> Shorten(const std::vector<RewardData>& rewards);
