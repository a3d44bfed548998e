#include "core/game_config.h"
#include "data/events/remote_config.h"
#include "player_fixture.h"

namespace {
class TimedEvents : public PlayerTest {
protected:
  TimedEvents() {
    GoTo(DateTime(2024, 5, 15));
    RemoteConfig::isFetchedData = true;
  }
  ~TimedEvents() override {
    RemoteConfig::isFetchedData = false;
    EventHeroEvolutionData::remoteData.clear();
  }
  UserEventData& events = user.events;
};
}  // namespace

TEST_F(TimedEvents, ANewRunBeginsFromNothingButTodaysAds) {
  const auto announce = [&](DateTime start) {
    GameConfig::Instance()->SetTimeEventStart(GameEvent::BINGO, start);
    events.CheckDataTime();
  };
  const auto play = [&] {
    events.bingo.dailyAd = 4;
    events.bingo.shopItems[5] = 1;
    events.Receive(ItemType::EVENT_BINGO_TOKEN_EXCHANGE_REWARD, 70);
    events.isPurchasedBattlePass[int(GameEvent::BINGO)] = events.isPurchasedBattlePass[int(GameEvent::LEGION_WAR)] =
        true;
  };
  announce(DateTime(2024, 5, 14));
  play();
  announce(DateTime(2024, 5, 14));
  EXPECT_EQ(events.bingo.tokens, 70);

  RemoteConfig::isFetchedData = false;  // as after a start without a network
  announce(DateTime(1970, 1, 1));
  EXPECT_EQ(events.bingo.tokens, 70);
  RemoteConfig::isFetchedData = true;

  announce(DateTime(2024, 5, 12));  // earlier is another run too
  EXPECT_EQ(events.bingo.tokens, 0);
  EXPECT_EQ(events.bingo.items, 3);
  EXPECT_TRUE(events.bingo.shopItems.empty());
  EXPECT_EQ(events.bingo.dailyAd, 4);
  EXPECT_FALSE(events.isPurchasedBattlePass.Has(int(GameEvent::BINGO)));
  EXPECT_TRUE(events.isPurchasedBattlePass.Has(int(GameEvent::LEGION_WAR)));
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
    events.Receive(type, -9);
    events.Consume(type, 2);
    EXPECT_EQ(events.GetQuantityHave(type), before + 3);
  }
  EXPECT_EQ(events.poolParty.tickets.at(int(PoolPartyTicketType::A)), 3);
}

TEST_F(TimedEvents, DailyOffersAreSoldAgainTheNextDay) {
  for (const int place : {0, 1, 2}) events.bingo.shopItems[place] = 1;  // the third one's limit is the event's
  GoTo(DateTime(2024, 5, 16));
  EXPECT_EQ(events.bingo.shopItems.size(), 1u);
  EXPECT_TRUE(events.bingo.shopItems.Has(2));
}

TEST_F(TimedEvents, AHerosWeeksAreForgottenWhenTheyAreOver) {
  EventHeroEvolutionData::remoteData = {
      {.heroId = HeroID::MINA, .timeBegin = DateTime(2024, 5, 10).UnixMilliseconds(), .dayDuration = 7},
      {.heroId = HeroID::NYX, .timeBegin = DateTime(2024, 5, 10).UnixMilliseconds(), .dayDuration = 5}};
  for (const HeroID hero : {HeroID::MINA, HeroID::NYX, HeroID::BRUN}) events.evolution.activatedData[int(hero)];
  events.CheckDataTime();
  EXPECT_EQ(events.evolution.activatedData.size(), 1u);
  EXPECT_TRUE(events.evolution.activatedData.Has(int(HeroID::MINA)));
}
