// The packages that the server puts on sale for some days, of which each player may buy one: in the shop, and the
// first in a window of its own.
#include <ranges>

#include "core/event_dispatcher.h"
#include "core/feature.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/while_open.h"
#include "core/widgets/countdown.h"
#include "data/events/remote_config.h"
#include "data/goods/offer_data.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_purchase_data.h"
#include "data/units/outfit_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"
#include "shop/offers/sale_card.h"
#include "shop/shelf.h"
#include "views/cells/reward_details.h"

namespace {
const StaticEventPackageData& EventPackages() { return *GameData::staticData.eventPackages; }

bool IsEventPackageOnSale() { return RemoteConfig::IsActivateNow(RemoteConfig::response.data_package_monthly); }

struct EventPackageOrder {
  int id = 0;
  double timeBegin = 0;  // of the days in which it was bought
  FIELDS(id, timeBegin)

  bool IsOfTheseDays() const { return timeBegin == User().purchases.timeBeginPackageMonthly; }
  const EventPackageData& Package() const {
    const EventPackageData* ordered = EventPackages().Find(id);
    return ordered ? *ordered : EventPackages()[0];
  }
};

EventPackageOrder OrderOf(const Purchase& purchase) {
  return purchase.Purpose<EventPackageOrder>().value_or(
      EventPackageOrder{.timeBegin = User().purchases.timeBeginPackageMonthly});
}

// None also when the save doesn't tell.
const EventPackageData* BoughtOfTheseDays() {
  const UserPurchaseData& purchases = User().purchases;
  if (!purchases.isPurchasedPackageMonthly) return nullptr;
  for (const PaidPurchase& paid : std::views::reverse(purchases.paid)) {
    if (paid.product != EventPackages()[0].product) continue;
    const EventPackageOrder order = OrderOf({.productId = paid.product, .purpose = paid.purpose});
    if (order.IsOfTheseDays()) return &order.Package();
  }
  return nullptr;
}

class BannerPackageEvent : public Component {
public:
  FIELDS(txName, badge, cellRewards, btBuy, txPriceNotSale, txTimeLeft, txVipPoints, look, txOutfitName, sayOutfit,
         objPurchased)

  void OnCreate() override {
    btBuy->purpose = [this] {
      return ToText(EventPackageOrder{packageData->id, User().purchases.timeBeginPackageMonthly});
    };
    btBuy->bought.Connect(*this, [this] { LoadInfo(*packageData); });
    look->object.Get<Button>().clicked.Connect(*this, [this] { OpenOutfitCollection(outfit); });
  }

  // Once one is bought, only that one shows: the others are neither his nor to be had.
  void LoadInfo(const EventPackageData& chosen) {
    const EventPackageData* own = BoughtOfTheseDays();
    const EventPackageData& package = own ? *own : chosen;
    packageData = &package;
    const bool isBought = User().purchases.isPurchasedPackageMonthly;
    txName->text = Localize(package.displayName);
    BadgeOf(package).ShowOn(*badge);
    txVipPoints->text = ToShortString(VipUtils::GetVipPointByPrice(package.priceUSD));
    btBuy->Sell(package.product);
    btBuy->object.SetShown(!isBought);
    ShowOldPrice(*txPriceNotSale, package.product, isBought ? 0 : package.percentSale);
    objPurchased->SetShown(own);
    cellRewards->Show(isBought ? ItemUtils::AsPaid(package.rewards, package.product)
                               : ItemUtils::InsteadOfOwned(package.rewards));
    ShowOutfit();
    Countdown::Until(
        *txTimeLeft, RemoteConfig::response.data_package_monthly->GetDateTimeEnd(),
        [](TimeSpan left) { return Localize("Ends in: {0}", GetFormattedTimerLong(left)); },
        [this] { btBuy->object.Hide(); });
  }

private:
  Ref<Object> badge;
  Ref<Text> txName, txPriceNotSale, txTimeLeft, txVipPoints, txOutfitName;
  Ref<RewardRow> cellRewards;
  Ref<StoreButton> btBuy;
  Ref<Puppet> look;
  Ref<Object> sayOutfit, objPurchased;
  const EventPackageData* packageData = nullptr;
  RewardOutfitDetail outfit;  // whom `look` shows

  static SaleBadge BadgeOf(const EventPackageData& package) {
    if (package.percentBonus > 0) return ValueBadge(package.percentBonus);
    if (package.percentSale <= 0) return {};
    return {"-" + ToStringRate(package.percentSale), SaleBadge::DISCOUNT};
  }

  void ShowOutfit() {
    txOutfitName->text = "";
    for (const RewardData& reward : packageData->rewards) {
      if (!reward.outfitDetail) continue;
      outfit = *reward.outfitDetail;
      const HeroData& hero = *GameData::staticData.units->GetHeroData(outfit.heroId);
      txOutfitName->text = hero.GetOutfitData(outfit.outfitId)->GetOutfitName(true);
      look->puppet = Format("hero/{0}", int(outfit.heroId));
      look->skin = SkinOfOutfit(outfit.heroId, outfit.outfitId);
    }
    const bool hasOutfit = !txOutfitName->text.empty();
    look->object.SetShown(hasOutfit);
    sayOutfit->SetShown(hasOutfit);
  }
};
COMPONENT(BannerPackageEvent)

class ViewShopEvent : public Shelf {
public:
  FIELDS_OF(Shelf, package, btNext, btPrev)

  bool HasGoods() const override { return IsEventPackageOnSale(); }

  void OnCreate() override {
    btNext->clicked.Connect(*this, [this] { ShowPackage(curIndex + 1); });
    btPrev->clicked.Connect(*this, [this] { ShowPackage(curIndex - 1); });
  }
  void OnEnable() override {
    EveryChange(*this, [this] { ShowPackage(curIndex); });
  }

private:
  Ref<BannerPackageEvent> package;
  Ref<Button> btNext, btPrev;
  std::size_t curIndex = 0;

  void ShowPackage(std::size_t index) {
    if (!HasGoods()) return;
    curIndex = index;
    package->LoadInfo(EventPackages()[index]);
    btPrev->object.SetShown(index > 0 && !BoughtOfTheseDays());
    btNext->object.SetShown(index + 1 < EventPackages().size() && !BoughtOfTheseDays());
  }
};
COMPONENT(ViewShopEvent)

class LPackageEvent : public BaseUI {
public:
  FIELDS_OF(BaseUI, package)

  void OnCreate() override {
    Listen(EventID::BuyPackageMonthly, *this, [this] { Close(); });
  }
  void OnEnable() override {
    if (!IsEventPackageOnSale()) return AtEndOfFrame([this] { Close(); });
    EveryChange(*this, [this] {  // the next days may begin meanwhile
      if (IsEventPackageOnSale()) package->LoadInfo(EventPackages()[0]);
    });
  }

private:
  Ref<BannerPackageEvent> package;
};
COMPONENT(LPackageEvent)

// A purchase that is confirmed after its days doesn't use up those that have begun since.
void PayEventPackage(const Purchase& purchase) {
  const EventPackageOrder order = OrderOf(purchase);
  ItemUtils::Receive(order.Package().GetRewards(), "package_event", {.showPopup = true});
  if (order.IsOfTheseDays()) User().purchases.PurchasePackageMonthly();
  PostEvent(EventID::BuyPackageMonthly);
}

const ProductKind kEventPackages([](Catalogue& catalogue) {
  catalogue.Add(EventPackages()[0].product, EventPackages()[0].priceUSD, PayEventPackage,  // all share it
                {.isUsedUp = [](const Purchase&) { return User().purchases.isPurchasedPackageMonthly; }});
});

const Feature kPackageMonthly(
    UIKey::PACKAGE_MONTHLY,
    {.isActive = [] { return RemoteConfig::IsActivateNow(RemoteConfig::response.data_package_monthly); },
     .isNewUntilOpened = Always,
     .ends = [] { return RemoteConfig::response.data_package_monthly->GetDateTimeEnd(); }});
}  // namespace
