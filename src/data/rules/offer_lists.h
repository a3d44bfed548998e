// Which offers the player sees where, and in what order.
#pragma once
#include <optional>

#include "data/goods/offer_data.h"
#include "engine/base/date_time.h"

using OfferList = std::vector<const OfferPackageData*>;

OfferList ListOffers(OfferPackageType period);       // a tab of the offers
int GetStageOfFirstOffers(OfferPackageType period);  // that opens a tab which is still empty; else 0
OfferList ListHotDeals();                            // the shop's carousel
OfferList ListWeeklyBundles();                       // the window of the week's offers

// None for an offer that stays. Long past for one whose hours begin only with the next start of the game.
std::optional<DateTime> GetExpiry(const OfferPackageData& offer);
bool IsExpired(const OfferPackageData& offer);  // or the server's time, which would tell, isn't known
