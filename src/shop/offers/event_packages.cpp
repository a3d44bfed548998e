// The package that the server puts on sale for some days, once for each player: in the shop and in a window of its own.
#include "core/event_dispatcher.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/ui/base_ui.h"
#include "data/events/remote_config.h"
#include "data/goods/offer_data.h"
#include "data/growth/outfit_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "purchases/store_button.h"
#include "shop/shelf.h"
#include "views/cells/cell_reward.h"

namespace {
bool IsPackageOnSale() {
  const auto& window = RemoteConfig::response.data_package_monthly;
  return MasterInfo::IsFetchedData() && RemoteConfig::isFetchedData && window && window->IsActivateNow();
}

class BannerPackageEvent : public Component {
public:
  FIELDS(txPercentBonus, cellRewards, btBuy, txTimeLeft, txOutfitName, objPurchased)

  void OnCreate() override {
    Listen(EventID::BuyPackageMonthly, *this, [this] { LoadInfo(); });
  }
  void OnEnable() override {
    if (!IsPackageOnSale()) return;
    LoadInfo();
    Start(CountDown());
  }

private:
  Ref<Text> txPercentBonus, txTimeLeft, txOutfitName;
  Ref<Cells> cellRewards;
  Ref<StoreButton> btBuy;
  Ref<Object> objPurchased;

  static std::string Label(const EventPackageData& package) {
    if (package.percentBonus > 0) return Format("{0}%", int(package.percentBonus * 100));
    return package.percentSale > 0 ? Format("-{0}%", int(package.percentSale * 100)) : "";
  }

  void LoadInfo() {
    const EventPackageData& package = (*GameData::staticData.eventPackages)[0];
    const bool isBought = GameData::userData.purchases.isPurchasedPackageMonthly;
    txPercentBonus->text = Label(package);
    btBuy->Sell(package.product);
    btBuy->object.SetShown(!isBought);
    objPurchased->SetShown(isBought);
    txOutfitName->text = "";
    for (const RewardData& reward : package.rewards)
      if (reward.outfitDetail) txOutfitName->text = reward.GetTitle();
    cellRewards->Show<CellReward>(package.GetRewards(),
                                  [](CellReward& cell, const RewardData& reward) { cell.Load(reward); });
  }

  Routine CountDown() {
    while (IsPackageOnSale()) {
      const DateTime end = RemoteConfig::response.data_package_monthly->GetDateTimeEnd();
      txTimeLeft->text = Localize("Ends in: {0}", GetFormattedTimerLong(end - MasterInfo::GetCurrentDateTime()));
      co_await Seconds(1);
    }
  }
};
COMPONENT(BannerPackageEvent)

class ViewShopEvent : public Shelf {
public:
  bool HasGoods() const override { return IsPackageOnSale(); }
};
COMPONENT(ViewShopEvent)

class LPackageEvent : public BaseUI {
public:
  void OnCreate() override {
    Listen(EventID::BuyPackageMonthly, *this, [this] { Close(); });
  }
  void OnEnable() override {
    if (!IsPackageOnSale()) AtEndOfFrame([this] { Close(); });
  }
};
COMPONENT(LPackageEvent)
}  // namespace
