// The shelves on which the tokens of a game mode buy things, a few of each until the stock comes anew.
#include "data/records/token_shop.h"

#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/tells_on_tap.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/campaign/campaign_utils.h"
#include "data/items/item_data.h"
#include "data/records/item_utils.h"
#include "data/rules/maze_rules.h"
#include "data/user_data.h"
#include "engine/base/json_text.h"
#include "shop/shelf.h"
#include "views/cells/cell_reward.h"
#include "views/price_tag.h"
#include "views/refresh_time.h"

namespace {
class ElementShopDefault : public Component {
public:
  FIELDS(cellReward, btBuy, icPrice, txPrice, txLimit, objSoldOut)

  void OnCreate() override {
    btBuy->clicked.Connect(*this, [this] { Ask(); });
  }

  void Load(const TokenShopData& soldBy, const ItemShopData& sold) {
    shop = &soldBy;
    item = sold;
    cellReward->Load(item.receiveData);
    icPrice->sprite = GameData::staticData.items->GetData(item.priceType)->Icon();
    ShowPrice(*txPrice, item.priceType, item.price);
    CheckPurchased();
  }

private:
  Ref<CellReward> cellReward;
  Ref<Button> btBuy;
  Ref<Image> icPrice;
  Ref<Text> txPrice, txLimit;
  Ref<Object> objSoldOut;
  const TokenShopData* shop = nullptr;
  ItemShopData item;

  void CheckPurchased() {
    const bool isSoldOut = shop->IsSoldOut(item);
    const int limit = shop->GetLimit(item);
    txLimit->text = Localize("Limit: {0}/{1}", std::max(0, limit - shop->GetBuyCount(item)), limit);
    txLimit->object.SetShown(!isSoldOut);
    btBuy->object.SetShown(!isSoldOut);
    objSoldOut->SetShown(isSoldOut);
  }

  bool MayBuy() const {
    if (shop->IsSoldOut(item)) return false;
    if (item.receiveData.type == ItemType::MAZE_RESURRECTION_POTION && !MazeRules::CanStorePotion()) {
      UIManager::Instance()->ShowToastMessage(MazeRules::PotionLimitText(), false);
      return false;
    }
    if (ItemUtils::GetQuantityHave(item.priceType) >= item.price) return true;
    RefuseForLackOf(item.priceType);
    return false;
  }

  void Ask() {
    if (!MayBuy()) return;
    const RewardData shown = item.receiveData.AsShown();
    const std::string question = Localize("Exchange {0:n0} {1} for this item?", item.price,
                                          GameData::staticData.items->GetData(item.priceType)->GetName());
    UIManager::Instance()->ShowNotice(
        {.content = Format("{0} x{1:n0}\n{2}", shown.GetName(true), shown.quantity, question),
         .type = PopupNoticeType::YesNo,
         .isLocalizeContent = false,
         .yes = WhileOpen(*this, [this, asked = ToText(item)] {
           if (asked == ToText(item)) Buy();  // else a new week has put something else here
         })});
  }

  void Buy() {
    if (!MayBuy()) return;
    ItemUtils::Consume(item.priceType, item.price, "buy_item_shop");
    shop->CountPurchase(item);
    ItemUtils::Receive({item.receiveData}, "buy_item_shop", {.showPopup = true});
    User().Save(true);
    CheckPurchased();
    PostEvent(EventID::BuyElementShopDone);
  }
};
COMPONENT(ElementShopDefault)

class ViewTokenShop : public Shelf {
public:
  TokenShop shop = TokenShop::ARENA;
  FIELDS_OF(Shelf, shop, textTimeRefresh, icToken, txTokenHave, groupElements)

  int OpensAt() const override {
    switch (shop) {
      case TokenShop::ARENA: return CampaignUtils::STAGE_UNLOCK_MODE_ARENA;
      case TokenShop::DUNGEON: return CampaignUtils::STAGE_UNLOCK_MODE_DUNGEON;
      case TokenShop::GUILD: return CampaignUtils::STAGE_UNLOCK_GUILD;
      case TokenShop::MAZE: return CampaignUtils::STAGE_UNLOCK_MODE_MAZE;
    }
    return 0;
  }
  bool HasGoods() const override { return shop != TokenShop::GUILD || GameConfig::Instance()->isEnableGuild; }

  void OnCreate() override {
    Listen(EventID::BuyElementShopDone, *this, [this] { ReloadTokens(); });
  }
  void OnEnable() override {
    shop == TokenShop::MAZE ? ShowTimeToNewMonth(*textTimeRefresh) : ShowTimeToNewWeek(*textTimeRefresh);
    ReloadTokens();
    EveryDay(*this, [this] {
      groupElements->Show<ElementShopDefault>(
          ItemsOnSale(), [this](ElementShopDefault& row, const ItemShopData& item) { row.Load(Stock(), item); });
    });
  }

private:
  Ref<Text> textTimeRefresh, txTokenHave;
  Ref<Image> icToken;
  Ref<Cells> groupElements;

  const TokenShopData& Stock() const { return *GameData::staticData.tokenShops->GetData(shop); }

  std::vector<ItemShopData> ItemsOnSale() const {
    std::vector<ItemShopData> items = Stock().GetShopItems();
    std::erase_if(items, [](const ItemShopData& item) { return !GameData::staticData.items->Find(item.priceType); });
    if (!HasReached(CampaignUtils::STAGE_UNLOCK_SIGNATURE_ITEMS))
      std::erase_if(items, [](const ItemShopData& item) { return item.receiveData.IsTypeSignatureItem(); });
    return items;
  }

  void ReloadTokens() {
    const ItemData& token = *GameData::staticData.items->GetData(Stock().token);
    icToken->sprite = token.Icon();
    icToken->object.Get<TellsOnTap>().text = token.description;
    txTokenHave->text = Format("{0:n0}", ItemUtils::GetQuantityHave(Stock().token));
  }
};
COMPONENT(ViewTokenShop)
}  // namespace
