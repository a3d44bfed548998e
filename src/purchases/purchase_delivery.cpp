#include "purchases/purchase_delivery.h"

#include <limits>

#include "data/user_data.h"
#include "engine/objects/clock.h"
#include "engine/objects/model.h"
#include "purchases/store_purchases.h"
#include "startup/platform/marketplace.h"

COMPONENT(PurchaseDelivery)

namespace {
constexpr const char* kTitle = "Login";
constexpr float kPause = 0.5f, kPauseAfterFailure = 60;
}  // namespace

Routine PurchaseDelivery::Watch() {
  while (true) {
    if (SceneName() != kTitle) Deliver();  // he sees what he gets, and the title would hide it
    co_await RealSeconds(kPause);
  }
}

void PurchaseDelivery::Buy(const std::string& product, std::function<void(bool isBought)> answer) {
  Service<Marketplace>().Buy(product, [answer = std::move(answer)](bool isBought) {
    if (isBought) Instance()->Deliver();
    answer(isBought);
  });
}

void PurchaseDelivery::Deliver() {
  if (!GameData::userData.IsStored()) return;
  Marketplace& store = Service<Marketplace>();
  for (const auto& [transaction, product] : store.Confirmed()) {
    double& next = notBefore[transaction];
    if (Time::real < next) continue;
    next = std::numeric_limits<double>::infinity();  // an error half-way: not again before the next start
    if (StorePurchases::Pay(product, transaction))
      store.Finish(transaction);
    else
      next = Time::real + kPauseAfterFailure;
  }
}
