// The one way to buy for money. A screen asks and draws itself anew; what a product pays stands in the catalogue.
//   InAppPurchaseController::BuyProductID(pack.product, *this, [this] { Refresh(); }, ToText(HornOrder{run}));
// Most screens need only a StoreButton. None has to lock itself: fingers reach nothing until the store answers or the
// wait gives up, and a product isn't sold again while its purchase is open.
// What the store has confirmed is paid, saved, and only then finished: a crash loses nothing and pays nothing twice.
#pragma once
#include <map>

#include "core/singleton.h"
#include "startup/outside/marketplace.h"

class InAppPurchaseController : public Singleton<InAppPurchaseController> {
public:
  static bool IsInitialized();  // who asks first begins the store: the title doesn't wait for all that it sells
  static const StoreProduct* GetProduct(const std::string& productId);  // none while the store doesn't know it
  static std::string PriceText(const std::string& productId);           // the store's, else the table's: "4.99$"
  // To be crossed out: "10 USD" for 4.99 at a sale of 0.5. Empty without a sale, or without the store's price.
  static std::string OldPriceText(const std::string& productId, float salePercent);

  // `bought` runs when the goods have come, if `asker` still exists. `purpose` is kept with the purchase, also over a
  // restart, for Purchase::Purpose.
  static void BuyProductID(const std::string& productId, Component& asker, Action bought = nullptr,
                           const std::string& purpose = "");
  static bool IsOpen(const std::string& productId);  // asked for, and neither paid out nor refused yet
  static bool IsAnyOpen();
  static void LeaveOrders();  // he logs out: what is open stays his, also when somebody else plays here by then
  static constexpr char kStillOpen[] = "The store is still working on this purchase.";
  static Signal<const std::string&>& Paid();  // with the product, whoever has asked for it and when
  // Not used yet. A purchase that is only told again must not come in gems then, as a second one does.
  static void RestorePurchases(std::function<void(bool isRestored)> answer);

  // Pays one confirmed purchase unless it was. False: it can't be paid and saved now, so the store has to tell again.
  static bool Pay(const std::string& productId, const std::string& transaction);

  FIELDS()
  void OnStart() override { Start(Watch()); }

private:
  struct Asker {
    Ref<Component> component;
    Action bought;
  };
  std::map<std::string, Asker> askers;      // by product
  std::map<std::string, double> notBefore;  // by transaction: real time of the next try
  std::string awaited;                      // the product that the waiting popup was shown for
  double waitEnds = 0;                      // real time
  bool hasBegunStore = false;

  void BeginStore();
  void Buy(const std::string& productId, Asker asker, const std::string& purpose);
  void OnAnswer(const std::string& productId, bool isBought);
  void EndWait(const std::string& productId);
  Routine Watch();
  void Deliver();
  void PayWhatIsOwed();  // of another save of his, which this one has taken the place of
  static void PayEndedPasses();
  void TellAsker(const std::string& productId);
};
