#include "shop/vip/vip_description.h"

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/game_data.h"
#include "data/profile/vip_data.h"

std::string GetVipDescription(int vipLevel) {
  const VipData* vip = GameData::staticData.vip->GetData(vipLevel);
  if (!vip) return "";
  std::string lines;
  const auto add = [&](float bonus, const std::string& line) {
    if (bonus > 0) lines += line + "\n";
  };
  const auto share = [&](float bonus, const std::string& line) { add(bonus, Localize(line, ToStringRate(bonus))); };
  const auto turns = [&](int bonus, const std::string& line) { add(float(bonus), Localize(line, bonus)); };
  const auto grouped = [](int amount) { return Format("{0:n0}", amount); };

  share(vip->afkExpBonus, "Idle EXP increased by: <color=yellow>+{0}</color>");
  share(vip->afkGoldBonus, "Idle Gold increased by: <color=yellow>+{0}</color>");
  share(vip->afkTokenBonus, "Idle Training Badges increased by: <color=yellow>+{0}</color>");
  add(float(vip->dailyFreeGold), Localize("Daily free gold: <color=yellow>+{0}</color>", grouped(vip->dailyFreeGold)));
  add(float(vip->dailyFreeGems), Localize("Daily free gems: <color=cyan>+{0}</color>", grouped(vip->dailyFreeGems)));
  add(float(vip->dailyFreeGold), Localize("Free gold and gems come by themselves with each new day."));
  turns(vip->dailyGoldFarmingExtraTurns, "Extra daily Challenge attempts at Gold Farming: <color=yellow>+{0}</color>");
  turns(vip->dailyBossHuntingExtraTurns, "Extra daily Challenge attempts at Boss Hunting: <color=yellow>+{0}</color>");
  turns(vip->dailyWorldBossExtraTurns, "Extra daily Challenge attempts at World Boss: <color=yellow>+{0}</color>");
  share(vip->pvpAttackBonus, "Arena Team's Attack bonus: <color=yellow>+{0}</color>");
  share(vip->pvpHpBonus, "Arena Team's HP bonus: <color=yellow>+{0}</color>");
  share(vip->discountPriceChest, "Discount on the gem cost of chests in the shop: <color=yellow>{0}</color>");
  share(vip->summonRateIncrease, "Increased summoning rate of SR heroes: <color=yellow>{0}</color>");
  if (vip->unlockX2IdleSpeed)
    lines += Format("<color=yellow>{0}</color>", Localize("Speed up Idle, collect maximum rewards in only 6 hours"));
  return lines;
}
