// What no script can play on an event's screen, because it takes two fingers.
#include "core/ids/items.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "engine/base/device_clock.h"
#include "engine/play/sight.h"
#include "engine/ui/input.h"
#include "whole_game_fixture.h"

namespace {
class EventScreens : public WholeGameTest {};
}  // namespace

// The first finger holds the lever down while a second one, with index 1, opens a window over it.
// Letting go of the lever must then cost no ticket.
TEST_F(EventScreens, ALeverSpinsNothingBelowAWindow) {
  SetDeviceClock(DateTime(2024, 6, 28) + TimeSpan::OfHours(12));
  user.campaign.currentStageId = 112;
  user.profile.vipPoints = 900'000;  // no level is celebrated meanwhile
  Start();
  Tap("btSlotMachine");
  Until({"btSpin"});
  const auto held = [] { return ItemUtils::GetQuantityHave(ItemType::EVENT_SLOT_MACHINE_TICKET); };
  const int tickets = held();
  ASSERT_GT(tickets, 0);
  // The empty name opens no window and shows that the same pull does spend a ticket. It comes
  // last, because the passes before it expect the full count.
  for (const char* window : {"btStarRewards", "btCheckIn", ""}) {
    const Vec2 knob = FindTappable("arm").pixel, pulled = knob + Vec2{0, 200};
    TouchDown(knob);
    Wait(.1);
    TouchMove(pulled);
    Wait(.1);
    if (*window) {
      const Vec2 button = FindTappable(window).pixel;
      TouchDown(button, 1);
      Wait(.1);
      TouchUp(button, 1);
      Wait(.6);
    }
    TouchUp(pulled);
    Wait(1);
    EXPECT_EQ(held(), tickets - (*window ? 0 : 1)) << window;
    // The window is closed so that the next pass finds the lever uncovered.
    if (*window) Back();
  }
}
