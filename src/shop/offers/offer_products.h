// What the shop's offers pay.
#pragma once
#include <string>

// Called directly for the free ones, when their ad is over. `place` is for statistics; a purchase's purpose may name
// it.
void ReceiveOffer(const struct OfferPackageData& offer, const std::string& place = "buy_bundle_");
