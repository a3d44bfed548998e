#include "data/game_data.h"
#include "data/relics/relic_battle_data.h"
#include "data/relics/relic_data.h"
#include "engine/paint/sprites.h"
#include "engine_fixture.h"

namespace {
class Relics : public EngineTest {};
const StaticRelicData& Table() { return *GameData::staticData.relics; }
}  // namespace

TEST_F(Relics, HaveTheLevelsThatHaveAValue) {
  const struct {
    std::vector<float> values;
    int first, last;
  } cases[]{{{.1f, .2f, .3f}, 1, 3}, {{0, .1f, .2f}, 2, 3}, {{0, 0, .3f}, 3, 3}, {{.1f, 0}, 1, 1}, {{0, 0}, 0, 0}};
  for (const auto& [values, first, last] : cases) {
    const RelicData relic{.values = values};
    EXPECT_EQ(std::pair(relic.GetMinLevel(), relic.GetMaxLevel()), std::pair(first, last)) << ToText(values);
  }
}

TEST_F(Relics, TellTheNumbersOfTheirLevel) {
  RelicData relic{.formatDescription = "{0} up to {maxStacks%} for {duration} turns",
                  .values = {.25f, 2},
                  .maxStacks = {.5f, .75f},
                  .duration = 3};
  EXPECT_EQ(relic.GetDescription(1), "25% up to 50% for 3 turns");
  relic.isFlatValue = true;
  EXPECT_EQ(relic.GetDescription(2), "2 up to 75% for 3 turns");
  EXPECT_EQ(relic.GetDescription(0), "");
  EXPECT_EQ(relic.GetDescription(3), "");

  EXPECT_EQ(Table().GetData(RelicID::Encouragement)->GetDescription(2),
            "Defense +3% for each rare relic that you have found, up to 30%.");
  EXPECT_EQ(Table().GetData(RelicID::LastStand)->GetDescription(3),
            "Heroes deal 8% more damage for each 10% of their HP that is lost, up to 50%.");
}

// An offer does not ask whether a relic has the level: one that lacks it would be a choice that does nothing.
TEST_F(Relics, GrowThroughEveryLevelAtWhichTheyAreOffered) {
  constexpr int kLastLevel = 3;
  for (const RelicData& relic : Table()) {
    SCOPED_TRACE(NameOf(relic.id));
    ASSERT_EQ(relic.GetMinLevel(), relic.pool);
    ASSERT_EQ(relic.GetMaxLevel(), kLastLevel);
    EXPECT_TRUE(std::ranges::is_sorted(relic.values));
    EXPECT_NE(Table().GetLevelData(relic.pool), nullptr);
    EXPECT_NE(relic.GetName(), "");
    FindSprite(relic.icon);  // a wrong name is an error
  }
}

TEST_F(Relics, ThatAreLockedAreNeverFound) {
  EXPECT_NE(Table().GetData(RelicID::HastyWind), nullptr);
  EXPECT_EQ(Table().GetData(RelicID::DiffuseGas), nullptr);
  EXPECT_TRUE(HasLogged("Relic data null=DiffuseGas"));
}

TEST_F(Relics, AreOfferedByPoolAndByWhatTheRunHolds) {
  RelicBattleData run;
  for (const auto& [pool, count] : {std::pair(0, 0u), {1, 3u}, {2, 15u}, {3, 10u}, {4, 0u}}) {
    EXPECT_EQ(run.RandomRelics(pool).size(), count);
    for (const RelicModelData& offer : run.RandomRelics(pool)) EXPECT_EQ(offer.level, pool);
  }
  for (const int level : {1, 2}) {
    for (const RelicData& relic : Table())
      if (relic.pool == 1) run.AddRelic({int(relic.id), level});
    const std::vector<RelicModelData> offers = run.RandomRelics(1);
    EXPECT_EQ(std::ranges::count(offers, 2, &RelicModelData::level), level == 1 ? 3 : 0);
  }
  EXPECT_TRUE(run.RandomRelics(1).empty());
  EXPECT_EQ(run.GetHighestLevelRelics().size() * 2, run.GetAllPicks().size());
}
