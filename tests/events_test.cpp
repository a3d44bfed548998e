/*
 * Plays timed events against a clock and a schedule that the tests set themselves. A test
 * announces a start, moves the time with GoTo, claims, buys or earns something and compares
 * quantities before and after. CheckDataTime compares the records with the schedule, and an event
 * whose start has changed begins a new run there. Payments go through Confirm, which takes the
 * same way for packs and for passes. Two tests look only at the data of the events and at the
 * schedule of the own server, and the last one draws from a card game filled by hand.
 */
#include <set>

#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "data/events/roomy_card_game_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/rules/event_earnings.h"
#include "engine/base/json_text.h"
#include "engine/platform/store.h"
#include "event_fixture.h"
#include "events/bingo/user_event_bingo.h"
#include "events/legion_war/user_event_legion_war.h"
#include "events/pool_party/user_event_pool_party.h"
#include "events/shared/event_goods.h"
#include "purchases/in_app_purchase_controller.h"
#include "server/own_remote_config.h"

namespace {
class TimedEvents : public EventTest {
protected:
  // The purpose has to be in the player's store before Pay is called, under a key made from the
  // product; for a pass it tells which event was meant. The second argument of Pay ends in the
  // number of payments so far, so buying a product again gives another text once the first payment
  // is listed.
  static void Confirm(const std::string& product, const std::string& purpose = "") {
    PlayerStore().Set("purchase_for_" + product, purpose);
    EXPECT_TRUE(InAppPurchaseController::Pay(product, Format("{0} {1}", product, User().purchases.paid.size())));
  }
};
}  // namespace

// A run is known by its start. Another start, later or earlier, clears what was collected and
// bought and the event's pass, but not what is counted by the day, nor another event's pass.
TEST_F(TimedEvents, ANewRunBeginsFromNothingButTodaysAds) {
  UserEventBingo& bingo = events.Of<UserEventBingo>();
  UserEventLegionWar& war = events.Of<UserEventLegionWar>();
  const auto announce = [&](DateTime start) {
    GameConfig::Instance()->SetTimeEventStart(GameEvent::BINGO, start);
    events.CheckDataTime();
  };
  // The pass of LEGION_WAR is set along with that of BINGO to show later that a new run of BINGO
  // leaves it alone.
  const auto play = [&] {
    bingo.dailyAd = 4;
    bingo.shopItems[5] = 1;
    events.Receive(ItemType::EVENT_BINGO_TOKEN_EXCHANGE_REWARD, 70);
    events.isPurchasedBattlePass[int(GameEvent::BINGO)] = events.isPurchasedBattlePass[int(GameEvent::LEGION_WAR)] =
        true;
  };
  announce(DateTime(2024, 5, 14));
  play();
  // The same start announced again is the same run, so the 70 tokens stay.
  announce(DateTime(2024, 5, 14));
  EXPECT_EQ(bingo.tokens, 70);

  RemoteConfig::isFetchedData = false;  // as after a start without a network
  // As long as no config was fetched, even a start in 1970 is not taken for another run.
  announce(DateTime(1970, 1, 1));
  EXPECT_EQ(bingo.tokens, 70);
  RemoteConfig::isFetchedData = true;

  announce(DateTime(2024, 5, 12));  // earlier is another run too
  EXPECT_EQ(bingo.tokens, 0);
  // A new run does not begin with zero items: here it is 3, and 1 horn for the war below.
  EXPECT_EQ(bingo.items, 3);
  EXPECT_TRUE(bingo.shopItems.empty());
  // Ads are counted by the day, and the day is still the same, so a new start gives no second set
  // of them.
  EXPECT_EQ(bingo.dailyAd, 4);
  EXPECT_FALSE(events.isPurchasedBattlePass.Has(int(GameEvent::BINGO)));
  EXPECT_TRUE(events.isPurchasedBattlePass.Has(int(GameEvent::LEGION_WAR)));

  war.horns = 9;
  war.moneyPaid = 4.99f;
  war.shopItems[5] = 1;  // it has no shop, and leaves these alone
  Announce(GameEvent::LEGION_WAR, DateTime(2024, 5, 12));
  EXPECT_EQ(war.horns, 1);
  EXPECT_EQ(war.moneyPaid, 0);
  EXPECT_EQ(war.shopItems.size(), 1u);
}

TEST_F(TimedEvents, ItemsAreCountedInTheirEvent) {
  for (const ItemType type :
       {ItemType::EVENT_TREASURE_HUNT_MEDAL, ItemType::EVENT_SLOT_MACHINE_TICKET, ItemType::EVENT_LEGION_WAR_ITEM,
        ItemType::EVENT_POOL_PARTY_ITEM, ItemType::EVENT_POOL_PARTY_TICKET_S, ItemType::EVENT_POOL_PARTY_TICKET_A,
        ItemType::EVENT_POOL_PARTY_TICKET_B, ItemType::EVENT_BINGO_ITEM_PLAY,
        ItemType::EVENT_BINGO_TOKEN_EXCHANGE_REWARD, ItemType::EVENT_BINGO_LOTTERY_FRAGMENT}) {
    SCOPED_TRACE(NameOf(type));
    const int before = events.GetQuantityHave(type);
    events.Receive(type, 5);
    // A negative amount is ignored when received. Only Consume takes away, so each type ends with
    // 5 - 2 = 3 more than before.
    events.Receive(type, -9);
    events.Consume(type, 2);
    EXPECT_EQ(events.GetQuantityHave(type), before + 3);
  }
  EXPECT_EQ(events.Of<UserEventPoolParty>().tickets.at(PoolPartyTicketType::A), 3);
}

TEST_F(TimedEvents, PoolTicketsAreSavedByNumberAndReadByNameToo) {
  const auto run = FromText<UserEventPoolParty>(R"({"tickets":{"S":4,"2":7}})", "save", Reading::SAVE);
  // S has the number 0, so its 4 comes back under "0", while the key "2" was a number already and
  // stays.
  EXPECT_EQ(ToText(run.tickets), R"({"0":4,"2":7})");
}

TEST_F(TimedEvents, DailyOffersAreSoldAgainTheNextDay) {
  // The key is the item's place in the shop and the value how often it was bought.
  OrderedMap<int, int>& bought = events.Of(GameEvent::BINGO).shopItems;
  for (const int place : {0, 1, 2}) bought[place] = 1;  // the third one's limit is the event's
  // Passing midnight is enough to clear the two daily offers. The count of place 2 stays, as its
  // limit holds for the whole run.
  GoTo(DateTime(2024, 5, 16));
  EXPECT_EQ(bought.size(), 1u);
  EXPECT_TRUE(bought.Has(2));
}

// On 15 May the seven days of MINA, begun on 10 May, last until the 17th. The five days of NYX end
// at this very midnight and count as over, and BRUN is not in the schedule.
TEST_F(TimedEvents, AHerosWeeksAreForgottenWhenTheyAreOver) {
  EventHeroEvolutionData::remoteData = {
      {.heroId = HeroID::MINA, .timeBegin = DateTime(2024, 5, 10).UnixMilliseconds(), .dayDuration = 7},
      {.heroId = HeroID::NYX, .timeBegin = DateTime(2024, 5, 10).UnixMilliseconds(), .dayDuration = 5}};
  // The subscript alone creates an entry for each hero, so there are three before the check.
  for (const HeroID hero : {HeroID::MINA, HeroID::NYX, HeroID::BRUN}) events.evolution.activatedData[int(hero)];
  events.CheckDataTime();
  EXPECT_EQ(events.evolution.activatedData.size(), 1u);
  EXPECT_TRUE(events.evolution.activatedData.Has(int(HeroID::MINA)));
}

TEST_F(TimedEvents, RunFromTheirStartUntilJustBeforeTheirEnd) {
  const BaseGameEventData& bingo = GetEventData(GameEvent::BINGO);
  EXPECT_FALSE(bingo.IsOpen()) << "no start was told";
  EXPECT_FALSE(events.IsNotifyDailyRewards(GameEvent::BINGO)) << "not every day since 1970 has begun";
  // Start and end lie at noon, so a check that only compared whole days would fail.
  const DateTime start = DateTime(2024, 5, 20) + TimeSpan::OfHours(12), end = start.AddDays(10);
  Announce(GameEvent::BINGO, start);
  const TimeSpan moment = TimeSpan::OfSeconds(1);
  // The start belongs to the run and the end does not: it is on at 12:00:00 on 20 May and at
  // 11:59:59 on 30 May, and off one second later.
  for (const auto& [now, isOn] :
       {std::pair{start - moment, false}, {start, true}, {end - moment, true}, {end, false}}) {
    GoTo(now);
    EXPECT_EQ(bingo.IsRunning(), isOn) << ToText(now);
  }
}

// Side 0 is free and side 1 needs the pass. Each side of each day is remembered by itself, so a
// pass bought late still pays the days whose free side was claimed before.
TEST_F(TimedEvents, TheCheckInPaysEachSideOfEachDayOnce) {
  const GameEvent event = GameEvent::LUCKY_MACHINE;
  // Adds up the slot machine tickets alone; a reward of another type counts as 0.
  const auto tickets = [](const std::vector<RewardData>& due) {
    int sum = 0;
    for (const RewardData& reward : due)
      sum += reward.type == ItemType::EVENT_SLOT_MACHINE_TICKET ? reward.quantity : 0;
    return sum;
  };
  Announce(event, DateTime(2024, 5, 15));
  // One minute before midnight is still the first day, so only one day is due.
  GoTo(DateTime(2024, 5, 16) - TimeSpan::OfSeconds(60));
  EXPECT_EQ(tickets(events.ClaimCheckInRewards(event, 1)), 0);
  EXPECT_EQ(tickets(events.ClaimCheckInRewards(event, 0)), 2);
  EXPECT_FALSE(events.IsNotifyDailyRewards(event));

  GoTo(DateTime(2024, 5, 17));
  // The free side of the first day is already claimed, which leaves the second and third day with
  // 2 tickets each.
  EXPECT_EQ(tickets(events.ClaimAllCheckInRewards(event)), 2 * 2);
  Confirm("com.fellmarch.event.battle.pass.10.days", ToText(EventPassOrder{event}));
  EXPECT_EQ(Have(ItemType::VIP_POINT), 1280);
  EXPECT_TRUE(events.IsNotifyDailyRewards(event));
  // The pass opens side 1 for the three days begun so far, with 4 tickets each, 12 in all. Nothing
  // is left for the next claim.
  EXPECT_EQ(tickets(events.ClaimAllCheckInRewards(event)), 3 * 4);
  EXPECT_TRUE(events.ClaimAllCheckInRewards(event).empty());
}

TEST_F(TimedEvents, APassConfirmedAfterTheEndPaysItsDaysAtOnce) {
  Announce(GameEvent::LEGION_WAR, DateTime(2024, 5, 1));
  const int before = Have(ItemType::EVENT_LEGION_WAR_ITEM);
  Confirm("com.fellmarch.event.battle.pass.10.days", ToText(EventPassOrder{GameEvent::LEGION_WAR}));
  // Nothing was claimed during the run, so both sides of its ten days are due, 10 * (2 + 4) = 60.
  // The payment itself hands them out, as no claim follows here.
  EXPECT_EQ(Have(ItemType::EVENT_LEGION_WAR_ITEM) - before, 10 * (2 + 4));
}

TEST_F(TimedEvents, TheFrameOfTheDearestMilestoneComesAsGemsInTheNextRun) {
  // Nothing is reset between the passes: the frame gained in the first one is what makes it owned
  // in the second, where gems come in its place.
  for (const bool isOwned : {false, true}) {
    const int gems = Have(ItemType::GEM);
    ItemUtils::Receive({RewardData(RewardFrameDetail{AvatarFrameId::THE_MAGNIFICIENT})}, "");
    EXPECT_TRUE(user.profile.IsAcquiredFrame(int(AvatarFrameId::THE_MAGNIFICIENT)));
    EXPECT_EQ(Have(ItemType::GEM) > gems, isOwned);
  }
}

TEST_F(TimedEvents, PacksPayTheirGoodsAlsoIntoARunThatBeginsMeanwhile) {
  struct Pack {
    const char* product;
    GameEvent event;
    int quantity, vipPoints;
    float dollars;
  };
  // It moves on by two days for each pack, so every pack meets two starts that its event has not
  // had before.
  DateTime start(2024, 6, 1);
  for (const Pack& pack : {Pack{"com.fellmarch.ticket.slot.x10", GameEvent::LUCKY_MACHINE, 10, 300, 4.99f},
                           {"com.fellmarch.ticket.slot.x120", GameEvent::LUCKY_MACHINE, 120, 3280, 49.99f},
                           {"com.fellmarch.legion.horn.x4", GameEvent::LEGION_WAR, 4, 300, 4.99f},
                           {"com.fellmarch.legion.horn.x20", GameEvent::LEGION_WAR, 20, 1280, 19.99f},
                           {"com.fellmarch.medal.treasure.hunt.x50", GameEvent::TREASURE_HUNT_6X6, 50, 300, 4.99f},
                           {"com.fellmarch.medal.treasure.hunt.x250", GameEvent::TREASURE_HUNT_6X6, 250, 1280, 19.99f},
                           {"com.fellmarch.smash.egg.usd.5", GameEvent::BINGO, 7, 300, 4.99f}}) {
    SCOPED_TRACE(pack.product);
    const ItemType item = GetEventData(pack.event).item;
    Announce(pack.event, start = start.AddDays(1));
    const int items = Have(item), vipPoints = Have(ItemType::VIP_POINT);
    // The next start is already set but not yet checked when the payment arrives. The goods have
    // to survive the check that follows, although it is the one that clears an old run.
    GameConfig::Instance()->SetTimeEventStart(pack.event, start = start.AddDays(1));
    Confirm(pack.product);
    events.CheckDataTime();
    // Both runs begin with the same number of items, so the difference is the pack alone.
    EXPECT_EQ(Have(item) - items, pack.quantity);
    EXPECT_EQ(Have(ItemType::VIP_POINT) - vipPoints, pack.vipPoints);
    // The sum belongs to the new run: the second slot pack leaves 49.99 and not 54.98.
    EXPECT_EQ(events.Of(pack.event).moneyPaid, pack.dollars);
  }
}

TEST_F(TimedEvents, AdsAndModesPayOnlySoOftenADay) {
  const BaseGameEventData& war = GetEventData(GameEvent::LEGION_WAR);
  // Starts from an empty list, so its size is what the events add. Asking already uses up the
  // day's share, even though the rewards are dropped here.
  const auto earned = [] { return WithEventEarnings({}, EventSource::WORLD_BOSS).size(); };
  user.campaign.currentStageId = 111;
  EXPECT_EQ(earned(), 0u) << "it doesn't run";
  Announce(war.id, DateTime(2024, 5, 15));
  // The second day shows that the limits of both ads and modes start afresh.
  for (const int day : {15, 16}) {
    GoTo(DateTime(2024, 5, day));
    const int before = Have(ItemType::EVENT_LEGION_WAR_ITEM);
    // Seven ads are watched and five are paid.
    for (int ad = 0; ad < 7; ++ad) GiveAdItems(war);
    EXPECT_EQ(Have(ItemType::EVENT_LEGION_WAR_ITEM) - before, 5 * war.itemPerAd);
    EXPECT_EQ(earned(), 1u);
    EXPECT_EQ(earned(), 0u);
  }
}

// Stage 110 earns nothing and stage 111 does, with the same event running. The sources are asked
// on one day without getting in each other's way, so each has its own daily share.
TEST_F(TimedEvents, ADailyMissionIsWorthTwoHornsAChallengeOneAndTheCampaignNone) {
  Announce(GameEvent::LEGION_WAR, DateTime(2024, 5, 15));
  user.campaign.currentStageId = 110;
  EXPECT_TRUE(WithEventEarnings({}, EventSource::MISSIONS).empty()) << "events are not open to him";
  user.campaign.currentStageId = 111;
  for (const auto& [source, horns] : {std::pair{EventSource::MISSIONS, 2},
                                      {EventSource::WORLD_BOSS, 1},
                                      {EventSource::GOLD_FARMING, 1},
                                      {EventSource::BOSS_HUNTING, 1},
                                      {EventSource::CAMPAIGN, 0}}) {
    const int before = Have(ItemType::EVENT_LEGION_WAR_ITEM);
    ItemUtils::Receive(WithEventEarnings({}, source), "");
    EXPECT_EQ(Have(ItemType::EVENT_LEGION_WAR_ITEM) - before, horns) << NameOf(source);
  }
}

TEST_F(TimedEvents, EachHasADayOfCheckInForEachDayAndAProductForEachPrice) {
  for (const BaseGameEventData& event : *GameData::staticData.events) {
    SCOPED_TRACE(event.name);
    EXPECT_EQ(int(event.checkinPrizes.size()), event.durationByDays);
    for (const EventCheckInData& day : event.checkinPrizes) EXPECT_EQ(day.eventType, event.id);
    for (const EventShopItemData& item : event.shopItems) {
      EXPECT_EQ(item.eventType, event.id);
      // Both sides are true or both false: an item has a product exactly when it costs dollars.
      EXPECT_EQ(item.product.empty(), item.priceUsd <= 0);
      // A paid item gives its goods and VIP points, which makes two rewards, and another item
      // gives its goods alone.
      EXPECT_EQ(item.GetRewards().size(), item.priceUsd > 0 ? 2u : 1u) << "VIP points come with " << item.priceUsd;
    }
  }
}

TEST_F(TimedEvents, OurOwnServerHasTwoOnEveryDayAndEachInAMonth) {
  std::set<GameEvent> seen;
  for (DateTime day(2024, 5, 1); day < DateTime(2024, 5, 31); day = day.AddDays(1)) {
    const auto told = FromText<RemoteConfigResponse>(MakeRemoteConfig(day, ""), "config", Reading::SAVE);
    auto starts = told.eventStarts;
    // The hero evolution is not among the event starts, so its start is put under NONE and counts
    // as one more event.
    starts[GameEvent::NONE] = told.eventHeroEvolution.at(0).timeBegin;
    int running = 0;
    for (const auto& [event, begin] : starts) {
      // Counts a start from the last ten days. On 15 May one at midnight on the 6th is still
      // running, while one at midnight on the 5th is over.
      if (begin > day.UnixMilliseconds() || begin <= day.AddDays(-10).UnixMilliseconds()) continue;
      ++running;
      seen.insert(event);
    }
    EXPECT_GE(running, 2) << ToText(day);
  }
  // The one on top of the events is the hero evolution under NONE.
  EXPECT_EQ(seen.size(), GameData::staticData.events->size() + 1);
}

TEST(RoomyCardGame, DrawsFromThePoolOfTheHighestScoreReached) {
  RoomyCardGameData game;
  game.scoreRange = {100, 300, 600};
  // The index points into scoreRange, so there is a pool for 100 and one for 600. A score of 599
  // reaches 300, which has none, and falls back to the pool for 100.
  game.rewardByScoreRange = {{.index = 0, .poolRewards = {{ItemType::GOLD, 1}}},
                             {.index = 2, .poolRewards = {{ItemType::GEM, 2}, {ItemType::GEM, 3}}}};
  EXPECT_EQ(game.GetPoolRewardByScoreRange(600).size(), 2u);
  EXPECT_EQ(game.GetPoolRewardByScoreRange(599).at(0).type, ItemType::GOLD) << "300 has no pool of its own";
  EXPECT_EQ(game.GetRandomRewardByScore(700).type, ItemType::GEM);
  EXPECT_TRUE(game.GetPoolRewardByScoreRange(99).empty());
  // Below the first range there is no pool to draw from, and a fixed 2000 GOLD comes instead.
  EXPECT_EQ(game.GetRandomRewardByScore(99).type, ItemType::GOLD);
  EXPECT_EQ(game.GetRandomRewardByScore(99).quantity, 2000);
}
