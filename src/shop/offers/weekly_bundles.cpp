// The offers of this week in a window of their own, which leaves at once when there are none.
#include "core/event_dispatcher.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/base_ui.h"
#include "shop/offers/offer_card.h"
#include "startup/tracker_controller.h"

namespace {
class LBundleWeekly : public BaseUI {
public:
  FIELDS_OF(BaseUI, groupElements, txTimeLeft)

  void OnCreate() override {
    for (const EventID event : {EventID::BuyOfferSuccess, EventID::TimeOutOffer})
      Listen(event, *this, [this] { AtEndOfFrame([this] { Refresh(); }); });
  }
  void OnEnable() override {
    Refresh();
    Start(CountDown());
  }

private:
  Ref<Cells> groupElements;
  Ref<Text> txTimeLeft;

  void Refresh() {
    const std::vector<const OfferPackageData*> offers = OffersOnSale(OfferPackageType::WEEKLY);
    groupElements->Show<ElementOffer>(offers,
                                      [](ElementOffer& card, const OfferPackageData* offer) { card.Load(*offer); });
    if (offers.empty()) AtEndOfFrame([this] { Close(); });
  }
  Routine CountDown() {
    while (true) {
      txTimeLeft->text = Localize("Ends in: {0}", TrackerController::FormattedTimeLeftNewWeek());
      co_await Seconds(1);
    }
  }
};
COMPONENT(LBundleWeekly)
}  // namespace
