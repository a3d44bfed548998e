// Chests of gemstones and gear. The royal gemstone chests open only with keys, which the store sells.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/item_utils.h"
#include "data/user_data.h"
#include "shop/chests/chest_button.h"
#include "shop/shelf.h"

namespace {
// Shows the gemstone chests, locked until a campaign stage is reached, and offers either to open a
// royal chest or to buy keys for it. Refresh derives everything from the stage and the current key
// count, and runs on enabling and after the events for opened chests and bought keys. A second
// component in here fills a label about when gear can be worn.
class ViewShopGemstones : public Shelf {
public:
  FIELDS_OF(Shelf, btOpenRoyaleX1, btOpenRoyaleX5, btBuyRoyaleX1, btBuyRoyaleX5, rare, royale)

  int OpensAt() const override { return CampaignUtils::STAGE_UNLOCK_GEMSTONES; }
  bool HasNews() const override { return Keys() > 0; }

  void OnCreate() override {
    Listen({EventID::OpenChest, EventID::BuyKeyGemstoneRoyaleSuccess}, *this, [this] { Refresh(); });
  }
  void OnEnable() override { Refresh(); }

private:
  Ref<ChestButton> btOpenRoyaleX1, btOpenRoyaleX5;
  Ref<Button> btBuyRoyaleX1, btBuyRoyaleX5;
  Ref<Object> rare, royale;

  static int Keys() { return ItemUtils::GetQuantityHave(ItemType::KEY_ROYALE_GEMSTONE_CHEST); }

  void Refresh() {
    const bool isLocked = !HasReached(OpensAt());
    for (const Ref<Object>& chest : {rare, royale}) {
      chest->Part("buttons").SetShown(!isLocked);
      // The label is emptied once the stage is reached, so an old unlock message does not stay.
      chest->Part("txUnlock").Get<Text>().text = isLocked ? CampaignUtils::GetMessageUnlockStage(OpensAt()) : "";
    }
    // Opening and buying exclude each other for each size: with 3 keys, the single chest can be
    // opened while the five still offer keys.
    btOpenRoyaleX1->object.SetShown(Keys() >= 1);
    btBuyRoyaleX1->object.SetShown(Keys() < 1);
    btOpenRoyaleX5->object.SetShown(Keys() >= 5);
    btBuyRoyaleX5->object.SetShown(Keys() < 5);
  }
};
COMPONENT(ViewShopGemstones)

// On a text beside a chest of gear, which is sold before anybody can wear it.
class TellsWhenGearIsWorn : public Component {
public:
  void OnEnable() override {
    constexpr int kWornFrom = CampaignUtils::STAGE_UNLOCK_GEARS;
    // Worked out on enabling only, so a label already on screen keeps its text until it is enabled
    // again.
    object.Get<Text>().text =
        HasReached(kWornFrom) ? "" : Localize("To be worn from stage {0} on", CampaignUtils::GetStageNameId(kWornFrom));
  }
};
COMPONENT(TellsWhenGearIsWorn)
}  // namespace
