// What was paid for with real money stays his who has paid, in whichever of his saves he goes on with. Each save names
// the purchases that have paid into it; of another one's, those that it lacks are paid into it once more.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "data/reward.h"
#include "engine/base/date_time.h"
#include "engine/base/fields.h"

struct PaidPurchase {
  static constexpr std::size_t kMostKept = 100;

  std::string transaction, product;  // as the store names them
  std::string purpose;               // see Purchase::Purpose
  DateTime day;                      // on which it was asked for
  std::string owner;                 // whose account it belongs to, as the social network names him; none yet: ""
  bool isCopied = false;             // his account's copy has it
  int stageId = 0;                   // whose income its hours of idle income were paid as; older versions didn't tell
  std::optional<std::vector<int>> newHeroes, newTurrets;  // that came with it; those he had came as fragments
  std::optional<std::vector<RewardOutfitDetail>> newOutfits;
  FIELDS(transaction, product, purpose, day, owner, isCopied, stageId, newHeroes, newTurrets, newOutfits)
};

// Of what was paid into `save`, all that `into` lacks and that is not another person's.
std::vector<PaidPurchase> PaidOnlyIn(const std::string& save, const std::string& into);
// They are in a copy that goes to this account. What another person has paid for stays his.
std::vector<PaidPurchase> AsCopied(std::vector<PaidPurchase> purchases, const std::string& owner);

// What others have paid for, and whose save ends on this phone, waits here until its owner comes back: his copy may
// never have got it, or the server may have gone back to an older one.
void KeepForOwners(const std::string& save, const std::string& next);
void KeepForOwner(const PaidPurchase& purchase);
std::vector<PaidPurchase> TakeKeptFor(const std::string& owner);

std::string WithOwed(const std::string& wholeSave, const std::vector<PaidPurchase>& owed);  // on top of what it is owed
