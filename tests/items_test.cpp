#include "core/ids/items.h"

#include "core/event_dispatcher.h"
#include "core/ids/artifacts.h"
#include "core/ids/event_id.h"
#include "core/ids/gemstones.h"
#include "core/ids/heroes.h"
#include "core/ids/turrets.h"
#include "data/goods/gear_data.h"
#include "data/items/item_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_turret_data.h"
#include "data/rules/chest_utils.h"
#include "data/units/static_unit_data.h"
#include "engine/paint/sprites.h"
#include "player_fixture.h"
#include "views/cells/cell_reward.h"

namespace {
class Items : public PlayerTest {};

std::string Shown(const std::vector<RewardData>& rewards) {  // "GOLD 30, GEM 5"
  std::string text;
  for (const RewardData& reward : rewards)
    text += Format("{0}{1} {2}", text.empty() ? "" : ", ", NameOf(reward.type), reward.quantity);
  return text;
}
}  // namespace

// An item without a row or a record would be lost when it is received.
TEST_F(Items, AllHaveTextsAPictureAndARecordThatCountsThem) {
  for (const auto& [number, name] : NamesOf(ItemType()).All()) {
    const ItemType type{number};
    if (type >= ItemType::HERO) continue;
    const ItemData* item = GameData::staticData.items->GetData(type);
    ASSERT_NE(item, nullptr) << name;
    EXPECT_FALSE(item->GetName().empty() || item->GetDescription().empty()) << name;
    EXPECT_NO_THROW(FindSprite(item->Icon())) << name;
    const int before = ItemUtils::GetQuantityHave(type);
    ItemUtils::Receive(type, 3, "test");
    EXPECT_EQ(ItemUtils::GetQuantityHave(type), before + 3) << name;
  }
}

TEST_F(Items, AreNeverOwed) {
  std::vector<int> changes;
  EventDispatcher& bus = EventDispatcher::Instance();
  Listen(EventID::AdjustGem, bus, [&](int change) { changes.push_back(change); });
  user.items.gem = 30;
  ItemUtils::Consume(ItemType::GEM, 50, "test");
  ItemUtils::Receive(ItemType::TICKET_SPIN, 2, "test");
  ItemUtils::Consume(ItemType::TICKET_SPIN, 5, "test");
  EXPECT_EQ(user.items.gem, 0);
  EXPECT_EQ(changes, std::vector{-50});
  EXPECT_FALSE(user.items.consumables.Has(ItemType::TICKET_SPIN));

  constexpr GemstoneID kRuby = GemstoneID::RUBY_LEVEL_1;
  user.items.ReceiveGemstone(kRuby, 1);
  user.turrets.GetData(TurretID::BALISTA)->AddGemstone(kRuby);
  user.items.ConsumeGemstone(kRuby, 1);  // from under the turret
  EXPECT_EQ(user.items.GetQuantityUnusedGemstone(kRuby), 0);

  user.items.gold = 9'000'000'000;  // a rich player can still buy
  EXPECT_EQ(ItemUtils::GetQuantityHave(ItemType::GOLD), std::numeric_limits<int>::max());
}

TEST_F(Items, OfANewerVersionGoPastThePlayer) {
  const ItemType unknown{998};
  ItemUtils::Receive(unknown, 3, "test");
  ItemUtils::Consume(unknown, 3, "test");
  EXPECT_EQ(ItemUtils::GetQuantityHave(unknown), 0);
}

TEST_F(Items, OfOneKindAddUp) {
  const RewardData mina(RewardHeroDetail{HeroID::MINA, Quality::RARE, 1}), risen(RewardHeroDetail{HeroID::MINA});
  const RewardData anyFragments(RewardHeroFragmentDetail{}, 5), ruby(RewardGemstoneDetail{GemstoneID::RUBY_LEVEL_2});
  EXPECT_EQ(Shown(Shorten({{ItemType::GOLD, 10}, {ItemType::GEM, 5}, {ItemType::GOLD, 20}})), "GOLD 30, GEM 5");
  EXPECT_EQ(Shown(Shorten({mina, risen, mina})), "HERO 2, HERO 1");
  EXPECT_EQ(Shown(Shorten({anyFragments, ruby, anyFragments, ruby})), "HERO_FRAGMENTS 5, GEMSTONE 2, HERO_FRAGMENTS 5");
}

TEST_F(Items, BecomeWhatTheyStandForBeforeTheyAreGiven) {
  user.heroes.ReceiveHero(HeroID::RAIZIN, Quality::COMMON, 1);
  user.heroes.ReceiveHero(HeroID::DALTON, Quality::COMMON, 1);
  const std::vector<RewardData> received = ItemUtils::Receive(
      {RewardData(RewardHeroDetail{HeroID::RAIZIN}), RewardData(RewardHeroDetail{HeroID::DALTON}),
       RewardData(RewardHeroDetail{HeroID::MINA}), RewardData(RewardGearChestDetail{GearSetID::LEGENDARY_3}, 4)},
      "test");
  EXPECT_EQ(user.heroes.GetQuantityFragmentHave(HeroID::RAIZIN), 20);
  EXPECT_EQ(user.heroes.GetQuantityFragmentHave(HeroID::DALTON), 5);
  EXPECT_EQ(user.heroes.GetQuantityFragmentHave(HeroID::MINA), 0);
  int gears = 0;
  for (const auto& [id, quantity] : user.gears.unequipGears) {
    EXPECT_EQ(id / 10, int(GearSetID::LEGENDARY_3));
    gears += quantity;
  }
  EXPECT_EQ(gears, 4);
  EXPECT_EQ(received[0].type, ItemType::HERO_FRAGMENTS);

  ItemUtils::Receive({{ItemType::EVOLUTION_STONE_RANDOM, 30}}, "test");
  int stones = 0;
  for (int type = int(ItemType::EVOLUTION_STONE_FIRE); type <= int(ItemType::EVOLUTION_STONE_DARK); ++type)
    stones += ItemUtils::GetQuantityHave(ItemType(type));
  EXPECT_EQ(stones, 30);
}

TEST_F(Items, AreTitledByTheirKindAndSomeAlsoHaveNames) {
  const RewardData hood(RewardGearDetail{GearID::RARE_2_HEAD});
  EXPECT_EQ(RewardData(RewardHeroDetail{HeroID::MINA}).GetTitle(), "Hero");
  EXPECT_EQ(RewardData(RewardHeroDetail{HeroID::MINA}).GetName(), "Mina");
  EXPECT_EQ(hood.GetTitle(), "Gear");
  EXPECT_EQ(hood.GetName(true), "<color=#FEBE4B>Ranger's Hood II</color>");
  EXPECT_EQ(RewardData(ItemType::EVOLUTION_STONE_WATER, 1).GetTitle(), "Evolution Stone - Water");
  for (const ItemData& item : *GameData::staticData.items)
    if (const auto* stone = dynamic_cast<const EvolutionStoneData*>(&item);
        stone && stone->faction != FactionType::NONE)
      EXPECT_EQ(EvolutionStoneData::GetStoneItemType(stone->faction), stone->type);
}

TEST_F(Items, NameAsTheirSourceOnlyWhatBringsThem) {
  const std::pair<RewardData, const char*> sources[]{
      {RewardData(RewardHeroFragmentDetail{HeroID::MINA}), "\nHero chests bring more."},
      {RewardData(RewardHeroFragmentDetail{HeroID::GOKU}), " Fragments</color>"},
      {RewardData(RewardTurretFragmentDetail{TurretID::TESLA}), "\nHero chests bring more."},
      {RewardData(RewardTurretFragmentDetail{TurretID::BALISTA}), "\nRecruiting Letters bring more."},
      {{ItemType::ARTIFACT_SUMMON_TICKET, 1}, "\nTower, dungeon, guild and maze bring tickets."},
      {{ItemType::EVOLUTION_STONE_WATER, 1}, "\nTower, dungeon, guild and maze bring stones."}};
  for (const auto& [item, end] : sources) EXPECT_TRUE(item.TellLack().ends_with(end)) << item.TellLack();
}

TEST_F(Items, OpenTheirPopupOnlyWhenThereAreSome) {
  static int popups;
  popups = 0;
  const auto usual = std::exchange(ItemUtils::showPopup, [](const std::vector<RewardData>&, bool) { ++popups; });
  ItemUtils::Receive({}, "test", {.showPopup = true});
  EXPECT_EQ(popups, 0);
  ItemUtils::Receive({{ItemType::GOLD, 1}}, "test", {.showPopup = true});
  EXPECT_EQ(popups, 1);
  ItemUtils::showPopup = usual;
}

TEST_F(Items, WithoutTheirDetailDontCostThePlayerTheOthers) {
  ExpectError("HERO does not say which");
  ItemUtils::Receive({{ItemType::HERO, 1}, {ItemType::TICKET_SPIN, 5}}, "test");
  EXPECT_EQ(ItemUtils::GetQuantityHave(ItemType::TICKET_SPIN), 5);
}

TEST_F(Items, FromBagsAndChestsKeepTheirChances) {
  int levels[6] = {};
  for (const RewardData& reward : ChestUtils::GetRewardHighGradeGemstoneBag(10'000))
    levels[(int(reward.gemstoneDetail->id) - 1) % 10 + 1] += reward.quantity;
  EXPECT_NEAR(levels[3], 9000, 150);
  EXPECT_NEAR(levels[4], 900, 150);
  EXPECT_NEAR(levels[5], 100, 50);
  const std::vector<RewardData> chests = ChestUtils::GetRandomRewardChestWorldBoss(false, 3);
  EXPECT_EQ(chests.size(), 1u);
  EXPECT_TRUE(chests[0].quantity >= 12 && chests[0].quantity <= 45) << chests[0].quantity;
}

TEST_F(Items, AreUsedUpOnlyWhenTheyGiveSomething) {
  ItemUtils::Receive(ItemType::TIME_MACHINE_2, 3, "test");
  const std::int64_t gold = user.items.gold;
  EXPECT_FALSE(ItemUtils::Use(ItemType::TIME_MACHINE_2, 4));
  EXPECT_FALSE(ItemUtils::Use(ItemType::TOKEN_LEVEL_UP, 1));
  EXPECT_EQ(user.items.gold, gold);
  EXPECT_TRUE(ItemUtils::Use(ItemType::TIME_MACHINE_2, 3));
  EXPECT_GT(user.items.gold, gold);
  EXPECT_EQ(ItemUtils::GetQuantityHave(ItemType::TIME_MACHINE_2), 0);
}

TEST_F(Items, ShowInOneCell) {
  CellReward& cell = Object::Instantiate("cells/reward").Get<CellReward>();
  const auto amountOf = [&](const RewardData& reward) {
    cell.Load(reward);
    return cell.object.Part("amount").Get<Text>().text;
  };
  EXPECT_EQ(amountOf({ItemType::GOLD, 1'234'567}), "1.23M");
  EXPECT_EQ(amountOf({ItemType::GOLD, 0}), "");
  EXPECT_EQ(amountOf(RewardData(RewardHeroDetail{HeroID::MINA, Quality::ELITE})), "1");
  EXPECT_EQ(amountOf(RewardData(RewardArtifactDetail{ArtifactID::CrowFeather})), "");
  EXPECT_EQ(amountOf(RewardData(RewardArtifactDetail{ArtifactID::CrowFeather}, 3)), "3");
  EXPECT_EQ(amountOf(RewardData(RewardGearChestDetail{GearSetID::LEGENDARY_4})), "1");
  int stars = 0;
  for (Object* star : cell.object.Part("stars").Children()) stars += star->Shown();
  EXPECT_EQ(stars, 4);
}

TEST_F(Items, OfHeroChestsComeAsOftenAsTheyShould) {
  constexpr int kChests = 20'000;
  user.profile.isOpenedTutorialChest = true;
  const std::vector<const HeroData*> pool = GameData::staticData.units->heroes.GetSummonPoolHeroes(Tier::SR, false);
  const HeroID wished = pool.front()->id;
  user.heroes.SaveSummonWishlist({int(wished)});
  float rare = 0, wishedRare = 0;
  for (const RewardData& reward : ChestUtils::GetRandomRewards(ChestDetailType::DELUXE, kChests)) {
    if (!reward.heroFragmentDetail) continue;
    const HeroID hero = reward.heroFragmentDetail->id;
    if (GameData::staticData.units->GetHeroData(hero)->tier != Tier::SR) continue;
    const float chests = float(reward.quantity) / 20;
    rare += chests;
    if (hero == wished) wishedRare += chests;
  }
  EXPECT_NEAR(rare / kChests, 0.1, 0.01);
  EXPECT_NEAR(wishedRare / rare, 2.0 / double(pool.size() + 1), 0.015) << "who is wished for comes twice as often";
}
