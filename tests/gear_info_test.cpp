#include "views/gear_info.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "core/ui/ui_manager.h"
#include "data/goods/gear_data.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "player_fixture.h"
#include "views/cells/cell_reward.h"

namespace {
constexpr GearID kWeapon = GearID::RARE_1_WEAPON, kHead = GearID::RARE_1_HEAD, kBetter = GearID::ELITE_1_WEAPON;

class GearInfoPopup : public PlayerTest {
protected:
  GearInfoPopup() {
    for (const GearID gear : {kWeapon, kHead, kBetter}) user.gears.ReceiveGear(gear, 2);
    user.heroes.ReceiveHero(HeroID::MINA, Quality::RARE, 1);
    for (const Event<GearID> event :
         {EventID::EquipGear, EventID::UnequipGear, EventID::ReplaceGear, EventID::SellGear})
      Listen(event, manager,
             [this, event](GearID gear) { told += event.name + std::string() + " " + NameOf(gear) + ". "; });
  }

  Object& Part(const std::string& name) { return popup.Part(name); }
  void TapTwice(const std::string& button) {
    ASSERT_TRUE(Part(button).Shown()) << button;
    for (int i = 0; i < 2; ++i) Part(button).Get<Button>().clicked();
  }
  std::string Buttons() {
    std::string shown;
    for (const char* name : {"btSell", "btOpenInventoryChange", "btEquip", "btUnequip", "btReplace"})
      if (Part(name).Shown()) shown += std::string(name) + " ";
    return shown;
  }

  UIManager& manager = Object::Instantiate("ui/ui_manager").Get<UIManager>();
  Object& popup = manager.object.Part("gearInfo");
  UserHero& mina() { return *user.heroes.GetData(HeroID::MINA); }
  std::string told;
};

TEST_F(GearInfoPopup, DoesWhatAButtonSaysOnceHoweverOftenItIsTapped) {
  ShowGearInfo({.id = kWeapon, .wearer = HeroID::MINA, .canEquip = true});
  TapTwice("btEquip");
  EXPECT_EQ(user.gears.GetQuantityAvailableEquip(kWeapon), 1);

  ShowGearInfo({.id = kBetter, .wearer = HeroID::MINA, .canReplace = true});
  TapTwice("btReplace");
  EXPECT_EQ(mina().GetEquippedGears(), std::vector{kBetter});
  EXPECT_EQ(user.gears.GetQuantityAvailableEquip(kWeapon), 2);

  ShowGearInfo({.id = kBetter, .wearer = HeroID::MINA, .canUnequip = true});
  TapTwice("btUnequip");
  EXPECT_EQ(user.gears.GetQuantityAvailableEquip(kBetter), 2);

  const int gold = user.items.gold;
  ShowGearInfo({.id = kHead, .canSell = true});
  TapTwice("btSell");
  EXPECT_EQ(user.gears.GetQuantityAvailableEquip(kHead), 2) << "the player is asked first";
  for (int i = 0; i < 2; ++i) manager.object.Part("btnYes").Get<Button>().clicked();
  EXPECT_EQ(user.gears.GetQuantityAvailableEquip(kHead), 1);
  EXPECT_EQ(user.items.gold, gold + GameData::staticData.gears->GetGearData(kHead)->setData->goldSell);
  EXPECT_EQ(told,
            "EquipGear RARE_1_WEAPON. ReplaceGear ELITE_1_WEAPON. UnequipGear ELITE_1_WEAPON. SellGear RARE_1_HEAD. ");
}

TEST_F(GearInfoPopup, OffersOnlyWhatCanBeDoneNow) {
  user.gears.ConsumeGear(kHead, 1);
  mina().EquipGear(kHead);  // the last one
  GearInfo all{
      .id = kHead, .wearer = HeroID::MINA, .canSell = true, .canEquip = true, .canUnequip = true, .canReplace = true};
  ShowGearInfo(all);
  EXPECT_EQ(Buttons(), "btUnequip ");
  user.gears.ReceiveGear(kHead, 1);  // one like it changes nothing
  ShowGearInfo(all);
  EXPECT_EQ(Buttons(), "btSell btUnequip ");
  all.id = kWeapon;
  ShowGearInfo(all);
  EXPECT_EQ(Buttons(), "btSell btEquip btReplace ");
  all.wearer = {};
  ShowGearInfo(all);
  EXPECT_EQ(Buttons(), "btSell ");
}

TEST_F(GearInfoPopup, LightsTheBonusesThatItsWearerHas) {
  mina().EquipGear(kHead);
  const auto lit = [&] {
    ShowGearInfo({.id = kHead, .wearer = HeroID::MINA});
    return Part("textSetBonus").Get<Text>().text.find("green") != std::string::npos;
  };
  EXPECT_FALSE(lit());
  mina().EquipGear(kWeapon);
  EXPECT_TRUE(lit());
}

TEST_F(GearInfoPopup, OpensOverTheRewardsAmongWhichAGearWasTapped) {
  ShowRewards({RewardData(RewardGearDetail{kHead}, 1)});
  Play(1);
  manager.object.Part("groupCell").FindBelow<CellReward>().at(0)->object.Get<Button>().clicked();
  ASSERT_TRUE(popup.Shown());
  EXPECT_EQ(Buttons(), "");
  EXPECT_GT(popup.Get<Canvas>().order, manager.object.Part("reward").Get<Canvas>().order);
  Play(1);
  manager.Back();
  Play(1);
  EXPECT_FALSE(popup.Shown());
  EXPECT_TRUE(manager.object.Part("reward").Shown());
}
}  // namespace
