// Turrets that the store sells. One that the player has meanwhile got otherwise comes as fragments.
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_turret_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"

namespace {
void PayTurret(const TurretData& turret) {
  const RewardData reward(RewardTurretDetail{turret.id, Quality::COMMON, 1});
  ItemUtils::Receive(WithVipPoints({reward}, turret.priceDollars), "buy_turret", {.showPopup = true});
}

const ProductKind kTurretProducts([](Catalogue& catalogue) {
  for (const TurretData& turret : GameData::staticData.units->turrets)
    if (turret.priceDollars > 0)
      catalogue.Add(turret.productId, turret.priceDollars, [&turret](const Purchase&) { PayTurret(turret); },
                    {.isUsedUp = [&turret](const Purchase&) { return User().turrets.IsAcquired(turret.id); }});
});
}  // namespace
