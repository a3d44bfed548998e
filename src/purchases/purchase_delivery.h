// Gives the player what he has bought, as soon as the store has confirmed it and there is a save to keep it: at the
// start and at any time later. Paid, saved, and only then finished: a crash in between loses nothing and pays nothing
// twice.
#pragma once
#include <functional>
#include <map>

#include "core/singleton.h"

class PurchaseDelivery : public Singleton<PurchaseDelivery> {
public:
  // The way to buy for all screens: what is paid has been received before `answer` is told.
  static void Buy(const std::string& product, std::function<void(bool isBought)> answer);
  void Deliver();  // now, instead of within half a second
  FIELDS()

  void OnStart() override { Start(Watch()); }

private:
  Routine Watch();
  std::map<std::string, double> notBefore;  // by transaction: real time of the next try
};
