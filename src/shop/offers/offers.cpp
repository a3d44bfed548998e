// Offers: once only, of this day, of this week, and those that the buyer has a say in.
#include "core/event_dispatcher.h"
#include "core/localize_manager.h"
#include "core/ui/base_ui.h"
#include "data/goods/level_investment.h"
#include "data/user_data.h"
#include "shop/offers/offer_card.h"
#include "startup/tracker_controller.h"

namespace {
class LShopOffers : public BaseUI {
public:
  FIELDS_OF(BaseUI, tabs, offers, special, specialOffers, noteEmpty, txTimeRefresh)

  void OnCreate() override {
    for (std::size_t i = 0; i < tabs.size(); ++i)
      tabs[i]->changed.Connect(*this, [this, i](bool isOn) {
        if (isOn) ShowView(OfferPackageType(i));
      });
    for (const EventID event : {EventID::BuyOfferSuccess, EventID::TimeOutOffer})
      Listen(event, *this, [this] { AtEndOfFrame([this] { ShowView(curView); }); });
  }
  void OnEnable() override {
    curView = FirstView();
    tabs.at(std::size_t(curView))->Set(true);
    ShowView(curView);
    Start(CountDown());
  }
  void CheckNotify() override;

private:
  static inline OfferPackageType curView = OfferPackageType::DAILY;
  static inline std::set<OfferPackageType> visited;  // since the game was started

  std::vector<Ref<Toggle>> tabs;  // by OfferPackageType
  Ref<Cells> offers, specialOffers;
  Ref<Object> special, noteEmpty;
  Ref<Text> txTimeRefresh;

  static OfferPackageType FirstView();
  void ShowView(OfferPackageType period);
  Routine CountDown();
};
COMPONENT(LShopOffers)
}  // namespace

OfferPackageType LShopOffers::FirstView() {
  const UserPurchaseData& purchases = GameData::userData.purchases;
  if (purchases.GetNumberReadyFreePackages() > 0) return OfferPackageType::DAILY;
  const bool isSpecial = !purchases.IsPurchasedSelectiveOffers() && looks.Roll(.5f);
  return isSpecial ? OfferPackageType::SPECIAL : OfferPackageType::LIMITED;
}

void LShopOffers::ShowView(OfferPackageType period) {
  curView = period;
  visited.insert(period);
  const std::vector<const OfferPackageData*> list = OffersOnSale(period);
  const bool isSpecial = period == OfferPackageType::SPECIAL;
  special->SetShown(isSpecial);
  offers->object.SetShown(!isSpecial);
  (isSpecial ? specialOffers : offers)->Show<ElementOffer>(list, [](ElementOffer& card, const OfferPackageData* offer) {
    card.Load(*offer);
  });
  noteEmpty->SetShown(list.empty() && !isSpecial);
  txTimeRefresh->object.SetShown(period == OfferPackageType::DAILY || period == OfferPackageType::WEEKLY);
  CheckNotify();
}

void LShopOffers::CheckNotify() {
  const UserPurchaseData& purchases = GameData::userData.purchases;
  const auto isNew = [](OfferPackageType period) { return !visited.contains(period) && !OffersOnSale(period).empty(); };
  const bool dots[]{
      isNew(OfferPackageType::LIMITED), purchases.GetNumberReadyFreePackages() > 0, isNew(OfferPackageType::WEEKLY),
      GameData::staticData.levelInvestment->IsNotifyReady() || !visited.contains(OfferPackageType::SPECIAL)};
  for (std::size_t i = 0; i < tabs.size(); ++i) tabs[i]->object.Part("notify").SetShown(dots[i]);
}

Routine LShopOffers::CountDown() {
  while (true) {
    const bool isDaily = curView == OfferPackageType::DAILY;
    txTimeRefresh->text = Localize("Refreshed after {0}", isDaily ? TrackerController::FormattedTimeLeftNewDay()
                                                                  : TrackerController::FormattedTimeLeftNewWeek());
    co_await Seconds(1);
  }
}
