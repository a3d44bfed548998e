// Someone's VIP level on a pennant: cells/vip. Nothing shows below level 1.
#pragma once
#include "engine/objects/model.h"
#include "engine/ui/text.h"

class ObjVip : public Component {
public:
  void LoadVip(int level);
  void LoadVipOf(const std::string& playerId, int points);
  void LoadCurrentVip();  // the player's own

  FIELDS(txVip)
  void OnBuilt() override;  // it may begin hidden

private:
  Ref<Text> txVip;
  bool isOwn = false;
};
