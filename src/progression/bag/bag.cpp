/*
 * Lists the player's stock and works out what the bag can offer for one thing. ActionsFor sends
 * gears to Forge, gemstones to Combine and the rest to UseItem. Each action carries its own
 * requirement and the function to run; for forging and combining that function only hands out the
 * result, so whoever runs it has to take the price first. The functions hold copies of what they
 * need and may outlive the thing they were made for. IsWaitingForUse decides on the dot, and
 * ItemsInBag sorts by it.
 */
#include "progression/bag/bag.h"

#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/home_screen.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/items/item_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_item_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "progression/artifacts/artifact_popups.h"
#include "views/card_choice.h"
#include "views/shop_doors.h"

namespace {
const ItemData* ItemOf(ItemType type) { return GameData::staticData.items->Find(type); }

// ---- items
std::vector<BagAction> UseItem(const RewardData& thing) {
  // Dereferenced without a test: the type must be in the item table, as ItemsInBag makes sure for
  // what it lists.
  const ItemData& item = *ItemOf(thing.type);
  // Comes before the test of isUseable, so a choice of cards can be opened whatever that flag
  // says.
  if (dynamic_cast<const CardChoiceItemData*>(&item))
    return {{Localize("Choose"), "", [] { return Requirement(); },
             [type = item.type](int) { ShowCardChoice(type, ItemUtils::GetQuantityHave(type)); }}};
  // Makes an action that costs nothing and only leads to another place. Until the stage `opensAt`
  // is reached, its requirement is an obstacle that names the stage. This is tested whenever the
  // requirement is asked, not when the action is made.
  const auto leadTo = [](const char* place, const Action& go, int opensAt = 0) {
    const auto requirement = [opensAt] {
      return HasReached(opensAt) ? Requirement()
                                 : Requirement{.obstacle = CampaignUtils::GetMessageUnlockStage(opensAt)};
    };
    return std::vector<BagAction>{{Localize(place), "", requirement, [go](int) { go(); }}};
  };
  // Refers to leadTo by reference, which holds because it is called only while UseItem runs. The
  // tab is needed at the tap, so it goes by value.
  const auto leadToMarket = [&](ShopTab tab) {
    return leadTo("Market", [tab] { OpenShop(tab); }, CampaignUtils::STAGE_UNLOCK_SHOP);
  };
  const auto leadToChallenge = [&](const char* name, ChallengeType type) {
    return leadTo(name, [type] { HomeScreen::Instance()->OpenChallenge(type); }, CampaignUtils::GetUnlockStage(type));
  };
  switch (item.type) {
    case ItemType::ARTIFACT_SUMMON_TICKET:
    case ItemType::ARTIFACT_DUST: return leadTo("Artifacts", OpenArtifactGallery);
    case ItemType::KEY_DELUXE_CHEST: return leadToMarket(ShopTab::FRAGMENTS);
    case ItemType::KEY_ROYALE_GEMSTONE_CHEST: return leadToMarket(ShopTab::GEMSTONES);
    case ItemType::TOKEN_ARENA: return leadToMarket(ShopTab::ARENA);
    case ItemType::DUNGEON_TOKEN: return leadToMarket(ShopTab::DUNGEON);
    case ItemType::TOKEN_GUILD: return leadToMarket(ShopTab::GUILD);
    case ItemType::MAZE_TOKEN: return leadToMarket(ShopTab::MAZE);
    case ItemType::TICKET_ARENA: return leadToChallenge("Arena", ChallengeType::ARENA);
    case ItemType::TICKET_WORLD_BOSS: return leadToChallenge("World Boss", ChallengeType::WORLD_BOSS);
    case ItemType::TICKET_SPIN: return leadTo("Spin [the lucky wheel]", [] { OpenUI(UIKey::SPIN_NORMAL); });
    case ItemType::TICKET_SPIN_GOLDEN: return leadTo("Spin [the lucky wheel]", [] { OpenUI(UIKey::SPIN_GOLDEN); });
    default: break;
  }
  // Reached only by types that lead nowhere above. An empty list means there is nothing to do with
  // the item, and the bag then shows no button.
  if (!item.isUseable) return {};
  constexpr int kMost = 100;
  // The values follow the order of BagAction's fields, the last being `most`: 250 in stock allow
  // 100 at once, 30 allow all 30.
  return {{Localize("Use"), "", [] { return Requirement(); },
           [type = item.type](int count) { ItemUtils::Use(type, count); }, std::min(thing.quantity, kMost)}};
}

// ---- gears: three become one of a better set; some are the material of two sets
BagAction ForgeInto(const GearData& gear) {
  // The material and the gold, which depends on the set of the gear to be made. They are only
  // named here; `act` takes nothing.
  const Price price{RewardData(RewardGearDetail{gear.MaterialGearID()}, StaticValue::QUANTITY_MATERIAL_GEAR_FORGE),
                    {ItemType::GOLD, gear.setData->goldForge}};
  const RewardData forged(RewardGearDetail{gear.id});
  return {.label = Localize("Forge"),
          .place = "forge_gear",
          .requirement = [price] { return Requirement{price}; },
          .act =
              [forged](int) {
                ItemUtils::Receive({forged}, "forge_gear", {.showPopup = true});
                PostEvent(EventID::ForgeGear, forged.gearDetail->id);
              },
          .result = forged};
}

std::vector<BagAction> Forge(const RewardData& thing) {
  std::vector<BagAction> actions;
  // The table knows what each gear is made from, so the search runs over all gears for those made
  // from this one. It may find none.
  for (const GearData& gear : GameData::staticData.gears->inventory)
    if (gear.MaterialGearID() == thing.gearDetail.value().id) actions.push_back(ForgeInto(gear));
  // Counts on the table listing the weaker gear first. The order matters beyond looks, as the bag
  // picks the first action that can be paid.
  std::ranges::reverse(actions);  // the better one first
  return actions;
}

// ---- gemstones: three become one of the next level
std::vector<BagAction> Combine(const RewardData& thing) {
  const GemstoneID id = thing.gemstoneDetail.value().id;
  const GemstoneData* stone = GameData::staticData.gemstones->Find(id);
  // The next level is the next id: a stone with id 104 becomes 105. If the table has no 105,
  // nothing can be combined.
  if (!stone || !GameData::staticData.gemstones->Find(GemstoneID(int(id) + 1))) return {};
  const Price price{RewardData(RewardGemstoneDetail{id}, StaticValue::GEMSTONE_REQUIRE_COMBINE),
                    {ItemType::GOLD, stone->levelData->goldCombineToNextLevel}};
  const RewardData combined(RewardGemstoneDetail{GemstoneID(int(id) + 1)}, 1);
  return {{.label = Localize("Combine"),
           .place = "combine_gemstone",
           .requirement = [price] { return Requirement{price}; },
           .act = [combined](int) { ItemUtils::Receive({combined}, "combine_gemstone", {.showPopup = true}); },
           .result = combined}};
}
}  // namespace

std::vector<RewardData> ItemsInBag() {
  std::vector<RewardData> things;
  // Types that the item table doesn't know, hidden items and empty counts are left out.
  for (const auto& [type, count] : User().items.consumables)
    if (const ItemData* item = ItemOf(ItemType(type)); item && !item->isHideInventory && count > 0)
      things.emplace_back(item->type, count);
  // The key is true or false, and true comes first. Within both groups the order in which the
  // items were gathered is kept.
  std::ranges::stable_sort(things, std::greater(), &IsWaitingForUse);
  return things;
}

std::vector<RewardData> GearsInBag() {
  std::vector<RewardData> things;
  for (const auto& [id, count] : User().gears.unequipGears)
    if (GameData::staticData.gears->Find(GearID(id)) && count > 0)
      things.emplace_back(RewardGearDetail{GearID(id)}, int(count));
  // Takes a higher id for a stronger gear.
  std::ranges::sort(things, std::greater(), [](const RewardData& gear) { return gear.gearDetail->id; });
  return things;
}

std::vector<RewardData> GemstonesInBag() {
  std::vector<RewardData> things;
  // Goes through the table and asks the stock for each stone, so the list can hold only stones
  // that the table knows.
  for (const GemstoneData& stone : GameData::staticData.gemstones->gemstones)
    if (const int count = User().items.GetQuantityUnusedGemstone(stone.id); count > 0)
      things.emplace_back(RewardGemstoneDetail{stone.id}, count);
  // The last digit of the id ranks the stones: 23 and 13 both rank 3 and keep the table's order,
  // ahead of 12 with rank 2.
  std::ranges::stable_sort(things, std::greater(),
                           [](const RewardData& stone) { return int(stone.gemstoneDetail->id) % 10; });
  return things;
}

std::vector<BagAction> ActionsFor(const RewardData& thing) {
  switch (thing.type) {
    case ItemType::GEARS: return Forge(thing);
    case ItemType::GEMSTONE: return Combine(thing);
    default: return UseItem(thing);
  }
}

bool IsWaitingForUse(const RewardData& thing) {
  // Here something waits as soon as one action can be carried out now. With no actions at all,
  // any_of gives false.
  if (thing.type == ItemType::GEARS || thing.type == ItemType::GEMSTONE)
    return std::ranges::any_of(ActionsFor(thing),
                               [](const BagAction& action) { return action.requirement().WhyNot().empty(); });
  // Other items go by their two flags alone, so an item that merely leads to another place gets no
  // dot unless its data sets both.
  const ItemData* item = ItemOf(thing.type);
  return item && item->isUseable && item->isNotify;
}
