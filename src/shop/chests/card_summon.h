// A card with fragments of a hero or a turret, face down until it is turned over.
#pragma once
#include "views/cells/card_unit.h"

class CardSummon : public Component {
public:
  Signal<> tapped, turned;

  void Load(const RewardData& newFragments);
  void Flip();
  bool IsOpened() const { return isOpened; }
  bool IsGrand() const { return isGrand; }  // a rare hero

  FIELDS(turner, back, glow, front, look, txName, txQuantity, faction, tier, rays, sparks, stars)
  void OnCreate() override;

private:
  Ref<Clips> turner;
  Ref<Image> back, glow, front, faction, tier;
  Ref<Puppet> look;
  Ref<Text> txName, txQuantity;
  Ref<Object> rays;
  Ref<Particles> sparks, stars;
  bool isOpened = false, isGrand = false;
};
