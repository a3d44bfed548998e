// Someone's VIP level on a pennant: cells/vip. Nothing shows below level 1.
#pragma once
#include "engine/objects/model.h"
#include "engine/ui/text.h"

class ObjVip : public Component {
public:
  void LoadVip(int level);
  void LoadVipByPoint(int points);
  void LoadCurrentVip();  // the player's own

  FIELDS(txVip)

private:
  Ref<Text> txVip;
};
