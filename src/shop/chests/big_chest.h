// A chest of the shop in full size. It lands, trembles and bursts open.
#pragma once
#include "core/ids/chests.h"
#include "engine/engine.h"

class BigChest : public Component {
public:
  ChestDetailType chest = ChestDetailType::DELUXE;
  Signal<> opened;

  void Load(ChestDetailType newChest);
  void Burst();

  FIELDS(chest, lid, body, sparks)
  void OnCreate() override;
  void OnEnable() override { Load(chest); }

private:
  Ref<Image> lid, body;
  Ref<Particles> sparks;
};
