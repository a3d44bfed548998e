/*
 * Rolls a featured hero's summon and shows the outcome as cards to turn over. SummonForEvolution
 * has the rules spend the scrolls and give the rewards first and opens the result screen
 * afterwards, so the cards merely reveal what the player already owns. The screen deals one card
 * or ten, hands them to objArea and, when that reports them seen, shows the buttons and the option
 * to roll again. Rolling again goes back through SummonForEvolution, with a new screen for the new
 * rolls.
 */
#include "events/hero_evolution/evolution_reveal.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "events/hero_evolution/evolution_rules.h"
#include "shop/chests/card_reveal.h"
#include "shop/chests/summon_card_tween.h"
#include "views/cells/cell_reward.h"
#include "views/price_tag.h"

namespace {
class LSummonEvolution : public BaseUI {
public:
  void Open(HeroID hero, const std::vector<RewardData>& rolled) {
    heroId = hero;
    // Must be set before the lines below, since IsSummonX10 judges by the number of rewards.
    rewards = rolled;
    groupX1->SetShown(!IsSummonX10());
    groupX10->SetShown(IsSummonX10());
    txScrollHave->text = Format("{0:n0}", ItemUtils::GetQuantityHave(ItemType::SUMMON_SCROLL_LIMITED));
    IsSummonX10() ? DealTen() : DealOne();
    IsSummonX10() ? objArea->Begin(cardX10, btOpenAll->object, *goOn) : objArea->Begin({cardX1}, *hint, *goOn);
  }

  Vec2 cardX1BeginPosition;  // the deck's: the ten come from there too
  FIELDS_OF(BaseUI, cardX1BeginPosition, btBack, btOpenAll, hint, goOn, txScrollHave, objArea, groupX1, cardX1, buttons,
            btOpenAgainX1, groupX10, AS(cardX10, "card"), btOpenAgainX10)

  void OnCreate() override {
    btBack->clicked.Connect(*this, [this] {
      UIManager::Instance()->CloseRewards();
      Back();
    });
    btOpenAll->clicked.Connect(*this, [this] { objArea->ClickBtOpenAll(); });
    // The refused signal counts as well, so a tap with too few scrolls still gets the message
    // about them.
    for (const auto& [button, times] : {std::pair(btOpenAgainX1, 1), {btOpenAgainX10, 10}})
      for (Signal<>* tapped : {&button->clicked, &button->refused})
        tapped->Connect(*this, [this, times] { OpenAgain(times); });
    objArea->seen.Connect(*this, [this] { ShowRest(); });
  }
  // Until the buttons are shown, going back speeds up the reveal instead of closing, so the rolls
  // aren't skipped unseen.
  void Back() override { buttons->Shown() ? BaseUI::Back() : objArea->Hurry(); }

private:
  Ref<Button> btBack, btOpenAll, btOpenAgainX1, btOpenAgainX10;
  Ref<Text> txScrollHave;
  Ref<CardReveal> objArea;
  Ref<Object> hint, goOn, buttons, groupX1, groupX10;
  Ref<CardSummon> cardX1;
  std::vector<Ref<CardSummon>> cardX10;
  HeroID heroId = HeroID::NONE;
  std::vector<RewardData> rewards;

  bool IsSummonX10() const { return rewards.size() > 1; }

  void DealOne() {
    cardX1->Load(rewards.at(0));
    // The card starts at the deck and glides to the origin of its parent in 0.3 seconds.
    cardX1->object.position = cardX1BeginPosition;
    MoveLocal(cardX1->object, {}, .3f);
  }

  void DealTen() {
    constexpr float kBetweenCards = .04f;
    // The loop runs over the cards, so there must be a reward for each of them: at() throws
    // otherwise. The cards leave the deck one after another, the tenth 9 * 0.04 = 0.36 seconds
    // after the first.
    for (std::size_t i = 0; i < cardX10.size(); ++i) {
      cardX10[i]->Load(rewards.at(i));
      cardX10[i]->object.Get<SummonCardTween>().MoveToSummonPoint(
          {.at = cardX1BeginPosition, .delay = float(i) * kBetweenCards});
    }
  }

  void ShowRest() {
    Button& again = IsSummonX10() ? *btOpenAgainX10 : *btOpenAgainX1;
    // Asked now and not when the screen opens, so price and greyness follow the scrolls held at
    // this moment. There is one reward for each roll, so their number is also the number of rolls
    // to repeat.
    OfferSummonForEvolution(again, int(rewards.size()));
    again.object.Show();
    ShowRewardsOfCards(*buttons, Shorten(rewards));
  }

  void OpenAgain(int times) {
    // Copied first, so that nothing of this screen is read once it has been closed.
    const HeroID hero = heroId;
    // With too few scrolls the screen stays open, and the call below does no more than tell the
    // player so.
    if (ItemUtils::GetQuantityHave(ItemType::SUMMON_SCROLL_LIMITED) >= times) {  // for a fresh one
      UIManager::Instance()->CloseRewards();
      FinishClosing();
    }
    SummonForEvolution(hero, times);
  }
};
COMPONENT(LSummonEvolution)
}  // namespace

void OfferSummonForEvolution(Button& button, int times) {
  ShowPrice(button.object.Part("price").Get<Text>(), ItemType::SUMMON_SCROLL_LIMITED, times);
  button.SetInteractable(ItemUtils::GetQuantityHave(ItemType::SUMMON_SCROLL_LIMITED) >= times);
}

bool SummonForEvolution(HeroID heroId, int times) {
  const std::vector<RewardData> rewards = EvolutionRules(heroId).Summon(times);
  if (rewards.empty()) {
    UIManager::Instance()->Refuse(RewardData(ItemType::SUMMON_SCROLL_LIMITED, times).TellLack(), false);
    return false;
  }
  OpenUI<LSummonEvolution>(UIKey::EVENT_HERO_EVOLUTION_SUMMON_RESULT,
                           [=](LSummonEvolution& screen) { screen.Open(heroId, rewards); });
  // The hero's screen listens for this and reloads.
  PostEvent(EventID::SummonHeroEvolution);
  return true;
}
