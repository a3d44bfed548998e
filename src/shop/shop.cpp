// The shop. Each of its tabs names the shelf that it shows:
//   { "name": "tabGold", "use": "cells/shop_tab", "ShopTab": { "shelf": "shelfGold" } }
#include "core/event_dispatcher.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "core/widgets/text_value_change.h"
#include "data/user_data.h"
#include "shop/shelf.h"

COMPONENT(Shelf)

namespace {
class ShopTab : public Component {
public:
  std::string shelf;
  FIELDS(shelf, notify)

  void Stock(Shelf& stocked) {
    goods = stocked;
    object.Get<Toggle>().changed.Connect(*this, [this](bool isOn) {
      goods->object.SetShown(isOn);
      if (isOn) object.Parent()->Get<Scroll>().ShowPart(object, true, .2f);
    });
  }
  void Refresh() {
    object.SetShown(GameData::userData.campaign.currentStageId >= goods->unlockStage && goods->HasGoods());
    notify->SetShown(goods->HasNews());
  }

private:
  Ref<Object> notify;
  Ref<Shelf> goods;
};
COMPONENT(ShopTab)

class LShop : public BaseUI {
public:
  FIELDS_OF(BaseUI, tabs, btAddGold, btAddGems, btShopOffer, notifyShopOffer)

  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<ToggleGroup> tabs;
  Ref<Button> btAddGold, btAddGems, btShopOffer;
  Ref<Object> notifyShopOffer;

  void GoTo(const char* tab) { object.Part(tab).Get<Toggle>().Set(true); }
  void ShowMoney();
  Routine CheckNews();
};
COMPONENT(LShop)

TextValueChange& AmountOn(Button& purse) { return purse.object.Part("label").Get<TextValueChange>(); }
}  // namespace

void LShop::OnCreate() {
  for (ShopTab* tab : tabs->object.FindBelow<ShopTab>()) tab->Stock(object.Part(tab->shelf).Get<Shelf>());
  btAddGold->clicked.Connect(*this, [this] { GoTo("tabGold"); });
  btAddGems->clicked.Connect(*this, [this] { GoTo("tabGems"); });
  btShopOffer->clicked.Connect(*this, [this] {
    OpenUI(UIKey::SHOP_OFFERS);
    Close();
  });
  for (const EventID event : {EventID::AdjustGold, EventID::AdjustGem}) Listen(event, *this, [this] { ShowMoney(); });
}

void LShop::OnEnable() {
  ShowMoney();
  Start(CheckNews());
}

void LShop::ShowMoney() {
  constexpr float kCounting = .5f;
  AmountOn(*btAddGold).UpdateNumber(double(long(GameData::userData.items.gold)), kCounting);
  AmountOn(*btAddGems).UpdateNumber(double(int(GameData::userData.items.gem)), kCounting);
}

Routine LShop::CheckNews() {
  while (true) {
    notifyShopOffer->SetShown(GameData::userData.purchases.GetNumberReadyFreePackages() > 0);
    for (ShopTab* tab : tabs->object.FindBelow<ShopTab>()) tab->Refresh();
    co_await Seconds(1);
  }
}
