// A card that sells several things for one price: content/cells/sale.json.
#pragma once
#include <optional>

#include "purchases/store_button.h"
#include "views/cells/reward_row.h"

struct SaleBadge {  // on a corner, in the player's language; empty: none
  enum Kind { VALUE, DISCOUNT, WORD };
  std::string text;
  Kind kind = VALUE;
  void ShowOn(Object& tag) const;  // content/cells/tag.json
};

struct Sale {
  std::string name;  // in the player's language
  SaleBadge badge;
  Tier tier = Tier::R;
  std::vector<RewardData> rewards;
  std::string product;  // none: it isn't sold for money
  float salePercent = 0;
  int bought = 0, limit = 1;

  int Remaining() const { return std::clamp(limit - bought, 0, limit); }
};

class SaleCard : public Component {
public:
  void Show(const Sale& newSale);
  void CountDown(DateTime end, Action timedOut = nullptr);  // after Show; then the card hides
  StoreButton& BuyButton() const { return *btBuy; }

  float room = 486;  // for the tray with the rewards
  FIELDS(room, inner, txName, badge, goods, tray, rewards, txLimited, txTimeLeft, txPriceNotSale, btBuy, objPurchased)
  void OnCreate() override;

private:
  Sale sale;
  Ref<Object> inner, badge, goods;
  Ref<Text> txName, txLimited, txTimeLeft, txPriceNotSale;
  Ref<RewardRow> rewards;
  Ref<Image> tray;
  Ref<StoreButton> btBuy;
  Ref<Object> objPurchased;
  void ShowGoods();
  void FitHeight(bool hasTerms);
};

SaleBadge ValueBadge(float share);                                              // "250% value"; empty for 0
void ShowOldPrice(Text& label, const std::string& product, float salePercent);  // of cells/old_price
