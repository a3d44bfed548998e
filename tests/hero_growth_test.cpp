#include "core/ids/artifacts.h"
#include "core/ids/items.h"
#include "data/modes/tower_floor_data.h"
#include "data/records/user_artifact_data.h"
#include "data/units/artifact_data.h"
#include "data/units/outfit_data.h"
#include "data/units/signature_item_data.h"
#include "data/units/static_unit_data.h"
#include "engine/paint/sprites.h"
#include "player_fixture.h"

namespace {
class HeroGrowth : public PlayerTest {};
}  // namespace

TEST_F(HeroGrowth, ArtifactsRiseWithTheirExp) {
  user.artifacts.ReceiveNewArtifact(ArtifactID::MoorLantern, 2);
  user.artifacts.ReceiveNewArtifact(ArtifactID::ChaliceOfDawn, 1);
  user.artifacts.ReceiveFragment(ArtifactID(999), 3);
  user.artifacts.ReceiveFragment(ArtifactID::UniversalR, 4);
  EXPECT_EQ(user.artifacts.inventory.back().id, 3);
  EXPECT_EQ(user.artifacts.universal.size(), 1u);

  UserArtifact& artifact = user.artifacts.inventory[0];
  struct Case {
    int exp, level;
  };
  for (const auto& [exp, level] : {Case{0, 1}, {19, 1}, {20, 2}, {50, 3}, {1'000'000, 10}}) {
    artifact.exp = exp;
    EXPECT_EQ(artifact.GetLevel(), level) << exp;
  }
}

TEST_F(HeroGrowth, SignatureItemsBelongToThoseWhoCanEnhanceThem) {
  for (const HeroData& hero : GameData::staticData.units->heroes) {
    const SignatureItemData* item = GameData::staticData.signatureItems->GetData(hero.id);
    EXPECT_EQ(item != nullptr, hero.tier == Tier::SR) << hero.heroName;
    if (item) FindSprite(item->icon);  // a wrong name is an error
  }
}

TEST_F(HeroGrowth, SignatureItemsAskForEmblemsOfTheirGrade) {
  EXPECT_EQ(SignatureItemUtils::GetMaterialTypeToEnhance(0, FactionType::DARK), ItemType::SIGNATURE_ITEM_MATERIAL_LV_1);
  EXPECT_EQ(SignatureItemUtils::GetMaterialTypeToEnhance(10, FactionType::DARK),
            ItemType::SIGNATURE_ITEM_MATERIAL_LV_2);
  EXPECT_EQ(SignatureItemUtils::GetMaterialTypeToEnhance(39, FactionType::DARK),
            ItemType::SIGNATURE_ITEM_MATERIAL_LV_3_DARK);
  EXPECT_EQ(SignatureItemUtils::GetMaterialTypeToEnhance(99, FactionType::FIRE),
            ItemType::SIGNATURE_ITEM_MATERIAL_LV_1);
}

TEST_F(HeroGrowth, ACollectionOfOutfitsAddsUpItsSteps) {
  const OutfitCollectionBonusData& collection = *GameData::staticData.outfitCollectionBonus;
  EXPECT_EQ(ToText(collection.GetOwnedModifiers(0)[0]), R"({"type":1001,"value":0.0})");
  EXPECT_EQ(ToText(collection.GetOwnedModifiers(6)[0]), R"({"type":1001,"value":0.03})");
  EXPECT_EQ(collection.GetOwnedModifiers(6).size(), 5u);
}

TEST_F(HeroGrowth, TowerFloorsGetHarder) {
  float before = 0;
  for (const TowerFloorData& floor : *GameData::staticData.tower) {
    const float power = floor.GetTeam().GetBattlePower();
    EXPECT_GT(power, before) << floor.floorIndex;
    before = power;
  }
}
