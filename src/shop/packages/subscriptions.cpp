// Subscriptions: something at once, and a gift on each of the next thirty days on which the player comes for it.
#include "core/feature.h"
#include "core/localize_manager.h"
#include "core/ui/base_ui.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/package_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"
#include "purchases/store_button.h"
#include "startup/net/server_copy.h"
#include "views/cells/reward_row.h"
#include "views/claim_button.h"
#include "views/refresh_time.h"

namespace {
class ElementSubscription : public Component {
public:
  FIELDS(txName, rewards, dailyRewards, txDays, txTimeRefresh, btBuy, btClaim)

  void OnCreate() override { ShowTimeToNewDay(*txTimeRefresh); }
  // A new day changes it as well as a purchase.
  void OnFrame() override {
    if (pack && shown != Now()) Load(*pack);
  }

  void Load(const SubscriptionData& newPack) {
    pack = &newPack;
    shown = Now();
    txName->text = Localize(pack->displayName);
    rewards->Show(WithVipPoints(pack->rewards, pack->priceUSD));
    dailyRewards->Show(pack->dailyRewards);
    txDays->text = shown.isRunning ? Localize("Days claimed: {0}/{1}", shown.days, UserPurchaseData::kSubscriptionDays)
                                   : Localize("For {0} days", UserPurchaseData::kSubscriptionDays);
    txTimeRefresh->object.SetShown(shown.isRunning && !shown.isReady);
    btBuy->Sell(pack->product);
    btBuy->object.SetShown(!shown.isRunning);
    btClaim->object.SetShown(shown.isRunning);
    btClaim->Show(StateOfReward(!shown.isReady, shown.isReady), [this] { Claim(); });
  }

private:
  struct State {
    bool isRunning = false, isReady = false;
    int days = 0;
    bool operator==(const State&) const = default;
  };
  Ref<Text> txName, txDays, txTimeRefresh;
  Ref<RewardRow> rewards, dailyRewards;
  Ref<StoreButton> btBuy;
  Ref<ClaimButton> btClaim;
  const SubscriptionData* pack = nullptr;
  State shown;

  State Now() const {
    const UserPurchaseData& purchases = User().purchases;
    return {purchases.subProgressions.Has(int(pack->id)), purchases.IsSubscriptionReadyClaim(pack->id),
            purchases.GetSubscriptionDayClaimed(pack->id)};
  }

  void Claim() {
    if (!User().purchases.ClaimDailySubscription(pack->id)) return;
    ItemUtils::Receive(pack->dailyRewards, "subscription_daily", {.showPopup = true});
    SaveForOtherPhones();
  }
};
COMPONENT(ElementSubscription)

class LPackageSubscription : public BaseUI {
public:
  FIELDS_OF(BaseUI, packs)

  void OnEnable() override { packs->Show<ElementSubscription>(*GameData::staticData.subscriptions); }

private:
  Ref<Cells> packs;
};
COMPONENT(LPackageSubscription)

const ProductKind kSubscriptions([](Catalogue& catalogue) {
  for (const SubscriptionData& pack : *GameData::staticData.subscriptions)
    catalogue.Add(pack.product, pack.priceUSD,
                  [&pack](const Purchase&) {
                    ItemUtils::Receive(WithVipPoints(pack.rewards, pack.priceUSD), "subscription", {.showPopup = true});
                    User().purchases.BuySubscription(pack.id);
                  },
                  {.isUsedUp = [&pack](const Purchase&) { return User().purchases.subProgressions.Has(int(pack.id)); },
                   .isHadOnce = true});
});

bool IsAnySubscriptionReady() {
  return User().purchases.IsSubscriptionReadyClaim(SubscriptionPackID::Basic) ||
         User().purchases.IsSubscriptionReadyClaim(SubscriptionPackID::Premium);
}
const Feature kPackageSubscription(UIKey::PACKAGE_SUBSCRIPTION,
                                   {.hasDot = IsAnySubscriptionReady, .isNewUntilOpened = Always});
}  // namespace
