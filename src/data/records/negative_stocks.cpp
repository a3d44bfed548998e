#include "data/records/negative_stocks.h"

#include "data/records/base_user_data.h"
#include "data/records/user_ability_data.h"
#include "data/records/user_artifact_data.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_turret_data.h"
#include "data/user_data.h"

namespace {
template <class Number>
void RaiseToZero(BaseUserData& record, Number& stock) {
  if (stock >= 0) return;
  stock = 0;
  record.isDataChanged = true;
}

template <class Counts>
void RemoveNegative(BaseUserData& record, Counts& counts) {
  for (const auto& [id, count] : Counts(counts))
    if (count < 0) record.isDataChanged |= counts.Remove(id);
}
}  // namespace

void ClearNegativeStocks(UserData& user) {
  RaiseToZero(user.items, user.items.gold);
  RaiseToZero(user.items, user.items.gem);
  RemoveNegative(user.items, user.items.consumables);
  RemoveNegative(user.items, user.items.gemstones);
  RemoveNegative(user.heroes, user.heroes.fragments);
  RemoveNegative(user.turrets, user.turrets.fragments);
  RemoveNegative(user.gears, user.gears.unequipGears);
  RaiseToZero(user.abilities, user.abilities.talentPoints);
  RemoveNegative(user.artifacts, user.artifacts.fragments);
  RemoveNegative(user.artifacts, user.artifacts.universal);
  for (UserArtifact& artifact : user.artifacts.inventory) RaiseToZero(user.artifacts, artifact.exp);
}
