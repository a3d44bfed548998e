// Bought once: no ads between battles, and what a video would pay comes at once.
#include "core/event_dispatcher.h"
#include "core/feature.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/package_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"
#include "purchases/store_button.h"
#include "views/cells/cell_reward.h"

namespace {
class LPackageRemoveAds : public BaseUI {
public:
  FIELDS_OF(BaseUI, btBuy, txVipPoints)

  void OnCreate() override {
    const RemoveAdsData& sold = *GameData::staticData.removeAds;
    txVipPoints->text = ToShortString(VipUtils::GetVipPointByPrice(sold.priceUSD));
    btBuy->Sell(sold.product);
    btBuy->object.SetShown(!User().purchases.isRemovedAds);
    Listen(EventID::BuyRemoveAdDone, *this, [this] { Close(); });
  }

private:
  Ref<StoreButton> btBuy;
  Ref<Text> txVipPoints;
};
COMPONENT(LPackageRemoveAds)

void PayRemoveAds(const Purchase&) {
  User().purchases.ActiveRemoveAds();
  const std::vector<RewardData> points =
      ItemUtils::Receive(WithVipPoints({}, GameData::staticData.removeAds->priceUSD), "remove_ads");
  const auto tellNoAds = [](Object& cell, int) {
    cell.Get<CellReward>().Load({.color = "elite", .icon = "icon/glyph?g=🚫&w=58"}, Localize("No ads"));
  };
  if (const Ref<UIManager> screens = UIManager::Instance())
    screens->ShowRewards(1, tellNoAds, {.isPlaySfxRewards = false});
  ShowRewards(points);
  PostEvent(EventID::BuyRemoveAdDone);
}

const ProductKind kRemoveAds([](Catalogue& catalogue) {
  catalogue.Add(GameData::staticData.removeAds->product, GameData::staticData.removeAds->priceUSD, PayRemoveAds,
                {.isUsedUp = [](const Purchase&) { return User().purchases.isRemovedAds; }, .isHadOnce = true});
});

const Feature kPackageRemoveAds(UIKey::PACKAGE_REMOVE_ADS, {.isActive = [] { return !User().purchases.isRemovedAds; }});
}  // namespace
