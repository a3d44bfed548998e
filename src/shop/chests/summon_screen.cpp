// What hero chests held: cards fly out of the chest, to be turned over one by one or all at once.
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/items/item_utils.h"
#include "shop/chests/big_chest.h"
#include "shop/chests/card_reveal.h"
#include "shop/chests/chest_button.h"
#include "views/cells/cell_reward.h"
#include "views/opened_chests.h"

namespace {
class LSummon : public OpenedChestsScreen {
public:
  FIELDS_OF(OpenedChestsScreen, area, AS(cards, "card"), chest, txGemHave, txKeyHave, btOpenAll, btOpenAgain, btBack)

  void OnCreate() override;
  void Open(const OpenedChests& news) override;

private:
  Ref<CardReveal> area;  // with all cards
  std::vector<Ref<CardSummon>> cards;
  std::vector<Vec2> places;  // of the cards, as the layout has them
  Ref<BigChest> chest;
  Ref<Text> txGemHave, txKeyHave;
  Ref<Button> btOpenAll, btBack;
  Ref<ChestButton> btOpenAgain;
  OpenedChests opened;
  int cardCount = 0;

  Routine WaitUntilSeen();
  Routine Deal();
  void FlyOut(int index);
  void ShowRest();
};
COMPONENT(LSummon)
}  // namespace

void LSummon::OnCreate() {
  for (const Ref<CardSummon>& card : cards) places.push_back(card->object.position);
  area->seen.Connect(*this, [this] { ShowRest(); });
  chest->opened.Connect(*this, [this] { Start(Deal()); });
  btOpenAll->clicked.Connect(*this, [this] { area->ClickBtOpenAll(); });
  btBack->clicked.Connect(*this, [this] { Back(); });
}

void LSummon::Open(const OpenedChests& news) {
  opened = news;
  StopRoutines();
  for (Object* later : {&btOpenAll->object, &btOpenAgain->object, &btBack->object}) later->Hide();
  txGemHave->text = Format("{0:n0}", ItemUtils::GetQuantityHave(ItemType::GEM));
  txKeyHave->text = Format("{0:n0}", ItemUtils::GetQuantityHave(ItemType::KEY_DELUXE_CHEST));

  cardCount = 0;
  for (const Ref<CardSummon>& card : cards) card->object.Hide();
  for (const RewardData& reward : opened.rewards)
    if (reward.heroFragmentDetail || reward.turretFragmentDetail) cards.at(std::size_t(cardCount++))->Load(reward);
  chest->Load(opened.chest);
  chest->object.Hide();
  Start(WaitUntilSeen());
}

// The screen is there before its pictures are painted.
Routine LSummon::WaitUntilSeen() {
  while (object.Find<Group>() && object.Get<Group>().alpha < 1) co_await NextFrame();
  chest->Spring();
}

Routine LSummon::Deal() {
  constexpr float kBetweenCards = .04f, kUntilDealt = .8f;
  area->Begin({cards.begin(), cards.begin() + cardCount}, *btOpenAll);
  After(kUntilDealt, [this] { chest->object.Hide(); });
  for (int i = 0; i < cardCount; ++i) {
    FlyOut(i);
    co_await Seconds(kBetweenCards);
  }
}

void LSummon::FlyOut(int index) {
  constexpr float kFlight = .3f, kLargeCard = 2;
  const bool isAlone = cardCount == 1;
  Object& card = cards[std::size_t(index)]->object;
  card.position = area->object.ToLocal(chest->object.World());
  card.scale = {.2f, .2f};
  card.Show();
  MoveLocal(card, isAlone ? Vec2{0, 60} : places[std::size_t(index)], kFlight, {.ease = Ease::OUT_BACK});
  ScaleTo(card, isAlone ? Vec2{kLargeCard, kLargeCard} : Vec2{1, 1}, kFlight);
  const float turn = looks.Range(-200, 200);
  Animate(card, kFlight, [&card, turn](float part) { card.angle = turn * (1 - part); });
}

void LSummon::ShowRest() {
  btBack->object.Show();
  const bool isOpenedAgain = opened.chest == ChestDetailType::DELUXE;
  btOpenAgain->object.SetShown(isOpenedAgain);
  if (isOpenedAgain) btOpenAgain->Offer(opened.chest, opened.times);
  ShowRewards(Shorten(opened.rewards));
}
