// Opens chests for keys when there are enough, else for gems; the two are never mixed.
//   { "name": "btOpenX10", "use": "cells/chest_button", "ChestButton": { "chest": "DELUXE", "times": 10 } }
#pragma once
#include "core/ids/chests.h"
#include "engine/engine.h"

class ChestButton : public Component {
public:
  ChestDetailType chest = ChestDetailType::DELUXE;
  int times = 1;
  bool isAgain = false;  // below what they held: it doesn't ask for a connection once more
  void Offer(ChestDetailType newChest, int newTimes);  // instead of what the layout says

  FIELDS(chest, times, isAgain, label, icon, txPrice, notify)
  void OnCreate() override;
  void OnEnable() override { Refresh(); }

private:
  Ref<Image> icon;
  Ref<Text> label, txPrice;
  Ref<Object> notify;  // his keys are enough

  std::string usualLook;  // another one tells that it takes gems where it has taken keys

  void Refresh();
  void Open();
  void AskForGems(int gems);
  void Pay(int most);  // what he has agreed to, though a member's discount may have ended since
};
