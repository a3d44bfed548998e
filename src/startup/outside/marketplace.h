// The phone's store, where products are paid with money. Only InAppPurchaseController talks to it.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "core/services/service.h"
#include "engine/base/type_rules.h"

struct StoreProduct {
  std::string localizedPriceString;  // "4,99 €"
  double localizedPrice = 0;
  std::string isoCurrencyCode;
};

struct ConfirmedPurchase {
  std::string transaction, product;
  FIELDS(transaction, product)
};

class Marketplace {
public:
  virtual ~Marketplace() = default;
  virtual void Initialize(const std::map<std::string, float>& /*pricesUSD*/) {}  // by product: all that the game sells
  virtual bool IsInitialized() const { return false; }
  virtual const StoreProduct* Find(const std::string& /*product*/) const { return nullptr; }

  virtual void Buy(const std::string& /*product*/, std::function<void(bool isBought)> answer) { answer(false); }
  // Neither confirmed nor refused yet. The store remembers that when the game ends.
  virtual bool IsPending(const std::string& /*product*/) const { return false; }
  // Confirms again what a player owns for ever, on a new phone.
  virtual void Restore(std::function<void(bool isRestored)> answer) { answer(false); }

  // Told again, also after a restart, until they are finished.
  virtual std::vector<ConfirmedPurchase> Confirmed() const { return {}; }
  virtual void Finish(const std::string& /*transaction*/) {}
};
