#include "data/records/paid_purchases.h"

#include <algorithm>

#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/records/whole_save.h"

namespace {
struct PaidSave {  // what matters of a whole save
  explicit PaidSave(const std::string& wholeSave)
      : profile(RecordIn<UserProfileData>(wholeSave, "/profile")),
        purchases(RecordIn<UserPurchaseData>(wholeSave, "/purchases")) {}

  bool Has(const PaidPurchase& purchase) const {
    const auto isIn = [&](const std::vector<PaidPurchase>& list) {
      return std::ranges::count(list, purchase.transaction, &PaidPurchase::transaction) > 0;
    };
    return isIn(purchases.paid) || isIn(purchases.owed);
  }

  UserProfileData profile;
  UserPurchaseData purchases;
};
}  // namespace

std::vector<PaidPurchase> PaidOnlyIn(const std::string& save, const std::string& into) {
  const PaidSave from(save), to(into);
  std::vector<PaidPurchase> all = from.purchases.paid;
  if (CopyOwnerIn(save) != CopyOwnerIn(into))
    all.erase(all.begin(), all.end() - std::clamp<std::ptrdiff_t>(from.profile.countUncopied, 0, std::ssize(all)));
  // A full list has forgotten its oldest ones, which both have.
  const auto isThere = [&](const PaidPurchase& purchase) { return to.Has(purchase); };
  const auto common = std::ranges::find_if(all, isThere);
  if (common != all.end() && to.purchases.paid.size() == PaidPurchase::kMostKept) all.erase(all.begin(), common);
  all.insert(all.end(), from.purchases.owed.begin(), from.purchases.owed.end());
  std::erase_if(all, isThere);
  return all;
}

std::string WithOwed(const std::string& wholeSave, const std::vector<PaidPurchase>& owed) {
  std::vector<PaidPurchase> all = PaidSave(wholeSave).purchases.owed;
  all.insert(all.end(), owed.begin(), owed.end());
  return MergeJson(wholeSave, "{\"purchases\":{\"owed\":" + ToText(all) + "}}");
}
