// On the picture of a plain item: a tap tells what the item is for.
//   { "name": "icon", "Image": { "sprite": "icon/gem" }, "Button": {}, "TellsOfItem": { "item": "GEM" } }
#pragma once
#include "core/ids/items.h"
#include "engine/engine.h"

void TellOfItem(ItemType item);

class TellsOfItem : public Component {
public:
  ItemType item = ItemType::GOLD;
  FIELDS(item)
  void OnCreate() override;
};
