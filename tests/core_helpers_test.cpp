#include "core/facing.h"
#include "core/game_config.h"
#include "core/ids/game_event.h"
#include "core/ids/gears.h"
#include "core/ids/items.h"
#include "core/ids/turrets.h"
#include "core/player_names.h"
#include "core/saved_id.h"
#include "core/shown_numbers.h"
#include "core/unit_rules.h"
#include "data/modes/dynamic_value.h"
#include "engine/base/content_files.h"
#include "engine_fixture.h"

namespace {
struct Stock {
  IdMap<int> items;
  std::vector<SavedId> gears;
  FIELDS(items, gears)
};

TEST(SavedId, StandsInFilesBehindAZ) {
  const Stock stock = FromText<Stock>(R"({"items":{"z25":3,"7":1,"25":9,"z-1":2},"gears":["z100"]})");
  EXPECT_EQ(stock.items.at(ItemType::TOKEN_LEVEL_UP), 3);
  EXPECT_EQ(GearID(stock.gears[0]), GearID::COMMON_1_WEAPON);
  EXPECT_EQ(ToText(stock), R"({"items":{"z25":3,"z7":1,"z-1":2},"gears":["z100"]})");
}

TEST(ShownNumbers, AreShort) {
  const std::pair<std::int64_t, const char*> cases[] = {
      {-5, "-5"},           {999'999, "999,999"}, {1'000'000, "1M"},         {1'009'999, "1M"},
      {1'010'000, "1.01M"}, {1'234'567, "1.23M"}, {999'999'999, "1000.00M"}, {1'000'000'000, "1.00B"}};
  for (const auto& [number, text] : cases) EXPECT_EQ(ToShortString(number), text);
  EXPECT_EQ(ToStringRate(0.125f), "12.5%");
  EXPECT_EQ(ToStringRate(std::nextafter(0.1f, 0.f)), "10%");
  EXPECT_EQ(ToStringRate(0.07f, ColorText::GREEN), "<color=#83CE4C>7%</color>");
}

TEST(ShownNumbers, TellTime) {
  const struct {
    double seconds;
    const char *shortest, *timer, *two, *longest;
  } cases[] = {{0, "00:00:00", "00:00", "00m 00s", "0 Minutes"},
               {3599, "00:59:59", "59:59", "59m 59s", "59 Minutes"},
               {3600, "01:00:00", "01:00:00", "01h 00m", "1 Hour"},
               {86400, "24:00:00", "00:00", "01d 00h", "1 Day 0 Hours"},
               {90000, "25:00:00", "01:00:00", "01d 01h", "1 Day 1 Hour"},
               {180309, "50:05:09", "02:05:09", "02d 02h", "2 Days 2 Hours"}};
  for (const auto& time : cases) {
    const TimeSpan span = TimeSpan::OfSeconds(time.seconds);
    EXPECT_EQ(GetFormattedTimerShort(span), time.shortest);
    EXPECT_EQ(ToStringTimer(span), time.timer);
    EXPECT_EQ(ToStringTimerTwo(span), time.two);
    EXPECT_EQ(GetFormattedTimerLong(span), time.longest);
  }
  EXPECT_EQ(ToStringDDMMYYYY(DateTime(2024, 7, 1)), "01/07/2024");
}

TEST(UnitRules, UnitsOfOneFactionMakeATeamStronger) {
  using enum FactionType;
  const std::pair<std::vector<FactionType>, FactionBonusType> cases[] = {
      {{FIRE, FIRE, FIRE, FIRE, FIRE}, FactionBonusType::SAME_5},
      {{NONE, DARK, DARK, DARK, DARK}, FactionBonusType::SAME_4},
      {{WATER, FIRE, FIRE, WATER, FIRE}, FactionBonusType::SAME_32},
      {{FIRE, FIRE, FIRE, WATER, DARK}, FactionBonusType::SAME_3},
      {{FIRE, FIRE, WATER, WATER}, FactionBonusType::NONE},
      {{NONE, NONE, NONE}, FactionBonusType::NONE}};
  for (const auto& [team, bonus] : cases) EXPECT_EQ(GetFactionBonus(team), bonus);
}

TEST(UnitRules, SignatureItemsGrowFromLevel200On) {
  for (const auto& [hero, item] : {std::pair(1, 0), {199, 0}, {204, 0}, {205, 1}, {404, 40}, {500, 40}})
    EXPECT_EQ(CreateSignatureItem(hero), item) << hero;
}

TEST(PlayerNames, AreLettersDigitsAndTwoSigns) {
  for (const char* name : {"abc", "a_b-9", "sixteen-letters1"}) EXPECT_TRUE(IsValidNickName(name)) << name;
  for (const char* name : {"ab", "seventeen-letters", "a b", "Zoë"}) EXPECT_FALSE(IsValidNickName(name)) << name;
  const auto names = LoadContent<std::vector<std::string>>("tables/player_names");
  EXPECT_GE(names.size(), 200u);
  for (const std::string& name : names) EXPECT_TRUE(IsValidNickName(name)) << name;
}

class CoreHelpers : public EngineTest {};

TEST_F(CoreHelpers, ObjectsFaceAPoint) {
  Object& turned = Object::Create("turned");
  turned.angle = 30;
  Object& arrow = Object::Create("arrow", &turned);
  FaceXAxisTo(arrow, {0, 5});
  EXPECT_NEAR(arrow.WorldAngle(), 90, 1e-3);
  FaceYAxisTo(arrow, {0, 5});
  EXPECT_NEAR(arrow.WorldAngle(), 0, 1e-3);
}

TEST_F(CoreHelpers, TheGamesConfigurationLoads) {
  Object::Instantiate("config/game_config");
  const Ref<GameConfig> config = GameConfig::Instance();
  EXPECT_EQ(config->startingTurret.id, TurretID::BALISTA);
  EXPECT_EQ(config->GetTimeEventStart(GameEvent::BINGO), DateTime(1970, 1, 1));
}

TEST_F(CoreHelpers, DynamicValuesCrossScenes) {
  WriteContent("scenes/Game", R"({ "name": "Game" })");
  DynamicValue::Instance().curGameMode = GameMode::MAZE;
  LoadScene("Game");
  Frames(2);
  EXPECT_EQ(DynamicValue::Instance().curGameMode, GameMode::MAZE);
}
}  // namespace
