#include "data/events/game_event_data.h"

#include "core/game_config.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "data/game_data.h"
#include "data/profile/vip_data.h"

namespace {
constexpr int kDaysOfShortPass = 10;

std::vector<RewardData> CheckInRewards(GameEvent event, int items, std::vector<RewardData> bonus) {
  if (items > 0) bonus.insert(bonus.begin(), {GetEventData(event).item, items});
  return bonus;
}
}  // namespace

std::vector<RewardData> EventShopItemData::GetRewards() const {
  if (itemReceive <= 0) return {};
  return WithVipPoints({{GetEventData(eventType).item, itemReceive}}, priceUsd);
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
