#include "home/lobby/feature_buttons.h"

#include <set>

#include "core/event_dispatcher.h"
#include "core/feature.h"
#include "core/ids/event_id.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/ui/dot.h"
#include "core/ui/ui_manager.h"
#include "data/unlock_stages.h"
#include "data/user_data.h"
#include "engine/platform/store.h"
#include "startup/tutorial/tutorial_controller.h"

COMPONENT(GroupFeatureButtons)

namespace {
std::set<std::string>& OpenedScreens() {  // since the game was started, by this player
  static auto& opened = *new std::map<int, std::set<std::string>>;
  return opened[UserData::countReplaced];
}
}  // namespace

// In layouts: { "name": "btDaily", "use": "cells/feature", "FeatureButton": { "screen": "ui_login_30_day" } }
class FeatureButton : public Component {
public:
  std::string screen;
  FIELDS(screen, notify)

  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      OpenedScreens().insert(screen);
      Rules().open ? Rules().open() : OpenUI(screen);
      ShowOwnDot();
    });
    if (Rules().ends) object.Part("label").Get<Text>().isPlain = true;  // on one line, above the time
  }

  bool IsActive() const { return !Rules().isActive || Rules().isActive(); }
  bool IsSomethingReady() const { return !IsLocked() && Rules().hasDot && Rules().hasDot(); }
  bool HasDot() const { return IsSomethingReady() || HasNews(); }
  void Refresh() {
    ShowOwnDot();
    if (Object* lock = object.FindPart("lock")) lock->SetShown(IsLocked());
    if (Rules().isBestAtWeekends)
      object.Part("objWeekend").SetShown(MasterInfo::IsFetchedData() && MasterInfo::GetCurrentDateTime().IsWeekend());
    if (!Rules().ends) return;
    Text& time = object.Part("time").Get<Text>();
    time.text = GetFormattedTimerShort(Rules().ends() - MasterInfo::GetCurrentDateTime());
    time.object.Show();
  }

private:
  Ref<Object> notify;
  const FeatureRules& Rules() const { return Feature::RulesOf(screen); }

  bool IsLocked() const { return !HasReached(Rules().opensAt); }
  bool HasNews() const {
    return (IsLocked() && Rules().hasDot && Rules().hasDot()) || (Rules().hasNews && Rules().hasNews()) ||
           (Rules().isNewUntilOpened && Rules().isNewUntilOpened() && !OpenedScreens().contains(screen));
  }
  void ShowOwnDot() { ShowDot(*notify, IsSomethingReady() ? Dot::READY : DotIf(HasNews(), Dot::NEWS)); }
};
COMPONENT(FeatureButton)

void GroupFeatureButtons::OnBuilt() {  // the home screen refreshes its columns before they are first shown
  for (FeatureButton* button : object.FindBelow<FeatureButton>()) buttons.push_back(button);
}

void GroupFeatureButtons::OnCreate() {
  arrowShow->clicked.Connect(*this, [this] { Fold(false); });
  arrowHide->clicked.Connect(*this, [this] { Fold(true); });
  Listen({EventID::BuyBundleCampaignSuccess, EventID::BuyOfferSuccess, EventID::BuyPackageGokuSuccess,
          EventID::BuyPackageMonthly, EventID::BuyPackageSale, EventID::BuyRemoveAdDone},
         *this, [this] { Refresh(); });
  Listen({EventID::BeginTutorial, EventID::CompleteTutorial}, *this, [this] { Refresh(); });
}

void GroupFeatureButtons::Fold(bool isFolding) {
  PlayerStore().Set(FoldedKey(), int(isFolding));
  Refresh();
}

void GroupFeatureButtons::Refresh() {
  const bool isFolded = PlayerStore().Int(FoldedKey()) != 0 && !TutorialController::PointsInto(object);
  int active = 0, dots = 0, ready = 0;
  for (const Ref<FeatureButton>& button : buttons) {
    const bool isActive = button->IsActive();
    active += isActive;
    button->object.SetShown(isActive && (!isFolded || active == 1));
    if (!isActive) continue;
    button->Refresh();
    dots += button->HasDot();
    ready += button->IsSomethingReady();
  }
  arrowShow->object.SetShown(isFolded && active > 1);
  arrowHide->object.SetShown(!isFolded && active > 1);
  ShowDot(*notifyShow, DotIf(dots > 1, ready > 0 ? Dot::READY : Dot::NEWS));
}
