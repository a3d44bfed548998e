#include "data/static_table.h"

#include "core/ids/turrets.h"
#include "data/campaign/campaign_map.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/items/item_data.h"
#include "data/missions/achievement_data.h"
#include "data/profile/avatar_frame.h"
#include "data/relics/relic_data.h"
#include "data/talents/talent_data.h"
#include "data/units/artifact_data.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"
#include "engine_fixture.h"

namespace {
struct Bell {
  int id = 0;
  float tone = 1;
  FIELDS(id, tone)
};
struct StaticBells : StaticTable<Bell, &Bell::id> {
  StaticBells() : StaticTable("bells") {}
};
class Tables : public EngineTest {};
}  // namespace

TEST_F(Tables, FindRowsWhateverFileTheyStandIn) {
  WriteContent("bells/old", R"([{ "id": 7 }, { "id": 2, "tone": 0.5 }])");
  WriteContent("bells/tower/great", R"({ "id": 3 })");
  const StaticBells bells;
  std::string ids;
  for (const Bell& bell : bells) ids += std::to_string(bell.id);
  EXPECT_EQ(ids, "237");
  EXPECT_EQ(bells.GetData(2)->tone, .5f);
  EXPECT_EQ(bells.Find(5), nullptr);
  ExpectError("Bell] Not found=5");
  EXPECT_EQ(bells.GetData(5), nullptr);
}

TEST_F(Tables, SayWhatIsWrongInThem) {
  WriteContent("bells/a", "[{ \"id\": 7 },\n { \"id\": 8, \"tune\": 2 }]");
  const std::string misspelt = ErrorOf([] { StaticBells(); });
  EXPECT_TRUE(misspelt.starts_with("content/bells/a.json:2:") && misspelt.find("tune") != std::string::npos)
      << misspelt;
  WriteContent("bells/a", R"([{ "id": 7 }])");
  WriteContent("bells/b", R"([{ "id": 7 }])");
  EXPECT_EQ(ErrorOf([] { StaticBells(); }), "content/bells/b.json: 7 is there twice");
}

// Who reads a log looks for these lines.
TEST_F(Tables, SayWhatTheyLack) {
  const StaticGameData& all = GameData::staticData;
  const auto isMissing = [this](const std::string& line, const void* row) {
    EXPECT_EQ(row, nullptr) << line;
    EXPECT_TRUE(HasLogged(line)) << line;
  };
  isMissing("[StaticItemData] Not found=999", all.items->GetData(ItemType(999)));
  isMissing("[StaticAchievementData] Not found=OPEN_CHEST", all.achievements->GetData(MissionType::OPEN_CHEST));
  isMissing("Relic level data null=9", all.relics->GetLevelData(9));

  const auto isError = [&](const std::string& line, const auto& look) {
    ExpectError(line);
    isMissing(line, look());
  };
  isError("[StaticAvatarFrameData] Not found=99", [&] { return all.avatarFrames->GetData(AvatarFrameId(99)); });
  isError("[StaticHeroData] Not found=99", [&] { return all.units->GetHeroData(HeroID(99)); });
  isError("[StaticEnemyData] Not found=99", [&] { return all.units->GetEnemyData(EnemyID(99)); });
  isError("[StaticTurretData] Not found=0", [&] { return all.units->GetTurretData(TurretID::NONE); });
  isError("[UnitQualityData] Not found=12", [&] { return all.units->qualityData.GetData(Quality(12)); });
  isError("[StaticFactionData] Not found=0", [&] { return all.factions->GetData(FactionType::NONE); });
  isError("[StaticAttributeData] Not found=0", [&] { return all.attributes->GetData(AttributeType::NONE); });
  isError("[StaticTalentData] Not found=0", [&] { return all.talents->GetData(TalentID::NONE); });
  isError("[StaticGemstoneData] Not found=6", [&] { return all.gemstones->GetData(GemstoneID(6)); });
  isError("Gear data null=NONE", [&] { return all.gears->GetGearData(GearID::NONE); });
  isError("Gear set data null=99", [&] { return all.gears->GetSetData(GearSetID(99)); });
  isError("Not found mission=HERO_LEVEL", [&] { return all.dailyMissions->GetData(MissionType::HERO_LEVEL); });
  isError("Not found=30", [&] { return all.campaign->GetMapData(30); });
  isError("Not found=999", [&] { return all.artifacts->GetData(ArtifactID(999)); });
}

TEST_F(Tables, OfTheGameCanAllBeRead) {
  EXPECT_EQ(ErrorOf([] { StaticGameData::Load(); }), "");
}
