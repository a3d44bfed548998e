// Where bingo's tokens, lottery numbers and lottery fragments become prizes.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/ui/ui_manager.h"
#include "events/bingo/bingo_rules.h"
#include "events/shared/prize_row.h"
#include "progression/price.h"

namespace {
class ElementBingoTokenExchange : public EventPrizeRow {
public:
  // The action keeps a reference to the prize, so the prize must outlive the row's use of it. That
  // holds for the event's own data, not for a local copy.
  void Show(const EventTokenPrizeData& prize) {
    const BingoRules rules;
    const int left = rules.ExchangesLeft(prize);
    // With a limit of 5 and 3 taken it reads "2/5"; with none left it is empty.
    EventPrizeRow::Show(prize.reward, left > 0 ? Format("{0}/{1}", left, prize.limit) : "", rules.StateOf(prize),
                        [&prize] { BingoRules().ExchangeToken(prize); });
    object.Part("txTokenCost").Get<Text>().text = Format("{0:n0}", prize.requirements);
  }
  FIELDS_OF(EventPrizeRow)
};
COMPONENT(ElementBingoTokenExchange)

class PopupBingoTokenExchange : public BaseUI {
public:
  FIELDS_OF(BaseUI, txTokenHave, elements)

  void OnCreate() override {
    // The rules object is a temporary, but its data is a reference, so these pointers don't die
    // with it. They rely on the prize list staying as it is.
    for (const EventTokenPrizeData& prize : BingoRules().data.tokenPrizes) sortedPrizes.push_back(&prize);
    // Cheapest first; the id settles equal prices, so that rows don't change places between
    // openings.
    std::ranges::sort(sortedPrizes, {}, [](auto* prize) { return std::pair(prize->requirements, prize->id); });
  }
  void OnEnable() override {
    // A row doesn't redraw itself after an exchange; the popup shows all rows again when event
    // items change.
    Listen(EventID::EventItemChanged, *this, [this] { Reload(); });
    Reload();
  }

private:
  Ref<Text> txTokenHave;
  Ref<Cells> elements;
  std::vector<const EventTokenPrizeData*> sortedPrizes;

  void Reload() {
    txTokenHave->text = Format("{0:n0}", int(BingoRules().run.tokens));
    elements->Show<ElementBingoTokenExchange>(
        sortedPrizes, [](ElementBingoTokenExchange& row, const EventTokenPrizeData* prize) { row.Show(*prize); });
  }
};
COMPONENT(PopupBingoTokenExchange)

class ElementBingoLotteryExchange : public ElementLotteryPrize {
public:
  void Show(const EventLotteryPrizeData& prize) {
    const BingoRules rules;
    // The handlers from OnCreate read this at the time of the tap, so a row that is shown again
    // for another prize buys the one it shows now. It must be set before the button can be tapped.
    data = &prize;
    ElementLotteryPrize::Show(prize.number, prize.rewards, rules.StateOf(prize),
                              [&prize] { BingoRules().ClaimLotteryPrize(prize); });
    txFragment->text = Format("{0:n0}", prize.fragments);
    btFragment->object.SetShown(prize.fragments > 0 && rules.StateOf(prize) != RewardState::CLAIMED);
    btFragment->SetInteractable(rules.CanBuy(prize));
  }

  FIELDS_OF(ElementLotteryPrize, btFragment, txFragment)
  void OnCreate() override {
    btFragment->clicked.Connect(*this, [this] { BingoRules().Buy(*data); });
    btFragment->refused.Connect(*this, [this] {
      // Built from the fragments alone, so the toast names what is missing for this purchase.
      const Price price({RewardData(ItemType::EVENT_BINGO_LOTTERY_FRAGMENT, data->fragments)});
      UIManager::Instance()->ShowToastMessage(price.WhatLacks(), false);
    });
  }

private:
  Ref<Button> btFragment;
  Ref<Text> txFragment;
  const EventLotteryPrizeData* data = nullptr;
};
COMPONENT(ElementBingoLotteryExchange)

class PopupBingoLotteryExchange : public BaseUI {
public:
  FIELDS_OF(BaseUI, txTicket, txFragment, elements)

  void OnEnable() override {
    Listen(EventID::EventItemChanged, *this, [this] { Reload(); });
    Reload();
  }

private:
  Ref<Text> txTicket, txFragment;
  Ref<Cells> elements;

  void Reload() {
    const BingoRules rules;
    // Tickets are numbers already drawn whose prizes still wait, not draws to be made.
    txTicket->text = Format("{0:n0}", rules.GetReadyLotteryTickets());
    txFragment->text = Format("{0:n0}", int(rules.run.lotteryFragments));
    elements->Show<ElementBingoLotteryExchange>(
        rules.data.lotteryPrizes,
        [](ElementBingoLotteryExchange& row, const EventLotteryPrizeData& prize) { row.Show(prize); });
  }
};
COMPONENT(PopupBingoLotteryExchange)
}  // namespace
