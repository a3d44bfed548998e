#include "views/cells/reward_details.h"

#include "core/ids/artifacts.h"
#include "core/ids/gears.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "core/ui/ui_manager.h"
#include "data/items/item_data.h"
#include "data/units/artifact_data.h"
#include "data/units/static_unit_data.h"
#include "engine/play/sight.h"
#include "engine/ui/input.h"
#include "player_fixture.h"
#include "views/cells/cell_reward.h"

namespace {
class RewardDetails : public PlayerTest {
protected:
  // Taps a cell with this reward, and says which screen opens.
  std::string Tap(const RewardData& reward) {
    CellReward& cell = Object::Instantiate("cells/reward").Get<CellReward>();
    cell.Load(reward);
    cell.object.Get<Button>().clicked();
    Frames(3);
    isTold = FindShown<Tooltips>();
    cell.object.Destroy();
    for (const char* key :
         {"ui_outfit_collection", "ui_artifact_info", "ui_artifact_info_fragment", "ui_reward_choice_quantity"})
      if (manager.IsOpen(key)) {
        manager.HideAllActiveUI();
        Play(0.5);
        return key;
      }
    return "";
  }
  static Vec2 PixelOf(const std::string& widget) {
    const Sight seen = FindTappable(widget);
    EXPECT_EQ(seen.problem, "");
    return seen.pixel;
  }
  void TapAt(Vec2 pixel) {
    TouchDown(pixel);
    TouchUp(pixel);
    Play(.6);
  }
  UIManager& manager = Object::Instantiate("ui/ui_manager").Get<UIManager>();
  bool isTold = false;  // in a line of text
};
}  // namespace

// A look, a bonus or a card that can't be shown would be an error, which fails the test.
TEST_F(RewardDetails, AreToldForAllThatAreMoreThanALineOfText) {
  for (const HeroData& hero : GameData::staticData.units->heroes)
    for (const OutfitData& outfit : hero.outfits)
      EXPECT_EQ(Tap(RewardData(RewardOutfitDetail{hero.id, outfit.id})), "ui_outfit_collection") << outfit.name;
  for (const ArtifactData& artifact : *GameData::staticData.artifacts)
    EXPECT_EQ(Tap(RewardData(RewardArtifactDetail{artifact.id})), "ui_artifact_info") << artifact.name;
  EXPECT_EQ(Tap(RewardData(RewardArtifactDetail{ArtifactID::ChaliceOfDawn, true})), "ui_artifact_info_fragment");
  for (const ItemType card : {ItemType::CARD_SELECT_HERO_NORMAL, ItemType::CARD_SELECT_EVOLUTION_STONE})
    EXPECT_EQ(Tap({card, 1}), "ui_reward_choice_quantity");
  for (const ItemType plain : {ItemType::GOLD, ItemType::CHEST_SELECT_EMBLEM_NORMAL}) EXPECT_EQ(Tap({plain, 1}), "");
}

// A gift code's rewards come with all details, those of other types at zero.
TEST_F(RewardDetails, OfAnotherTypeAreNotRead) {
  RewardData gold(ItemType::GOLD, 5);
  gold.gearDetail.emplace();
  gold.outfitDetail.emplace();
  EXPECT_EQ(Tap(gold), "");
  EXPECT_TRUE(isTold);
}

// They lie where a thumb taps on and on.
TEST_F(RewardDetails, AreToldOnceBeforeATapThereGoesOn) {
  SetFrameParts({.input = TellInput});
  const auto tap = [this](const std::string& widget) { TapAt(PixelOf(widget)); };
  const struct {
    RewardData reward;
    std::string cells = "groupCell", teller = "first/reward";
  } cases[]{{{ItemType::GOLD, 5}},
            {RewardData(RewardGearDetail{GearID::RARE_1_HEAD}, 1)},
            {RewardData(RewardOutfitDetail{HeroID::DALTON, 1})},
            {RewardData(RewardArtifactDetail{ArtifactID::ChaliceOfDawn})},
            {RewardData(RewardFrameDetail{AvatarFrameId::VALENTINE})},
            {RewardData(RewardHeroDetail{HeroID::DALTON}, 1), "newHeroes", "first"}};
  for (const auto& [reward, cells, teller] : cases) {
    SCOPED_TRACE(reward.GetName());
    ShowRewards({reward, {ItemType::GEM, 5}});
    Play(2);
    manager.object.Part(cells).Children().at(0)->name = "first";
    manager.object.Part("groupCell").Children().at(1)->name = "second";
    for (const std::string& told : {teller, std::string("second/reward"), teller}) {
      tap(told);
      if (!FindShown<Tooltips>()) manager.Back();  // it has a window of its own
      Play(.6);
      ASSERT_TRUE(manager.IsShowingRewards()) << told;
    }
    tap(teller);
    EXPECT_FALSE(manager.IsShowingRewards());
  }
}

TEST_F(RewardDetails, LetATapBetweenThemGoOnHoweverManyThereAre) {
  SetFrameParts({.input = TellInput});
  for (const std::size_t count : {2, 20}) {
    ShowRewards(std::vector<RewardData>(count, {ItemType::GEM, 5}));
    Play(3.5);
    const auto cells = manager.object.Part("groupCell").Children();
    cells.at(0)->name = "first";
    cells.at(1)->name = "second";
    TapAt((PixelOf("first/reward") + PixelOf("second/reward")) * .5f);
    EXPECT_FALSE(manager.IsShowingRewards()) << count;
  }
}

TEST_F(RewardDetails, OfAnOutfitNameItsHeroAndBeginWithItsStats) {
  const RewardData outfit(RewardOutfitDetail{HeroID::DALTON, 1});
  EXPECT_EQ(outfit.GetTitle(), "Outfit Dalton - Marsh Ranger");
  EXPECT_TRUE(outfit.GetDescription().starts_with("Campaign: ")) << outfit.GetDescription();
  EXPECT_TRUE(outfit.GetDescription().ends_with("\n\nYou will receive fragments if you've already owned hero outfit."));
}

TEST_F(RewardDetails, OfAHeroTellWhatHeCanDo) {
  for (const RewardData& dalton :
       {RewardData(RewardHeroDetail{HeroID::DALTON}), RewardData(RewardHeroFragmentDetail{HeroID::DALTON}, 5)})
    EXPECT_NE(TextAbout(dalton).find("Throws a grenade."), std::string::npos) << TextAbout(dalton);
  EXPECT_EQ(TextAbout(RewardData(RewardHeroFragmentDetail{}, 5)).find("<color=gold>"), std::string::npos);
}
