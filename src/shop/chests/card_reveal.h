// On the object that holds a summon's cards: the player turns them over one by one or all at once, and a rare hero
// shakes them all.
#pragma once
#include "shop/chests/card_summon.h"

class CardReveal : public Component {
public:
  Signal<> seen;  // a moment after the last card has turned

  // Called as the cards begin to fly. `openAll` shows while there are several to turn.
  void Begin(std::vector<Ref<CardSummon>> dealt, Button& openAll);
  void ClickBtOpenAll();

  float shakeDuration = .3f, shakeStrength = 100;
  FIELDS(shakeDuration, shakeStrength)
  void OnCreate() override;

private:
  std::vector<Ref<CardSummon>> cards;
  Ref<Button> btOpenAll;
  int cardRemaining = 0;

  void ShakeCamera();
  void OnCardOpenDone();
};
