// A chest of the shop in full size. It lands, trembles and bursts open.
#pragma once
#include "core/ids/chests.h"
#include "engine/engine.h"

class BigChest : public Component {
public:
  ChestDetailType chest = ChestDetailType::DELUXE;
  Signal<> opened;

  void Load(ChestDetailType newChest);
  void Land();    // shows it, still shut
  void Burst();   // after it has trembled
  void Spring();  // shows it, and it is open at once
  void Leave();   // fades, as open as it is

  FIELDS(chest, lid, body, inside, sparks)
  void OnCreate() override;
  void OnEnable() override { Load(chest); }

private:
  Ref<Image> lid, body, inside;
  Ref<Particles> sparks;
};
