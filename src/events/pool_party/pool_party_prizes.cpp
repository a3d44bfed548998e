/*
 * Shows the pool party's prizes under two tabs, one for the lottery and one for tickets. The popup
 * only switches between the views and sets the marks on the tabs; each view fills itself when it
 * is enabled and again on EventItemChanged. Clicks go to a newly built PoolPartyRules, and no
 * handler here redraws anything itself, so the views depend on that event to stay current.
 */
#include "events/pool_party/pool_party_prizes.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/game_event.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "events/pool_party/pool_party_rules.h"
#include "events/shared/prize_row.h"

COMPONENT(PopupEventPoolyPartyPrizes)

void PopupEventPoolyPartyPrizes::OnCreate() {
  // One tab is enough to listen to: when the lottery goes off, the tickets are taken to be on.
  // This holds only while exactly one of the two can be on.
  tabLottery->changed.Connect(*this, [this](bool isOn) {
    ShowView(isOn ? PopupEventPoolPartyPrizeTab::Lottery : PopupEventPoolPartyPrizeTab::Ticket);
  });
}

void PopupEventPoolyPartyPrizes::OnEnable() {
  // The popup listens as well as its views, because the mark on the other tab can change while
  // that view is hidden.
  Listen(EventID::EventItemChanged, *this, [this] { CheckNotify(); });
  CheckNotify();
}

void PopupEventPoolyPartyPrizes::CheckNotify() {
  const PoolPartyRules rules;
  tabLottery->object.Part("notify").SetShown(rules.IsLotteryPrizeWaiting());
  tabTicket->object.Part("notify").SetShown(rules.HasTickets());
}

// The object is shown before its tab is set. ShowView is then called outright, so the right view
// appears even if that tab was already on and reports no change.
void PopupEventPoolyPartyPrizes::Open(PopupEventPoolPartyPrizeTab tab) {
  object.Show();
  (tab == PopupEventPoolPartyPrizeTab::Lottery ? tabLottery : tabTicket)->Set(true);
  ShowView(tab);
}

void PopupEventPoolyPartyPrizes::ShowView(PopupEventPoolPartyPrizeTab tab) {
  DebugCustom::Log("ShowView=" + NameOf(tab));
  // Both are set each time, so exactly one view is visible whichever was shown before.
  viewLottery->SetShown(tab == PopupEventPoolPartyPrizeTab::Lottery);
  viewTicket->SetShown(tab == PopupEventPoolPartyPrizeTab::Ticket);
}

namespace {
class ViewLotteryPrize : public Component {
public:
  FIELDS(textRemainingPrizes, elements)
  void OnEnable() override {
    Listen(EventID::EventItemChanged, *this, [this] { Refresh(); });
    Refresh();
  }

private:
  Ref<Text> textRemainingPrizes;
  Ref<Cells> elements;

  void Refresh() {
    // These rules live only as long as the refresh. The rows may use them while they are filled,
    // but a click comes later and has to build its own.
    const PoolPartyRules rules;
    textRemainingPrizes->text = Localize("Prizes Remaining: {0}", rules.GetRemainingLotteryPrizes());
    elements->Show<ElementLotteryPrize>(rules.data.lotteryPrizes,
                                        [&](ElementLotteryPrize& row, const LotteryPrizeData& prize) {
                                          // The click keeps a reference to the prize, which
                                          // therefore has to be the table's own entry and not a
                                          // copy.
                                          row.Show(prize.number, prize.reward, rules.StateOf(prize),
                                                   [&prize] { PoolPartyRules().ClaimLotteryPrize(prize); });
                                        });
  }
};
COMPONENT(ViewLotteryPrize)

class ViewTicketPrizes : public Component {
public:
  FIELDS(txTicketS, txTicketA, txTicketB, elements)
  void OnEnable() override {
    Listen(EventID::EventItemChanged, *this, [this] { Refresh(); });
    Refresh();
  }

private:
  Ref<Text> txTicketS, txTicketA, txTicketB;
  Ref<Cells> elements;

  void Refresh() {
    const PoolPartyRules rules;
    // Tickets are counted by type, and having many of one does not show in the others.
    txTicketS->text = ToShortString(rules.run.GetTicketHave(PoolPartyTicketType::S));
    txTicketA->text = ToShortString(rules.run.GetTicketHave(PoolPartyTicketType::A));
    txTicketB->text = ToShortString(rules.run.GetTicketHave(PoolPartyTicketType::B));
    elements->Show<EventPrizeRow>(
        rules.data.GetPoolTicketPrizes(), [&](EventPrizeRow& row, const PrizeData& prize, int index) {
          // Stock and availability are both asked by index, so it must remain the prize's place in
          // GetPoolTicketPrizes; a list sorted or filtered for display would claim the wrong
          // prize. The click keeps this index too.
          row.Show(prize.reward, Localize("Stock: {0}", rules.StockOfTicketPrize(index)),
                   StateOfReward(rules.StockOfTicketPrize(index) <= 0, rules.CanTakeTicketPrize(index)),
                   [index] { PoolPartyRules().ClaimTicketPrize(index); });
          // The icon follows the type of ticket that the prize names, and is set on every refresh
          // along with the rest of the row.
          row.object.Part("icTicket").Get<Image>().sprite = Format("item/{0}", int(ItemOf(prize.ticketType)));
        });
  }
};
COMPONENT(ViewTicketPrizes)
}  // namespace
