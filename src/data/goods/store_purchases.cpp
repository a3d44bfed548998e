#include "data/goods/store_purchases.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "data/avatar_frame.h"
#include "data/cells/cell_reward.h"
#include "data/goods/offer_data.h"
#include "data/items/item_utils.h"
#include "data/user_data.h"
#include "data/vip_data.h"
#include "engine/base/json_text.h"
#include "engine/platform/store.h"

namespace {
// Not a part of the player's record: another save in its place must not bring back what was paid on this device.
constexpr const char* kPaidKey = "paid_purchases";
constexpr std::size_t kMostRemembered = 200;

// ---- how each kind of product pays
template <class Row>
const Row* SoldAs(const std::string& product, const auto& table) {
  for (const Row& row : table)
    if (row.product == product) return &row;
  return nullptr;
}

const AvatarFrameData* FrameSoldAs(const std::string& product) {
  for (const AvatarFrameData& frame : *GameData::staticData.avatarFrames)
    if (!product.empty() && frame.productId == product) return &frame;
  return nullptr;
}

void PayCampaignBundle(const BundleCampaignData& bundle) {
  ItemUtils::Receive(bundle.GetRewards(), Format("buy_bundle_campaign_{0}", bundle.mapIndex), {.showPopup = true});
  GameData::userData.purchases.PurchaseCampaignBundle(bundle.mapIndex);
  PostEvent(EventID::BuyBundleCampaignSuccess);
}

void PayEventPackage(const EventPackageData& package) {
  ItemUtils::Receive(package.GetRewards(), "package_event", {.showPopup = true});
  GameData::userData.purchases.PurchasePackageMonthly();
  PostEvent(EventID::BuyPackageMonthly);
}

void PayGemsOrGold(const MoneyPackData& pack) {
  UserPurchaseData& purchases = GameData::userData.purchases;
  pack.type == ItemType::GEM ? purchases.PurchaseGem(pack.quantity) : purchases.PurchaseGold(pack.quantity);
}

// The player may have emptied the chest before the store has confirmed. He still gets his money's worth.
void PayIdleRewards(const IdleRewardsProductData& sold) {
  UserCampaignData& campaign = GameData::userData.campaign;
  if (campaign.GetAfkTimeInSeconds() < UserCampaignData::kLeastAfkSeconds) campaign.FillAfkTime();
  std::vector<RewardData> received = campaign.ClaimIdleRewards(sold.times);
  const RewardData vipPoints{ItemType::VIP_POINT, VipUtils::GetVipPointByPrice(sold.priceUSD)};
  ItemUtils::Receive(vipPoints.type, vipPoints.quantity, "idle_rewards");
  received.push_back(vipPoints);
  ShowRewards(received);
}

bool PayOut(const std::string& product) {
  const StaticGameData& tables = GameData::staticData;
  if (const auto* offer = SoldAs<OfferPackageData>(product, *tables.offerPackages))
    StorePurchases::ReceiveOffer(*offer);
  else if (const auto* bundle = SoldAs<BundleCampaignData>(product, *tables.campaignBundles))
    PayCampaignBundle(*bundle);
  else if (const auto* package = SoldAs<EventPackageData>(product, *tables.eventPackages))
    PayEventPackage(*package);
  else if (const auto* pack = SoldAs<MoneyPackData>(product, *tables.moneyPacks))
    PayGemsOrGold(*pack);
  else if (const auto* idle = SoldAs<IdleRewardsProductData>(product, *tables.idleRewardsProducts))
    PayIdleRewards(*idle);
  else if (const AvatarFrameData* frame = FrameSoldAs(product))
    ItemUtils::Receive({RewardData(RewardFrameDetail{frame->id})}, "buy_frame", {.showPopup = true});
  else if (const auto* items = SoldAs<ItemProductData>(product, *tables.itemProducts))
    ItemUtils::Receive(items->rewards, "buy_" + product, {.showPopup = true});
  else
    return false;
  return true;
}
}  // namespace

bool StorePurchases::Pay(const std::string& product, const std::string& transaction) {
  UserData& user = GameData::userData;
  if (!user.IsStored()) return false;  // another save is about to take its place
  std::vector<std::string> paid =
      FromText<std::vector<std::string>>(PlayerStore().Text(kPaidKey, "[]"), kPaidKey, Reading::SAVE);
  if (std::ranges::find(paid, transaction) != paid.end()) return PlayerStore().IsSaved();

  if (!PayOut(product)) {
    DebugCustom::LogError(Format("[Store] Nothing is sold as {0}", product));
    return false;
  }
  user.purchases.SetEverPurchase();
  paid.push_back(transaction);
  if (paid.size() > kMostRemembered) paid.erase(paid.begin());
  {
    const SaveTogether together(PlayerStore());  // what was paid, and that it was
    PlayerStore().Set(kPaidKey, ToText(paid));
    user.Save(true);
  }
  return PlayerStore().IsSaved();
}

void StorePurchases::ReceiveOffer(const OfferPackageData& offer) {
  ItemUtils::Receive(offer.GetRewards(), Format("buy_bundle_{0}", int(offer.id)), {.showPopup = true});
  GameData::userData.purchases.PurchasePackage(offer.id);
  PostEvent(EventID::BuyOfferSuccess, &offer);
}
