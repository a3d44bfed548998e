/*
 * Checks the battle that runs on the home screen. BeginAtHome gives the player a name and a team,
 * loads Home and returns the running mode, whose deaths are counted in fallen; the tests then let
 * time pass and look at gold, places or open windows. The battle has no end and pays nothing, and
 * it rests while the missions menu covers it.
 */
#include "battle_realtime/controller/mode_idle.h"

#include <chrono>
#include <thread>

#include "battle_fixture.h"
#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/home_screen.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/units/outfit_data.h"
#include "engine/paint/sprites.h"
#include "engine/ui/input.h"

namespace {
class ModeIdleTest : public BattleTest {
protected:
  int fallen = 0;

  // The team must be saved before Home is loaded, because the battle there takes its heroes from
  // the last one played. Deaths during the first three frames aren't counted, as the listener
  // comes after them.
  BaseMode& BeginAtHome(const std::vector<HeroID>& heroes = {HeroID::DALTON}) {
    user.profile.userName = "Wrenna";
    SaveTeamData team;
    for (const HeroID hero : heroes) {
      user.heroes.ReceiveHero(hero, Quality::COMMON, 1);
      team.heroes[int(team.heroes.size())] = hero;
    }
    user.profile.SaveLastPlayedTeam(team);
    LoadScene("Home");
    Frames(3);
    BaseMode& mode = *GameController::Instance()->mode;
    Listen(EventID::EnemyDie, mode, [this] { ++fallen; });
    return mode;
  }
  static bool IsCalendarOpen() {
    const UIManager& screens = *UIManager::Instance();
    return screens.IsOpen(UIKey::LOGIN_8_DAY) || screens.IsOpen(UIKey::LOGIN_30_DAY);
  }
  // Positions along x in list order, so a comparison of two results also notices an arrival or a
  // death.
  static std::vector<float> Places() {
    std::vector<float> places;
    for (const Ref<BaseUnit>& enemy : GameController::Instance()->GetEnemies())
      places.push_back(enemy->object.position.x);
    return places;
  }
};

// A slow phone needs a second for that, and would let him wait for his line-up.
TEST_F(ModeIdleTest, LeavesTimeToPaintTheRoadOfTheNextBattle) {
  SetSpriteCacheFolder("");  // else it waits on disk
  user.campaign.currentStageId = 301;
  BeginAtHome();
  // Stage 301 opens the third map, so its road is lane_3.
  const std::vector<std::string> road = SpritesOf(ModelTemplate("models/maps/lane_3"));
  const auto isThere = [&] { return PaintAhead(road, 0); };
  // Gives the painting about ten seconds, 1000 rounds of 10 ms, plus the frames run in between.
  for (int tries = 0; tries < 1000 && !isThere(); ++tries) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));  // it is painted beside the game
    Frames(1);
  }
  EXPECT_TRUE(isThere());
}

TEST_F(ModeIdleTest, FightsOnWithoutAnEndAndPaysNothing) {
  BaseMode& mode = BeginAtHome();
  EXPECT_EQ(mode.heroes.size(), 1u);
  const int gold = ItemUtils::GetQuantityHave(ItemType::GOLD), exp = user.profile.exp;
  Play(20);
  // The mode chosen for the next battle changes while this one runs; nothing may be paid on
  // account of it.
  DynamicValue::Instance().curGameMode = GameMode::CAMPAIGN;  // the player prepares his next battle
  Play(100);
  EXPECT_GT(fallen, 20);
  EXPECT_FALSE(mode.isEndMode);
  EXPECT_EQ(GameController::Instance()->goldCollected, 0);
  EXPECT_EQ(ItemUtils::GetQuantityHave(ItemType::GOLD), gold);
  EXPECT_EQ(user.profile.exp, exp);
}

TEST_F(ModeIdleTest, StandsStillWhileNobodyLooks) {
  BeginAtHome();
  Play(5);
  HomeScreen::Instance()->OpenMenu(HomeMenuType::MISSIONS);
  Play(1);  // bullets end their way
  const std::vector<float> places = Places();
  ASSERT_FALSE(places.empty());
  Play(5);
  EXPECT_EQ(Places(), places);
  HomeScreen::Instance()->OpenMenu(HomeMenuType::CAMPAIGN);
  Play(1);
  EXPECT_NE(Places(), places);
}

TEST_F(ModeIdleTest, HeroesWearTheirNewOutfitsAtOnce) {
  const BaseMode& mode = BeginAtHome();
  // The same puppet is looked at throughout, so the outfit has to change on the hero already
  // standing there.
  const Puppet& dalton = *mode.heroes.at(0)->object.FindBelow<Puppet>().front();
  user.heroes.UnlockHeroOutfit(HeroID::DALTON, 1);
  for (const int outfit : {1, 0}) {
    user.heroes.GetData(HeroID::DALTON)->SetOutfit(outfit);
    PostEvent(outfit ? EventID::EquipOutfit : EventID::UnequipOutfit);
    EXPECT_EQ(dalton.skin, SkinOfOutfit(HeroID::DALTON, outfit));
  }
}

// Whose finger is on the glass is about to do something.
TEST_F(ModeIdleTest, NoCalendarOpensUnderAFinger) {
  constexpr Vec2 kGround{360, 870};
  SetFrameParts({.input = TellInput});
  user.campaign.currentStageId = 112;
  BeginAtHome();
  TouchDown(kGround);
  Play(4);
  EXPECT_FALSE(IsCalendarOpen());
  TouchUp(kGround);
  Play(2);
  EXPECT_TRUE(IsCalendarOpen());
}

// Who stops to shoot where no hero reaches him stays for ever, and more come all the time.
TEST_F(ModeIdleTest, NobodyGathersBeforeTheCastle) {
  for (int map = 1; map <= GameConfig::Instance()->totalCampaignMaps; ++map) {
    user.campaign.currentStageId = 100 * map + 1;
    BeginAtHome({HeroID::DALTON, HeroID::PAVEL, HeroID::ALLERIA, HeroID::MAREK});
    Play(180);
    int seen = 0;
    // Adds up the number of enemies in 30 samples, one second apart, after three minutes of
    // fighting. The division below drops the remainder: a sum of 359 gives 11 and passes, 360
    // gives 12 and fails.
    for (int second = 0; second < 30; ++second, Play(1)) seen += int(GameController::Instance()->GetEnemies().size());
    EXPECT_LT(seen / 30, 12) << "on map " << map;
  }
}

TEST_F(ModeIdleTest, EachMapOfTheCampaignHasALookOfItsOwn) {
  for (int number = 1; number <= GameConfig::Instance()->totalCampaignMaps; ++number) {
    EXPECT_TRUE(HasContent(Format("models/maps/lobby_{0}", number))) << number;
    EXPECT_TRUE(HasContent(Format("models/maps/lane_{0}", number))) << number;
  }
}
}  // namespace
