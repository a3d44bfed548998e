// The shelf with gemstone chests. The royal ones open only with keys, which the store sells.
#include "core/event_dispatcher.h"
#include "data/items/item_utils.h"
#include "shop/chests/chest_button.h"
#include "shop/shelf.h"

namespace {
class ViewShopGemstones : public Shelf {
public:
  FIELDS_OF(Shelf, btOpenRoyaleX1, btOpenRoyaleX5, btBuyRoyaleX1, btBuyRoyaleX5)

  bool HasNews() const override { return Keys() > 0; }

  void OnCreate() override {
    for (const EventID event : {EventID::OpenChest, EventID::BuyKeyGemstoneRoyaleSuccess})
      Listen(event, *this, [this] { Refresh(); });
  }
  void OnEnable() override { Refresh(); }

private:
  Ref<ChestButton> btOpenRoyaleX1, btOpenRoyaleX5;
  Ref<Button> btBuyRoyaleX1, btBuyRoyaleX5;

  static int Keys() { return ItemUtils::GetQuantityHave(ItemType::KEY_ROYALE_GEMSTONE_CHEST); }

  void Refresh() {
    btOpenRoyaleX1->object.SetShown(Keys() >= 1);
    btBuyRoyaleX1->object.SetShown(Keys() < 1);
    btOpenRoyaleX5->object.SetShown(Keys() >= 5);
    btBuyRoyaleX5->object.SetShown(Keys() < 5);
  }
};
COMPONENT(ViewShopGemstones)
}  // namespace
