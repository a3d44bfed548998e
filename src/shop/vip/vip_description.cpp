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
  const auto share = [&](float bonus, const std::string& label, const char* sign = "+") {
    add(bonus, Format("{0}: <color=yellow>{1}{2}</color>", label, sign, ToStringRate(bonus)));
  };
  const auto turns = [&](int bonus, const std::string& label) {
    add(float(bonus), Format("{0}: <color=yellow>+{1}</color>", label, bonus));
  };
  const auto grouped = [](int amount) { return Format("{0:n0}", amount); };

  share(vip->afkExpBonus, Localize("Idle EXP increased by"));
  share(vip->afkGoldBonus, Localize("Idle Gold increased by"));
  share(vip->afkTokenBonus, Localize("Idle Tokens increased by"));
  add(float(vip->dailyFreeGold), Localize("Daily free gold: <color=yellow>+{0}</color>", grouped(vip->dailyFreeGold)));
  add(float(vip->dailyFreeGems), Localize("Daily free gems: <color=cyan>+{0}</color>", grouped(vip->dailyFreeGems)));
  turns(vip->dailyGoldFarmingExtraTurns, Localize("Extra daily Challenge attempts at Gold Farming"));
  turns(vip->dailyBossHuntingExtraTurns, Localize("Extra daily Challenge attempts at Boss Hunting"));
  turns(vip->dailyWorldBossExtraTurns, Localize("Extra daily Challenge attempts at World Boss"));
  share(vip->pvpAttackBonus, Localize("Arena Team's Attack bonus"));
  share(vip->pvpHpBonus, Localize("Arena Team's HP bonus"));
  share(vip->discountPriceChest, Localize("Discount gems cost on opening Chests in Shop"), "");
  share(vip->summonRateIncrease, Localize("Increase SR Heroes summoning rate"), "");
  if (vip->unlockX2IdleSpeed)
    lines += Format("<color=yellow>{0}</color>", Localize("Speed up Idle, collect maximum rewards in only 6 hours"));
  return lines;
}
