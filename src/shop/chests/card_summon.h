// A card with fragments of a hero or a turret, face down until it is turned over.
#pragma once
#include "views/cells/card_unit.h"

ENUM(CardOpenType, BLUE, VIOLET, YELLOW)  // a common hero, a turret, a rare hero

class CardSummon : public Component {
public:
  bool isSharp = false;  // for one that is drawn twice as large
  Signal<> tapped, turned;

  void Load(const RewardData& newFragments);
  void Flip();
  bool IsOpened() const { return isOpened; }
  CardOpenType FxType() const { return fxType; }

  FIELDS(AS(isSharp, "sharp"), turner, back, glow, front, foot, look, mark, txName, txQuantity, faction, tier, rays,
         sparks, stars)
  void OnCreate() override;

private:
  Ref<Clips> turner;
  Ref<Image> back, glow, front, foot, mark, faction, tier;
  Ref<Puppet> look;
  Ref<Text> txName, txQuantity;
  Ref<Object> rays;
  Ref<Particles> sparks, stars;
  bool isOpened = false;
  CardOpenType fxType = CardOpenType::BLUE;

  std::string Painted(const std::string& sprite) const;
};
