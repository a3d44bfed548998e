#include "purchases/in_app_purchase_controller.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "core/debug_custom.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/scenes.h"
#include "core/services/analytics.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/events/remote_config.h"
#include "data/records/item_utils.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/records/user_turret_data.h"
#include "data/records/whole_save.h"
#include "data/user_data.h"
#include "engine/base/random.h"
#include "engine/objects/clock.h"
#include "engine/objects/model.h"
#include "engine/platform/store.h"
#include "purchases/catalogue.h"
#include "startup/net/server_copy.h"
#include "startup/outside/fb_controller.h"
#include "views/cells/cell_reward.h"

COMPONENT(InAppPurchaseController)

namespace {
constexpr float kPause = 0.5f, kPauseAfterFailure = 60;

// Not parts of the player's record: another save in its place must not bring back what was paid on this device.
constexpr const char* kPaidKey = "paid_purchases";
constexpr std::size_t kMostRemembered = 200;
const std::string kOwed = "owed ";  // and the transaction, which the store may have told of in this run
const std::string kPurposeKey = "purchase_for_", kCopyKey = "purchase_copy_", kDayKey = "purchase_on_",
                  kOwnerKey = "purchase_of_";  // and the product

Purchase OrderOf(const std::string& productId) {
  const Store& store = PlayerStore();
  return {.productId = productId,
          .purpose = store.Text(kPurposeKey + productId),
          .copy = store.Text(kCopyKey + productId),
          .day = ParseDateTime(store.Text(kDayKey + productId)).value_or(DateTime()),
          .owner = store.Text(kOwnerKey + productId)};
}

void KeepOrder(const std::string& productId, const std::string& purpose) {
  PlayerStore().Set(kPurposeKey + productId, purpose);
  PlayerStore().Set(kCopyKey + productId, purpose);
  PlayerStore().Set(kDayKey + productId, ToIsoText(User().profile.lastDayLogin));
  PlayerStore().Delete(kOwnerKey + productId);
}

void ForgetOrder(const std::string& productId) {
  for (const std::string& key : {kPurposeKey, kCopyKey, kDayKey, kOwnerKey}) PlayerStore().Delete(key + productId);
}

// Where the player sees what he gets: not on the title or behind a fade, and where battles are fought only in the offer
// itself, which came after one.
bool CanShowGoods(const Ref<Component>& offer) {
  const Ref<UIManager> screens = UIManager::Instance();
  return SceneName() != "Login" && !(screens && screens->IsFading()) && (!IsInBattle() || IsStillOpen(offer));
}

bool IsUsedUp(const Purchase& order) {
  const Catalogue::Entry* entry = Catalogue::Find(order.productId);
  return entry && entry->terms.isUsedUp && entry->terms.isUsedUp(order);
}

bool IsTooEarly(const Purchase& order) {
  const Catalogue::Entry* entry = Catalogue::Find(order.productId);
  return entry && entry->terms.isTooEarly && entry->terms.isTooEarly(order);
}

// The store may have refused a purchase while the game didn't run.
void ForgetRefusedOrders() {
  for (const std::string& key : PlayerStore().Keys(kPurposeKey))
    if (const std::string productId = key.substr(kPurposeKey.size()); !InAppPurchaseController::IsOpen(productId))
      ForgetOrder(productId);
}

// Of heroes or turrets.
template <class Units>
std::vector<int> IdsOf(const Units& units, const std::vector<int>& but = {}) {
  std::vector<int> ids;
  for (const auto* unit : units.GetOwned())
    if (std::ranges::count(but, int(unit->id)) == 0) ids.push_back(unit->id);
  return ids;
}

std::vector<RewardOutfitDetail> OutfitsBut(const OrderedMap<int, std::vector<int>>& had) {
  std::vector<RewardOutfitDetail> others;
  for (const auto& [hero, outfits] : User().heroes.acquiredOutfits)
    for (const int outfit : outfits)
      if (const std::vector<int>* his = had.Find(hero); !his || std::ranges::count(*his, outfit) == 0)
        others.push_back({HeroID(hero), outfit});
  return others;
}

// He may have bought on two phones what can be had only once, and this save may have come from the other one.
void GiveGoods(const Catalogue::Entry& entry, const Purchase& order) {
  if (entry.terms.isHadOnce && IsUsedUp(order)) return User().purchases.PurchaseGemsFor(entry.priceUSD);
  entry.pay(order);
}

// Paid into another save of his once more, a chest holds what he has seen in it.
void GiveSameGoods(const Catalogue::Entry& entry, const Purchase& order, const std::string& transaction) {
  std::uint64_t seed = 0;
  for (const char letter : transaction) seed = seed * 31 + std::uint8_t(letter);
  const std::uint64_t before = chance.State();
  chance.Seed(seed);
  GiveGoods(entry, order);
  chance.Seed(before);
}

// The goods and the note that they have come, in one step with whatever `settle` changes.
void PayOut(
    const Catalogue::Entry& entry, const Purchase& order, const std::string& transaction,
    const Action& settle = [] {}) {
  const SaveTogether together(PlayerStore());
  // A month or an event that has just begun comes first: it ends the old pass, and would end the new one.
  User().CheckDataTime();
  const std::vector<int> heroes = IdsOf(User().heroes), turrets = IdsOf(User().turrets);
  const OrderedMap<int, std::vector<int>> outfits = User().heroes.acquiredOutfits;
  const auto pay = [&] {
    GiveSameGoods(entry, order, transaction);
    User().purchases.NotePaid({.transaction = transaction,
                               .product = order.productId,
                               .purpose = order.purpose,
                               .day = order.day,
                               .owner = FbController::IsLinked() ? CopyOwner() : order.owner,
                               .newHeroes = IdsOf(User().heroes, heroes),
                               .newTurrets = IdsOf(User().turrets, turrets),
                               .newOutfits = OutfitsBut(outfits)});
    settle();
    SaveHereAndOnServer();
  };
  User().ChangeByPayment(pay);
}

// Who has asked for it has logged out meanwhile, and somebody else plays here. It comes when he is back.
bool IsOfAnother(const Purchase& order) {
  return !order.owner.empty() && FbController::IsLinked() && order.owner != CopyOwner();
}
void KeepForBuyer(const Purchase& order, const std::string& transaction, const Action& settle) {
  const SaveTogether together(PlayerStore());
  KeepForOwner({.transaction = transaction,
                .product = order.productId,
                .purpose = order.purpose,
                .day = order.day,
                .owner = order.owner});
  settle();
}

void ReportPurchase(const std::string& productId) {
  Analytics::LogEventRevenue("in_app_purchase",
                             {{"package", productId}, {"level", std::int64_t(User().profile.GetAccountLevel())}});
  const StoreProduct* product = InAppPurchaseController::GetProduct(productId);
  if (!product) return;
  const double revenue = std::nearbyint(float(product->localizedPrice) * RemoteConfig::response.ratePurchase);
  Guarded("analytics", [&] { Service<Analytics>().ReportPurchase("af_purchase", revenue, product->isoCurrencyCode); });
}
}  // namespace

// ---- what the store sells
void InAppPurchaseController::BeginStore() {
  std::map<std::string, float> pricesUSD;
  for (const auto& [productId, entry] : Catalogue::Products()) pricesUSD[productId] = entry.priceUSD;
  Service<Marketplace>().Initialize(pricesUSD);
}

bool InAppPurchaseController::IsInitialized() {
  if (Instance() && !std::exchange(Instance()->hasBegunStore, true)) Instance()->BeginStore();
  return Service<Marketplace>().IsInitialized();
}

const StoreProduct* InAppPurchaseController::GetProduct(const std::string& productId) {
  return IsInitialized() ? Service<Marketplace>().Find(productId) : nullptr;
}

std::string InAppPurchaseController::PriceText(const std::string& productId) {
  if (const StoreProduct* product = GetProduct(productId)) return product->localizedPriceString;
  const Catalogue::Entry* entry = Catalogue::Find(productId);
  return entry ? Format("{0}$", entry->priceUSD) : "";
}

std::string InAppPurchaseController::OldPriceText(const std::string& productId, float salePercent) {
  const StoreProduct* product = GetProduct(productId);
  if (!product || salePercent <= 0 || salePercent >= 1) return "";
  return Format("{0:n0} {1}", float(product->localizedPrice) / (1 - salePercent), product->isoCurrencyCode);
}

void InAppPurchaseController::RestorePurchases(std::function<void(bool)> answer) {
  Service<Marketplace>().Restore(std::move(answer));
}

// ---- asking
bool InAppPurchaseController::IsOpen(const std::string& productId) {
  const Marketplace& store = Service<Marketplace>();
  return store.IsPending(productId) || std::ranges::count(store.Confirmed(), productId, &ConfirmedPurchase::product);
}

bool InAppPurchaseController::IsAnyOpen() {
  return std::ranges::any_of(PlayerStore().Keys(kPurposeKey),
                             [](const std::string& key) { return IsOpen(key.substr(kPurposeKey.size())); });
}

void InAppPurchaseController::LeaveOrders() {
  for (const std::string& key : PlayerStore().Keys(kPurposeKey)) {
    const std::string ownerKey = kOwnerKey + key.substr(kPurposeKey.size());
    if (PlayerStore().Text(ownerKey).empty()) PlayerStore().Set(ownerKey, CopyOwner());
  }
}

void InAppPurchaseController::BuyProductID(const std::string& productId, Component& asker, Action bought,
                                           const std::string& purpose) {
  if (!Instance() || !GetProduct(productId)) return Log("[Store] Not available: " + productId);
  const char* refusal = IsOpen(productId)                ? kStillOpen
                        : IsUsedUp({productId, purpose}) ? "You can't buy this any more."
                                                         : nullptr;
  if (!refusal) return Instance()->Buy(productId, {asker, std::move(bought)}, purpose);
  if (const Ref<UIManager> screens = UIManager::Instance()) screens->ShowToastMessage(refusal);
}

void InAppPurchaseController::Buy(const std::string& productId, Asker asker, const std::string& purpose) {
  {
    const SaveTogether together(PlayerStore());  // the purpose, and the records that it speaks of
    KeepOrder(productId, purpose);
    User().Save(true);
  }
  askers[productId] = std::move(asker);
  awaited = productId;
  waitEnds = Time::real + PopupWaiting::kUnseen + PopupWaiting::kTimeOut;
  if (const Ref<UIManager> screens = UIManager::Instance()) screens->ShowWaiting(true);
  Service<Marketplace>().Buy(productId, [self = Ref(*this), productId](bool isBought) {
    if (self) self->OnAnswer(productId, isBought);
  });
}

void InAppPurchaseController::OnAnswer(const std::string& productId, bool isBought) {
  EndWait(productId);
  if (isBought) {
    Deliver();
    const Ref<UIManager> screens = UIManager::Instance();
    if (screens && !IsInBattle() && IsOpen(productId)) screens->ShowToastMessage(kStillOpen);  // the date is unknown
    return;
  }
  askers.erase(productId);
  ForgetRefusedOrders();
}

// After its time the popup may be showing another one's wait.
void InAppPurchaseController::EndWait(const std::string& productId) {
  if (awaited != productId) return;
  awaited.clear();
  const Ref<UIManager> screens = UIManager::Instance();
  if (screens && Time::real < waitEnds) screens->ShowWaiting(false);
}

// ---- paying
Signal<const std::string&>& InAppPurchaseController::Paid() {
  static auto& signal = *new Signal<const std::string&>;  // outlives its listeners
  return signal;
}

Routine InAppPurchaseController::Watch() {
  while (true) {
    PayEndedPasses();  // no store has to be there for them
    if (User().IsStored() && IsInitialized()) {
      Deliver();
      ForgetRefusedOrders();
    }
    co_await RealSeconds(kPause);
  }
}

void InAppPurchaseController::Deliver() {
  if (!User().IsStored()) return;
  PayWhatIsOwed();
  Marketplace& store = Service<Marketplace>();
  for (const auto& [transaction, productId] : store.Confirmed()) {
    if (User().purchases.IsOwed(transaction)) continue;  // only that list still knows what it was for
    const auto asker = askers.find(productId);
    if (!CanShowGoods(asker == askers.end() ? nullptr : asker->second.component)) continue;
    double& next = notBefore[transaction];
    if (Time::real < next || IsTooEarly(OrderOf(productId))) continue;
    next = std::numeric_limits<double>::infinity();  // an error half-way: not again before the next start
    EndWait(productId);
    Guarded("a purchase", [&] {
      if (Pay(productId, transaction))
        store.Finish(transaction);
      else
        next = Time::real + kPauseAfterFailure;
      TellAsker(productId);
    });
  }
}

void InAppPurchaseController::PayWhatIsOwed() {
  if (FbController::IsLinked()) User().purchases.OweWhatWasKeptFor(CopyOwner());
  for (const PaidPurchase& owed : std::vector(User().purchases.owed)) {
    const Purchase order{owed.product, owed.purpose, owed.purpose, owed.day};
    const Catalogue::Entry* entry = Catalogue::Find(owed.product);
    const bool hasFailed = notBefore.contains(kOwed + owed.transaction);
    if (!entry || hasFailed || !CanShowGoods(nullptr) || IsTooEarly(order)) continue;
    notBefore[kOwed + owed.transaction] = std::numeric_limits<double>::infinity();
    Guarded("a purchase", [&] {
      PayOut(*entry, order, owed.transaction);
      notBefore.erase(kOwed + owed.transaction);
      Paid()(owed.product);
    });
  }
}

// Another phone that goes on with this save does the same: so this is nothing that was won here.
void InAppPurchaseController::PayEndedPasses() {
  if (!User().IsStored() || User().purchases.owedOfPasses.empty() || !CanShowGoods(nullptr)) return;
  if (!MasterInfo::IsFetchedData() || !RemoteConfig::isFetchedData) return;
  User().CheckDataTime();  // an event's next run may have begun: that would end what he gets for it
  std::vector<RewardData> received;
  User().ChangeByItself([&] {
    const std::vector<RewardData> owed = std::exchange(User().purchases.owedOfPasses, {});
    User().purchases.isDataChanged = true;
    received = ItemUtils::Receive(owed, "ended_pass");
  });
  ShowRewards(received, {.title = Localize("With the pass")});
}

void InAppPurchaseController::TellAsker(const std::string& productId) {
  const auto asker = askers.extract(productId);
  if (asker && asker.mapped().component && asker.mapped().bought) asker.mapped().bought();
}

bool InAppPurchaseController::Pay(const std::string& productId, const std::string& transaction) {
  if (!User().IsStored()) return false;  // another save is about to take its place
  std::vector<std::string> paid;
  Guarded(kPaidKey,
          [&] { paid = FromText<decltype(paid)>(PlayerStore().Text(kPaidKey, "[]"), kPaidKey, Reading::SAVE); });
  // A store tells each phone of its customer, and this save may have come from the one that was paid.
  if (std::ranges::count(paid, transaction) || User().purchases.IsPaid(transaction)) return PlayerStore().IsSaved();
  const Catalogue::Entry* entry = Catalogue::Find(productId);
  if (!entry) {
    DebugCustom::LogError(Format("[Store] Nothing is sold as {0}", productId));
    return false;
  }

  const auto settle = [&] {
    paid.push_back(transaction);
    if (paid.size() > kMostRemembered) paid.erase(paid.begin());
    PlayerStore().Set(kPaidKey, ToText(paid));
    ForgetOrder(productId);
  };
  const Purchase order = OrderOf(productId);
  const bool isOfAnother = IsOfAnother(order);
  isOfAnother ? KeepForBuyer(order, transaction, settle) : PayOut(*entry, order, transaction, settle);
  ReportPurchase(productId);
  if (!isOfAnother) Paid()(productId);
  return PlayerStore().IsSaved();
}
