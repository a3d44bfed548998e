/*
 * Ties one mission to the event that advances it. RegisterListeners picks a listener by the stored
 * mission type, and each handler reports through Count to the player's mission records.
 */
#include "data/rules/mission_object.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_mission_data.h"
#include "data/user_data.h"

namespace {
void Count(MissionType type, int times) { User().missions.Count(type, times); }
}  // namespace

void MissionObject::RegisterListeners() {
  // The handler holds its own copy of the type, so it doesn't read the component when the event
  // comes.
  const auto countEach = [&](Event<> event) { Listen(event, *this, [type = mission] { Count(type, 1); }); };
  const auto countBattles = [&](GameMode mode) {
    Listen(EventID::BeginBattle, *this, [type = mission, mode] {
      // The mode is compared when a battle begins, not at registration, so battles of other modes
      // pass uncounted.
      if (DynamicValue::Instance().curGameMode == mode) Count(type, 1);
    });
  };
  switch (mission) {
    case MissionType::BATTLE_CAMPAIGN: return countBattles(GameMode::CAMPAIGN);
    case MissionType::BATTLE_BOSS: return countBattles(GameMode::BOSS);
    case MissionType::BATTLE_GOLD_FARM: return countBattles(GameMode::FARM_GOLD);
    case MissionType::COLLECT_IDLE_REWARDS: return countEach(EventID::CollectIdleRewards);
    case MissionType::LUCKY_SPIN: return countEach(EventID::SpinStart);
    case MissionType::EXCHANGE_GOLD: return countEach(EventID::ExchangeGold);
    case MissionType::OPEN_CHEST:
      return Listen(EventID::OpenChest, *this, [](int chests) { Count(MissionType::OPEN_CHEST, chests); });
    default: return;  // achievements ask the records
  }
}
