// The shelves with gems and gold: for money, and some for a video. What gems buy of gold is in gold_exchange.cpp.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/static_value.h"
#include "data/goods/offer_data.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"
#include "purchases/store_button.h"
#include "shop/shelf.h"
#include "views/rewarded_ad.h"
#include "views/tells_of_item.h"

namespace {
// Fills the shelves with packs of gems and gold, gives free gems for videos, and tells the
// catalogue what each pack pays out. MoneyPacks picks the packs of its type and has a row made for
// each, whose button sells the product. What a purchase brings is registered apart from the rows,
// at the end, under the same product. The free gems are counted in the profile, from which the
// shelf reads the tries left.
class ElementMoneyPack : public Component {
public:
  FIELDS(icon, txQuantity, txVipPoints, btBuy)

  void Load(const MoneyPackData& pack, int heap) {
    // The sprite's name joins the size of the heap with the icon it is made of, so both vary
    // without a picture for each pair.
    icon->sprite = Format("heap/{0}?of=icon/{1}", heap, pack.type == ItemType::GEM ? "gem" : "gold");
    icon->object.Get<TellsOfItem>().item = pack.type;
    txQuantity->text = ToShortString(pack.quantity);
    txVipPoints->text = Format("+{0:n0}", VipUtils::GetVipPointByPrice(pack.priceUSD));
    btBuy->Sell(pack.product);
  }

private:
  Ref<Image> icon;
  Ref<Text> txQuantity, txVipPoints;
  Ref<StoreButton> btBuy;
};
COMPONENT(ElementMoneyPack)

class MoneyPacks : public Component {  // beside its Cells
public:
  ItemType type = ItemType::GEM;
  FIELDS(type)

  void OnEnable() override {
    std::vector<const MoneyPackData*> packs;
    for (const MoneyPackData& pack : *GameData::staticData.moneyPacks)
      if (pack.type == type) packs.push_back(&pack);
    // Sorted from small to large, because the size of the heap follows from the place in the list.
    std::ranges::sort(packs, {}, &MoneyPackData::quantity);
    object.Get<Cells>().Show<ElementMoneyPack>(packs, [&](ElementMoneyPack& row, const MoneyPackData* pack, int index) {
      constexpr int kHeaps = 6;
      // Spreads the heaps over the rows: four packs get 1, 3, 4 and 6. The last gets the largest;
      // with more than six packs the first would come to 0, which max lifts to 1.
      row.Load(*pack, std::max(1, (index + 1) * kHeaps / int(packs.size())));
    });
  }
};
COMPONENT(MoneyPacks)

class ViewShopGem : public Shelf {
public:
  FIELDS_OF(Shelf, txQuantityFreeGems, txRemainingChanceFreeGems, objRemainingChanceFreeGems, btClaimFreeGems,
            notifyFreeGems)

  bool HasNews() const override { return Remaining() > 0; }

  void OnCreate() override {
    btClaimFreeGems->clicked.Connect(*this, [this] {
      WatchAdForBonus(*object.FindAbove<BaseUI>(), "rewarded_chest_free_gems", [this] { Claim(); });
    });
    Listen({EventID::OpenChest, EventID::NewDay}, *this, [this] { Refresh(); });
  }
  void OnEnable() override { Refresh(); }

private:
  static constexpr int GEM_RECEIVE_WATCH_ADS = 70;
  Ref<Text> txQuantityFreeGems, txRemainingChanceFreeGems;
  Ref<Button> btClaimFreeGems;
  Ref<Object> notifyFreeGems;
  std::vector<Ref<Object>> objRemainingChanceFreeGems;  // pips

  static int Remaining() {
    return StaticValue::DAILY_LIMIT_FREE_GEM_CHEST - User().profile.countWatchAdsOpenChestFreeGems;
  }

  void Refresh() {
    txQuantityFreeGems->text = ToText(GEM_RECEIVE_WATCH_ADS);
    txRemainingChanceFreeGems->text = Localize("CHANCE: {0}/{1}", Remaining(), StaticValue::DAILY_LIMIT_FREE_GEM_CHEST);
    // With 2 tries left, the first two pips are shown. The index is cast to int so that a negative
    // remainder hides them all instead of turning into a huge unsigned number.
    for (std::size_t i = 0; i < objRemainingChanceFreeGems.size(); ++i)
      objRemainingChanceFreeGems[i]->SetShown(int(i) < Remaining());
    btClaimFreeGems->SetInteractable(Remaining() > 0);
    notifyFreeGems->SetShown(Remaining() > 0);
  }

  void Claim() {
    // Asked again after the video, as the last try may have been used since the tap.
    if (Remaining() <= 0) return;
    User().profile.WatchAdsOpenChestFreeGems();
    ItemUtils::Receive({{ItemType::GEM, GEM_RECEIVE_WATCH_ADS}}, "free_gems", {.showPopup = true});
    // This shelf listens to the same event, so posting it also redraws the tries; the profile has
    // to be updated before.
    PostEvent(EventID::OpenChest, 1);
    User().Save(true);
  }
};
COMPONENT(ViewShopGem)

class ViewShopGold : public Shelf {
public:
  bool HasNews() const override {
    // Only the exchange for a video counts as news, not those for gems.
    return User().profile.countWatchAdsExchangeGold < StaticValue::DAILY_LIMIT_EXCHANGE_GOLD;
  }
};
COMPONENT(ViewShopGold)

const ProductKind kMoneyPacks([](Catalogue& catalogue) {
  // The callback keeps a reference to the pack, not a copy, so the static data must stay in place
  // as long as the catalogue can call it. It needs no open shelf.
  for (const MoneyPackData& pack : *GameData::staticData.moneyPacks)
    catalogue.Add(pack.product, pack.priceUSD, [&pack](const Purchase&) {
      UserPurchaseData& purchases = User().purchases;
      // Whatever is not GEM is paid as gold, so a third type of pack would need its own branch
      // here.
      pack.type == ItemType::GEM ? purchases.PurchaseGem(pack.quantity) : purchases.PurchaseGold(pack.quantity);
    });
});
}  // namespace
