#include "purchases/catalogue.h"

#include <vector>

#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/base/log.h"

namespace {
std::vector<void (*)(Catalogue&)>& ProductKinds() {
  static std::vector<void (*)(Catalogue&)> kinds;
  return kinds;
}
}  // namespace

ProductKind::ProductKind(void (*list)(Catalogue&)) { ProductKinds().push_back(list); }

const std::map<std::string, Catalogue::Entry>& Catalogue::Products() {
  static const Catalogue all = [] {
    Catalogue catalogue;
    for (const auto list : ProductKinds()) list(catalogue);
    return catalogue;
  }();
  return all.products;
}

const Catalogue::Entry* Catalogue::Find(const std::string& productId) {
  const auto found = Products().find(productId);
  return found == Products().end() ? nullptr : &found->second;
}

void Catalogue::Add(const std::string& productId, float priceUSD, Pay pay, SaleTerms terms) {
  if (!products.try_emplace(productId, priceUSD, std::move(pay), std::move(terms)).second)
    LogError("sold twice: " + productId);
}

bool Purchase::IsOfToday() const {
  return day == DateTime() || day.StartOfDay() == User().profile.lastDayLogin.StartOfDay();
}
bool Purchase::IsOfThisWeek() const {
  return day == DateTime() || day.StartOfWeek() == User().profile.lastDayLogin.StartOfWeek();
}

bool IsDateUnknown(const Purchase&) { return !MasterInfo::IsFetchedData(); }

void ToastPurchaseSuccess() {
  if (const Ref<UIManager> screens = UIManager::Instance())
    screens->ShowToastMessage(MessageTemplateType::PURCHASE_SUCCESS);
}
