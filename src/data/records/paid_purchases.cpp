#include "data/records/paid_purchases.h"

#include <algorithm>

#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/records/whole_save.h"
#include "engine/base/log.h"
#include "engine/platform/store.h"

namespace {
constexpr char kKept[] = "purchases_of_others";  // in the store

// A damaged list is dropped, or it would hold up each other purchase and whoever logs out.
std::vector<PaidPurchase> KeptPurchases() {
  std::vector<PaidPurchase> kept;
  const auto read = [&] { kept = FromText<decltype(kept)>(PlayerStore().Text(kKept, "[]"), kKept, Reading::SAVE); };
  if (!Guarded(kKept, read)) PlayerStore().Delete(kKept);
  return kept;
}

struct PaidSave {  // what matters of a whole save
  explicit PaidSave(const std::string& wholeSave)
      : owner(CopyOwnerIn(wholeSave)), purchases(RecordIn<UserPurchaseData>(wholeSave, "/purchases")) {
    // Older versions only counted what no copy has yet.
    const auto countUncopied = ProfileIn(wholeSave).countUncopied;
    const std::ptrdiff_t countCopied = std::ssize(purchases.paid) - countUncopied;
    for (std::ptrdiff_t i = 0; i < countCopied && !owner.empty(); ++i) {
      PaidPurchase& one = purchases.paid[std::size_t(i)];
      if (!one.owner.empty()) continue;
      one.owner = owner;
      one.isCopied = true;
    }
  }

  bool Has(const PaidPurchase& purchase) const {
    const auto isIn = [&](const std::vector<PaidPurchase>& list) {
      return std::ranges::count(list, purchase.transaction, &PaidPurchase::transaction) > 0;
    };
    return isIn(purchases.paid) || isIn(purchases.owed);
  }

  std::string owner;
  UserPurchaseData purchases;
};
}  // namespace

std::vector<PaidPurchase> PaidOnlyIn(const std::string& save, const std::string& into) {
  const PaidSave from(save), to(into);
  std::vector<PaidPurchase> all = from.purchases.paid;
  // A full list has forgotten its oldest ones, which both have: all that was ever copied, if they have none in common.
  const auto common = std::ranges::find_if(all, [&](const PaidPurchase& purchase) { return to.Has(purchase); });
  if (to.purchases.paid.size() == PaidPurchase::kMostKept) {
    if (common != all.end())
      all.erase(all.begin(), common);
    else
      std::erase_if(all, [](const PaidPurchase& purchase) { return purchase.isCopied; });
  }
  all.insert(all.end(), from.purchases.owed.begin(), from.purchases.owed.end());
  std::erase_if(all, [&](const PaidPurchase& purchase) {
    return to.Has(purchase) || (!purchase.owner.empty() && purchase.owner != to.owner);
  });
  return all;
}

std::vector<PaidPurchase> AsCopied(std::vector<PaidPurchase> purchases, const std::string& owner) {
  for (PaidPurchase& purchase : purchases) {
    if (purchase.owner.empty()) purchase.owner = owner;
    purchase.isCopied |= purchase.owner == owner;
  }
  return purchases;
}

void KeepForOwners(const std::string& save, const std::string& next) {
  const PaidSave from(save), to(next);
  std::vector<PaidPurchase> kept = KeptPurchases();
  for (const std::vector<PaidPurchase>* list : {&from.purchases.paid, &from.purchases.owed})
    std::ranges::copy_if(*list, std::back_inserter(kept), [&](const PaidPurchase& purchase) {
      return !purchase.owner.empty() && purchase.owner != to.owner;
    });
  if (!kept.empty()) PlayerStore().Set(kKept, ToText(kept));
}

void KeepForOwner(const PaidPurchase& purchase) {
  std::vector<PaidPurchase> kept = KeptPurchases();
  kept.push_back(purchase);
  PlayerStore().Set(kKept, ToText(kept));
}

std::vector<PaidPurchase> TakeKeptFor(const std::string& owner) {
  if (owner.empty() || !PlayerStore().Has(kKept)) return {};
  std::vector<PaidPurchase> kept = KeptPurchases(), his;
  std::ranges::copy_if(kept, std::back_inserter(his), [&](const PaidPurchase& one) { return one.owner == owner; });
  if (his.empty()) return {};
  std::erase_if(kept, [&](const PaidPurchase& one) { return one.owner == owner; });
  PlayerStore().Set(kKept, ToText(kept));
  return his;
}

std::string WithOwed(const std::string& wholeSave, const std::vector<PaidPurchase>& owed) {
  std::vector<PaidPurchase> all = PaidSave(wholeSave).purchases.owed;
  all.insert(all.end(), owed.begin(), owed.end());
  return MergeJson(wholeSave, "{\"purchases\":{\"owed\":" + ToText(all) + "}}");
}
