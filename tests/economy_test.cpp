// Nothing that the game pays is useless, and nothing that it asks needs money.
#include <map>
#include <set>

#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_stage.h"
#include "data/events/game_event_data.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/goods/offer_data.h"
#include "data/items/item_data.h"
#include "data/modes/dungeon_data.h"
#include "data/modes/guild_database.h"
#include "data/modes/mode_maze_data.h"
#include "data/profile/avatar_frame.h"
#include "data/records/item_utils.h"
#include "data/records/token_shop.h"
#include "data/rules/chest_utils.h"
#include "data/units/artifact_data.h"
#include "data/units/factions.h"
#include "data/units/signature_item_data.h"
#include "data/units/static_unit_data.h"
#include "engine/base/content_files.h"
#include "player_fixture.h"

// Any content, of which only the rewards and the names of the members are kept.
struct RewardsInContent {
  bool Has(const std::string& name) const { return std::ranges::count(members, name, &RewardsInContent::key) > 0; }

  std::string key;  // empty in a list
  std::optional<RewardData> reward;
  std::vector<RewardsInContent> members;
};

template <>
struct TypeRules<RewardsInContent> {
  static void Read(const Json& from, RewardsInContent& to) {
    to.members.resize(CountMembers(from));
    for (std::size_t i = 0; i < to.members.size(); ++i) {
      if (!IsJsonList(from)) to.members[i].key = JsonKey(from, i);
      Read(JsonItem(from, i), to.members[i]);
    }
    if (to.Has("type") && to.Has("quantity")) TypeRules<RewardData>::Read(from, to.reward.emplace());
  }
  static void Write(Json&, const RewardsInContent&) {}

  static std::size_t CountMembers(const Json& node) {
    try {
      return JsonText(node) ? 0 : JsonCount(node);
    } catch (const std::exception&) {
      return 0;  // a number or a switch
    }
  }
};

namespace {
using Goods = std::vector<RewardData>;
using Things = std::set<std::string>;  // "GOLD", "HERO_FRAGMENTS MINA", "OUTFIT MINA 1"

std::string ThingOf(const RewardData& reward) {
  const auto one = [&](const auto& which) { return Format("{0} {1}", NameOf(reward.type), which); };
  if (reward.heroDetail) return one(NameOf(reward.heroDetail->id));
  if (reward.heroFragmentDetail) return one(NameOf(reward.heroFragmentDetail->id));
  if (reward.turretDetail) return one(NameOf(reward.turretDetail->id));
  if (reward.turretFragmentDetail) return one(NameOf(reward.turretFragmentDetail->id));
  if (reward.gemstoneDetail) return one(NameOf(reward.gemstoneDetail->id));
  if (reward.gearDetail) return one(NameOf(reward.gearDetail->id));
  if (reward.outfitDetail)
    return one(NameOf(reward.outfitDetail->heroId) + " " + ToText(reward.outfitDetail->outfitId));
  if (reward.frameDetail) return one(NameOf(reward.frameDetail->id));
  if (reward.artifactDetail) return one(NameOf(reward.artifactDetail->id));
  return NameOf(reward.type);
}
template <class Detail>
std::string ThingWith(Detail detail) {
  return ThingOf(RewardData(detail));
}

// Who pays what, and for what.
class Payers {
public:
  static inline const std::string kPlaying = "playing", kMoney = "money";

  Payers() {
    for (const char* folder : {"tables", "ui"})
      for (const std::string& file : ContentIn(folder))
        if (!file.starts_with("tables/items/") && file != "tables/token_shops") AddFile(file);
    AddShops();
    AddCampaign();
    AddModes();
    AddGrowth();
  }

  // All that comes of these, also by way of other things.
  Things Reach(Things had) const {
    for (std::size_t before = 0; std::exchange(before, had.size()) != had.size();)
      for (const auto& [price, things] : bought)
        if (had.contains(price)) had.insert(things.begin(), things.end());
    return had;
  }

  std::map<std::string, Things> bought;  // by what it costs

private:
  const StaticGameData& tables = GameData::staticData;
  std::map<std::string, Things> outcomes;  // by reward

  void Add(const std::string& price, const Goods& goods) {
    for (const RewardData& reward : goods) bought[price].merge(Things(OutcomesOf(reward)));
  }
  void Add(ItemType price, const Goods& goods) { Add(NameOf(price), goods); }

  // Some rewards become something else when they are received, and not always the same.
  const Things& OutcomesOf(RewardData reward) {
    constexpr int kDraws = 300;
    reward.quantity = 1;
    Things& things = outcomes[ToText(reward)];
    if (!things.empty()) return things;
    for (int draw = 0; draw < kDraws && !things.contains(ThingOf(reward)); ++draw)
      for (const RewardData& received : ItemUtils::IdentifyItems({reward})) things.insert(ThingOf(received));
    EXPECT_FALSE(things.empty()) << ToText(reward) << " becomes nothing";
    return things;
  }

  // Any file may name rewards. They cost money below a price in dollars, on the paid side of a pass, and for VIPs.
  void AddFile(const std::string& file) {
    const std::string text = ReadContent(file);
    if (text.find("\"quantity\"") != std::string::npos)
      AddBelow(FromText<RewardsInContent>(text, file), file, file == "tables/vip");
  }
  void AddBelow(const RewardsInContent& node, const std::string& file, bool isForMoney) {
    isForMoney |= node.Has("priceUSD") || node.Has("priceUsd");
    if (node.reward) {
      const RewardData& reward = *node.reward;
      const bool isOfFeaturedHero = file == "tables/hero_evolution" && reward.type == ItemType::HERO_FRAGMENTS;
      if (!isOfFeaturedHero) Add(isForMoney ? kMoney : kPlaying, {reward});  // the server says who that is
      return;
    }
    for (const RewardsInContent& member : node.members) {
      const std::string& key = member.key;
      const bool isPaidSide = key.starts_with("paid") || key.starts_with("battlePass") || key == "guaranteeRewards";
      AddBelow(member, file, !key.starts_with("free") && (isForMoney || isPaidSide));
    }
  }

  void AddShops() {
    for (const TokenShopData& shop : *tables.tokenShops)
      for (const ItemShopData& item : shop.GetShopItems()) Add(shop.token, {item.receiveData});
    for (const auto& [chest, price] : {std::pair(ChestDetailType::DELUXE, NameOf(ItemType::KEY_DELUXE_CHEST)),
                                       {ChestDetailType::GEARS_BY_GEM, NameOf(ItemType::GEM)},
                                       {ChestDetailType::GEMSTONE_RARE, NameOf(ItemType::GEM)},
                                       {ChestDetailType::GEMSTONE_ROYALE, NameOf(ItemType::KEY_ROYALE_GEMSTONE_CHEST)},
                                       {ChestDetailType::DELUXE_SUPER, kMoney},
                                       {ChestDetailType::GEARS, kMoney}})
      for (const ChestLot& lot : ChestUtils::GetLots(chest)) Add(price, lot.prizes);
    for (const ItemData& item : *tables.items) {
      if (item.isUseable) Add(item.type, item.GetUseRewards(100));
      if (const auto* card = dynamic_cast<const CardChoiceItemData*>(&item)) Add(item.type, card->GetPoolRewards());
    }
    for (const AvatarFrameData& frame : *tables.avatarFrames)
      if (frame.isAvailablePurchase) Add(kMoney, {RewardData(RewardFrameDetail{frame.id})});
  }

  void AddCampaign() {
    for (const CampaignMapData& map : *tables.campaign)
      for (const CampaignStageData& data : tables.campaign->GetStages(map.mapIndex)) {
        Add(kPlaying, data.GetIdleRewards(60, data.DrawIdleFinds(0, 60)));
        for (const GearDropData& drop : data.gearDropData)
          Add(kPlaying, {RewardData(RewardGearChestDetail{drop.setId})});
      }
  }

  // What their tables give as plain numbers.
  void AddModes() {
    for (const DungeonStageData& stage : tables.dungeon->stages) Add(kPlaying, stage.GetCompleteRewards());
    for (const GuildRewardData& checkIn : tables.guildDatabase->checkinRewards) Add(kPlaying, checkIn.GetRewards());
    for (const MazeBattlePassData& tier : tables.maze->battlePasses) Add(kPlaying, tier.GetFreeRewards());
    for (const BaseGameEventData& event : *tables.events)
      for (const EventCheckInData& day : event.checkinPrizes) Add(kPlaying, day.GetFreeRewards());
    // No table names these: a board, a ball and the end of a season pay them.
    Add(ItemType::EVENT_BINGO_ITEM_PLAY, {{ItemType::EVENT_BINGO_TOKEN_EXCHANGE_REWARD, 1}});
    Add(ItemType::EVENT_POOL_PARTY_ITEM, {{ItemType::EVENT_POOL_PARTY_TICKET_S, 1},
                                          {ItemType::EVENT_POOL_PARTY_TICKET_A, 1},
                                          {ItemType::EVENT_POOL_PARTY_TICKET_B, 1}});
    Add(kPlaying, {RewardData(RewardFrameDetail{AvatarFrameId::ARENA_CHALLENGER})});
  }

  void AddGrowth() {
    for (const GearData& gear : tables.gears->inventory)
      if (gear.MaterialGearID() != GearID::NONE)
        Add(ThingWith(RewardGearDetail{gear.MaterialGearID()}), {RewardData(RewardGearDetail{gear.id})});
    for (const GemstoneData& stone : tables.gemstones->gemstones)
      if (stone.level > 1)
        Add(ThingWith(RewardGemstoneDetail{GemstoneID(int(stone.id) - 1)}),
            {RewardData(RewardGemstoneDetail{stone.id})});
    for (const ArtifactData& artifact : *tables.artifacts)
      if (artifact.GetTierData().summonChance > 0)
        Add(ItemType::ARTIFACT_SUMMON_TICKET,
            {RewardData(RewardArtifactDetail{artifact.id}),
             RewardData(RewardArtifactDetail{ArtifactUtils::UniversalOf(artifact.tier)})});
  }
};

class Economy : public PlayerTest {
protected:
  const StaticGameData& tables = GameData::staticData;
  const Payers payers;

  // What the player is asked for somewhere.
  Things Prices() const {
    Things prices;
    for (const ItemType spent : {ItemType::GOLD,
                                 ItemType::GEM,
                                 ItemType::TOKEN_LEVEL_UP,
                                 ItemType::TALENT_POINTS,
                                 ItemType::KEY_DELUXE_CHEST,
                                 ItemType::KEY_ROYALE_GEMSTONE_CHEST,
                                 ItemType::TICKET_SPIN,
                                 ItemType::TICKET_SPIN_GOLDEN,
                                 ItemType::TICKET_WORLD_BOSS,
                                 ItemType::TICKET_ARENA,
                                 ItemType::TICKET_CHANGE_NAME,
                                 ItemType::DUNGEON_STONE,
                                 ItemType::MAZE_RESURRECTION_POTION,
                                 ItemType::ARTIFACT_DUST,
                                 ItemType::ARTIFACT_SUMMON_TICKET,
                                 ItemType::SIGNATURE_ITEM_MEMORY_CARD,
                                 ItemType::SUMMON_SCROLL_LIMITED,
                                 ItemType::EVENT_BINGO_TOKEN_EXCHANGE_REWARD,
                                 ItemType::EVENT_BINGO_LOTTERY_FRAGMENT,
                                 ItemType::EVENT_POOL_PARTY_TICKET_S,
                                 ItemType::EVENT_POOL_PARTY_TICKET_A,
                                 ItemType::EVENT_POOL_PARTY_TICKET_B})
      prices.insert(NameOf(spent));
    for (const TokenShopData& shop : *tables.tokenShops) prices.insert(NameOf(shop.token));
    for (const BaseGameEventData& event : *tables.events) prices.insert(NameOf(event.item));
    for (const HeroData& hero : tables.units->heroes) {
      prices.insert({ThingWith(RewardHeroFragmentDetail{hero.id}),
                     NameOf(EvolutionStoneData::GetStoneItemType(hero.factionType))});
      if (!tables.signatureItems->Find(hero.id)) continue;
      for (const SignatureItemLevelData& step : tables.signatureItems->levels)
        prices.insert(NameOf(SignatureItemUtils::GetMaterialTypeToEnhance(step.level, hero.factionType)));
    }
    for (const TurretData& turret : tables.units->turrets)
      prices.insert(ThingWith(RewardTurretFragmentDetail{turret.id}));
    for (const ArtifactTierData& tier : tables.artifacts->tiers)
      prices.insert(ThingWith(RewardArtifactDetail{ArtifactUtils::UniversalOf(tier.tier)}));
    return prices;
  }

  // What is worn or shown.
  Things Belongings() const {
    Things all;
    for (const GearData& gear : tables.gears->inventory) all.insert(ThingWith(RewardGearDetail{gear.id}));
    for (const GemstoneData& stone : tables.gemstones->gemstones) all.insert(ThingWith(RewardGemstoneDetail{stone.id}));
    for (const ArtifactData& artifact : *tables.artifacts) all.insert(ThingWith(RewardArtifactDetail{artifact.id}));
    for (const HeroData& hero : tables.units->heroes)
      for (const OutfitData& outfit : hero.outfits) all.insert(ThingWith(RewardOutfitDetail{hero.id, outfit.id}));
    for (const AvatarFrameData& frame : *tables.avatarFrames)
      if (frame.id != AvatarFrameId::DEFAULT) all.insert(ThingWith(RewardFrameDetail{frame.id}));
    return all;
  }
};
}  // namespace

TEST_F(Economy, WhateverIsPaidCanBeSpentOrUsed) {
  Things useful = Prices();
  useful.merge(Belongings());
  useful.insert({NameOf(ItemType::EXP), NameOf(ItemType::VIP_POINT)});  // they raise levels
  for (const HeroData& hero : tables.units->heroes) useful.insert(ThingWith(RewardHeroDetail{hero.id}));
  for (const TurretData& turret : tables.units->turrets) useful.insert(ThingWith(RewardTurretDetail{turret.id}));

  for (const auto& [price, things] : payers.bought)
    for (const std::string& thing : things)
      EXPECT_TRUE(useful.contains(thing) || payers.bought.contains(thing)) << thing << ", paid for " << price;
}

TEST_F(Economy, WhateverIsAskedOrWornCanBeEarnedWithoutMoney) {
  const Things onlyForMoney{
      "TICKET_CHANGE_NAME",           // the first new name is free, and a name wins no battle
      "AVATAR_FRAME LUNAR_NEW_YEAR",  // the two frames that are for sale: only looks
      "AVATAR_FRAME VALENTINE",
      // They adorn offers, bundles and the month's packages. Thirteen others are won in campaign and tower.
      "OUTFIT RAIZIN 1", "OUTFIT HEIRANI 1", "OUTFIT MINA 1", "OUTFIT MAREK 1", "OUTFIT DEADPOOL 1",
      "OUTFIT IRON_MAN 1", "OUTFIT MERCURY 1", "OUTFIT SERAPHINA 1"};
  const Things earned = payers.Reach({Payers::kPlaying}), all = payers.Reach({Payers::kPlaying, Payers::kMoney});

  Things wanted = Prices();
  wanted.merge(Belongings());
  for (const std::string& thing : wanted) {
    EXPECT_TRUE(all.contains(thing)) << "nothing gives " << thing;
    EXPECT_EQ(earned.contains(thing), !onlyForMoney.contains(thing)) << thing;
  }
}

// His page leads there at any time, so the offer must not run out.
TEST_F(Economy, AHeroWhoseButtonLeadsToTheOffersIsSoldThere) {
  for (const HeroData& hero : tables.units->heroes) {
    bool isSold = false;
    for (const OfferPackageData& offer : *tables.offerPackages)
      for (const RewardData& reward : offer.rewards)
        isSold |= offer.period == OfferPackageType::LIMITED && offer.hourExpiredAfterUnlock == 0 &&
                  ThingOf(reward) == ThingWith(RewardHeroDetail{hero.id});
    EXPECT_TRUE(isSold || !hero.isBuyBundle) << hero.heroName;
  }
}
