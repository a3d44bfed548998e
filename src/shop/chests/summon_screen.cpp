// What hero chests held: cards fly out of the chest, to be turned over one by one or all at once.
#include "core/ids/items.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "shop/chests/big_chest.h"
#include "shop/chests/card_reveal.h"
#include "shop/chests/chest_button.h"
#include "shop/chests/summon_card_tween.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/cell_reward.h"
#include "views/opened_chests.h"
#include "views/tells_of_item.h"

namespace {
// Shows what hero chests held, as cards to turn over and plates for the rest. Open splits the
// rewards, loads both kinds and waits until the screen is in sight before the chest springs. The
// chest's opened signal starts Deal, which hands the cards to the CardReveal and lets them fly.
// When that signals that all is seen, ShowRest brings the plates, the buttons and the offer to
// open again.
class LSummon : public OpenedChestsScreen {
public:
  FIELDS_OF(OpenedChestsScreen, area, AS(cards, "card"), chest, txGemHave, txKeyHave, btOpenAll, hint, goOn, buttons,
            btOpenAgain, btBack, others)

  void OnCreate() override;
  void Open(const OpenedChests& news) override;
  // While the buttons are hidden, the reveal is still going on, so going back hurries it instead
  // of leaving.
  void Back() override { buttons->Shown() ? OpenedChestsScreen::Back() : area->Hurry(); }

private:
  Ref<CardReveal> area;  // with all cards
  std::vector<Ref<CardSummon>> cards;
  Ref<BigChest> chest;
  Ref<Text> txGemHave, txKeyHave;
  Ref<Button> btOpenAll, btBack;
  Ref<Object> hint, goOn, buttons;
  Ref<ChestButton> btOpenAgain;
  Ref<Cells> others;  // what came without a card
  OpenedChests opened;
  // Only the first so many cards are in use; the others stay hidden.
  int cardCount = 0;

  Routine WaitUntilSeen();
  Routine Deal();
  void DealOne(Vec2 from);
  void ShowRest();
  void ShowOthers(const std::vector<RewardData>& rewards);
};
COMPONENT(LSummon)

bool HasCard(const RewardData& reward) { return reward.heroFragmentDetail || reward.turretFragmentDetail; }
}  // namespace

void LSummon::OnCreate() {
  area->seen.Connect(*this, [this] { ShowRest(); });
  chest->opened.Connect(*this, [this] { Start(Deal()); });
  btOpenAll->clicked.Connect(*this, [this] { area->ClickBtOpenAll(); });
  btBack->clicked.Connect(*this, [this] {
    UIManager::Instance()->CloseRewards();
    Back();
  });
}

void LSummon::Open(const OpenedChests& news) {
  opened = news;
  StopRoutines();
  // Must be asked before the next line hides the buttons, as their being shown tells that an
  // earlier opening was finished.
  if (buttons->Shown()) UIManager::Instance()->CloseRewards();  // he opens another one
  for (Object* later : {&btOpenAll->object, &*hint, &*goOn, &*buttons, &others->object}) later->Hide();
  txGemHave->text = Format("{0:n0}", ItemUtils::GetQuantityHave(ItemType::GEM));
  txKeyHave->text = Format("{0:n0}", ItemUtils::GetQuantityHave(ItemType::KEY_DELUXE_CHEST));

  std::vector<RewardData> fragments = opened.rewards;
  // Brings the rewards with a card to the front and keeps the order within both groups. The rest
  // is copied out for the plates before it is erased, since erasing ends the range.
  const auto rest = std::ranges::stable_partition(fragments, HasCard);
  ShowOthers(Shorten({rest.begin(), rest.end()}));
  fragments.erase(rest.begin(), rest.end());
  cardCount = int(fragments.size());
  for (const Ref<CardSummon>& card : cards) card->object.Hide();
  for (std::size_t i = 0; i < fragments.size(); ++i) {
    // A lone card is shown at twice its size by DealOne, hence the sharp look. With more fragments
    // than cards in the layout, at() throws.
    cards.at(i)->isSharp = cardCount == 1;
    cards[i]->Load(fragments[i]);
  }
  chest->Load(opened.chest);
  chest->object.Hide();
  Start(WaitUntilSeen());
}

void LSummon::ShowOthers(const std::vector<RewardData>& rewards) {
  others->Show<TellsOfItem>(rewards, [](TellsOfItem& plate, const RewardData& reward) {
    plate.item = reward.type;
    plate.object.Part("icon").Get<Image>().sprite = LookOf(reward).icon;
    plate.object.Part("label").Get<Text>().text = "+" + ToShortString(reward.quantity);
  });
}

Routine LSummon::WaitUntilSeen() {
  while (!IsInSight()) co_await NextFrame();
  chest->Spring();
}

Routine LSummon::Deal() {
  constexpr float kBetweenCards = .04f, kUntilDealt = .8f;
  const Vec2 from = area->object.ToLocal(chest->object.World());
  // Passes only the cards in use. Several come with the button that opens all, a single one with
  // the hint instead.
  area->Begin({cards.begin(), cards.begin() + cardCount}, cardCount > 1 ? btOpenAll->object : *hint, *goOn);
  // Counts beside the loop, not after it: ten cards have all started after .36 s, well before the
  // chest leaves.
  After(kUntilDealt, [this] { chest->Leave(); });
  if (cardCount == 1) {
    DealOne(from);
    co_return;
  }
  for (int i = 0; i < cardCount; ++i) {
    Object& card = cards[std::size_t(i)]->object;
    card.Show();
    // No delay is given, because the wait in this loop already spaces the cards. The tween turns
    // the random angle back to zero.
    card.Get<SummonCardTween>().MoveToSummonPoint({.at = from, .angle = looks.Range(-90, 90)});
    co_await Seconds(kBetweenCards);
  }
}

// Does without the tween: the card grows from a fifth to double size while it flies to a point
// near the middle of the screen object, not to its place in the layout.
void LSummon::DealOne(Vec2 from) {
  constexpr float kFlight = .3f, kLargeCard = 2;
  Object& card = cards[0]->object;
  card.position = from;
  card.angle = 0;
  card.scale = {.2f, .2f};
  card.Show();
  MoveLocal(card, area->object.ToLocal(object.ToWorld({0, 36})), kFlight);  // it has room, also on low screens
  ScaleTo(card, {kLargeCard, kLargeCard}, kFlight);
}

void LSummon::ShowRest() {
  others->object.Show();
  // A tutorial that points into the buttons must not find another offer there, and chests other
  // than DELUXE are not offered again.
  const bool isOpenedAgain = opened.chest == ChestDetailType::DELUXE && !TutorialController::PointsInto(*buttons);
  btOpenAgain->object.SetShown(isOpenedAgain);
  if (isOpenedAgain) btOpenAgain->Offer(opened.chest, opened.times);
  // Takes all the rewards, those with cards and those on plates alike.
  ShowRewardsOfCards(*buttons, Shorten(opened.rewards));
}
