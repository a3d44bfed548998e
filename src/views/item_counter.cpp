// Shows how many of a plain item the player holds, and follows when that changes.
#include "core/ids/items.h"
#include "core/shown_numbers.h"
#include "data/records/item_utils.h"
#include "engine/engine.h"
#include "views/cells/cell_look.h"

namespace {
class ItemCounter : public Component {
public:
  ItemType item = ItemType::GOLD;
  FIELDS(item, icon, label)

  void OnCreate() override { icon->sprite = LookOf(RewardData(item, 1)).icon; }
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
