#include "data/events/game_event_data.h"

#include "core/game_config.h"
#include "core/ids/game_event.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "data/game_data.h"
#include "data/profile/vip_data.h"

namespace {
constexpr int kDaysOfShortPass = 10;

struct EventShopProduct {
  GameEvent event;
  int itemReceive;
  const char* id;
};
constexpr EventShopProduct kEventShopProducts[]{{GameEvent::POOL_PARTY, 2, "com.fellmarch.summer.pool.flower.x2"},
                                                {GameEvent::POOL_PARTY, 5, "com.fellmarch.summer.pool.flower.x5"},
                                                {GameEvent::POOL_PARTY, 10, "com.fellmarch.summer.pool.flower.x10"},
                                                {GameEvent::POOL_PARTY, 15, "com.fellmarch.summer.pool.flower.x15"},
                                                {GameEvent::POOL_PARTY, 25, "com.fellmarch.summer.pool.flower.x25"},
                                                {GameEvent::POOL_PARTY, 40, "com.fellmarch.summer.pool.flower.x40"},
                                                {GameEvent::BINGO, 1, "com.fellmarch.smash.egg.usd.1"},
                                                {GameEvent::BINGO, 7, "com.fellmarch.smash.egg.usd.5"},
                                                {GameEvent::BINGO, 16, "com.fellmarch.smash.egg.usd.10"},
                                                {GameEvent::BINGO, 45, "com.fellmarch.smash.egg.usd.25"},
                                                {GameEvent::BINGO, 100, "com.fellmarch.smash.egg.usd.50"},
                                                {GameEvent::CARD_PAIRING, 40, "com.fellmarch.smash.egg.usd.1"},
                                                {GameEvent::CARD_PAIRING, 240, "com.fellmarch.smash.egg.usd.5"},
                                                {GameEvent::CARD_PAIRING, 480, "com.fellmarch.smash.egg.usd.10"},
                                                {GameEvent::CARD_PAIRING, 1500, "com.fellmarch.smash.egg.usd.25"},
                                                {GameEvent::CARD_PAIRING, 3500, "com.fellmarch.smash.egg.usd.50"},
                                                {GameEvent::GREAT_ADVENTURE, 10, "com.fellmarch.smash.egg.usd.5"},
                                                {GameEvent::GREAT_ADVENTURE, 25, "com.fellmarch.smash.egg.usd.10"},
                                                {GameEvent::GREAT_ADVENTURE, 65, "com.fellmarch.smash.egg.usd.25"},
                                                {GameEvent::GREAT_ADVENTURE, 140, "com.fellmarch.smash.egg.usd.50"}};

std::vector<RewardData> CheckInRewards(GameEvent event, int items, std::vector<RewardData> bonus) {
  if (items > 0) bonus.insert(bonus.begin(), {GameConfig::Instance()->GetEventItemType(event), items});
  return bonus;
}
}  // namespace

std::vector<RewardData> EventShopItemData::GetRewards() const {
  if (itemReceive <= 0) return {};
  std::vector<RewardData> rewards{{GameConfig::Instance()->GetEventItemType(eventType), itemReceive}};
  const int vipPoints = priceUsd > 0 ? VipUtils::GetVipPointByPrice(priceUsd) : 0;
  if (vipPoints > 0) rewards.push_back({ItemType::VIP_POINT, vipPoints});
  return rewards;
}

std::string EventShopItemData::GetProductId() const {
  if (priceUsd <= 0) return "";
  for (const EventShopProduct& product : kEventShopProducts)
    if (product.event == eventType && product.itemReceive == itemReceive) return product.id;
  return "";
}

std::vector<RewardData> EventCheckInData::GetFreeRewards() const {
  return CheckInRewards(eventType, freeItems, freeBonusReward);
}
std::vector<RewardData> EventCheckInData::GetPaidRewards() const {
  return CheckInRewards(eventType, paidItems, paidBonusReward);
}

std::string BaseGameEventData::GetName() const { return Localize(name); }

const EventShopItemData* BaseGameEventData::GetShopItemData(int index) const {
  return index >= 0 && index < int(shopItems.size()) ? &shopItems[std::size_t(index)] : nullptr;
}

ItemType BaseGameEventData::GetEventItemType() const { return GameConfig::Instance()->GetEventItemType(id); }

DateTime BaseGameEventData::GetTimeEventStart() const { return GameConfig::Instance()->GetTimeEventStart(id); }

bool BaseGameEventData::IsRunning() const {
  const DateTime now = MasterInfo::GetCurrentDateTime();
  return MasterInfo::IsFetchedData() && now >= GetTimeEventStart() && now < GetTimeEventEnd();
}

bool BaseGameEventData::IsAlwaysOpen() const {
  return std::ranges::count(GameConfig::Instance()->activeEvents, id) > 0;
}

const EventPassProduct& BaseGameEventData::Pass() const {
  return durationByDays <= kDaysOfShortPass ? kShortEventPass : kLongEventPass;
}

int EventPassProduct::VipPoints() const { return VipUtils::GetVipPointByPrice(priceUsd); }

StaticEventData::StaticEventData() {
  for (const std::string& file : StaticTableFiles("tables/events")) {
    const auto own = Readers().find(ContentName(file));
    own != Readers().end() ? own->second(*this, file) : Read<BaseGameEventData>(file);
  }
}

std::map<std::string, StaticEventData::Reader>& StaticEventData::Readers() {
  static std::map<std::string, Reader> readers;
  return readers;
}

const BaseGameEventData& GetEventData(GameEvent event) {
  if (const BaseGameEventData* data = GameData::staticData.events->Find(event)) return *data;
  throw std::runtime_error("[GetEventData] Not found=" + NameOf(event));
}
