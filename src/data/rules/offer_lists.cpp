/*
 * Selects and orders offers from the static table. Each list starts as the offers of one period,
 * loses those that don't apply to the player, and is then sorted by a tuple whose greatest value
 * comes first. Stage, purchases and server time are read anew on each call, so a list is a
 * snapshot. The lists hold pointers into the static table and own nothing.
 */
#include "data/rules/offer_lists.h"

#include "core/master_info.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"

namespace {
bool IsBoughtOut(const OfferPackageData* offer) { return User().purchases.IsCompletedPurchasePackage(offer->id); }

OfferList OffersOfPeriod(OfferPackageType period) {
  OfferList list;
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages)
    if (offer.period == period) list.push_back(&offer);
  return list;
}

OfferList UnlockedOffers(OfferPackageType period) {
  OfferList list = OffersOfPeriod(period);
  std::erase_if(list, [](const OfferPackageData* offer) {
    return !offer->IsAvailable() || User().campaign.currentStageId < offer->stageUnlock;
  });
  return list;
}

// An offer with a fixed end date ranks before one whose date field is 0; the hours and then the
// display index break ties.
auto UrgencyOf(const OfferPackageData* offer) {
  return std::tuple(offer->dateExpiredInMiliseconds, offer->hourExpiredAfterUnlock, offer->indexDisplay);
}

// The greatest key comes first.
void SortOffers(OfferList& list, const auto& key) { std::ranges::stable_sort(list, std::greater(), key); }
}  // namespace

OfferList ListOffers(OfferPackageType period) {
  OfferList list = UnlockedOffers(period);
  if (period == OfferPackageType::LIMITED)
    SortOffers(list, [](const OfferPackageData* offer) {
      // True is greater than false, so the negation moves packages that are bought out to the end.
      return std::tuple(!IsBoughtOut(offer), UrgencyOf(offer), offer->saleLabel, offer->tier);
    });
  if (period == OfferPackageType::DAILY)
    SortOffers(list, [](const OfferPackageData* offer) {
      // The minus sign turns the order round for this one field: of otherwise equal offers, the
      // smaller multiple comes first.
      return std::tuple(offer->isFree, !IsBoughtOut(offer), offer->saleLabel, -offer->valueMultiply);
    });
  return list;
}

int GetStageOfFirstOffers(OfferPackageType period) {
  if (!UnlockedOffers(period).empty()) return 0;
  int next = 0;
  // Here 0 means that none is found yet. At stage 10, with offers unlocking at 30 and 20, next
  // becomes 30 and then 20.
  for (const OfferPackageData* offer : OffersOfPeriod(period))
    if (offer->IsAvailable() && offer->stageUnlock > User().campaign.currentStageId)
      next = next == 0 ? offer->stageUnlock : std::min(next, offer->stageUnlock);
  return next;
}

OfferList ListHotDeals() {
  OfferList list = UnlockedOffers(OfferPackageType::LIMITED);
  std::erase_if(list, [](const OfferPackageData* offer) { return IsBoughtOut(offer) || IsExpired(*offer); });
  SortOffers(list, [](const OfferPackageData* offer) { return std::pair(UrgencyOf(offer), offer->tier); });
  return list;
}

OfferList ListWeeklyBundles() {
  OfferList list = OffersOfPeriod(OfferPackageType::WEEKLY);
  // Only weekend offers can drop out here; other weekly ones stay listed even when bought out.
  std::erase_if(list, [](const OfferPackageData* offer) { return offer->isOnlyWeekend && IsExpired(*offer); });
  SortOffers(list, [](const OfferPackageData* offer) {
    return std::tuple(!IsBoughtOut(offer), offer->isOnlyWeekend, -offer->priceUSD);
  });
  return list;
}

std::optional<DateTime> GetExpiry(const OfferPackageData& offer) {
  const DateTime now = MasterInfo::GetCurrentDateTime();
  // The first rule that applies wins, so a fixed date overrides hours after unlocking, and both
  // override the weekend.
  if (offer.dateExpiredInMiliseconds > 0) return DateTime::FromUnixMilliseconds(offer.dateExpiredInMiliseconds);
  if (offer.hourExpiredAfterUnlock > 0) return User().purchases.GetExpiredTime(offer.id);
  // On a weekday the start of the week is already past, which makes IsExpired true without a case
  // of its own.
  if (offer.isOnlyWeekend) return now.IsWeekend() ? now.EndOfWeek() : now.StartOfWeek();
  return std::nullopt;
}

bool IsExpired(const OfferPackageData& offer) {
  const std::optional<DateTime> end = GetExpiry(offer);
  return end && (!MasterInfo::IsFetchedData() || MasterInfo::GetCurrentDateTime() >= *end);
}
