// What the game knows of each plain item: its names, its record, its use. The table is GameData::staticData.items.
#pragma once
#include "core/ids/items.h"
#include "data/reward.h"
#include "data/static_table.h"

struct ItemData {
  ItemType type{};
  ItemCategory category = ItemCategory::NONE;  // whose record counts it
  std::string displayName, description;        // English
  std::string bgItem = "common";               // the colour of its cell
  std::string icon;                            // a sprite; else the one of its number in content/sprites/item.json
  int value = 0;                               // hours of a time machine, pieces of dust for an artifact
  bool isUseable = false;                      // from the inventory
  bool isNotify = false;                       // the inventory shows a red dot while one is held
  bool isHideInventory = false;
  FIELDS(type, category, displayName, description, bgItem, icon, value, isUseable, isNotify, isHideInventory)

  virtual ~ItemData() = default;
  virtual std::string GetName() const;  // in the player's language
  virtual std::string GetDescription() const;
  std::string Icon() const;                                // the sprite's name
  std::vector<RewardData> GetUseRewards(int count) const;  // what using so many gives
};

struct EvolutionStoneData : ItemData {
  FactionType faction = FactionType::NONE;
  FIELDS_OF(ItemData, faction)

  std::string GetName() const override;
  std::string GetDescription() const override;
  std::string GetFactionName() const;
  static ItemType GetStoneItemType(FactionType faction);  // evolves the faction's units
};

// The player chooses one of its rewards.
struct CardChoiceItemData : ItemData {
  std::vector<RewardData> rewards;
  FIELDS_OF(ItemData, rewards)

  virtual std::vector<RewardData> GetPoolRewards() const { return rewards; }
};

// Also fragments of every turret and of the heroes that can be summoned.
struct CardSelectHeroData : CardChoiceItemData {
  bool isSpecial = false;  // more fragments, and of all heroes
  FIELDS_OF(CardChoiceItemData, isSpecial)

  std::vector<RewardData> GetPoolRewards() const override;
};

struct StaticItemData : StaticTable<ItemData, &ItemData::type> {
  StaticItemData();
};
