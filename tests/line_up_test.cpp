#include "core/ids/heroes.h"
#include "core/ui/ui_manager.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "engine/play/sight.h"
#include "engine/ui/input.h"
#include "player_fixture.h"

namespace {
// Three of four places are open; four heroes want them.
class LineUp : public PlayerTest {
protected:
  LineUp() {
    SetFrameParts({.input = TellInput});
    for (const char* manager : {"config/game_config", "ui/ui_manager"}) Object::Instantiate(manager).Keep();
    user.castle.level = 10;
    for (const HeroID hero : {HeroID::DALTON, HeroID::PAVEL, HeroID::ALLERIA, HeroID::RAIZIN})
      user.heroes.ReceiveHero(hero, Quality::RARE, 1);
  }

  void Open(const std::vector<HeroID>& heroes) {
    SaveTeamData team;
    for (const HeroID hero : heroes) team.heroes[int(team.heroes.size())] = hero;
    user.profile.SaveLastPlayedTeam(team);
    DynamicValue::Instance().curGameMode = GameMode::CAMPAIGN;
    OpenUI(UIKey::PREPARE_BATTLE);
    Play(1);
  }
  Vec2 PixelOf(const std::string& widget) {
    const Sight sight = FindTappable(widget);
    EXPECT_TRUE(sight.shows) << sight.problem;
    return sight.pixel;
  }
  void Drag(const std::vector<Vec2>& way) {
    TouchDown(way.front());
    for (const Vec2 pixel : way) TouchMove(pixel), Frames(1);
    TouchUp(way.back());
    Frames(1);
  }
  void Tap(const std::string& widget) {
    Drag({PixelOf(widget)});
    Play(.5);
  }
  std::string Team() {  // as the battle will find it
    Tap("ui_prepare_battle/btBattle");
    std::string team;
    for (int slot = 0; slot < 4; ++slot) {
      const HeroID* hero = user.profile.lastPlayedTeam.heroes.Find(slot);
      team += (hero ? ToText(int(*hero)) : "-") + " ";
    }
    return team;
  }
};

TEST_F(LineUp, ADraggedHeroEndsWhereHeWasLastAndTheOtherOneTakesHisPlace) {
  Open({HeroID::DALTON, HeroID::PAVEL});
  const Vec2 first = PixelOf("slot#1"), second = PixelOf("slot#2"), third = PixelOf("slot#3"),
             locked = PixelOf("slot#4");
  Drag({first, second, {360, 200}});
  Drag({second, third, locked});
  EXPECT_EQ(Team(), "2 - 1 - ");
}

TEST_F(LineUp, NobodyTakesThePlaceOfWhoIsSentAwayWhileHeIsDragged) {
  Open({HeroID::DALTON, HeroID::PAVEL});
  const Vec2 first = PixelOf("slot#1"), third = PixelOf("slot#3"), card = PixelOf("hero_1");
  constexpr int kOther = 1;
  TouchDown(first);
  TouchMove(third);
  TouchDown(card, kOther);
  TouchUp(card, kOther);
  TouchUp(third);
  Frames(1);
  EXPECT_EQ(Team(), "- 2 - - ");
}

TEST_F(LineUp, ADragThatWasLostSendsNobodyAnywhere) {
  Open({HeroID::DALTON, HeroID::PAVEL});
  const Vec2 first = PixelOf("slot#1"), second = PixelOf("slot#2"), third = PixelOf("slot#3");
  TouchDown(first);
  TouchMove(third);
  LeaveApp();
  Drag({second, {360, 200}});
  EXPECT_EQ(Team(), "1 2 - - ");
}

TEST_F(LineUp, TakesNoMoreHeroesThanTheCastleHasRoomFor) {
  Open({HeroID::DALTON, HeroID::PAVEL});
  for (const char* card : {"hero_1", "hero_3", "hero_1", "hero_5"}) Tap(card);  // Dalton leaves and comes back last
  EXPECT_TRUE(FindWidget("notice").shows);
  UIManager::Instance()->Back();
  Play(.5);
  EXPECT_EQ(Team(), "3 2 1 - ");
}

TEST_F(LineUp, AHeldCardTellsOfItsHeroAndSendsNobodyAway) {
  Open({HeroID::DALTON});
  const Vec2 card = PixelOf("hero_1");
  TouchDown(card);
  Play(1);
  EXPECT_TRUE(FindWidget("tooltips/textContent").object->Get<Text>().text.starts_with("Dalton\n"));
  TouchUp(card);
  Play(.5);
  EXPECT_EQ(Team(), "1 - - - ");
}

TEST_F(LineUp, IsKeptOnlyWhenTheBattleBegins) {
  Open({HeroID::DALTON});
  Tap("hero_2");
  UIManager::Instance()->Back();
  Play(.5);
  EXPECT_EQ(user.profile.lastPlayedTeam.heroes.size(), 1u);
  EXPECT_EQ(user.campaign.dailyPlayed, 0);
  EXPECT_EQ(DynamicValue::Instance().curGameMode, GameMode::IDLE) << "what goes on behind counts for no mission";
}

// Who it is shows only in the battle.
TEST_F(LineUp, ABossHuntShowsEveryBossWhoMayCome) {
  user.campaign.passedBosses = {SavedId(1000), SavedId(1005), SavedId(1006), SavedId(1010), SavedId(1015)};
  DynamicValue::Instance().curGameMode = GameMode::BOSS;
  OpenUI(UIKey::PREPARE_BATTLE);
  Play(1);
  EXPECT_EQ(FindWidget("ui_prepare_battle/enemies").object->Get<Cells>().Count(), 5);
  EXPECT_EQ(FindWidget("txWhoComes").object->Get<Text>().text, "One of these bosses will come");
}
}  // namespace
