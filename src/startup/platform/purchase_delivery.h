// Gives the player what he has bought, as soon as the store has confirmed it and there is a save to keep it: at the
// start and at any time later. Paid, saved, and only then finished: a crash in between loses nothing and pays nothing
// twice.
#pragma once
#include <map>

#include "core/singleton.h"

class PurchaseDelivery : public Singleton<PurchaseDelivery> {
public:
  void Deliver();  // now, instead of within half a second
  FIELDS()

  void OnStart() override { Start(Watch()); }

private:
  Routine Watch();
  std::map<std::string, double> notBefore;  // by transaction: real time of the next try
};
