// An amount of something: what is won, paid, sold or drawn.
//   RewardData(ItemType::GOLD, 500)
//   RewardData(RewardHeroFragmentDetail{HeroID::MINA}, 20)       the detail says what type it is
#pragma once
#include "core/ids.h"
#include "core/ids/units.h"
#include "engine/base/type_rules.h"

struct RewardHeroDetail {
  HeroID id{};
  Quality quality = Quality::COMMON;
  int level = 0;
  FIELDS(id, quality, level)
};
struct RewardHeroFragmentDetail {  // without an id: of a random hero
  HeroID id{};
  Tier tierRandom = Tier::R;
  bool isHideHeroSpecial = false;  // no special hero is drawn
  FIELDS(id, tierRandom, isHideHeroSpecial)
};
struct RewardTurretDetail {
  TurretID id{};
  Quality quality = Quality::COMMON;
  int level = 0;
  FIELDS(id, quality, level)
};
struct RewardTurretFragmentDetail {  // without an id: of a random turret
  TurretID id{};
  Tier tierRandom = Tier::R;
  FIELDS(id, tierRandom)
};
struct RewardGemstoneDetail {  // without an id: a random one of that level
  GemstoneID id{};
  int level = 0;
  FIELDS(id, level)
};
struct RewardGearDetail {
  GearID id{};
  FIELDS(id)
};
struct RewardGearChestDetail {  // holds a random gear of the set
  GearSetID id{};
  FIELDS(id)
};
struct RewardOutfitDetail {
  HeroID heroId{};
  int outfitId = 0;
  FIELDS(heroId, outfitId)
  bool operator==(const RewardOutfitDetail&) const = default;
};
struct RewardFrameDetail {
  AvatarFrameId id{};
  FIELDS(id)
};
struct RewardArtifactDetail {
  bool IsUniversal() const;
  bool IsFragment() const { return isFragment || IsUniversal(); }

  ArtifactID id{};
  bool isFragment = false;
  int exp = 0;
  FIELDS(id, isFragment, exp)
};

struct RewardData {
  RewardData() = default;
  RewardData(ItemType type, int quantity) : type(type), quantity(quantity) {}
  explicit RewardData(RewardHeroDetail detail, int quantity = 1);
  explicit RewardData(RewardTurretDetail detail, int quantity = 1);
  explicit RewardData(RewardHeroFragmentDetail detail, int quantity = 1);
  explicit RewardData(RewardTurretFragmentDetail detail, int quantity = 1);
  explicit RewardData(RewardGemstoneDetail detail, int quantity = 1);
  explicit RewardData(RewardGearDetail detail, int quantity = 1);
  explicit RewardData(RewardGearChestDetail detail, int quantity = 1);
  explicit RewardData(RewardOutfitDetail detail, int quantity = 1);
  explicit RewardData(RewardFrameDetail detail, int quantity = 1);
  explicit RewardData(RewardArtifactDetail detail, int quantity = 1);

  ItemType type{};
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
  std::string GetName(bool isColored = false) const;   // the title, but who or what has an own name is called by it
  std::string GetDescription() const;
  std::string TellLack() const;  // "Still needed: Spin Ticket", and what brings more
  // Hours of idle income show as the gold or badges that they bring, or brought at an earlier stage.
  RewardData AsShown(const struct CampaignStageData* stage = nullptr) const;
  bool IsTypeSignatureItem() const;
};

bool IsSameItem(const RewardData& a, const RewardData& b);  // however many

// Adds up what is the same, in the order in which it came.
std::vector<RewardData> Shorten(const std::vector<RewardData>& rewards);
