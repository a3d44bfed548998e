// What the shop's offers pay.
#pragma once

void ReceiveOffer(const struct OfferPackageData& offer);  // called directly for the free ones, when their ad is over
