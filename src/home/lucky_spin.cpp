// The lucky wheel: a ticket or a video turns it. What it brings is the player's from the moment it starts to turn.
#include <cmath>
#include <numbers>

#include "core/event_dispatcher.h"
#include "core/shown_numbers.h"
#include "core/static_value.h"
#include "core/ui/base_ui.h"
#include "data/cells/cell_reward.h"
#include "data/items/item_utils.h"
#include "data/user_data.h"
#include "home/ad_bonus.h"
#include "startup/localize_manager.h"
#include "startup/tracker_controller.h"

namespace {
constexpr int kSlots = 8, kAnglePerItem = 360 / kSlots;

// The limits must rise and end at 100. With {35, 0}, {70, 1}, {100, 2} a draw of 36 passes the
// first and gives slot 1.
int DrawOf(std::initializer_list<std::pair<int, int>> slots) {  // each with the last of a hundred that means it
  const int drawn = chance.Whole(1, 100);
  for (const auto& [last, slot] : slots)
    if (drawn <= last) return slot;
  return 0;
}

// Two draws: the first picks a group with 70, 26 or 4 percent, the second a slot within it. Slot 0
// thus comes up in 0.7 * 35 = 24.5 percent of turns, slot 7 in 0.04 * 40 = 1.6 percent.
int GetRandomRewardIndex() {
  const float drawn = chance.Unit();
  if (drawn <= 0.7f) return DrawOf({{35, 0}, {70, 1}, {100, 2}});
  if (drawn <= 0.96f) return DrawOf({{40, 4}, {75, 3}, {100, 5}});
  return DrawOf({{60, 6}, {100, 7}});
}

int AdsLeft() { return StaticValue::DAILY_LIMIT_WATCH_ADS_SPIN - GameData::userData.profile.countWatchAdsSpin; }
int Tickets() { return ItemUtils::GetQuantityHave(ItemType::TICKET_SPIN); }

class LSpinNormal : public BaseUI {
public:
  // The odds belong to positions, so reordering this list changes how likely each reward is. It
  // needs an entry for each of the eight slots.
  std::vector<RewardData> rewards;  // clockwise, from the top on
  float spinTime = 4;               // seconds
  FIELDS_OF(BaseUI, rewards, spinTime, wheel, btSpinByTicket, txTickets, btSpinByAds, txRemainingAds, txTimeRefresh)

  void OnCreate() override {
    btSpinByTicket->clicked.Connect(*this, [this] {
      if (isSpinning || Tickets() <= 0) return;
      Start(Spin([] { ItemUtils::Consume(ItemType::TICKET_SPIN, 1, "spin_wheel"); }));
    });
    btSpinByAds->clicked.Connect(*this, [this] {
      if (isSpinning || AdsLeft() <= 0) return;
      WatchAdForBonus(*this, "rewarded_lucky_spin", [this] {
        // A ticket may have started the wheel since the tap; then no video is counted.
        if (isSpinning) return;
        Start(Spin([] { GameData::userData.profile.WatchAdsSpin(); }));
      });
    });
  }

  void OnEnable() override {
    wheel->Show<CellReward>(rewards, [](CellReward& cell, const RewardData& reward, int index) {
      constexpr float kRadius = 184;
      const float angle = float(index * kAnglePerItem);
      const float radians = angle * std::numbers::pi_v<float> / 180;
      // Sine for x and cosine for y put slot 0 on top and go clockwise: slot 2, at 90 degrees,
      // lands at (184, 0).
      cell.object.position = {kRadius * std::sin(radians), kRadius * std::cos(radians)};
      cell.object.angle = -angle;
      cell.Load(reward);
    });
    Refresh();
    Start(CountDown());
  }

  // Closing is refused during a turn, so the screen stays up to show what was won.
  void Close() override {
    if (!isSpinning) BaseUI::Close();
  }

private:
  Ref<Cells> wheel;
  Ref<Button> btSpinByTicket, btSpinByAds;
  Ref<Text> txTickets, txRemainingAds, txTimeRefresh;
  bool isSpinning = false;

  // Reads the flag and both stocks, so it has to run after a change to either.
  void Refresh() {
    btSpinByTicket->SetInteractable(!isSpinning && Tickets() > 0);
    btSpinByAds->SetInteractable(!isSpinning && AdsLeft() > 0);
    txTickets->text = ToShortString(Tickets());
    txRemainingAds->text = Format("{0}/{1}", AdsLeft(), StaticValue::DAILY_LIMIT_WATCH_ADS_SPIN);
    txTimeRefresh->object.SetShown(AdsLeft() <= 0);
  }

  Routine Spin(void (*pay)()) {
    constexpr float kLook = 0.5f;
    const int index = GetRandomRewardIndex();
    // Looked up before paying: a list that is too short throws before anything is taken.
    const RewardData reward = rewards.at(std::size_t(index));
    pay();
    const std::vector<RewardData> received = ItemUtils::Receive({reward}, "lucky_spin");
    PostEvent(EventID::SpinStart);
    // Price and reward are saved before the wheel moves, so quitting during the turn loses
    // neither. No co_await comes before isSpinning is set.
    GameData::userData.Save(true);
    isSpinning = true;
    Refresh();
    co_await Turn(index);
    PostEvent(EventID::SpinEnd, index);
    co_await Seconds(kLook);
    isSpinning = false;
    Refresh();
    ShowRewards(received);
  }

  Wait Turn(int index) {
    // Whole turns of earlier spins are dropped, so the way to go doesn't shrink from spin to spin.
    const float start = std::fmod(wheel->object.angle, 360.f);
    // At most 18 degrees to either side, less than the 22.5 to the slot's edge. Slot 2 with six
    // turns ends at 90 + 2160 = 2250, give or take 18.
    const float aside = (looks.Unit() - 0.5f) * 0.8f * kAnglePerItem;
    const float end = float(kAnglePerItem * index + 360 * looks.Whole(5, 7)) + aside;
    return Animate(wheel->object, spinTime,
                   [this, start, end](float part) { wheel->object.angle = start + (end - start) * part; },
                   {.ease = Ease::OUT_CUBIC});
  }

  Routine CountDown() {
    while (true) {
      txTimeRefresh->text = Localize("Refreshed after {0}", TrackerController::FormattedTimeLeftNewDay());
      co_await Seconds(1);
    }
  }
};
COMPONENT(LSpinNormal)
}  // namespace
