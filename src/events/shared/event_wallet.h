// The player's gold and gems, as of the last Reload: a prize is counted only when its screen has shown it.
// cells/event_wallet.
#pragma once
#include "engine/engine.h"

class EventWallet : public Component {
public:
  void Reload();
  FIELDS(txGoldHave, txGemHave)

private:
  Ref<Text> txGoldHave, txGemHave;
};
