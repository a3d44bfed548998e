#include "shop/vip/vip_description.h"

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/game_data.h"
#include "data/profile/vip_data.h"

std::string GetVipDescription(int vipLevel) {
  const VipData* vip = GameData::staticData.vip->GetData(vipLevel);
  if (!vip) return "";
  std::string lines;
  const auto add = [&](bool isGiven, const std::string& line) {
    if (isGiven) lines += (lines.empty() ? "" : "\n") + line;
  };
  const auto share = [&](float bonus, const char* text) { add(bonus > 0, Localize(text, ToStringRate(bonus))); };
  const auto number = [&](int bonus, const char* text) { add(bonus > 0, Localize(text, Format("{0:n0}", bonus))); };

  share(vip->afkExpBonus, "Idle experience <color=gold>+{0}</color>");
  share(vip->afkGoldBonus, "Idle gold <color=gold>+{0}</color>");
  share(vip->afkTokenBonus, "Idle badges <color=gold>+{0}</color>");
  number(vip->dailyFreeGold, "Free gold every day: <color=gold>{0}</color>");
  number(vip->dailyFreeGems, "Free gems every day: <color=tarn>{0}</color>");
  number(vip->dailyGoldFarmingExtraTurns, "Gold hunts every day <color=gold>+{0}</color>");
  number(vip->dailyBossHuntingExtraTurns, "Boss hunts every day <color=gold>+{0}</color>");
  number(vip->dailyWorldBossExtraTurns, "World boss battles every day <color=gold>+{0}</color>");
  share(vip->pvpAttackBonus, "Attack of your arena team <color=gold>+{0}</color>");
  share(vip->pvpHpBonus, "HP of your arena team <color=gold>+{0}</color>");
  share(vip->discountPriceChest, "Chests cost <color=gold>{0}</color> fewer gems");
  share(vip->summonRateIncrease, "SR heroes come <color=gold>{0}</color> more often");
  add(vip->unlockX2IdleSpeed, Localize("<color=gold>The idle chest is full after only 6 hours</color>"));
  return lines;
}
