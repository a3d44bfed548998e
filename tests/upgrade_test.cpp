#include "core/home_arrival.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/goods/gear_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/units/level_up_cost.h"
#include "data/units/static_unit_data.h"
#include "engine/draw/view.h"
#include "engine/sound/sound.h"
#include "engine/ui/input.h"
#include "player_fixture.h"
#include "progression/bag/bag.h"
#include "progression/castle/castle_upgrade.h"
#include "progression/stat_rows.h"
#include "progression/units/unit_panel.h"
#include "progression/upgrade_button.h"

namespace {
constexpr HeroID kHero = HeroID::DALTON;
using HeroUpgrade = UnitUpgrade<UserHero>;

class Upgrades : public PlayerTest {
protected:
  Upgrades() {
    SetFrameParts({.input = TellInput});
    user.heroes.ReceiveHero(kHero, Quality::COMMON, 1);
    user.items.gold = 0;
    user.items.gem = 0;
    user.items.SetQuantity(ItemType::TOKEN_LEVEL_UP, 1000);
  }
  UserHero& Hero() { return *user.heroes.GetData(kHero); }
  void Reach(int stage) { user.campaign.currentStageId = stage; }

  // Opens the hero's own screen.
  Object& Screen() {
    ThisRun<HomeArrival>().upgradeHero = kHero;
    Object& screen = Object::Instantiate("ui/ui_hero_info");
    Frames(2);
    return screen;
  }
  static void Hold(Object& widget, bool on) {
    const Vec2 place = widget.Root().ToLocal(widget.World());
    const Vec2 pixel = Vec2{place.x, -place.y} * View::PixelsInUnit() + View::pixels * .5f;
    on ? TouchDown(pixel) : TouchUp(pixel);
  }
  std::string ToastText() { return manager.object.Part("toast").Part("textContent").Get<Text>().text; }
  static int GoldForLevels(int levels) {
    int gold = 0;
    for (int level = 1; level <= levels; ++level)
      gold += GameData::staticData.heroLevelUpCost->GetGoldToNextLevel(level);
    return gold;
  }

  UIManager& manager = Object::Instantiate("ui/ui_manager").Get<UIManager>();
};

TEST_F(Upgrades, EveryGearThatHasAMaterialIsOfferedForIt) {
  for (const GearData& gear : GameData::staticData.gears->inventory) {
    if (gear.MaterialGearID() == GearID::NONE) continue;
    const std::vector<BagAction> actions = ActionsFor(RewardData(RewardGearDetail{gear.MaterialGearID()}, 3));
    const auto makesIt = [&](const BagAction& action) { return action.result->gearDetail->id == gear.id; };
    EXPECT_EQ(std::ranges::count_if(actions, makesIt), 1) << gear.GetName();
  }
}

TEST_F(Upgrades, EveryHeroHasAVoiceAndEveryOutfitASource) {
  std::string tables;
  for (const std::string& path : ContentIn("tables"))
    if (!path.starts_with("tables/heroes")) tables += ReadContent(path);
  for (const HeroData& hero : GameData::staticData.units->heroes) {
    EXPECT_TRUE(HasSound(hero.SfxVoice())) << hero.heroName;
    for (const OutfitData& outfit : hero.outfits)
      EXPECT_NE(tables.find(Format(R"("heroId": "{0}", "outfitId": {1})", NameOf(hero.id), outfit.id)),
                std::string::npos)
          << "no table gives " << outfit.name;
  }
}

TEST_F(Upgrades, WhatAStatGainsAddsUpAsItIsWritten) {
  EXPECT_EQ(ShownGrowth("Attack", 56.4f, 68.6f, StatForm::WHOLE).gain, "+13") << "56 and 69";
  EXPECT_EQ(ShownGrowth("Fire Rate", 1.004f, 1.016f, StatForm::DECIMAL).gain, "+0.02") << "1.00 and 1.02";
  EXPECT_EQ(ShownGrowth("Attack", 4.9f, 5.3f, StatForm::WHOLE).gain, "+0.4") << "5 and 5";
  EXPECT_EQ(ShownGrowth("Attack", 1311000, 1314500, StatForm::WHOLE).gain, "+3,500") << "1.31M and 1.31M";
  EXPECT_EQ(ShownGrowth("Crit Rate", .104f, .096f, StatForm::PERCENT).gain, "") << "10% and 10%";
}

TEST_F(Upgrades, ATapBuysOneLevel) {
  user.items.gold = GoldForLevels(5);
  Object& button = Screen().Part("btLevelUp");
  Hold(button, true);
  Frames(2);
  Hold(button, false);
  Frames(2);
  EXPECT_EQ(Hero().level, 2);
  EXPECT_EQ(user.items.gold, GoldForLevels(5) - GoldForLevels(1));
}

TEST_F(Upgrades, WhoTapsAwayReadsOnceThatHeCanHoldTheButton) {
  user.items.gold = GoldForLevels(4);
  Object& button = Screen().Part("btLevelUp");
  const auto toastAfter = [&](int taps) {
    UIManager::Instance()->ShowToastMessage("", false);
    for (; taps > 0; --taps) Hold(button, true), Hold(button, false), Play(.2);
    return ToastText();
  };
  EXPECT_EQ(toastAfter(4), "") << "he can't pay for another one";
  user.items.gold = GoldForLevels(30);
  Play(2);
  EXPECT_EQ(toastAfter(3), "");
  EXPECT_EQ(toastAfter(1), "Hold the button to go on without tapping.");
  EXPECT_EQ(toastAfter(8), "");
  EXPECT_EQ(Hero().level, 17);
}

TEST_F(Upgrades, AHeldButtonBuysSlowlyAtFirstAndGoesOnUntilHeLetsGoOrHalfHisGoldIsSpent) {
  user.items.gold = GoldForLevels(50);
  Object& button = Screen().Part("btLevelUp");
  Hold(button, true);
  Play(.5f);
  EXPECT_EQ(Hero().level, 1);
  Play(2);
  EXPECT_EQ(Hero().level, 6) << "a step every 0.4 seconds";
  Hold(button, false);
  Play(2);
  EXPECT_EQ(Hero().level, 6);

  const int half = GoldForLevels(31) - GoldForLevels(5);
  user.items.gold = 2 * half;
  Hold(button, true);
  Play(10);
  EXPECT_EQ(Hero().level, 32);
  EXPECT_EQ(user.items.gold, half);
  EXPECT_EQ(ToastText(), "Holding keeps half of your gold. Press again to go on.");
  Hold(button, false);
  Hold(button, true);
  Play(1);
  EXPECT_GT(Hero().level, 32) << "another press goes on";
}

TEST_F(Upgrades, AHeldButtonSpendsNoGemsAndSaysSo) {
  user.items.gem = 10;
  Object& button = Screen().Part("btLevelUp");
  button.Get<UpgradeButton>().Sell("test", [] { return Requirement{.price = {{ItemType::GEM, 1}}}; }, [] {});
  Hold(button, true);
  Play(2);
  EXPECT_EQ(user.items.gem, 10);
  EXPECT_EQ(ToastText(), "Holding never spends gems. Tap each time.");
  Hold(button, false);
  Frames(2);
  EXPECT_EQ(user.items.gem, 10) << "letting go of what he was told so";
  Hold(button, true);
  Hold(button, false);
  Frames(2);
  EXPECT_EQ(user.items.gem, 9) << "one tap, one step";
}

TEST_F(Upgrades, AHeldButtonStopsBeforeAStepThatAlsoTakesSomethingElse) {
  user.items.gold = 100;
  ItemUtils::Receive(ItemType::KEY_DELUXE_CHEST, 3, "test");
  int bought = 0;
  Object& button = Screen().Part("btLevelUp");
  const auto requirement = [&] {
    return bought % 3 < 2 ? Requirement{.price = {{ItemType::GOLD, 1}}}
                          : Requirement{.price = {{ItemType::GOLD, 1}, {ItemType::KEY_DELUXE_CHEST, 1}}};
  };
  button.Get<UpgradeButton>().Sell("test", requirement, [&] { ++bought; });
  Hold(button, true);
  Play(4);
  EXPECT_EQ(bought, 2);
  Hold(button, false);
  Hold(button, true);
  Play(4);
  EXPECT_EQ(bought, 5) << "it begins with such a step, but doesn't come to another in passing";
  Hold(button, false);
  Hold(button, true);
  Hold(button, false);
  Frames(2);
  EXPECT_EQ(bought, 6) << "a tap takes it";
}

TEST_F(Upgrades, AHeldButtonStopsForWhatComesBetween) {
  user.items.gold = GoldForLevels(50);
  Object& screen = Screen();
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"a message", [&] { manager.ShowNotice({.content = "Do you want to exit game?"}); }},
      {"a second finger", [] { TouchDown({1, 1}, 1); }},
      {"the app is left", [] { LeaveApp(); }},
      {"the screen closes", [&] { screen.Get<BaseUI>().Close(); }}};
  for (const auto& [what, happens] : cases) {
    const int before = Hero().level;
    Hold(screen.Part("btLevelUp"), true);
    Play(1.5f);
    const int level = Hero().level;
    EXPECT_EQ(level, before + 3);
    happens();
    Play(3);
    EXPECT_EQ(Hero().level, level) << what;
    Hold(screen.Part("btLevelUp"), false);
    TouchUp({1, 1}, 1);
    manager.Back();
    Play(.5f);
  }
}

TEST_F(Upgrades, AResetCostsGemsAndGivesMostBack) {
  Hero().LevelUp(20);
  EXPECT_FALSE(HeroUpgrade::ResetRequirement(Hero()).WhyNot().empty()) << "without gems";
  user.items.gem = StaticValue::COST_GEM_RESET_LEVEL;
  const int spent = Hero().GetGoldUsed();
  Screen().Part("btReset").Get<Button>().clicked();
  EXPECT_EQ(Hero().level, 21) << "the player is asked first";
  for (int i = 0; i < 2; ++i) manager.object.Part("btnYes").Get<Button>().clicked();
  EXPECT_EQ(Hero().level, 1);
  EXPECT_EQ(user.items.gold, int(float(spent) * StaticValue::PERCENT_RESOURCES_RETURN_WHEN_RESET));
  EXPECT_EQ(user.items.gem, 0);
}

TEST_F(Upgrades, FragmentsBringNewHeroesAndHigherGrades) {
  const HeroID other = HeroID::PAVEL;
  user.heroes.ReceiveFragments(other, StaticValue::FRAGMENTS_UNLOCK_SUMMON - 1);
  EXPECT_EQ(HeroUpgrade::Waiting(other), Dot::NONE);
  user.heroes.ReceiveFragments(other, 1);
  EXPECT_EQ(HeroUpgrade::Waiting(other), Dot::READY);
  HeroUpgrade::SummonRequirement(other).price.Pay("test");
  HeroUpgrade::Join(other);
  EXPECT_EQ(user.heroes.GetQuantityFragmentHave(other), 0);
  EXPECT_EQ(user.heroes.GetData(other)->level, 1);
  user.heroes.ReceiveFragments(other, StaticValue::FRAGMENTS_UNLOCK_SUMMON);
  user.items.gem = 1000;
  EXPECT_FALSE(HeroUpgrade::SummonRequirement(other).WhyNot().empty()) << "he is here already";
  EXPECT_FALSE(HeroUpgrade::GemsRequirement(other).WhyNot().empty());

  const Requirement requirement = HeroUpgrade::EvolveRequirement(Hero());
  EXPECT_FALSE(requirement.WhyNot().empty());
  user.heroes.ReceiveFragments(kHero, Hero().GetQualityData().fragmentEvolveNextLevel);
  EXPECT_EQ(requirement.WhyNot(), "");
}

TEST_F(Upgrades, TheCastleWaitsForTheCampaignAndItsHeroes) {
  const auto canGrow = [&](int level, int stage, int heroLevel) {
    user.castle.level = level;
    Reach(stage);
    Hero().level = heroLevel;
    return CastleLevelRequirement().WhyNot().empty();
  };
  user.items.gold = 100'000'000;
  user.items.gem = 1000;
  EXPECT_FALSE(canGrow(1, 101, 1));
  EXPECT_TRUE(canGrow(1, 102, 1));
  EXPECT_FALSE(canGrow(20, 110, 1));
  EXPECT_TRUE(canGrow(20, 111, 1));
  EXPECT_FALSE(canGrow(45, 120, 1));
  user.campaign.isPassedCurrentStage = true;
  EXPECT_TRUE(canGrow(45, 120, 1)) << "the stage is won, though he hasn't gone on to the next map";
  EXPECT_FALSE(canGrow(80, 801, 59));
  EXPECT_TRUE(canGrow(80, 801, 60));
  EXPECT_FALSE(canGrow(StaticValue::MAX_LEVEL_UPGRADE_CASTLE, 801, 200));
}
}  // namespace
