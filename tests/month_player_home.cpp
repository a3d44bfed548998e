// How he grows and trades, what he does at home and among others.
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "data/campaign/campaign_utils.h"
#include "data/items/item_data.h"
#include "data/records/item_utils.h"
#include "data/records/token_shop.h"
#include "data/records/user_ability_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_turret_data.h"
#include "data/rules/maze_rules.h"
#include "data/units/level_up_cost.h"
#include "engine/ui/input.h"
#include "month_player.h"
#include "progression/artifacts/artifact_growth.h"
#include "progression/bag/bag.h"
#include "spender.h"
#include "tools/lane_player.h"

// ---- growing
namespace {
// The last level that he could reach at once, with what lies in the bag.
int LevelInReach(UserHero hero) {
  std::map<ItemType, std::int64_t> needed;
  for (; hero.CanEvolve(); hero.quality = hero.quality + 1) {
    const Requirement requirement = UnitUpgrade<UserHero>::EvolveRequirement(hero);
    for (const RewardData& cost : requirement.price.Costs())
      if ((needed[cost.type] += cost.quantity) > ItemUtils::GetQuantityHave(cost)) return hero.GetMaxLevelUpgrade();
  }
  return hero.GetMaxLevelUpgrade();
}
}  // namespace

// As many as he has a use for. Whoever is held up by his grade makes room for somebody who can go further.
std::vector<UserHero*> MonthPlayer::Team() {
  const int next = GetHeroesLevel() + 1;
  std::vector<UserHero*> heroes;
  for (auto& [id, hero] : user.heroes.acquired) heroes.push_back(&hero);
  std::ranges::stable_sort(heroes, std::greater(), [next](const UserHero* hero) {
    return std::pair(std::min(LevelInReach(*hero), next), int(hero->level));
  });
  const bool fightsDuels = habits.minutes == 0 && HasReached(CampaignUtils::STAGE_UNLOCK_MODE_ARENA);
  heroes.resize(std::min<std::size_t>(heroes.size(), fightsDuels ? kTeamSize : 4));
  return heroes;
}

// Who has left the team gives most of what he has learnt to the others.
void MonthPlayer::LetGo(const std::vector<UserHero*>& team) {
  constexpr int kWorthIt = 50;  // levels
  for (auto& [id, hero] : user.heroes.acquired) {
    const Requirement requirement = UnitUpgrade<UserHero>::ResetRequirement(hero);
    if (hero.level < kWorthIt || std::ranges::count(team, &hero) > 0 || !requirement.WhyNot().empty()) continue;
    const std::vector<RewardData> refund = UnitUpgrade<UserHero>::ResetRefund(hero);
    requirement.price.Pay(kReset);
    hero.ResetLevel();
    ItemUtils::Receive(refund, kReset);
  }
}

void MonthPlayer::Grow() {
  for (const HeroData& hero : UserHero::Table())
    if (const Requirement requirement = UnitUpgrade<UserHero>::SummonRequirement(hero.id);
        !user.heroes.Find(hero.id) && requirement.WhyNot().empty())
      requirement.price.Pay("summon "), UnitUpgrade<UserHero>::Join(hero.id);
  const std::vector<UserHero*> team = Team();
  LetGo(team);
  Spender(team).SpendAll();
  for (UserHero* hero : team) hero->AutoEquipGears(), hero->AutoEquipGemstones(false);
  LineUp();
}

// How many of these his team lacks to evolve.
int MonthPlayer::Misses(const RewardData& thing) {
  const auto isSame = [&](const RewardData& cost) {
    return cost.type == thing.type &&
           (!cost.heroFragmentDetail || cost.heroFragmentDetail->id == thing.heroFragmentDetail->id) &&
           (!cost.turretFragmentDetail || cost.turretFragmentDetail->id == thing.turretFragmentDetail->id);
  };
  std::int64_t missing = 0;
  const auto look = [&](const Requirement& requirement) {
    for (const RewardData& cost : requirement.price.Costs())
      if (isSame(cost)) missing += std::max<std::int64_t>(0, cost.quantity - ItemUtils::GetQuantityHave(cost));
  };
  for (const UserHero* hero : Team()) look(UnitUpgrade<UserHero>::EvolveRequirement(*hero));
  for (const UserTurret* turret : user.turrets.GetOwned()) look(UnitUpgrade<UserTurret>::EvolveRequirement(*turret));
  return int(missing);
}

void MonthPlayer::ChooseFromCard(ItemType type) {
  const auto* card = dynamic_cast<const CardChoiceItemData*>(GameData::staticData.items->Find(type));
  for (int count = ItemUtils::GetQuantityHave(type); card && count > 0; --count) {
    const std::vector<RewardData> choices = card->GetPoolRewards();
    const auto best = std::ranges::max_element(choices, {}, [this](const RewardData& thing) { return Misses(thing); });
    ItemUtils::Consume(type, 1, "use_item");
    ItemUtils::Receive({*best}, "use_item");
  }
}

void MonthPlayer::UseWhatWaitsInTheBag() {
  for (const RewardData& thing : ItemsInBag()) {
    ChooseFromCard(thing.type);
    if (!IsWaitingForUse(thing) || ItemUtils::GetQuantityHave(thing.type) == 0) continue;
    for (const BagAction& action : ActionsFor(thing))
      if (action.requirement().WhyNot().empty()) action.act(action.most), GoHome();
  }
}

// All that the shops of the modes have for him, what his team misses first.
void MonthPlayer::TradeTokens() {
  for (const TokenShopData& shop : *GameData::staticData.tokenShops) {
    std::vector<ItemShopData> goods = shop.GetShopItems();
    std::ranges::stable_sort(goods, std::greater(),
                             [this](const ItemShopData& item) { return Misses(item.receiveData) > 0; });
    for (const ItemShopData& item : goods)
      while (!shop.IsSoldOut(item) && ItemUtils::GetQuantityHave(item.priceType) >= item.price &&
             (item.receiveData.type != ItemType::MAZE_RESURRECTION_POTION || MazeRules::CanStorePotion())) {
        ItemUtils::Consume(item.priceType, item.price, "buy_item_shop");
        shop.CountPurchase(item);
        ItemUtils::Receive({item.receiveData}, "buy_item_shop");
      }
  }
}

// He forges and combines what costs him little, and summons artifacts for his tickets.
void MonthPlayer::ImproveWhatLiesUnused() {
  constexpr int kLittle = 20;  // a part of his gold
  const auto isCheap = [](const Price& price) {
    return std::ranges::all_of(price.Costs(), [](const RewardData& cost) {
      return cost.type != ItemType::GOLD || kLittle * std::int64_t(cost.quantity) < ItemUtils::GetQuantityHave(cost);
    });
  };
  for (const auto& list : {GearsInBag, GemstonesInBag})
    for (const RewardData& thing : list())
      for (const BagAction& action : ActionsFor(thing))
        while (action.requirement().WhyNot().empty() && isCheap(action.requirement().price))
          action.requirement().price.Pay("improve "), action.act(1), GoHome();
  for (Requirement summon = ArtifactGrowth::SummonRequirement(1); summon.WhyNot().empty(); GoHome())
    summon.price.Pay("bot"), ArtifactGrowth::Summon(1);
}

// ---- at home
void MonthPlayer::CollectIdleRewards() {
  if (TryOpen("btnChestAfk")) Tap("ui_idle_rewards/btnConfirm");
}

void MonthPlayer::VisitHome() {
  constexpr int kDaysOfSubscription = 30, kTurnsADay = 3;
  if (TryOpen("btDaily")) TryTap("ui_login_30_day/btClaim");
  if (TryOpen("btWelcome")) TryTap("ui_login_8_day/btClaim");
  if (habits.subscribes) {
    Open("btSubscription");
    if (day % kDaysOfSubscription == 1) TryTap("packs/pack#1/btBuy");
    TryTap("packs/pack#1/btClaim");
  }
  Open("btSpin");
  Tap("ui_spin_normal/btSpinByAds");
  Wait(8);
  for (int turn = 0; turn < kTurnsADay && TryTap("ui_spin_normal/btSpinByTicket"); ++turn) Wait(8);
}

void MonthPlayer::VisitShop() {
  Open("btShop");
  Tap("ui_shop/tabGold"), Tap("some/btBuy"), TryTap("btnYes");
  Tap("ui_shop/tabGems"), TryTap("btClaimFreeGems");
  Tap("ui_shop/tabHeroes");
  WishForFragments();
  do {
    Tap("btOpenX1");
    Until({"reward"}, 10, [this] { TryTap("btnYes"), TryTap("ui_summon/card"); });
    Tap("ui_summon/btBack");
  } while (ItemUtils::GetQuantityHave(ItemType::KEY_DELUXE_CHEST) > 0 || user.items.gem > 1000);
  GoHome();
  TradeTokens();
  UseWhatWaitsInTheBag();
  ImproveWhatLiesUnused();
  if (HasReached(CampaignUtils::STAGE_UNLOCK_TALENT)) DrawTalents();
}

// Of those who hold his team back.
void MonthPlayer::WishForFragments() {
  constexpr int kMost = 3;
  std::vector<UserHero*> team = Team();
  std::ranges::stable_sort(team, {}, [](const UserHero* hero) { return int(hero->quality); });
  std::vector<int> wishes;
  for (const UserHero* hero : team)
    if (int(wishes.size()) < kMost) wishes.push_back(hero->id);
  user.heroes.SaveSummonWishlist(wishes);
}

// As long as one costs less than a hero's next level.
void MonthPlayer::DrawTalents() {
  constexpr int kMost = 3;
  Open("tabHeroes"), Tap("tabTalents"), TryTap("viewTalents/btClaim");
  const int level = GameData::staticData.heroLevelUpCost->GetGoldToNextLevel(user.heroes.GetHighestLevel());
  for (int draw = 0; draw < kMost && user.abilities.GetGoldRequireUpgradeNextTalent() < level && TryTap("btDraw");
       ++draw)
    Wait(1);
}

void MonthPlayer::ClaimMissionsAndPass() {
  Open("tabMissions");
  for (const char* tab : {"tabWeekly", "tabAchievement", "tabDaily"}) {
    Tap(tab);
    for (int claims = 0; claims < 40 && TryTap("menuMissions/mission#1/btClaim"); ++claims) Tap(tab);
    TapWhileThere("rewardCells/objNotify");
  }
  if (TryOpen("btBattlePass")) TryTap("ui_battle_pass_season/btClaimAll");
  GoHome();
}

// ---- among others
void MonthPlayer::VisitGuild() {
  Open("btGuild");
  if (Until({"objInGuild", "objNotInGuild"}) == "objNotInGuild") {
    Tap("tabSearch"), Tap("inputField"), TypeText("Oakenwatch"), Tap("btSearch"), Tap("btViewGuild"), Tap("btApply");
  }
  Tap("objInGuild/btCheckIn");
  Tap("tabActivities"), Tap("btGuildBoss");
  for (int battle = 0; battle < 2; ++battle)
    Duel(GameMode::GUILD_BOSS, "popupGuildBoss/btBattle", "ui_result_guild_boss");
  for (int bag = 1; Shows(Format("bag#{0}", bag)); ++bag) TryTap(Format("bag#{0}/icBag", bag));
}

// He checks in, and plays a few times with what his days have given him.
void MonthPlayer::PlayEvents() {
  const std::pair<const char*, std::vector<const char*>> events[] = {
      {"btSlotMachine", {"ui_event_slot_machine/btSpin"}},
      {"btBingo", {"card#1", "card#7", "card#13", "card#19", "card#25"}},
      {"btTreasureHunt", {"btBegin", "square#1", "square#2", "square#3"}},
      {"btPoolParty", {"btFillPool", "ui_event_pool_party/btPlay"}},
      {"btLegionWar",
       {"angel/btSelectReward", "legion_prize#1", "btConfirm", "devil/btSelectReward", "legion_prize#2", "btConfirm",
        "btAttack", "btnYes"}}};
  for (const auto& [banner, moves] : events) {
    if (!TryOpen(banner)) continue;
    playedEvents.insert(banner);
    Tap("btCheckIn"), TryTap("btClaimAll");
    for (const char* move : moves)
      if (TryTap(move)) Wait(7);
  }
}
