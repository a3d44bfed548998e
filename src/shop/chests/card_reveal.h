// On the object that holds a summon's cards: the player turns them over one by one or all at once, and a rare hero
// shakes them all.
#pragma once
#include "core/ui/base_ui.h"
#include "shop/chests/card_summon.h"

// At the end all that the cards brought, with the screen's buttons beside it. Who puts it away leaves the screen.
void ShowRewardsOfCards(Object& buttons, const std::vector<RewardData>& rewards);

class CardReveal : public Component {
public:
  Signal<> seen;  // a moment after the last card has turned, or as he taps on

  // Called as the cards begin to fly. `help` shows while one lies face down: a button for several, a hint for one.
  // `goOn` tells who has looked at them all that a tap leads on.
  void Begin(std::vector<Ref<CardSummon>> dealt, Object& help, Object& goOn);
  void ClickBtOpenAll();
  void TurnNext();  // for who taps beside the cards
  void Hurry();     // for the back key: shows what is still hidden

  float shakeDuration = .3f, shakeStrength = 100;
  int shakeVibrato = 10;       // swings a second
  float shakeRandomness = 90;  // degrees by which each may miss the way back
  FIELDS(shakeDuration, shakeStrength, shakeVibrato, shakeRandomness)
  void OnCreate() override;

private:
  std::vector<Ref<CardSummon>> cards;
  Ref<Object> help, goOn;
  int cardRemaining = 0;
  bool isDealt = false, isHurried = false;
  bool canTapOn = false;  // all lie open, and he has had a glance at them
  RoutineId shaking;

  bool IsAnyFaceDown() const;
  void Turn(CardSummon& card);
  void CheckIfAllAreOpen();
  void TapOn();
  void End();
  void ShakeCamera();
  Routine Swing();
  void OnCardOpenDone();
};
