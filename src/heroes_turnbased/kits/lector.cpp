// Lucan locks on one to three enemies; the fewer, the harder his volley hits. Every hit warms his barrels.
#include "core/named_numbers.h"
#include "heroes_turnbased/hero_kit_tb.h"

// Fires a volley whose strength depends on how many enemies it is shared between. BeginSkill draws
// that number, marks the targets and pauses before Cast, and CastSkill plays the bullets and then
// looks up the damage for the targets it has. The signature item can add a later strike on all
// enemies, a sure second bullet and a critical bonus while his HP is high. Hits of his own stack
// critical damage until a limit is reached.
struct SK_LectorTB_Active : BaseSkillData {
  OrderedMap<int, float> numberTargetRates, damageMultiply;  // for one, two and three targets
  float interval = 0;
  int bullets = 0;

  bool IsActiveSkill() const override { return true; }
  int GetTargets() const {
    // One draw decides between the three. With rates of 0.2 and 0.5 a draw of 0.15 gives one
    // target, 0.6 gives two and 0.8 gives three. The third rate isn't read here, as three gets
    // whatever is left over; entries for 1 and 2 must exist.
    const float drawn = chance.Unit(), one = numberTargetRates.at(1);
    return drawn <= one ? 1 : drawn <= one + numberTargetRates.at(2) ? 2 : 3;
  }
  void AddNumbers(NamedNumbers& numbers) const override {
    // The number of targets becomes part of the name, so the entry for 2 is shown as rate2 and its
    // damage as damage2.
    for (const auto& [targets, rate] : numberTargetRates) numbers.Add(Format("rate{0}", targets), rate);
    for (const auto& [targets, damage] : damageMultiply) numbers.Add(Format("damage{0}", targets), damage);
  }
  FIELDS_OF(BaseSkillData, numberTargetRates, damageMultiply, bullets, interval)
};
struct SK_LectorTB_Passive_2 : BaseSkillData {
  float rateMultishot = 0;
  FIELDS_OF(BaseSkillData, rateMultishot)
};
struct SK_LectorTB_Passive_3 : BaseSkillData {
  float critDamagePerStack = 0;
  int maxStacks = 0;
  FIELDS_OF(BaseSkillData, maxStacks, critDamagePerStack)
};
struct SI_Lector : SignatureItemData {
  float hpTrigger = 0, buffCritRate = 0, ultimateDamageToAllEnemies = 0;

  StatsModifiers GetHighHpModifiers() const { return {{Stat::CRIT_RATE_TB, buffCritRate}}; }
  FIELDS_OF(SignatureItemData, hpTrigger, buffCritRate, ultimateDamageToAllEnemies)
};
RECORDS(LectorTB, SK_LectorTB_Active, SK_LectorTB_Passive_2, SK_LectorTB_Passive_3, SI_Lector)

namespace {
class HeroLectorTB : public BaseHeroTB {
  KitSkillTB<SK_LectorTB_Active> skillDataUltimate{*this};
  KitSkillTB<SK_LectorTB_Passive_2> skillDataMultishot{*this};
  KitSkillTB<SK_LectorTB_Passive_3> skillDataAttackBuff{*this};
  SignatureTB<SI_Lector> signatureItemData{*this};
  // Counts the critical buffs taken so far. It only goes up, which suits buffs that last the whole
  // battle.
  int countAttackBuffs = 0;

  Routine BeginSkill() override {
    // The number is drawn anew for each cast, and the list stays as it is while the aim marks
    // show.
    skillTargets = RandomEnemies(skillDataUltimate->GetTargets());
    for (const Ref<BaseUnitTB>& target : skillTargets) target->figure->SpawnImpact("effects/duel/aim");
    co_await Seconds(.5f);
    co_await Cast();
  }

  // The bullets only show it: one blow does the damage.
  Routine CastSkill() override {
    for (int shot = 0; shot < skillDataUltimate->bullets; ++shot) {
      PlayRelease();
      Fx("effects/muzzle", figure->Muzzle());
      // A bullet flies for half the interval, so with 0.2 seconds between shots it lands after
      // 0.1, before the next one leaves.
      Shoot(skillTargets, skillDataUltimate->interval / 2);
      Reel(skillTargets, figure->impactSkill);
      co_await Seconds(skillDataUltimate->interval);
    }
    // The damage goes by the targets found, not by the number drawn: if three were drawn but the
    // list holds two, the entry for 2 applies. The map needs an entry for the size of the list.
    const AttackDataTB volley =
        Ultimate({.damageMultiply = skillDataUltimate->damageMultiply.at(int(skillTargets.size()))});
    DebugCustom::LogFormat("targets={0}, damage={1}", skillTargets.size(), volley.damageMultiply);
    AttackAll(skillTargets, volley);
    // Enemies() is asked when the delay is over, so this strike goes by the field as it is then.
    if (Perk(3)) Later(.25f, [this] { StrikeEverybody(); });
    co_await CompleteSkill(.5f);
  }

  void StrikeEverybody() {
    // Counts as an active skill like the volley, but can't be critical.
    AttackAll(Enemies(), {.attacker = *this,
                          .attackType = AttackTypeTB::ACTIVE_SKILL,
                          .damageMultiply = signatureItemData->ultimateDamageToAllEnemies,
                          .critType = AttackCritType::None});
  }

  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    // With the perk the second bullet is certain and the roll is skipped.
    if (Perk(2) || (skillDataMultishot && chance.Roll(skillDataMultishot->rateMultishot)))
      Later(.25f, [this] { ReleaseBullet(); });
  }

  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    // The limit is checked before counting, so at maxStacks further hits neither count nor buff.
    if (!skillDataAttackBuff || !IsMine(hit) || countAttackBuffs >= skillDataAttackBuff->maxStacks) return;
    ++countAttackBuffs;
    DebugCustom::LogFormat("LucianAttackBuffs={0}", countAttackBuffs);
    TakeBuffs({Change(Stat::CRIT_DAMAGE_TB, skillDataAttackBuff->critDamagePerStack, kWholeBattle,
                      {.maxStacks = skillDataAttackBuff->maxStacks})});
  }

  void OnSurvivedHit(const ProcessedAttackDataTB&) override {
    // A hit may have taken him below the trigger, so the stats are loaded again to let the bonus
    // go.
    if (Perk(1)) ReloadStats();
  }

  void LoadPermanentModifiers() override {
    BaseHeroTB::LoadPermanentModifiers();
    // Reaching the trigger exactly still counts: with 0.5 he keeps the bonus at half his HP and
    // loses it just below.
    if (Perk(1) && HpPercent() >= signatureItemData->hpTrigger) modifiers += signatureItemData->GetHighHpModifiers();
  }
};
COMPONENT(HeroLectorTB)
}  // namespace
