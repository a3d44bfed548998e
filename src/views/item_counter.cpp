// Shows how many of a plain item the player holds, follows when that changes, and tells who taps it what the item is
// for.
#include "core/ids/items.h"
#include "core/shown_numbers.h"
#include "data/records/item_utils.h"
#include "engine/engine.h"
#include "views/cells/cell_look.h"
#include "views/tells_of_item.h"

namespace {
class ItemCounter : public Component {
public:
  ItemType item = ItemType::GOLD;
  FIELDS(item, icon, label)

  void OnCreate() override {
    icon->sprite = LookOf({item, 1}).icon;
    object.Get<Button>().clicked.Connect(*this, [this] { TellOfItem(item); });
  }
  void OnEnable() override { Follow(); }
  void OnFrame() override { Follow(); }

private:
  Ref<Image> icon;
  Ref<Text> label;
  int shown = -1;

  void Follow() {
    const int held = ItemUtils::GetQuantityHave(item);
    if (std::exchange(shown, held) != held) label->text = ToShortString(held);
  }
};
COMPONENT(ItemCounter)
}  // namespace
