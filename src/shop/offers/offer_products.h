// What the shop's offers pay.
#pragma once
#include "purchases/catalogue.h"

// Called directly for the free ones, when their ad is over. A purchase's purpose may name its place, for statistics.
void ReceiveOffer(const struct OfferPackageData& offer, const Purchase& purchase = {});
