// The phone's store, where products are paid with money. What it has confirmed is paid out by PurchaseDelivery,
// whatever has become of the screen that asked. Screens buy with PurchaseDelivery::Buy.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/services/service.h"
#include "engine/base/type_rules.h"

struct ConfirmedPurchase {
  std::string transaction, product;
  FIELDS(transaction, product)
};

class Marketplace {
public:
  virtual ~Marketplace() = default;
  virtual std::string Price(const std::string& /*product*/) const { return ""; }  // "$4.99"; none: not known
  virtual void Buy(const std::string& /*product*/, std::function<void(bool isBought)> answer) { answer(false); }
  // Confirms again what a player owns for ever, on a new phone.
  virtual void Restore(std::function<void(bool isRestored)> answer) { answer(false); }

  // Told again, also after a restart, until they are finished.
  virtual std::vector<ConfirmedPurchase> Confirmed() const { return {}; }
  virtual void Finish(const std::string& /*transaction*/) {}
};
