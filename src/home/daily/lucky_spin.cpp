// The lucky wheels: the common one turns for a ticket or a video, the golden one for golden tickets, which the store
// sells. What a wheel brings is the player's from the moment it starts to turn.
#include <cmath>
#include <numbers>

#include "core/event_dispatcher.h"
#include "core/feature.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/ping_manager.h"
#include "core/shown_numbers.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/goods/spin_data.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "views/cells/cell_reward.h"
#include "views/refresh_time.h"
#include "views/rewarded_ad.h"

namespace {
class SpinScreen : public BaseUI {
public:
  ItemType ticket = ItemType::TICKET_SPIN;
  std::string otherWheel;                    // its key
  float spinTime = 15;                       // seconds
  std::string sfxSpinning = "sfx_spinning";  // lasts as long
  FIELDS_OF(BaseUI, ticket, otherWheel, spinTime, sfxSpinning, disc, wheel, hub, btClose, btOtherWheel, notifyOther,
            btSpinByTicket, txTickets)

  void OnCreate() override {
    btOtherWheel->clicked.Connect(*this, [this] {
      if (isSpinning) return;
      Close();
      OpenUI(otherWheel);
    });
    hub->clicked.Connect(*this, [this] {
      Button& way = WayToSpin();
      way.Interactable() ? way.clicked() : way.refused();
    });
    btSpinByTicket->clicked.Connect(*this, [this] { AskToSpin(); });
    btSpinByTicket->refused.Connect(*this, [this] {
      if (!isSpinning) UIManager::Instance()->ShowToastMessage(RewardData(ticket, 1).TellLack(), false);
    });
  }

  void OnEnable() override {
    wheel->Show<CellReward>(Data().slots, [this](CellReward& cell, const SpinSlot& slot, int index) {
      constexpr float kRadius = 184;
      const float angle = float(index) * AnglePerItem();
      const float radians = angle * std::numbers::pi_v<float> / 180;
      cell.object.position = {kRadius * std::sin(radians), kRadius * std::cos(radians)};
      cell.Load(slot.reward);
    });
    TurnWheel(wheel->object.angle);
    Start(EverySecond([this] { Refresh(); }));  // tickets may come, or a new day
  }

  void Close() override {
    if (!isSpinning) BaseUI::Close();
  }

protected:
  virtual void AskToSpin() { SpinByTicket(); }
  virtual Button& WayToSpin() { return *btSpinByTicket; }  // what a tap on the hub stands for
  virtual void Refresh() {
    for (const Ref<Button>& way : {btClose, btOtherWheel}) way->object.SetShown(!isSpinning);  // no way out meanwhile
    const ItemType other = ticket == ItemType::TICKET_SPIN ? ItemType::TICKET_SPIN_GOLDEN : ItemType::TICKET_SPIN;
    notifyOther->SetShown(!isSpinning && ItemUtils::GetQuantityHave(other) > 0);
    btSpinByTicket->SetInteractable(!isSpinning && Tickets() > 0);
    txTickets->text = ToShortString(Tickets());
  }
  bool IsSpinning() const { return isSpinning; }
  void SpinByTicket() {
    if (isSpinning || Tickets() <= 0) return;
    Start(Spin([this] { ItemUtils::Consume(ticket, 1, "spin_wheel"); }));
  }
  Routine Spin(Action pay);

private:
  Ref<Cells> wheel;
  Ref<Object> disc, notifyOther;
  Ref<Button> hub, btClose, btOtherWheel, btSpinByTicket;
  Ref<Text> txTickets;
  bool isSpinning = false;

  int Tickets() const { return ItemUtils::GetQuantityHave(ticket); }
  const SpinData& Data() const { return *GameData::staticData.spins->GetData(ticket); }
  float AnglePerItem() const { return 360 / float(Data().slots.size()); }
  Wait Turn(int index);
  void MarkWon(int index) {
    for (int slot = 0; slot < wheel->Count(); ++slot)
      wheel->At<CellReward>(slot).object.Part("won").SetShown(slot == index);
  }
  void TurnWheel(float angle) {
    disc->angle = wheel->object.angle = angle;
    for (int slot = 0; slot < wheel->Count(); ++slot)
      wheel->At<CellReward>(slot).object.angle = -angle;  // upright: 60 on its head reads as 09
  }
};

Routine SpinScreen::Spin(Action pay) {
  constexpr float kLook = 0.5f;
  constexpr int kNone = -1;
  const int index = Data().GetRandomRewardIndex();
  const RewardData reward = Data().slots.at(std::size_t(index)).reward;
  pay();
  PostEvent(EventID::SpinStart);
  const std::vector<RewardData> received = ItemUtils::Receive({reward}, "lucky_spin");
  User().Save(true);
  isSpinning = true;
  Refresh();
  MarkWon(kNone);
  PlayWidgetSound(sfxSpinning);
  co_await Turn(index);
  MarkWon(index);  // the pointer may stand near the next one
  PostEvent(EventID::SpinEnd, index);
  co_await Seconds(kLook);
  isSpinning = false;
  Refresh();
  ShowRewards(received);
}

Wait SpinScreen::Turn(int index) {
  const float start = std::fmod(wheel->object.angle, 360.f);
  const float aside = (looks.Unit() - 0.5f) * 0.8f * AnglePerItem();
  const float end = AnglePerItem() * float(index) + float(360 * looks.Whole(10, 15)) + aside;
  constexpr std::array kCurves{Ease::OUT_CUBIC, Ease::OUT_QUAD, Ease::IN_OUT_QUAD};
  return Animate(wheel->object, spinTime, [this, start, end](float part) { TurnWheel(start + (end - start) * part); },
                 {.ease = kCurves[std::size_t(looks.Index(int(kCurves.size())))]});
}

// ---- the common wheel
int AdsLeft() { return StaticValue::DAILY_LIMIT_WATCH_ADS_SPIN - User().profile.countWatchAdsSpin; }

class LSpinNormal : public SpinScreen {
public:
  FIELDS_OF(SpinScreen, btSpinByAds, txRemainingAds, txTimeRefresh)

  void OnCreate() override {
    SpinScreen::OnCreate();
    btSpinByAds->clicked.Connect(*this, [this] {
      if (IsSpinning() || AdsLeft() <= 0) return;
      WatchAdForBonus(*this, "rewarded_lucky_spin", [this] {
        if (!IsSpinning()) Start(Spin([] { User().profile.WatchAdsSpin(); }));
      });
    });
    btSpinByAds->refused.Connect(*this, [this] {
      if (!IsSpinning()) UIManager::Instance()->ShowToastMessage(MessageTemplateType::COMEBACK_TOMORROW);
    });
  }
  void OnEnable() override {
    SpinScreen::OnEnable();
    ShowTimeToNewDay(*txTimeRefresh);
  }

private:
  Ref<Button> btSpinByAds;
  Ref<Text> txRemainingAds, txTimeRefresh;

  Button& WayToSpin() override {
    const bool isFree = AdsLeft() > 0 && VipUtils::IsUnlockFastAds();  // tickets can wait
    Button& byTicket = SpinScreen::WayToSpin();
    return byTicket.Interactable() && !isFree ? byTicket : *btSpinByAds;
  }
  void Refresh() override {
    SpinScreen::Refresh();
    btSpinByAds->SetInteractable(!IsSpinning() && AdsLeft() > 0);
    txRemainingAds->text = Format("{0}/{1}", AdsLeft(), StaticValue::DAILY_LIMIT_WATCH_ADS_SPIN);
    txTimeRefresh->object.SetShown(AdsLeft() <= 0);
  }
};
COMPONENT(LSpinNormal)

bool IsSpinFree() { return AdsLeft() > 0 || User().items.GetQuantityHave(ItemType::TICKET_SPIN) > 0; }
const Feature kSpin(UIKey::SPIN_NORMAL, {.hasDot = IsSpinFree});

// ---- the golden wheel
class LSpinGolden : public SpinScreen {
public:
  FIELDS_OF(SpinScreen)

private:
  void AskToSpin() override {
    PingManager::Instance()->CheckPing(WhileOpen(*this, [this] { SpinByTicket(); }));
  }
};
COMPONENT(LSpinGolden)
}  // namespace
