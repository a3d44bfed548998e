// The shop: hero chests, and gems and gold for money.
#include "core/shown_numbers.h"
#include "core/ui/base_ui.h"
#include "data/game_data.h"
#include "data/goods/offer_data.h"
#include "startup/platform/marketplace.h"
#include "startup/platform/purchase_delivery.h"

namespace {
class ElementMoneyPack : public Component {
public:
  FIELDS(icon, txQuantity, btBuy, txPrice)

  void OnCreate() override {
    btBuy->clicked.Connect(*this, [this] {
      btBuy->SetInteractable(false);
      Service<Marketplace>().Buy(product, [self = Ref(*this)](bool isBought) {
        if (isBought) PurchaseDelivery::Instance()->Deliver();
        if (self) self->btBuy->SetInteractable(true);
      });
    });
  }
  void Load(const MoneyPackData& pack) {
    product = pack.product;
    icon->sprite = pack.type == ItemType::GEM ? "icon/gem" : "icon/gold";
    txQuantity->text = ToShortString(pack.quantity);
    txPrice->text = Service<Marketplace>().Price(product);
  }

private:
  Ref<Image> icon;
  Ref<Text> txQuantity, txPrice;
  Ref<Button> btBuy;
  std::string product;
};
COMPONENT(ElementMoneyPack)

class LShop : public BaseUI {
public:
  FIELDS_OF(BaseUI, tabChests, tabExchange, tabMoney, viewChests, viewExchange, viewMoney)

  void OnCreate() override {
    tabChests->changed.Connect(*this, [this](bool isOn) { viewChests->SetShown(isOn); });
    tabExchange->changed.Connect(*this, [this](bool isOn) { viewExchange->SetShown(isOn); });
    tabMoney->changed.Connect(*this, [this](bool isOn) { viewMoney->object.SetShown(isOn); });
  }
  void OnEnable() override {
    std::vector<const MoneyPackData*> packs;  // gems first, small ones first
    for (const MoneyPackData& pack : *GameData::staticData.moneyPacks) packs.push_back(&pack);
    std::ranges::sort(packs, {}, [](const MoneyPackData* pack) { return std::pair(-int(pack->type), pack->quantity); });
    viewMoney->Show<ElementMoneyPack>(packs, [](ElementMoneyPack& row, const MoneyPackData* pack) { row.Load(*pack); });
  }

private:
  Ref<Toggle> tabChests, tabExchange, tabMoney;
  Ref<Object> viewChests, viewExchange;
  Ref<Cells> viewMoney;
};
COMPONENT(LShop)
}  // namespace
