// What was paid for with real money stays the player's in whichever of his saves he goes on with. Each save names the
// purchases that have paid into it; of another one's, those that it lacks are paid into it once more.
#pragma once
#include <string>
#include <vector>

#include "engine/base/date_time.h"
#include "engine/base/fields.h"

struct PaidPurchase {
  static constexpr std::size_t kMostKept = 100;

  std::string transaction, product;  // as the store names them
  std::string purpose;               // see Purchase::Purpose
  DateTime day;                      // on which it was asked for
  FIELDS(transaction, product, purpose, day)
};

// Of what was paid into `save`, all that `into` lacks. Where their copies went to the accounts of two people, what the
// other one has in his stays there.
std::vector<PaidPurchase> PaidOnlyIn(const std::string& save, const std::string& into);
std::string WithOwed(const std::string& wholeSave, const std::vector<PaidPurchase>& owed);  // on top of what it is owed
