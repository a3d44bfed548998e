#include "shop/offers/sale_card.h"

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/widgets/countdown.h"
#include "data/records/item_utils.h"
#include "purchases/in_app_purchase_controller.h"

COMPONENT(SaleCard)

void SaleBadge::ShowOn(Object& tag) const {
  constexpr const char* kColors[]{"gold", "ember", "heather"};
  tag.SetShown(!text.empty());
  tag.Get<Image>().sprite = Format("ui/tag?color={0}", kColors[kind]);
  tag.Part("label").Get<Text>().text = text;
}

SaleBadge ValueBadge(float share) {
  return {share > 0 ? Localize("{0} value [of a package: 300% value]", ToStringRate(share)) : ""};
}

void ShowOldPrice(Text& label, const std::string& product, float salePercent) {
  label.text = InAppPurchaseController::OldPriceText(product, salePercent);
  label.object.SetShown(!label.text.empty());
  label.object.Part("stroke").Get<Area>().size.x = label.Size().x;
}

void SaleCard::OnCreate() {
  btBuy->bought.Connect(*this, [this] { ShowGoods(); });  // only now it is known what came as fragments
}

void SaleCard::Show(const Sale& newSale) {
  constexpr const char* kColorOfTier[]{"dusk", "deep", "wine"};
  sale = newSale;
  const bool isLeft = sale.Remaining() > 0;
  object.Get<Image>().sprite = Format("ui/row?color={0}", kColorOfTier[int(sale.tier)]);
  txName->text = sale.name;
  sale.badge.ShowOn(*badge);
  ShowGoods();
  txLimited->object.SetShown(isLeft && sale.limit > 1);
  txLimited->text = Localize("<color=white>Limit: {0}/{1}</color>", sale.Remaining(), sale.limit);
  btBuy->Sell(sale.product);
  btBuy->object.SetShown(isLeft && !sale.product.empty());
  ShowOldPrice(*txPriceNotSale, sale.product, isLeft ? sale.salePercent : 0);
  objPurchased->SetShown(!isLeft);
  txTimeLeft->object.Hide();
  FitHeight((isLeft && sale.limit > 1) || !txPriceNotSale->text.empty());
}

void SaleCard::ShowGoods() {
  constexpr float kRim = 14;         // around the rewards
  constexpr float kSmallest = .76f;  // their numbers can still be read; what then lacks room scrolls
  const std::vector<RewardData> goodsNow =
      sale.Remaining() > 0 ? ItemUtils::InsteadOfOwned(sale.rewards) : ItemUtils::AsPaid(sale.rewards, sale.product);
  const float needed = rewards->Show(Shorten(goodsNow)) + kRim;  // fragments may be there already
  const float scale = std::clamp(room / needed, kSmallest, 1.f);
  goods->Resize(scale);
  tray->size.x = std::min(needed, room / scale);
}

void SaleCard::FitHeight(bool hasTerms) {
  constexpr float kWhole = 226, kTerms = 36;
  object.Get<Image>().size.y = hasTerms ? kWhole : kWhole - kTerms;
  inner->position.y = hasTerms ? 0 : -kTerms / 2;
}

void SaleCard::CountDown(DateTime end, Action timedOut) {
  const auto wording = [this](TimeSpan left) {
    txTimeLeft->style = left < TimeSpan::OfHours(12) ? "hurt" : "name";
    return Localize("Ends in: {0}", GetFormattedTimerShort(left));
  };
  Countdown::Until(*txTimeLeft, end, wording, [this, timedOut = std::move(timedOut)] {
    object.Hide();
    if (timedOut) timedOut();
  });
  txTimeLeft->object.Show();
  FitHeight(true);
}
