#include "shop/offers/offer_card.h"

#include <cmath>
#include <optional>

#include "core/event_dispatcher.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/widgets/countdown.h"
#include "data/user_data.h"
#include "home/results/ad_bonus.h"
#include "shop/offers/offer_products.h"
#include "views/cells/cell_reward.h"

COMPONENT(ElementOffer)

namespace {
const UserPurchaseData& Purchases() { return GameData::userData.purchases; }

std::optional<DateTime> EndOf(const OfferPackageData& offer) {
  if (offer.dateExpiredInMiliseconds > 0) return DateTime::FromUnixMilliseconds(offer.dateExpiredInMiliseconds);
  if (offer.period == OfferPackageType::WEEKLY && offer.isOnlyWeekend)
    return MasterInfo::GetCurrentDateTime() + MasterInfo::GetWeekTimeLeft();
  const DateTime own = Purchases().GetExpiredTime(offer.id);
  if (offer.hourExpiredAfterUnlock > 0 && own != StaticValue::defaultDate) return own;
  return std::nullopt;
}

bool IsWeekend() {
  const Weekday today = MasterInfo::GetCurrentDateTime().DayOfWeek();
  return today == Weekday::SATURDAY || today == Weekday::SUNDAY;
}

bool IsOnSale(const OfferPackageData& offer) {
  const std::optional<DateTime> end = EndOf(offer);
  return offer.IsAvailable() && (!end || MasterInfo::GetCurrentDateTime() < *end) &&
         (!offer.isOnlyWeekend || IsWeekend()) && GameData::userData.campaign.currentStageId >= offer.stageUnlock;
}

// The smaller one comes first.
auto PlaceInList(const OfferPackageData* offer) {
  const bool isSoldOut = Purchases().IsCompletedPurchasePackage(offer->id);
  return std::tuple(!offer->isFree, isSoldOut, !offer->isOnlyWeekend, -offer->dateExpiredInMiliseconds,
                    -offer->hourExpiredAfterUnlock, -offer->indexDisplay, offer->saleLabel.empty());
}

std::string SaleLabel(const OfferPackageData& offer) {
  if (!offer.saleLabel.empty()) return offer.GetSaleLabel();
  if (offer.valueMultiply > 0) return Localize("Value {0}%", int(std::nearbyint(offer.valueMultiply * 100)));
  if (offer.salePercent > 0) return Localize("Sale {0}%", int(std::nearbyint(offer.salePercent * 100)));
  return "";
}
}  // namespace

std::vector<const OfferPackageData*> OffersOnSale(OfferPackageType period) {
  std::vector<const OfferPackageData*> list;
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages)
    if (offer.period == period && IsOnSale(offer)) list.push_back(&offer);
  std::ranges::stable_sort(list, {}, PlaceInList);
  return list;
}

void ElementOffer::OnCreate() {
  btFree->clicked.Connect(*this, [this] {
    WatchAdForBonus(*object.FindAbove<BaseUI>(), "rewarded_free_daily_offer", [self = Ref(*this)] {
      if (self) self->ReceiveFree();
    });
  });
}

int ElementOffer::Remaining() const {
  return std::clamp(offer->limitedBuy - Purchases().GetPurchasedTimes(offer->id), 0, offer->limitedBuy);
}

void ElementOffer::Load(const OfferPackageData& shown) {
  offer = &shown;
  txName->text = offer->GetName();
  txSale->text = SaleLabel(*offer);
  rewards->Show<CellReward>(offer->GetRewards(), [](CellReward& cell, const RewardData& reward) { cell.Load(reward); });
  txLimited->text = offer->limitedBuy > 1 ? Localize("{0} of {1} left", Remaining(), offer->limitedBuy) : "";
  btFree->object.SetShown(offer->isFree && Remaining() > 0);
  btBuy->object.SetShown(!offer->isFree && Remaining() > 0);
  if (!offer->isFree) btBuy->Sell(offer->product);
  objSoldOut->SetShown(Remaining() == 0);

  const std::optional<DateTime> end = EndOf(*offer);
  txTimeLeft->object.SetShown(end.has_value());
  if (end) CountDown(*end);
}

void ElementOffer::ReceiveFree() {
  if (Remaining() == 0) return;
  ::ReceiveOffer(*offer);
  GameData::userData.Save(true);
}

void ElementOffer::CountDown(DateTime end) {
  const auto wording = [this](TimeSpan left) {
    txTimeLeft->style = left < TimeSpan::OfHours(12) ? "hurt" : "label";
    return Localize("Ends in: {0}", GetFormattedTimerShort(left));
  };
  Countdown::Until(*txTimeLeft, end, wording, [this] { PostEvent(EventID::TimeOutOffer, offer); });
}
