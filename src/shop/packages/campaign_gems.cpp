// Bought once, it pays gems for every map of the campaign that is completed, also for those before.
#include "core/feature.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/ui/base_ui.h"
#include "data/records/item_utils.h"
#include "data/records/package_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"
#include "purchases/store_button.h"
#include "views/claim_button.h"

namespace {
const DataPackageCampaignGem& CampaignGems() { return *GameData::staticData.campaignGems; }

class ElementCampaignGems : public Component {
public:
  FIELDS(txDescription, txGems, btClaim)

  void Load(const CampaignMapCompletedRewardData& step) {
    const bool waitsForPurchase = step.IsReached() && !User().purchases.isPurchasedPackageCampaignGems;
    txDescription->text = Localize("Complete map {0}", step.mapIndex + 1);
    if (step.IsReached()) txDescription->color = Color::Named("moss+45");
    txGems->text = Format("{0:n0}", step.gems);
    btClaim->whyOff = waitsForPurchase ? "Buy this offer to claim its rewards." : ClaimButton::kNothingThere;
    btClaim->Show(StateOfReward(step.IsClaimed(), step.IsReady()), [this, &step] { Claim(step); });
  }

private:
  Ref<Text> txDescription, txGems;
  Ref<ClaimButton> btClaim;

  void Claim(const CampaignMapCompletedRewardData& step) {
    if (!User().purchases.ClaimPackageCampaignGem(step.mapIndex)) return;
    ItemUtils::Receive({{ItemType::GEM, step.gems}}, "package_campaign_gems", {.showPopup = true});
    User().Save(true);
    Load(step);
  }
};
COMPONENT(ElementCampaignGems)

class LPackageCampaignGems : public BaseUI {
public:
  FIELDS_OF(BaseUI, txAllGems, btBuy, objPurchased, steps)

  void OnCreate() override {
    int all = 0;
    for (const CampaignMapCompletedRewardData& step : CampaignGems().rewards) all += step.gems;
    txAllGems->text = Format("{0:n0}", all);
    btBuy->Sell(CampaignGems().product);
    btBuy->bought.Connect(*this, [this] { Refresh(); });
  }
  void OnEnable() override { Refresh(); }

private:
  Ref<Text> txAllGems;
  Ref<StoreButton> btBuy;
  Ref<Object> objPurchased;
  Ref<Cells> steps;

  void Refresh() {
    btBuy->object.SetShown(!User().purchases.isPurchasedPackageCampaignGems);
    objPurchased->SetShown(User().purchases.isPurchasedPackageCampaignGems);
    steps->Show<ElementCampaignGems>(CampaignGems().rewards);
  }
};
COMPONENT(LPackageCampaignGems)

const ProductKind kCampaignGems([](Catalogue& catalogue) {
  catalogue.Add(
      CampaignGems().product, CampaignGems().priceUSD,
      [](const Purchase&) {
        User().purchases.PurchasePackageCampaignGem();
        ToastPurchaseSuccess();
      },
      {.isUsedUp = [](const Purchase&) { return User().purchases.isPurchasedPackageCampaignGems; }, .isHadOnce = true});
});

const Feature kPackageCampaignGems(UIKey::PACKAGE_CAMPAIGN_GEMS,
                                   {.isActive = [] { return GameData::staticData.campaignGems->IsOffered(); },
                                    .hasDot = [] { return GameData::staticData.campaignGems->IsNotifyReady(); },
                                    .isNewUntilOpened =
                                        [] { return !User().purchases.isPurchasedPackageCampaignGems; }});
}  // namespace
