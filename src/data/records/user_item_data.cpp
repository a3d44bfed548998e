#include "data/records/user_item_data.h"

#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/ids/event_id.h"
#include "core/ids/gemstones.h"
#include "data/items/item_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_turret_data.h"
#include "data/user_data.h"

namespace {
constexpr std::int64_t kMost = std::numeric_limits<int>::max();
}  // namespace

void UserItemData::InitData() {
  const GameConfig& config = *GameConfig::Instance();
  gold = config.gold;
  gem = config.gems;
  SetQuantity(ItemType::TOKEN_LEVEL_UP, config.tokens);
}

// Drops items that the game no longer has. A table that could not be read must not cost the player all he has.
void UserItemData::ValidateData() {
  const StaticItemData& table = *GameData::staticData.items;
  if (table.empty()) return;
  std::vector<SavedId> unknown;
  for (const auto& [id, count] : consumables)
    if (!table.Find(ItemType(id))) unknown.push_back(id);
  for (const SavedId id : unknown) SetCount(consumables, id, 0);
  hasDroppedData = !unknown.empty();
}

// ---- counted items
std::int64_t UserItemData::GetQuantityHave(ItemType type) const {
  if (type == ItemType::GOLD) return gold;
  if (type == ItemType::GEM) return gem;
  return consumables.ValueOr(type, 0);
}

void UserItemData::Receive(ItemType type, int quantity) {
  if (quantity > 0) Adjust(type, quantity);
}
void UserItemData::Consume(ItemType type, int quantity) {
  if (quantity > 0) Adjust(type, -quantity);
}

void UserItemData::Adjust(ItemType type, int change) {
  if (type != ItemType::GOLD && type != ItemType::GEM)
    return SetCount(consumables, type, GetQuantityHave(type) + change);
  isDataChanged = true;
  if (type == ItemType::GOLD) {
    gold += change;
    if (gold < 0) gold = 0;
    PostEvent(EventID::AdjustGold, change);
  } else {
    gem += change;
    if (gem < 0) gem = 0;
    PostEvent(EventID::AdjustGem, change);
  }
}

void UserItemData::SetQuantity(ItemType type, int quantity) { SetCount(consumables, type, quantity); }

void UserItemData::SetCount(IdMap<int>& counts, SavedId id, std::int64_t count) {
  if (count > 0)
    counts[id] = int(std::min(count, kMost));
  else if (!counts.Remove(id))
    return;
  isDataChanged = true;
}

// ---- gemstones
int UserItemData::GetQuantityGemstoneHave(GemstoneID id) const { return gemstones.ValueOr(id, 0); }

int UserItemData::GetQuantityUnusedGemstone(GemstoneID id) const {
  int unused = GetQuantityGemstoneHave(id);
  const auto takeAway = [&](const auto& units) {
    for (const auto& [key, unit] : units)
      for (const auto& [slot, gemstone] : unit.addedGemstones) unused -= gemstone == int(id);
  };
  takeAway(User().heroes.acquired);
  takeAway(User().turrets.acquired);
  return std::max(unused, 0);
}

void UserItemData::ReceiveGemstone(GemstoneID id, int quantity) {
  if (id == GemstoneID::NONE) return DebugCustom::LogError("ReceiveGemstone=NONE");
  if (quantity > 0) SetCount(gemstones, id, std::int64_t(gemstones.ValueOr(id, 0)) + quantity);
}

void UserItemData::ConsumeGemstone(GemstoneID id, int quantity) {
  if (quantity <= 0) return;
  if (!gemstones.Has(id)) return DebugCustom::LogError(Format("[RemoveGemstone] Not found key={0}", NameOf(id)));
  SetCount(gemstones, id, std::int64_t(gemstones.ValueOr(id, 0)) - quantity);
}
