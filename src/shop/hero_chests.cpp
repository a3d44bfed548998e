// Hero chests: opened with keys, else for gems. What is in them is the player's before the popup shows it.
#include "core/event_dispatcher.h"
#include "core/ping_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/items/chest_utils.h"
#include "data/items/item_utils.h"
#include "data/user_data.h"
#include "data/vip_data.h"

namespace {
// Opens one or ten hero chests for keys or gems. PriceOf decides what is paid, both for the labels
// and for the opening itself. A tap first checks the connection; then Open works out the price
// anew, draws the rewards, takes the payment, hands them over, saves and refreshes the buttons.
struct ChestPrice {
  ItemType item;
  int quantity;
  bool CanPay() const { return ItemUtils::GetQuantityHave(item) >= quantity; }
};

// Keys and gems are never mixed.
ChestPrice PriceOf(int chests) {
  constexpr int kGemsForOne = 300, kGemsForTen = 2700;
  const ChestPrice keys{ItemType::KEY_DELUXE_CHEST, chests};
  // Keys pay only if they cover the whole number: with 4 keys, one chest costs a key, while ten
  // cost gems and leave the keys alone.
  if (keys.CanPay()) return keys;
  // Every number but one gets the price for ten, so callers pass 1 or 10. The discount is a
  // fraction: .1 makes 2700 into 2430.
  const float gems = float(chests == 1 ? kGemsForOne : kGemsForTen) * (1 - VipUtils::GetDiscountChestPrice());
  // Rounded, because a float product just below a whole number would lose a gem if it were cut.
  return {ItemType::GEM, int(std::nearbyint(gems))};
}

class ViewHeroChests : public Component {
public:
  FIELDS(btOpenX1, btOpenX10, txKeys)

  void OnCreate() override {
    btOpenX1->clicked.Connect(*this, [this] { AskToOpen(1); });
    btOpenX10->clicked.Connect(*this, [this] { AskToOpen(10); });
  }
  void OnEnable() override { Refresh(); }

private:
  Ref<Button> btOpenX1, btOpenX10;
  Ref<Text> txKeys;

  void Refresh() {
    txKeys->text = std::to_string(ItemUtils::GetQuantityHave(ItemType::KEY_DELUXE_CHEST));
    ShowPrice(*btOpenX1, PriceOf(1));
    ShowPrice(*btOpenX10, PriceOf(10));
  }

  static void ShowPrice(Button& button, const ChestPrice& price) {
    button.object.Part("price").Get<Text>().text = ToShortString(price.quantity);
    button.object.Part("key").SetShown(price.item == ItemType::KEY_DELUXE_CHEST);
    button.object.Part("gem").SetShown(price.item == ItemType::GEM);
  }

  void AskToOpen(int chests) {
    // The answer may come after the view is gone, so the callback holds a Ref and tests it.
    PingManager::Instance()->CheckPing([self = Ref(*this), chests] {
      if (self) self->Open(chests);
    });
  }

  void Open(int chests) {
    const ChestPrice price = PriceOf(chests);
    if (!price.CanPay()) return UIManager::Instance()->ShowToastMessageError(MessageErrorType::NOT_ENOUGH_GEMS);
    const std::vector<RewardData> rewards = ChestUtils::GetRandomRewardChestDeluxe(chests);
    ItemUtils::Consume(price.item, price.quantity, "open_chest_hero");
    ItemUtils::Receive(rewards, "open_chest_hero", {.showPopup = true});
    PostEvent(EventID::OpenChest, chests);
    GameData::userData.Save(true);
    // The payment may have used up the keys, which turns a price from keys to gems.
    Refresh();
  }
};
COMPONENT(ViewHeroChests)
}  // namespace
