#include "views/quantity_purchase.h"

#include <algorithm>

#include "core/audio_tag.h"
#include "core/ids/items.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "views/price_tag.h"

void PopupQuantityPurchase::OnCreate() {
  btMinus->clicked.Connect(*this, [this] { SetQuantity(quantityBuy - 1); });
  btPlus->clicked.Connect(*this, [this] { SetQuantity(quantityBuy + 1); });
  btPurchase->clicked.Connect(*this, [this] { ClickBtPurchase(); });
}

void PopupQuantityPurchase::SetQuantity(int quantity) {
  quantityBuy = std::max(quantity, 1);
  btMinus->SetInteractable(quantityBuy > 1);
  priceGem = quantityBuy * GetOffer().gemsEach;
  txQuantityBuy->text = Format("{0:n0}", quantityBuy);
  const std::string held = ToShortString(ItemUtils::GetQuantityHave(ItemType::GEM));
  ShowPrice(*txPriceGem, ItemType::GEM, priceGem, ToShortString(priceGem) + "/" + held);
}

void PopupQuantityPurchase::ClickBtPurchase() {
  if (ItemUtils::GetQuantityHave(ItemType::GEM) < priceGem)
    return UIManager::Instance()->ShowToastMessageError(MessageErrorType::NOT_ENOUGH_GEMS);
  Close();
  const Offer offer = GetOffer();
  ItemUtils::Consume(ItemType::GEM, priceGem, offer.trackingPosition);
  ItemUtils::Receive(offer.item, quantityBuy, offer.trackingPosition);
  User().Save(true);
  PlayWidgetSound(AudioTag::SFX_PURCHASE_SUCCESS);
  OnBought();
}
