// The two popups of a featured hero's screen: his summon, and the shop for its scrolls.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "engine/base/json_text.h"
#include "engine/ui/bar.h"
#include "events/hero_evolution/evolution_reveal.h"
#include "events/hero_evolution/evolution_screen.h"
#include "events/shared/event_screen.h"
#include "events/shared/event_shop_card.h"
#include "purchases/in_app_purchase_controller.h"
#include "views/cells/cell_milestone.h"
#include "views/rewarded_ad.h"

namespace {
// Common base of the two popups. Enabling the popup fills it through Reload, and a change of items
// or a new day fills it again, so a derived class needs no refresh after its own purchases and
// claims: the giving posts the event that does it.
class EvolutionPopup : public BaseUI {
public:
  FIELDS_OF(BaseUI)
  void OnEnable() override {
    Listen({EventID::EventItemChanged, EventID::NewDay}, *this, [this] { Reload(); });
    Reload();
  }

protected:
  virtual void Reload() = 0;
  // Rules are built anew at each call, for the hero of the screen that the popup lies in. Around
  // throws if there is no such screen above it, so these popups can't be moved elsewhere.
  EvolutionRules Rules() const { return LEventHeroEvolution::Around(*this).Rules(); }
  static std::string Held(ItemType item) { return Format("{0:n0}", ItemUtils::GetQuantityHave(item)); }
};

class PopupShopEventEvolution : public EvolutionPopup {
public:
  FIELDS_OF(EvolutionPopup, txScrollHave, txGemHave, AS(elements, "offers"))

private:
  Ref<Text> txScrollHave, txGemHave;
  Ref<Cells> elements;

  void Reload() override {
    const EvolutionRules rules = Rules();
    txScrollHave->text = Held(ItemType::SUMMON_SCROLL_LIMITED);
    txGemHave->text = Held(ItemType::GEM);
    // The index of an offer in the table is also the key under which its sales of the day are
    // counted, so cards and offers must keep the same order.
    elements->Show<BaseEventShopItem>(
        rules.data.scrollOffers, [&](BaseEventShopItem& card, const EventEvolutionScrollOffer& offer, int index) {
          // The buy action keeps a reference to the offer. That holds after Reload has returned
          // because rules.data is itself a reference to the static data and doesn't go with the
          // local rules.
          card.Show({.item = ItemType::SUMMON_SCROLL_LIMITED,
                     .quantity = offer.quantityReceive,
                     .priceGems = offer.priceGems,
                     .priceText = offer.priceUsd > 0 ? InAppPurchaseController::PriceText(offer.product) : "",
                     .vipPoints = offer.VipPoints(),
                     .bonus = offer.valueBonus,
                     .stock = Localize("Daily Stock: {0}", rules.StockLeft(index)),
                     .isInStock = rules.StockLeft(index) > 0,
                     .buy = [this, &offer, index] { Buy(offer, index); }});
          // An offer sold for money stays hidden until the store knows its product. One without
          // such a price is shown in any case.
          card.object.SetShown(offer.priceUsd <= 0 || InAppPurchaseController::GetProduct(offer.product));
        });
  }

  void Buy(const EventEvolutionScrollOffer& offer, int index) {
    // Gems come first: an offer with both prices is sold for gems. For money this merely starts
    // the purchase; the scrolls come later through the catalogue, which learns the hero from the
    // order passed here. BuyScrollsForGems is false for too few gems alone, so a sold-out offer
    // brings no message about gems.
    if (offer.priceGems <= 0 && offer.priceUsd > 0)
      InAppPurchaseController::BuyProductID(offer.product, *this, nullptr, ToText(EvolutionOrder{Rules().heroId}));
    else if (!Rules().BuyScrollsForGems(index))
      UIManager::Instance()->ShowToastMessageError(MessageErrorType::NOT_ENOUGH_GEMS);
  }
};
COMPONENT(PopupShopEventEvolution)

class PopupEventEvolutionSummon : public EvolutionPopup {
public:
  FIELDS_OF(EvolutionPopup, btAd, btSummonX1, btSummonX10, txRate, txScrolls, txRemainingAd, txTotalRolls, featured,
            freeRewardCell, barAccumulate, accumulateRewards)

  void OnCreate() override {
    btAd->clicked.Connect(*this, [this] { ClickBtAd(); });
    // Both signals are connected so that a refused tap reaches Summon too, which tells the player
    // what he lacks and opens the shop.
    for (const auto& [button, times] : {std::pair(btSummonX1, 1), {btSummonX10, 10}})
      for (Signal<>* tapped : {&button->clicked, &button->refused})
        tapped->Connect(*this, [this, times] { Summon(times); });
    const EvolutionRules rules = Rules();
    const float rate = EventHeroEvolutionData::RATE_SR * EventHeroEvolutionData::RATE_LIMITED_HERO;
    // Rounded to two decimals before it is written: a product of 0.126 becomes round(12.6) / 100 =
    // 0.13.
    txRate->text = Localize("Special Hero Rate: {0}", ToStringRate(std::round(rate * 100) / 100));
    // The reward of an ad and the puppet depend on the hero and the static data alone, so they are
    // loaded once here and not in Reload.
    freeRewardCell->Load(rules.data.GetDailyAdRewards(rules.heroId), false);
    featured->puppet = LookOf(rules.heroId, Quality::COMMON).puppet;
  }

private:
  Ref<Button> btAd, btSummonX1, btSummonX10;
  Ref<Text> txRate, txScrolls, txRemainingAd, txTotalRolls;
  Ref<Puppet> featured;
  Ref<CellReward> freeRewardCell;
  Ref<Bar> barAccumulate;
  Ref<Cells> accumulateRewards;

  void Reload() override {
    const EvolutionRules rules = Rules();
    txScrolls->text = Held(ItemType::SUMMON_SCROLL_LIMITED);
    OfferSummonForEvolution(*btSummonX1, 1);
    OfferSummonForEvolution(*btSummonX10, 10);
    txTotalRolls->text = Format("{0:n0}", rules.TotalSummons());
    txRemainingAd->text = Format("{0}/{1}", rules.AdsLeft(), rules.data.dailyAd);
    btAd->SetInteractable(rules.AdsLeft() > 0);
    // The share of the last milestone's rolls, capped because summons go on after it: 150 of 200
    // gives 0.75, and 230 of 200 gives 1 instead of 1.15.
    barAccumulate->value = std::min(float(rules.TotalSummons()) / float(rules.data.GetMaxAccumulateRolls()), 1.f);
    accumulateRewards->Show<CellMilestone>(
        rules.data.accumulateRewards, [&](CellMilestone& cell, const EventAccumulateRewardData& step, int index) {
          // The tap makes its own rules, as those of this Reload are gone by then.
          cell.Show(rules.MilestoneReward(index), step.requirements, rules.StateOfMilestone(index),
                    [this, index] { Rules().ClaimAccumulate(index); });
        });
  }

  void ClickBtAd() {
    if (Rules().AdsLeft() == 0) return;
    // The hero is read before the ad starts and the callback holds nothing but his id, so the
    // reward doesn't depend on this popup still being there when the ad ends. GiveAdFragments
    // checks the day's limit once more.
    WatchRewardedAd("rewarded_daily_free_evolution",
                    [hero = Rules().heroId] { EvolutionRules(hero).GiveAdFragments(); });
  }

  // Without scrolls it leads to those who sell them.
  void Summon(int times) {
    if (!SummonForEvolution(Rules().heroId, times)) LEventHeroEvolution::Around(*this).popupShop->object.Show();
  }
};
COMPONENT(PopupEventEvolutionSummon)
}  // namespace
