// What is fixed for one timed event: content/tables/events/. When it begins is the server's to say.
// An event with tables of its own derives from BaseGameEventData and joins from its own folder:
//   const EventDefinition<EventBingoData> kBingoDefinition("tables/events/bingo");
//   GetEventData<EventBingoData>(GameEvent::BINGO).tokenPrizes
#pragma once
#include <map>

#include "core/ids.h"
#include "data/reward.h"
#include "data/static_table.h"
#include "engine/base/date_time.h"

struct EventShopItemData {
  bool isLocked = false;  // not on sale
  GameEvent eventType{};
  int itemReceive = 0;   // of what the event is played with
  int limit = 0;         // 0: any number
  bool isDaily = false;  // the limit is a day's, else the event's
  int priceGems = 0;     // without a price an ad pays
  float priceUsd = 0;
  std::string product;  // of one for money, in the store
  float bonus = 0;      // shown as a share on top
  FIELDS(isLocked, eventType, itemReceive, limit, isDaily, priceGems, priceUsd, product, bonus)

  bool IsFree() const { return priceGems <= 0 && priceUsd <= 0; }
  std::vector<RewardData> GetRewards() const;
};

// One day of the check-in pass.
struct EventCheckInData {
  GameEvent eventType{};
  int freeItems = 2;  // of what the event is played with
  std::vector<RewardData> freeBonusReward;
  int paidItems = 4;
  std::vector<RewardData> paidBonusReward;
  FIELDS(eventType, freeItems, freeBonusReward, paidItems, paidBonusReward)

  std::vector<RewardData> GetFreeRewards() const;
  std::vector<RewardData> GetPaidRewards() const;
};

// A milestone: so many summons or attacks bring this.
struct EventAccumulateRewardData {
  int requirements = 0;
  RewardData rewards;
  FIELDS(requirements, rewards)
};

struct EventCurrencyPack {
  std::string product;
  int quantity = 0;
  float priceUsd = 0;
  FIELDS(product, quantity, priceUsd)
};

ENUM(EventSource, CAMPAIGN, WORLD_BOSS, GOLD_FARMING, BOSS_HUNTING, MISSIONS)
struct EventEarning {
  EventSource source = EventSource::CAMPAIGN;
  int quantity = 0;  // for each win or mission ...
  int times = 0;     // ... so often a day
  FIELDS(source, quantity, times)
};

// How an event without a shop comes by what it is played with, besides ads and the check-in.
struct EventCurrencyData {
  std::vector<EventCurrencyPack> packs;
  std::string trackingPack, trackingAd;
  std::vector<EventEarning> earnings;
  FIELDS(packs, trackingPack, trackingAd, earnings)
};

struct EventPassProduct {
  const char* id;
  float priceUsd;
  int VipPoints() const;
};
constexpr EventPassProduct kShortEventPass{"com.fellmarch.event.battle.pass.10.days", 19.99f};
constexpr EventPassProduct kLongEventPass{"com.fellmarch.event.battle.pass.14.days", 24.99f};

struct BaseGameEventData {
  GameEvent id{};
  std::string name;
  std::string screen;    // the key of the one that its banner opens
  ItemType item{};       // what it is played with
  std::string startKey;  // of its start in the server's remote configuration
  int turn = 0;          // on our own server, where one begins every five days: 0 to 5
  int durationByDays = 10;
  int limitDailyAd = 5, itemPerAd = 0;
  std::vector<EventCheckInData> checkinPrizes;
  std::vector<EventShopItemData> shopItems;  // saves know them by their place: add new ones at the end
  EventCurrencyData currency;
  FIELDS(id, name, screen, item, startKey, turn, durationByDays, limitDailyAd, itemPerAd, checkinPrizes, shopItems,
         currency)

  virtual ~BaseGameEventData() = default;
  std::string GetName() const;  // in the player's language
  const EventShopItemData* GetShopItemData(int index) const;

  DateTime GetTimeEventStart() const;  // 1970 until the server has told one
  DateTime GetTimeEventEnd() const { return GetTimeEventStart() + TimeSpan::OfDays(durationByDays); }
  bool IsRunning() const;
  bool IsAlwaysOpen() const;  // by the build's own configuration, whatever the server says
  bool IsOpen() const { return IsAlwaysOpen() || IsRunning(); }

  const EventPassProduct& Pass() const;  // by its length
};

class StaticEventData : public StaticTable<BaseGameEventData, &BaseGameEventData::id> {
public:
  StaticEventData();

private:
  template <class Data>
  friend struct EventDefinition;
  using Reader = void (*)(StaticEventData& table, const std::string& file);
  static std::map<std::string, Reader>& Readers();  // by file
  template <class Data>
  static void ReadAs(StaticEventData& table, const std::string& file) {
    table.Read<Data>(file);
  }
};

template <class Data>
struct EventDefinition {
  explicit EventDefinition(const char* file) {
    StaticEventData::Readers()[ContentName(file)] = StaticEventData::ReadAs<Data>;
  }
};

const BaseGameEventData& GetEventData(GameEvent event);  // throws for one without a file
template <class Data>
const Data& GetEventData(GameEvent event) {
  return dynamic_cast<const Data&>(GetEventData(event));
}
