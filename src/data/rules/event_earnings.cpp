#include "data/rules/event_earnings.h"

#include "data/campaign/campaign_utils.h"
#include "data/records/user_event_base.h"
#include "data/records/user_event_data.h"
#include "data/user_data.h"

std::vector<RewardData> WithEventEarnings(std::vector<RewardData> rewards, EventSource source) {
  if (!HasReached(CampaignUtils::STAGE_UNLOCK_GAME_EVENTS)) return rewards;
  for (const BaseGameEventData& event : *GameData::staticData.events)
    for (const EventEarning& earning : event.currency.earnings) {
      if (earning.source != source || !event.IsRunning()) continue;
      UserEventBase& run = User().events.Of(event.id);
      if (run.dailyEarned.ValueOr(int(source), 0) >= earning.times) continue;
      ++run.dailyEarned[int(source)];
      run.MarkChanged();
      rewards.push_back({event.item, earning.quantity});
    }
  return rewards;
}
