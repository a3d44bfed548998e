// The banner of one of the timed events of content/tables/events/.
#include "core/feature.h"
#include "core/ids/game_event.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/events/game_event_data.h"
#include "data/game_data.h"
#include "home/campaign/lobby_banner.h"
#include "views/unlock_toast.h"

namespace {
class BannerEventLobby : public LobbyBanner {
public:
  GameEvent eventType = GameEvent::NONE;
  FIELDS(eventType, label, txTimeLeft, lock, notify)

  void OnCreate() override {
    // Click checks the lock itself, so the button stays connected for a locked banner too.
    object.Get<Button>().clicked.Connect(*this, [this] { Click(); });
  }

  bool CheckAvailable() override {
    const BaseGameEventData* event = GameData::staticData.events->Find(eventType);
    // Hidden before the early return, so a banner whose event has ended or is missing from the
    // tables does not stay on screen.
    object.SetShown(event && event->IsOpen());
    if (!event || !event->IsOpen()) return false;
    label->text = event->GetName();
    // A locked event still counts as available: its banner is shown faded to .6, with the lock and
    // without a dot.
    const bool isLocked = !HasReached(CampaignUtils::STAGE_UNLOCK_GAME_EVENTS);
    object.Get<Group>().alpha = isLocked ? .6f : 1;
    lock->SetShown(isLocked);
    notify->SetShown(!isLocked && Feature::RulesOf(event->screen).hasDot());
    txTimeLeft->object.SetShown(!event->IsAlwaysOpen());
    // Written also for events that are always open, where the line above has hidden it.
    txTimeLeft->text =
        Localize("Ends in: {0}", GetFormattedTimerLong(event->GetTimeEventEnd() - MasterInfo::GetCurrentDateTime()));
    return true;
  }

private:
  Ref<Text> label, txTimeLeft;
  Ref<Object> lock, notify;

  void Click() {
    if (CheckUnlocked(CampaignUtils::STAGE_UNLOCK_GAME_EVENTS)) OpenUI(GetEventData(eventType).screen);
  }
};
COMPONENT(BannerEventLobby)
}  // namespace
