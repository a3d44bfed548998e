#include "views/price_tag.h"

#include <optional>
#include <utility>

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/records/item_utils.h"
#include "engine/objects/clock.h"
#include "engine/ui/costs.h"

namespace {
class PriceTag : public Component {
public:
  ItemType item = ItemType::GEM;
  std::int64_t price = 0;
  std::optional<Color> usual;
  std::optional<ItemType> taken;  // none: it is free

  void OnFrame() override { Look(); }
  void Look() {
    const bool canPay = ItemUtils::GetQuantityHave(item) >= price;
    object.Get<Text>().color = canPay ? usual : Color::Named(kCantPay);
  }
};
COMPONENT(PriceTag)
}  // namespace

void ShowPrice(Text& label, ItemType item, std::int64_t price) { ShowPrice(label, item, price, ToShortString(price)); }

void ShowPrice(Text& label, ItemType item, std::int64_t price, const std::string& text) {
  PriceTag* tag = label.object.Find<PriceTag>();
  if (!tag) {
    tag = &label.object.Add<PriceTag>();
    tag->usual = label.color;
  }
  tag->item = item, tag->price = price;
  Costs::Mark(label.object, price > 0);
  const std::optional<ItemType> taken = price > 0 ? std::optional(item) : std::nullopt;
  if (std::exchange(tag->taken, taken) != taken && taken) label.object.Get<Costs>().changed = Time::real;
  label.text = text;
  tag->Look();
}

void RefuseForLackOf(ItemType item) {
  const std::string which = RewardData(item, 1).TellLack();
  UIManager::Instance()->Refuse(Localize("Insufficient resources") + "\n" + which, false);
}
