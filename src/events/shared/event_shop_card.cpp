/*
 * Draws an offer on a card and hands a tap to the offer's buy action. Show keeps just that action
 * and isDaily; the rest goes straight into the widgets. An offer out of stock leaves no action and
 * turns the button off, and a refused tap gets a toast that depends on isDaily.
 */
#include "events/shared/event_shop_card.h"

#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/game_data.h"
#include "data/items/item_data.h"
#include "engine/ui/costs.h"
#include "views/price_tag.h"
#include "views/tells_of_item.h"

COMPONENT(BaseEventShopItem)

void BaseEventShopItem::OnCreate() {
  button->clicked.Connect(*this, [this] {
    if (const Action asked = buy) asked();  // a copy, because it shows this card anew
  });
  button->refused.Connect(*this, [this] {
    UIManager::Instance()->ShowToastMessage(isDaily ? "Please come back tomorrow!" : "You can't buy this any more.");
  });
}

void BaseEventShopItem::Show(const EventOffer& offer) {
  buy = offer.isInStock ? offer.buy : nullptr;
  isDaily = offer.isDaily;
  icItem->sprite = GameData::staticData.items->GetData(offer.item)->Icon();
  icItem->object.Get<TellsOfItem>().item = offer.item;
  txQuantity->text = Format("{0:n0}", offer.quantity);
  txStock->text = offer.stock;
  txPrice->text = offer.priceText;
  button->object.Get<Costs>().areMoney = !offer.priceText.empty();
  ShowPrice(*txGems, ItemType::GEM, offer.priceGems);
  // The parent is hidden rather than the text, so that what surrounds the number goes with it.
  txGems->object.Parent()->SetShown(offer.priceGems > 0);
  // Free means neither price: 0 gems with an empty text shows this label, 50 gems or any price
  // text hides it.
  objFree->SetShown(offer.priceGems <= 0 && offer.priceText.empty());
  txVipPoints->text = Format("+{0:n0}", offer.vipPoints);
  txVipPoints->object.Parent()->SetShown(offer.vipPoints > 0);
  txSale->text = ToStringRate(offer.bonus);
  txSale->object.Parent()->SetShown(offer.bonus > 0);
  objNotify->SetShown(offer.hasDot);
  button->SetInteractable(offer.isInStock);
}
