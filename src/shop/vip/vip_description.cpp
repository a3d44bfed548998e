#include "shop/vip/vip_description.h"

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "data/game_data.h"
#include "data/modes/guild_database.h"
#include "data/profile/vip_data.h"
#include "progression/artifacts/artifact_growth.h"

std::vector<VipBenefit> ListVipBenefits(int vipLevel, int levelBefore) {
  const StaticVipData& levels = *GameData::staticData.vip;
  const VipData* vip = levels.GetData(vipLevel);
  if (!vip) return {};
  const VipData nothing, *before = levels.Find(levelBefore);
  if (!before) before = &nothing;

  std::vector<VipBenefit> benefits;
  const auto add = [&](auto VipData::* bonus, const std::string& what, const std::string& howMuch) {
    if (vip->*bonus > 0) benefits.push_back({Localize(what), howMuch, !(before->*bonus > 0)});
  };
  const auto share = [&](float VipData::* bonus, const std::string& what) {
    add(bonus, what, "+" + ToStringRate(vip->*bonus));
  };
  const auto amount = [&](int VipData::* bonus, const std::string& what) {
    add(bonus, what, Format("+{0:n0}", vip->*bonus));
  };

  share(&VipData::afkExpBonus, "Idle EXP increased by");
  share(&VipData::afkGoldBonus, "Idle Gold increased by");
  share(&VipData::afkTokenBonus, "Idle Training Badges increased by");
  amount(&VipData::dailyFreeGold, "Daily free gold");
  amount(&VipData::dailyFreeGems, "Daily free gems");
  amount(&VipData::dailyGoldFarmingExtraTurns, "Extra daily Challenge attempts at Gold Farming");
  amount(&VipData::dailyBossHuntingExtraTurns, "Extra daily Challenge attempts at Boss Hunting");
  amount(&VipData::dailyWorldBossExtraTurns, "Extra daily Challenge attempts at World Boss");
  share(&VipData::pvpAttackBonus, "Arena Team's Attack bonus");
  share(&VipData::pvpHpBonus, "Arena Team's HP bonus");
  add(&VipData::discountPriceChest, "Discount on the gem cost of chests in the shop",
      ToStringRate(vip->discountPriceChest));
  add(&VipData::summonRateIncrease, "Increased summoning rate of SR heroes", ToStringRate(vip->summonRateIncrease));
  add(&VipData::unlockX2IdleSpeed, "Speed up Idle, collect maximum rewards in only 6 hours", "");

  // what other screens ask a level for
  const auto from = [&](int level, const std::string& what) {
    if (vipLevel >= level) benefits.push_back({what, "", levelBefore < level});
  };
  from(ArtifactGrowth::kVipForGuarantee, Localize("Guaranteed artifact rewards"));
  from(GuildDatabase::VIP_CREATE_GUILD,
       Localize("Found your own guild from account level {0}", GuildDatabase::LEVEL_CREATE_GUILD));

  const auto note = [&](const std::string& what) { benefits.push_back({.what = what, .isNote = true}); };
  if (vip->afkGoldBonus > 0 && !(before->afkGoldBonus > 0)) note(Localize("The idle bonus replaces the x2 video."));
  if (vip->dailyFreeGold > 0 && vip->dailyFreeGems > 0)
    note(Localize("The free gold and gems arrive on your first visit each day."));
  return benefits;
}

void ShowVipBenefits(Cells& rows, int vipLevel, int levelBefore, float width) {
  constexpr float kGap = 12, kLine = 34, kAir = 8;
  rows.Show<Area>(ListVipBenefits(vipLevel, levelBefore), [=](Area& row, const VipBenefit& benefit) {
    const auto text = [&row](const char* name) -> Text& { return row.object.Part(name).Get<Text>(); };
    text("howMuch").text = benefit.howMuch;
    text("howMuch").object.position.x = width / 2;
    row.object.Part("line").position.x = -width / 2;
    text("new").text = Localize("New!");  // a new row's labels are translated only after this, too late to measure
    text("new").object.SetShown(benefit.isNew);
    float room = width;
    if (!benefit.howMuch.empty()) room -= text("howMuch").Size().x + kGap;
    if (benefit.isNew) room -= text("new").Size().x + kGap;
    text("what").most = room;
    text("what").text = benefit.what;
    text("what").style = benefit.isNote ? "quiet" : "label";
    const float height = text("what").Size().y;
    row.size = {width, height > kLine ? height + kAir : kLine};
  });
}
