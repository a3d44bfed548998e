#include "purchases/store_purchases.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "data/goods/chest_product.h"
#include "data/goods/level_investment.h"
#include "data/goods/offer_data.h"
#include "data/goods/selective_package.h"
#include "data/items/chest_utils.h"
#include "data/items/item_utils.h"
#include "data/profile/avatar_frame.h"
#include "data/profile/vip_data.h"
#include "data/user_data.h"
#include "engine/base/json_text.h"
#include "engine/platform/store.h"
#include "views/cells/cell_reward.h"
#include "views/opened_chests.h"

namespace {
// Not a part of the player's record: another save in its place must not bring back what was paid on this device.
constexpr const char* kPaidKey = "paid_purchases";
constexpr std::size_t kMostRemembered = 200;

// ---- how each kind of product pays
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

void PayItems(const ItemProductData& sold) {
  ItemUtils::Receive(sold.rewards, "buy_" + sold.product, {.showPopup = true});
  PostEvent(EventID::BuyKeyGemstoneRoyaleSuccess);
}

void PayChests(const ChestProductData& sold) {
  std::vector<RewardData> rewards = ChestUtils::GetRandomRewards(sold.chest, sold.times);
  rewards.insert(rewards.begin(), {ItemType::VIP_POINT, VipUtils::GetVipPointByPrice(sold.priceUSD)});
  ItemUtils::Receive(rewards, "buy_" + sold.product);
  ShowOpenedChests({sold.chest, sold.times, rewards});
  if (IsHeroChest(sold.chest)) PostEvent(EventID::OpenChest, sold.times);
}

void PaySelectivePackage(const SelectivePackageData& package) {
  std::vector<RewardData> rewards = package.GetConstantRewards();
  for (const RewardData& chosen : package.GetChosen()) rewards.push_back(chosen);
  ItemUtils::Receive(rewards, Format("buy_bundle_{0}", int(package.packageId)), {.showPopup = true});
  GameData::userData.purchases.PurchasePackage(package.packageId);
  PostEvent(EventID::BuyOfferSuccess);
}

void PayLevelInvestment(const LevelInvestmentData& plan) {
  GameData::userData.purchases.PurchaseLevelInvestment();
  ItemUtils::Receive({{ItemType::VIP_POINT, VipUtils::GetVipPointByPrice(plan.priceUSD)}}, "level_investment",
                     {.showPopup = true});
  PostEvent(EventID::BuyOfferSuccess);
}

void PayFrame(const AvatarFrameData& frame) {
  ItemUtils::Receive({RewardData(RewardFrameDetail{frame.id})}, "buy_frame", {.showPopup = true});
}

const std::string& ProductOf(const AvatarFrameData& frame) { return frame.productId; }
const std::string& ProductOf(const auto& row) { return row.product; }

bool PaidFrom(const auto& table, const std::string& product, const auto& pay) {
  for (const auto& row : table)
    if (ProductOf(row) == product) return pay(row), true;
  return false;
}

bool PayOut(const std::string& product) {
  const StaticGameData& tables = GameData::staticData;
  if (product.empty()) return false;
  if (product == tables.levelInvestment->product) return PayLevelInvestment(*tables.levelInvestment), true;
  return PaidFrom(*tables.offerPackages, product, StorePurchases::ReceiveOffer) ||
         PaidFrom(*tables.campaignBundles, product, PayCampaignBundle) ||
         PaidFrom(*tables.eventPackages, product, PayEventPackage) ||
         PaidFrom(*tables.selectivePackages, product, PaySelectivePackage) ||
         PaidFrom(*tables.moneyPacks, product, PayGemsOrGold) || PaidFrom(*tables.chestProducts, product, PayChests) ||
         PaidFrom(*tables.idleRewardsProducts, product, PayIdleRewards) ||
         PaidFrom(*tables.avatarFrames, product, PayFrame) || PaidFrom(*tables.itemProducts, product, PayItems);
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
