// The ways to more horns, tickets or medals: an ad, two packs, and the modes that pay some. What differs between the
// events is the "currency" of their tables. cells/popup_event_currency.
#include "core/event_dispatcher.h"
#include "core/home_screen.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/items/item_data.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_event_data.h"
#include "data/unlock_stages.h"
#include "data/user_data.h"
#include "events/shared/event_goods.h"
#include "events/shared/event_screen.h"
#include "events/shared/event_shop_card.h"
#include "purchases/in_app_purchase_controller.h"
#include "views/rewarded_ad.h"
#include "views/tells_of_item.h"

namespace {
// Where the go button of an earning leads. Without a mode it opens the menu, otherwise the
// challenge itself, and the menu isn't looked at.
struct EventSourcePlace {
  EventSource source;
  const char* name;
  HomeMenuType menu;
  ChallengeType mode = ChallengeType::NONE;
};
constexpr EventSourcePlace kEventSourcePlaces[]{
    {EventSource::CAMPAIGN, "Campaign", HomeMenuType::CAMPAIGN},
    {EventSource::WORLD_BOSS, "World Boss", HomeMenuType::CHALLENGE, ChallengeType::WORLD_BOSS},
    {EventSource::GOLD_FARMING, "Gold Farming", HomeMenuType::CHALLENGE, ChallengeType::GOLD_FARMING},
    {EventSource::BOSS_HUNTING, "Boss Hunting", HomeMenuType::CHALLENGE, ChallengeType::BOSS_HUNTING},
    {EventSource::MISSIONS, "Daily Missions", HomeMenuType::MISSIONS}};

class ElementEventSource : public Component {
public:
  void Show(const EventEarning& earning, const BaseGameEventData& event) {
    // The pointer goes into the fixed table above and is used without a test, so a source named in
    // an event's table needs a row there.
    place = std::ranges::find(kEventSourcePlaces, earning.source, &EventSourcePlace::source);
    // Counts how often, not how many items: 2 times out of 3 at 5 items each reads 10/15.
    const int earned = User().events.Of(event.id).dailyEarned.ValueOr(int(earning.source), 0);
    txName->text = Localize(place->name);
    txMax->text = Localize("Earned today: {0}/{1}", earned * earning.quantity, earning.times * earning.quantity);
    icItem->sprite = GameData::staticData.items->GetData(event.item)->Icon();
    txQuantity->text = Format("+{0:n0}", earning.quantity);
    btGo->object.SetShown(earned < earning.times);
    allEarned->SetShown(earned >= earning.times);
    btGo->SetInteractable(HasReached(CampaignUtils::GetUnlockStage(place->mode)));
  }

  FIELDS(txName, txMax, icItem, txQuantity, btGo, allEarned)
  void OnCreate() override {
    // Both signals lead to Go, so a button that is not interactable because the stage hasn't been
    // reached still takes the player there.
    for (Signal<>* tapped : {&btGo->clicked, &btGo->refused}) tapped->Connect(*this, [this] { Go(); });
  }

private:
  Ref<Text> txName, txMax, txQuantity;
  Ref<Image> icItem;
  Ref<Button> btGo;
  Ref<Object> allEarned;  // today
  const EventSourcePlace* place = nullptr;

  void Go() {
    if (place->mode == ChallengeType::NONE)
      HomeScreen::Instance()->OpenMenu(place->menu);
    else
      HomeScreen::Instance()->OpenChallenge(place->mode);
  }
};
COMPONENT(ElementEventSource)

class PopupEventCurrency : public BaseUI {
public:
  FIELDS_OF(BaseUI, txName, held, icHave, txHave, cards, sources)

  void OnEnable() override {
    // A purchase or an ad reaches this popup through EventItemChanged, which GiveEventRewards
    // posts, and a new day changes the ads left and the earnings.
    Listen({EventID::EventItemChanged, EventID::NewDay}, *this, [this] { Refresh(); });
    Refresh();
  }

private:
  Ref<Text> txName, txHave;
  Ref<TellsOfItem> held;
  Ref<Image> icHave;
  Ref<Cells> cards, sources;

  void Refresh() {
    // The popup belongs to no event of its own and takes that of the screen around it.
    const BaseGameEventData& event = EventScreen::Around(*this).Event();
    const auto& item = *GameData::staticData.items->GetData(event.item);
    txName->text = RewardData(item.type, 1).GetTitle();
    held->item = item.type;
    icHave->sprite = item.Icon();
    txHave->text = Format("{0:n0}", ItemUtils::GetQuantityHave(item.type));

    // The ad stands first and the packs follow in table order. The offers are built anew at a
    // refresh, so the stock text and the dot match the record.
    std::vector<EventOffer> offers{AdOffer(event)};
    for (const EventCurrencyPack& pack : event.currency.packs) offers.push_back(PackOffer(item.type, pack));
    cards->Show<BaseEventShopItem>(offers, [](BaseEventShopItem& card, const EventOffer& offer) { card.Show(offer); });
    sources->Show<ElementEventSource>(
        event.currency.earnings,
        [&](ElementEventSource& row, const EventEarning& earning) { row.Show(earning, event); });
  }

  EventOffer AdOffer(const BaseGameEventData& event) {
    const int left = AdsLeft(event);
    // The event is captured by reference and used when the ad has ended, so it has to be the
    // table's entry and not a local copy. GiveAdItems looks at the limit once more at that point.
    return {.item = event.item,
            .quantity = event.itemPerAd,
            .stock = Format("{0}/{1}", left, event.limitDailyAd),
            .isInStock = left > 0,
            .hasDot = left > 0,
            .buy = [&event] { WatchRewardedAd("rewareded_mini_event", [&event] { GiveAdItems(event); }); }};
  }

  EventOffer PackOffer(ItemType item, const EventCurrencyPack& pack) {
    // Buying merely starts here. The items are given by GiveCurrencyPack, which is registered in
    // the catalogue for this product, so nothing is added to the player's record in this method.
    return {.item = item,
            .quantity = pack.quantity,
            .priceText = InAppPurchaseController::PriceText(pack.product),
            .vipPoints = VipUtils::GetVipPointByPrice(pack.priceUsd),
            .buy = [this, &pack] { InAppPurchaseController::BuyProductID(pack.product, *this); }};
  }
};
COMPONENT(PopupEventCurrency)
}  // namespace
