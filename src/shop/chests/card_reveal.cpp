/*
 * Leads the player through a deal of cards, from the first flight to `seen`. Begin takes the
 * cards; taps, the open-all button and the back key flip them, and End closes the round. Two
 * measures run side by side: a card counts as open as soon as its flip starts, but cardRemaining
 * falls only when the flip has ended. The round ends by itself after the last flip, or earlier by
 * a tap once all lie open.
 */
#include "shop/chests/card_reveal.h"

#include <algorithm>
#include <cmath>

#include "core/debug_custom.h"
#include "core/ui/base_ui.h"
#include "engine/base/random.h"
#include "engine/ui/widget_sound.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/cell_reward.h"

COMPONENT(CardReveal)

namespace {
// On what lies behind the cards.
class TurnsNextCard : public Component {
public:
  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      for (CardReveal* cards : object.FindAbove<BaseUI>()->object.FindBelow<CardReveal>()) cards->TurnNext();
    });
  }
};
COMPONENT(TurnsNextCard)
}  // namespace

void ShowRewardsOfCards(Object& buttons, const std::vector<RewardData>& rewards) {
  // A lesson points at a button, and the screen tells all already. What a late purchase brings lies over both.
  const bool isPointedAt = TutorialController::PointsInto(buttons);
  buttons.Get<Canvas>().Enable(!isPointedAt);
  isPointedAt ? buttons.Show() : ShowRewards(rewards, {.buttons = buttons});
}

void CardReveal::OnCreate() {
  // The cards are connected here once, not in Begin, so those dealt later must be among the ones
  // below this object; another's turn would not be counted.
  for (CardSummon* card : object.FindBelow<CardSummon>()) {
    card->turned.Connect(*this, [this] { OnCardOpenDone(); });
    card->tapped.Connect(*this, [this, card] { card->IsOpened() ? TapOn() : Turn(*card); });
  }
}

void CardReveal::Begin(std::vector<Ref<CardSummon>> dealt, Object& shownHelp, Object& shownLast) {
  constexpr float kUntilShuffle = .3f, kUntilHelp = .8f;
  cards = std::move(dealt);
  help = shownHelp;
  goOn = shownLast;
  goOn->Hide();
  cardRemaining = int(cards.size());
  canTapOn = isDealt = false;
  if (cardRemaining > 1) After(kUntilShuffle, [] { PlayWidgetSound("sfx_card_deal"); });
  After(kUntilHelp, [this] {
    isDealt = true;
    // A Hurry that came during the flight is spent here, so it can't open the next deal as well.
    std::exchange(isHurried, false) ? ClickBtOpenAll()
                                    : help->SetShown(IsAnyFaceDown() && !TutorialController::IsTeaching());
  });
}

bool CardReveal::IsAnyFaceDown() const {
  return std::ranges::any_of(cards, [](const Ref<CardSummon>& card) { return !card->IsOpened(); });
}

void CardReveal::Turn(CardSummon& card) {
  card.object.SetLast();  // its light falls on the others
  card.Flip();
  CheckIfAllAreOpen();
  if (card.FxType() == CardOpenType::YELLOW) ShakeCamera();
}

void CardReveal::CheckIfAllAreOpen() {
  constexpr float kGlance = .8f;
  if (IsAnyFaceDown()) return;
  help->Hide();
  // Flips may still be running after the glance. With three cards and one still turning,
  // cardRemaining is 1 and a tap may lead on; at 0 the end is already on its way and a tap must
  // not bring a second.
  After(kGlance, [this] {
    canTapOn = cardRemaining > 0;
    goOn->SetShown(canTapOn);
  });
}

void CardReveal::TapOn() {
  if (!std::exchange(canTapOn, false)) return;
  // Flips that end after this find 0 and return at once in OnCardOpenDone, so `seen` isn't told
  // again.
  cardRemaining = 0;
  End();
}

void CardReveal::End() {
  isDealt = false;
  goOn->Hide();
  seen();
}

void CardReveal::Hurry() {
  if (!isDealt)
    isHurried = true;  // until they lie there
  else
    IsAnyFaceDown() ? ClickBtOpenAll() : TapOn();
}

void CardReveal::TurnNext() {
  if (cardRemaining <= 0) return;  // the next ones are still in their chest
  const auto next = std::ranges::find_if(cards, [](const Ref<CardSummon>& card) { return !card->IsOpened(); });
  if (next == cards.end()) return TapOn();
  PlayWidgetSound("sfx_card_flip");
  Turn(**next);
}

void CardReveal::ClickBtOpenAll() {
  bool isAnyYellow = false;
  for (const Ref<CardSummon>& card : cards) {
    // Read before Flip, which marks the card as open. A yellow card that was open already doesn't
    // shake the others again.
    isAnyYellow |= card->FxType() == CardOpenType::YELLOW && !card->IsOpened();
    card->Flip();
  }
  CheckIfAllAreOpen();
  isAnyYellow ? ShakeCamera() : PlayWidgetSound("sfx_click");
}

void CardReveal::ShakeCamera() {
  // Two swings at once would both move the object.
  Stop(shaking);
  shaking = Start(Swing());
  PlayWidgetSound("sfx_legendary");
}

Routine CardReveal::Swing() {
  // With the defaults 10 * .3 gives 3 swings of .1 seconds, reaching 100, 66.7 and 33.3 before
  // rounding. There are at least 2, however short the shake.
  const int swings = std::max(int(float(shakeVibrato) * shakeDuration), 2);
  float angle = looks.Range(0, 360);
  for (int left = swings; left > 0; --left) {
    const Vec2 aside = Vec2{shakeStrength * float(left) / float(swings), 0}.Turned(angle);
    co_await MoveLocal(object, {std::round(aside.x), std::round(aside.y)}, shakeDuration / float(swings));
    angle += 180 + looks.Range(-shakeRandomness, shakeRandomness);
  }
  // The last swing still ends off centre, so the object has to be put back.
  object.position = {};
}

void CardReveal::OnCardOpenDone() {
  constexpr float kLook = .5f;
  if (cardRemaining <= 0) return;  // he has tapped on
  --cardRemaining;
  DebugCustom::LogFormat("cardRemaining={0}", cardRemaining);
  if (cardRemaining > 0) return;
  canTapOn = false;
  After(kLook, [this] { End(); });
}
