// Offers: of this day, of this week, and once only. Most cost money, some a video.
#include "core/event_dispatcher.h"
#include "core/ui/base_ui.h"
#include "data/cells/cell_reward.h"
#include "data/goods/offer_data.h"
#include "data/goods/store_purchases.h"
#include "data/user_data.h"
#include "home/ad_bonus.h"
#include "startup/localize_manager.h"
#include "startup/master_info.h"
#include "startup/platform/marketplace.h"
#include "startup/platform/purchase_delivery.h"

namespace {
// Lists the offers that can be had now, by period, and sells them for money or a video. IsOnSale
// filters, OffersOf sorts, and the screen shows one period for each tab with a card for each
// offer. A bought or free offer is handed over outside the card's own state, and the
// BuyOfferSuccess event makes the screen list the current period again.
bool IsOnSale(const OfferPackageData& offer) {
  const DateTime end = GameData::userData.purchases.GetExpiredTime(offer.id);
  const bool isOver = end != StaticValue::defaultDate && MasterInfo::GetCurrentDateTime() > end;
  return !offer.isLocked && !isOver && offer.IsAvailable() &&
         GameData::userData.campaign.currentStageId >= offer.stageUnlock;
}

std::vector<const OfferPackageData*> OffersOf(OfferPackageType period) {
  std::vector<const OfferPackageData*> list;
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages)
    if (offer.period == period && IsOnSale(offer)) list.push_back(&offer);
  // The highest indexDisplay comes first; offers with the same one keep the order of the data.
  std::ranges::stable_sort(list, std::greater(), &OfferPackageData::indexDisplay);
  return list;
}

class ElementOffer : public Component {
public:
  FIELDS(txName, txSale, rewards, btBuy, txPrice, ad, objSoldOut)

  void OnCreate() override {
    btBuy->clicked.Connect(*this, [this] { Buy(); });
  }

  void Load(const OfferPackageData& shown) {
    // Keeps a pointer into the static data. It is null until Load, so neither Buy nor IsSoldOut
    // may run earlier.
    offer = &shown;
    txName->text = offer->GetName();
    txSale->text = offer->GetSaleLabel();
    rewards->Show<CellReward>(offer->GetRewards(),
                              [](CellReward& cell, const RewardData& reward) { cell.Load(reward); });
    // The price comes from the store and not from the data; a free offer has none to ask for.
    txPrice->text = offer->isFree ? "" : Service<Marketplace>().Price(offer->product);
    ad->SetShown(offer->isFree);
    btBuy->object.SetShown(!IsSoldOut());
    objSoldOut->SetShown(IsSoldOut());
  }

private:
  Ref<Text> txName, txSale, txPrice;
  Ref<Cells> rewards;
  Ref<Button> btBuy;
  Ref<Object> ad, objSoldOut;
  const OfferPackageData* offer = nullptr;

  bool IsSoldOut() const { return GameData::userData.purchases.IsCompletedPurchasePackage(offer->id); }

  void Buy() {
    if (IsSoldOut()) return;
    if (offer->isFree)
      return WatchAdForBonus(*object.FindAbove<BaseUI>(), "rewarded_free_package", [this] {
        // The offer may have been taken while the video played, and this keeps it from being
        // received twice.
        if (IsSoldOut()) return;
        StorePurchases::ReceiveOffer(*offer);
        GameData::userData.Save(true);
      });
    // Blocked until the store answers, so that a second tap cannot start another purchase.
    btBuy->SetInteractable(false);
    // The card may be gone when the answer comes. Delivery does not depend on it; only the button
    // is touched through the tested Ref.
    Service<Marketplace>().Buy(offer->product, [self = Ref(*this)](bool isBought) {
      if (isBought) PurchaseDelivery::Instance()->Deliver();
      if (self) self->btBuy->SetInteractable(true);
    });
  }
};
COMPONENT(ElementOffer)

class LShopOffers : public BaseUI {
public:
  FIELDS_OF(BaseUI, tabs, offers, noteEmpty)

  void OnCreate() override {
    for (std::size_t i = 0; i < tabs.size(); ++i)
      tabs[i]->changed.Connect(*this, [this, i](bool isOn) {
        // A toggle also signals when it goes off, and only the one that goes on may choose the
        // period.
        if (isOn) Show(OfferPackageType(i));
      });
    Listen(EventID::BuyOfferSuccess, *this, [this] { Show(shown); });
  }
  void OnEnable() override {
    // Periods without offers lose their tabs; this is worked out on enabling, not after each
    // purchase.
    for (std::size_t i = 0; i < tabs.size(); ++i) tabs[i]->object.SetShown(!OffersOf(OfferPackageType(i)).empty());
    tabs.at(std::size_t(shown))->Set(true);
  }

private:
  std::vector<Ref<Toggle>> tabs;  // by OfferPackageType
  Ref<Cells> offers;
  Ref<Object> noteEmpty;
  // Outlasts closing, so the screen comes back at the period seen last.
  OfferPackageType shown = OfferPackageType::DAILY;

  void Show(OfferPackageType period) {
    shown = period;
    const std::vector<const OfferPackageData*> list = OffersOf(period);
    offers->Show<ElementOffer>(list, [](ElementOffer& card, const OfferPackageData* offer) { card.Load(*offer); });
    // The remembered period can run empty, for instance when its offers expire, and then the note
    // stands in for the cards.
    noteEmpty->SetShown(list.empty());
  }
};
COMPONENT(LShopOffers)
}  // namespace
