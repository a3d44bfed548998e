// Pays out what the store has sold, whatever has become of the screen that asked for it. A store tells of a purchase
// until the game says that it is done, also after a crash; each is paid once.
//   if (StorePurchases::Pay(product, transaction)) store.Finish(transaction);      then the screen draws itself anew
#pragma once
#include <string>

struct StorePurchases {
  // False: it can't be paid and saved now, so the store has to tell again later.
  static bool Pay(const std::string& product, const std::string& transaction);

  static void ReceiveOffer(const struct OfferPackageData& offer);  // itself for the free ones, when their ad is over
};
