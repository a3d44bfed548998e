#include "home/lobby/feature_buttons.h"

#include <set>

#include "core/event_dispatcher.h"
#include "core/feature.h"
#include "core/ids/event_id.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/user_data.h"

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
  FIELDS(screen, time, notify, objWeekend)

  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      OpenedScreens().insert(screen);
      Rules().open ? Rules().open() : OpenUI(screen);
      notify->SetShown(HasDot());
    });
  }

  bool IsActive() const { return !Rules().isActive || Rules().isActive(); }
  bool HasDot() const {
    return (Rules().hasDot && Rules().hasDot()) ||
           (Rules().isNewUntilOpened && Rules().isNewUntilOpened() && !OpenedScreens().contains(screen));
  }
  void Refresh() {
    notify->SetShown(HasDot());
    objWeekend->SetShown(Rules().isBestAtWeekends && MasterInfo::IsFetchedData() &&
                         MasterInfo::GetCurrentDateTime().IsWeekend());
    if (!Rules().ends) return;
    time->text = GetFormattedTimerShort(Rules().ends() - MasterInfo::GetCurrentDateTime());
  }

private:
  Ref<Text> time;
  Ref<Object> notify, objWeekend;
  const FeatureRules& Rules() const { return Feature::RulesOf(screen); }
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
}

void GroupFeatureButtons::Fold(bool isFolding) {
  isFolded = isFolding;
  Refresh();
}

void GroupFeatureButtons::Refresh() {
  int active = 0, dots = 0;
  for (const Ref<FeatureButton>& button : buttons) {
    const bool isActive = button->IsActive();
    active += isActive;
    button->object.SetShown(isActive && (!isFolded || active == 1));
    if (!isActive) continue;
    button->Refresh();
    dots += button->HasDot();
  }
  arrowShow->object.SetShown(isFolded && active > 1);
  arrowHide->object.SetShown(!isFolded && active > 1);
  notifyShow->SetShown(dots > 1);
}
