// Nyx sends her reaper to the weakest enemy, and after each kill to the next. Every death sharpens her critical hits.
#include "heroes_turnbased/hero_kit_tb.h"

// The ultimate is a chain of casts: BeginSkill picks the weakest enemy, runs one cast on it and
// goes on only if it died. ApplyDamageSkill deals the blow and then either heals the team, when
// the target lives, or spreads the surplus damage, when it fell. Deaths on both sides are counted
// in allyDie and enemyDead, and LoadPermanentModifiers turns the counts into critical damage.
struct SK_NyxTB_Active : UltimateTB {
  float extraDamageToShield = 0;
  int maxKills = 0;
  FIELDS_OF(UltimateTB, extraDamageToShield, maxKills)
};
struct SK_NyxTB_Passive_3 : BaseSkillData {
  float buffAttack = 0, buffDefPierce = 0;
  int durationBuff = 0;
  FIELDS_OF(BaseSkillData, buffAttack, buffDefPierce, durationBuff)
};
struct SK_NyxTB_Passive_1 : BaseSkillData {
  float critDamageIncreasePerHeroDie = 0;
  FIELDS_OF(BaseSkillData, critDamageIncreasePerHeroDie)
};
struct SI_Nyx : SignatureItemData {
  float critDamagePerAllyDie = 0, totalHealByDamageDealt = 0, damageAllByOverkill = 0;
  FIELDS_OF(SignatureItemData, critDamagePerAllyDie, totalHealByDamageDealt, damageAllByOverkill)
};
RECORDS(NyxTB, SK_NyxTB_Active, SK_NyxTB_Passive_3, SK_NyxTB_Passive_1, SI_Nyx)

namespace {
class HeroNyxTB : public BaseHeroTB {
  static constexpr float delayDealSkillDamage = 3.333f;  // from one summons to the next

  KitSkillTB<SK_NyxTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_NyxTB_Passive_3> skillDataPreMatchBuff{*this};
  KitSkillTB<SK_NyxTB_Passive_1> skillDataBuffCritDamage{*this};
  SignatureTB<SI_Nyx> signatureItemData{*this};
  int allyDie = 0, enemyDead = 0;

  // Each strike is a cast of its own, of which all hear.
  Routine BeginSkill() override {
    // maxKills limits the casts: with 3 there are at most three, the third coming only after two
    // kills. Her own death in between ends the chain too.
    for (int kills = 0; kills < skillDataUltimate->maxKills && !IsDead(); ++kills) {
      // CastSkill takes its target from skillTargets, so the list must be renewed before each
      // Cast.
      skillTargets = Weakest(Enemies(), 1);
      if (skillTargets.empty()) co_return;
      const Ref<BaseUnitTB> target = skillTargets.front();
      Fx("effects/duel/reaper", mode->map->PlaceBefore(*target));
      figure->PlaySfx("sfx_witch");
      co_await Cast();
      if (!target->IsDead()) co_return;
    }
  }

  Routine CastSkill() override {
    ApplyDamageSkill(*skillTargets.front());
    // Subtracting the time to release keeps the full interval from one cast to the next: a release
    // after 1 second leaves 2.333 to wait.
    co_await Seconds(delayDealSkillDamage - SecondsToRelease());
  }

  void ApplyDamageSkill(BaseUnitTB& target) {
    // Hp and shield are both read before the strike, which may change them. The surplus below
    // needs the old hp, and the shield bonus is due even if this blow breaks the shield.
    const float before = target.hp;
    const float more =
        target.effectOverTimeController.GetValueShield() > 0 ? skillDataUltimate->extraDamageToShield : 0;
    const float dealt = Strike(target, Ultimate({.damageMultiply = skillDataUltimate->damageMultiply + more}));
    PlayImpact();
    if (!target.IsDead()) {
      // The healing is shared out evenly: 900 dealt at 0.2 makes 180, so three allies get 60 each.
      if (Perk(2)) HealAll(Allies(), dealt * signatureItemData->totalHealByDamageDealt / float(Allies().size()));
    } else if (Perk(3) && dealt > before) {
      // A blow of 500 on 300 hp has a surplus of 200; at 0.5 each enemy takes 100. The damage
      // isn't divided among them, and it can't pass 8 times her attack.
      const float damage = std::min((dealt - before) * signatureItemData->damageAllByOverkill, 8 * stats.attackTB);
      for (const Ref<BaseUnitTB>& enemy : Enemies())
        enemy->TakeDamage({{AttackTypeTB::ACTIVE_SKILL, DamageTypeTB::ATTACK_BASED, damage}, *this, enemy}, true);
    }
  }

  void OnInitModeDone() override {
    if (skillDataPreMatchBuff)
      TakeBuffs(
          {Change(Stat::ATTACK_PERCENT_TB, skillDataPreMatchBuff->buffAttack, skillDataPreMatchBuff->durationBuff),
           Change(Stat::DEF_BREAK_TB, skillDataPreMatchBuff->buffDefPierce, skillDataPreMatchBuff->durationBuff)});
  }

  void OnHeroDie(const ProcessedAttackDataTB& hit) override {
    if (IsDead() || !skillDataBuffCritDamage) return;
    // The condition picks which counter is raised. The counts last as long as she does, and
    // nothing lowers them.
    ++(IsAlly(*hit.victim) ? allyDie : enemyDead);
    ReloadStats();
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    if (!skillDataBuffCritDamage) return;
    // Without Perk(1) a fallen ally is worth as much as an enemy. At 0.1 for an enemy and 0.2 for
    // an ally, 3 enemies and 2 allies give 0.7; without the perk they give 0.5.
    const float ofEnemy = skillDataBuffCritDamage->critDamageIncreasePerHeroDie,
                ofAlly = Perk(1) ? signatureItemData->critDamagePerAllyDie : ofEnemy;
    AddModifier({Stat::CRIT_DAMAGE_TB, ofEnemy * float(enemyDead) + ofAlly * float(allyDie)});
  }
};
COMPONENT(HeroNyxTB)
}  // namespace
