// The battle against the guild's boss, with its panel. It is neither won nor lost: the damage counts.
#include <cmath>
#include <limits>

#include "battle_turnbased/controller/base_mode_tb.h"
#include "battle_turnbased/hud/ui_game_play_tb.h"
#include "battle_turnbased/modes/results_tb.h"
#include "core/localize_manager.h"
#include "data/modes/dynamic_value.h"
#include "data/records/item_utils.h"
#include "data/records/user_profile_data.h"
#include "data/units/guild_boss_data.h"
#include "engine/ui/bar.h"
#include "social/guild/guild_boss_tb.h"
#include "social/guild/guild_common.h"

namespace {
// Clamped while still a double, since converting one beyond int's range is undefined. So 3e9
// becomes 2147483647, and -5 becomes 0.
int WholeDamage(double damage) { return int(std::clamp<double>(damage, 0, std::numeric_limits<int>::max())); }

class GuildBossProgress : public Component {
public:
  Ref<GuildBossTB> boss;
  FIELDS(txCurStones, imgDamageGuildBossProgress, txDamageGuildBoss, icBag, txBossGuildRage)
  void OnLateFrame() override {
    // The exchange stores the new damage and returns the old, so the panel is redrawn only after a
    // change, and ReloadInfoGuildBoss already reads the new number.
    if (boss && std::exchange(shownDamage, boss->totalDamageTaken) != boss->totalDamageTaken) ReloadInfoGuildBoss();
  }

private:
  Ref<Text> txCurStones, txDamageGuildBoss, txBossGuildRage;
  Ref<Bar> imgDamageGuildBossProgress;
  Ref<Image> icBag;
  // Below any real damage, so the first frame with a boss fills the panel even at 0.
  float shownDamage = -1;

  void ReloadInfoGuildBoss() {
    const GuildDatabase& rules = GuildRules();
    const int rages = rules.GetBossRageCount(shownDamage);
    // The first entry is the start, before any rage, and doesn't count: with 7 entries the text
    // runs from 0/6 to 6/6.
    txCurStones->text = Format("{0}/{1}", rages, rules.bossPowerData.size() - 1);
    txBossGuildRage->text = Format("{0}", rages);
    // Null once no milestone is left. Then the text is empty and the bag keeps its last picture.
    const GuildBossPowerMilestone* next = rules.GetNextLevelBossPowerData(shownDamage);
    txDamageGuildBoss->text =
        next ? Format("{0:n0}/{1:n0}", WholeDamage(std::nearbyint(shownDamage)), next->takenDamage) : "";
    if (next) icBag->sprite = next->icBagReward;
    const float behind = float(rules.bossPowerData[std::size_t(rages)].takenDamage);
    // The part of the bar that earlier steps have filled. With 2000 behind him and 5000 next,
    // share is 0.4; at 3500 damage, halfway through the step, the bar stands at 0.7, which is also
    // 3500/5000. Without a next milestone it is 0, and the bar shows the plain progress.
    const float share = next && float(next->takenDamage) > behind ? behind / float(next->takenDamage) : 0;
    // The steps behind him stay full, or the bar would tell less than its number.
    imgDamageGuildBossProgress->value = std::lerp(share, 1.f, rules.GetCurDamageBossProgress(shownDamage));
  }
};
COMPONENT(GuildBossProgress)

class ModeGuildBoss : public BaseModeTB {
public:
  int levelBoss = 1;
  FIELDS_OF(BaseModeTB, levelBoss)

private:
  Ref<GuildBossTB> boss;

  bool MayLeave() const override { return false; }
  void CheckTurnDeathMatch() override {}
  std::string TellRounds() const override {
    // The 20 is part of the text and not taken from Rounds(), so the two must be changed together.
    return Localize("The boss belongs to another faction each day. You have 20 rounds to hurt him.");
  }
  int Rounds() const override { return GuildBossData::MAX_TURN_GUILD_BOSS; }

  void LoadTeams() override {
    for (SlotDataTB& slot : DynamicValue::Instance().teamA.slots) slot.heroData.hpRemaining = 1;
    // The enemy team stays empty, as CreateHeroes adds the boss by himself.
    DynamicValue::Instance().teamB = {};
  }

  void CreateHeroes() override {
    CreateTeam(DynamicValue::Instance().teamA, true);
    boss = Object::Instantiate("models/duel/" + GuildDatabase::GetTodayBossPuppet(), &object).Get<GuildBossTB>();
    SlotDataTB slot;
    // The boss belongs to no team, so a slot made here carries his level to AddUnit.
    slot.heroData.level = levelBoss;
    AddUnit(*boss, slot, false);
    // Without a HUD the battle goes on, only without the panel.
    if (const Ref<UIGamePlayTB> hud = UIGamePlayTB::Instance()) {
      Object& panel = Object::Instantiate("cells/guild/boss_progress", &hud->object);
      panel.SetFirst();  // below the pause
      panel.Get<GuildBossProgress>().boss = boss;
    }
  }

  void SaveData(bool) override {
    const float damage = boss->totalDamageTaken;
    // A battle without any rage still earns one orb: 0 rages give 1, 4 give 4.
    const int orbs = std::max(1, boss->curRages);
    // Only the guild's share needs the service. The player's own rewards below are given without
    // it.
    if (DBService::Instance()) {
      GuildServer().IncreaseGuildToken(orbs);
      GuildServer().IncreaseGuildExp(orbs);
      PlayerGuild::UpdateLog(User().profile.userName, GuildLogAction::DealDamageGuildBoss, WholeDamage(damage));
    }
    // Received before the save, so that the save holds them, and shown last.
    const std::vector<RewardData> rewards =
        ItemUtils::Receive(GuildRules().GetGuildBossRewards(damage), "mode_world_boss");
    User().Save(true);
    ShowResultGuildBoss(damage, orbs, rewards);
  }
};
COMPONENT(ModeGuildBoss)
}  // namespace
