#include "data/static_table.h"

#include "data/game_data.h"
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

TEST_F(Tables, OfTheGameCanAllBeRead) {
  EXPECT_EQ(ErrorOf([] { StaticGameData::Load(); }), "");
}
