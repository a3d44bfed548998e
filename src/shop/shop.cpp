// The shop. Each of its tabs names the shelf that it shows:
//   { "name": "tabGold", "use": "cells/shop_tab", "ShopTabButton": { "tab": "GOLD", "shelf": "shelfGold" } }
#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/feature.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "core/widgets/text_value_change.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/user_item_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "shop/shelf.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/shop_doors.h"
#include "views/tells_of_item.h"

COMPONENT(Shelf)

namespace {
class ShopTabButton : public Component {
public:
  ShopTab tab = ShopTab::GEMS;
  std::string shelf;
  FIELDS(tab, shelf, notify)

  void Stock(Shelf& stocked) {
    goods = stocked;
    object.Get<Toggle>().changed.Connect(*this, [this](bool isOn) {
      goods->object.SetShown(isOn);
      if (isOn) DebugCustom::LogFormat("ShopTab={0}", NameOf(tab));
    });
  }
  bool HasGoods() const { return goods->HasGoods(); }
  void Refresh() {
    object.SetShown(HasReached(goods->OpensAt()) && goods->HasGoods());
    notify->SetShown(goods->HasNews());
  }

private:
  Ref<Object> notify;
  Ref<Shelf> goods;
};
COMPONENT(ShopTabButton)

class LShop : public BaseUI {
public:
  FIELDS_OF(BaseUI, tabs, btAddGold, btAddGems, btShopOffer, notifyShopOffer)

  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<ToggleGroup> tabs;
  Ref<Button> btAddGold, btAddGems, btShopOffer;
  Ref<Object> notifyShopOffer;

  std::vector<ShopTabButton*> Tabs() const { return tabs->object.FindBelow<ShopTabButton>(); }
  ShopTabButton& ButtonOf(ShopTab tab) const {
    const std::vector<ShopTabButton*> all = Tabs();
    return **std::ranges::find(all, tab, &ShopTabButton::tab);
  }
  void ShowTabView(ShopTab tab) { ButtonOf(tab).object.Get<Toggle>().Set(true); }
  void LeadTo(ShopTab tab, Button& purse, ItemType money);
  void ShowMoney();
  void CheckNews();
};
COMPONENT(LShop)

TextValueChange& AmountOn(Button& purse) { return purse.object.Part("label").Get<TextValueChange>(); }

bool HasSomethingForNothing() {
  return IsAnythingFreeInShop() || IsAnythingFree(ShopType::CHEST) ||
         User().items.GetQuantityHave(ItemType::KEY_ROYALE_GEMSTONE_CHEST) > 0;
}
void OpenShopAtEvents() {
  const bool isLesson = TutorialController::CurTutorialType() == TutorialType::SUMMON_AND_EVOLVE_HERO;
  OpenShop(isLesson ? ShopTab::FRAGMENTS : ShopTab::EVENTS);
}
const Feature kShop(UIKey::SHOP, {.hasDot = HasSomethingForNothing,
                                  .open = OpenShopAtEvents,
                                  .opensAt = CampaignUtils::STAGE_UNLOCK_SHOP});
}  // namespace

void LShop::OnCreate() {
  for (ShopTabButton* tab : Tabs()) tab->Stock(object.Part(tab->shelf).Get<Shelf>());
  LeadTo(ShopTab::GOLD, *btAddGold, ItemType::GOLD);
  LeadTo(ShopTab::GEMS, *btAddGems, ItemType::GEM);
  btShopOffer->clicked.Connect(*this, [] { OpenShopOffers(); });  // over the shop, to which he comes back
  Listen({EventID::AdjustGold, EventID::AdjustGem}, *this, [this] { ShowMoney(); });
}

void LShop::OnEnable() {
  ShowMoney();
  Start(EverySecond([this] { CheckNews(); }));
  const ShopTab wanted = std::exchange(ShopMemory::Instance().curTab, ShopTab::GEMS);
  ShowTabView(ButtonOf(wanted).HasGoods() ? wanted : ShopTab::GEMS);
}

// On the tab itself the purse has no plus and tells what the money is for.
void LShop::LeadTo(ShopTab tab, Button& purse, ItemType money) {
  Toggle& toggle = ButtonOf(tab).object.Get<Toggle>();
  purse.clicked.Connect(*this, [&toggle, money] { toggle.IsOn() ? TellOfItem(money) : toggle.Set(true); });
  toggle.changed.Connect(*this, [&purse](bool isOn) { purse.object.Part("plus").SetShown(!isOn); });
}

void LShop::ShowMoney() {
  constexpr float kCounting = .5f;
  AmountOn(*btAddGold).UpdateNumber(double(std::int64_t(User().items.gold)), kCounting);
  AmountOn(*btAddGems).UpdateNumber(double(int(User().items.gem)), kCounting);
}

void LShop::CheckNews() {
  notifyShopOffer->SetShown(User().purchases.GetNumberReadyFreePackages() > 0);
  for (ShopTabButton* tab : Tabs()) tab->Refresh();
}
