// A card that sells one offer, for money or for a video: content/cells/offer.json.
#pragma once
#include "data/goods/offer_data.h"
#include "purchases/store_button.h"

// What the player may see of one period now, the best first.
std::vector<const OfferPackageData*> OffersOnSale(OfferPackageType period);

class ElementOffer : public Component {
public:
  void Load(const OfferPackageData& shown);

  FIELDS(txName, txSale, rewards, txLimited, txTimeLeft, btBuy, btFree, objSoldOut)
  void OnCreate() override;

private:
  Ref<Text> txName, txSale, txLimited, txTimeLeft;
  Ref<Cells> rewards;
  Ref<StoreButton> btBuy;
  Ref<Button> btFree;
  Ref<Object> objSoldOut;
  const OfferPackageData* offer = nullptr;

  int Remaining() const;
  void ReceiveFree();
  void CountDown(DateTime end);
};
