// Seraphina blesses her team, whose hits then heal and hurt more. She gathers grace, which frees friends from stuns and
// makes her attacks critical.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "heroes_turnbased/hero_kit_tb.h"

// Runs two separate resources: a blessing timed for each ally, and a pool of grace that belongs to
// her. CastSkill() attacks, then starts the blessing on her allies and adds grace; more grace
// comes when a round begins and when an ally takes a normal attack. OnHeroTakeDamage() lets
// blessed attackers heal and deal extra damage through Breathe(). Grace is paid out by
// SpendHolyAura(), either to lift hard control from an ally or on her own normal attacks, which
// are critical while some is left. Both AddHolyAura() and SpendHolyAura() keep the pool between
// zero and its maximum.
struct SK_SeraphinaTB_0 : UltimateTB {
  // The extra damage is a share of the enemy's max HP, limited by a multiple of that same enemy's
  // attack, not of the attacker's.
  float hpLeechByDamage = 0, extraDamageByEnemyMaxHp = 0, extraDamageMaxByEnemyAttack = 0;
  int durationDragonBreath = 0, stackAuraWhenCastUltimate = 0, stackReduceWhenActive = 0, stackMax = 0;
  FIELDS_OF(UltimateTB, durationDragonBreath, stackAuraWhenCastUltimate, hpLeechByDamage, extraDamageByEnemyMaxHp,
            extraDamageMaxByEnemyAttack, stackReduceWhenActive, stackMax)
};
struct SK_SeraphinaTB_2 : BaseSkillData {
  float extraDamageByMaxHp = 0;
  int stackReducePerBasicAttack = 0;
  FIELDS_OF(BaseSkillData, stackReducePerBasicAttack, extraDamageByMaxHp)
};
struct SK_SeraphinaTB_3 : BaseSkillData {
  float buffAttack = 0, buffDef = 0, buffSpeed = 0;
  int duration = 0, holyStackGain = 0;
  FIELDS_OF(BaseSkillData, buffAttack, buffDef, buffSpeed, duration, holyStackGain)
};
struct SI_Seraphina : SignatureItemData {
  float healAllyByMaxHp = 0;
  // HolyBonus() picks one of these by the highest perk she has. They are full values that replace
  // each other, not steps to be summed.
  int stackHolyIncrease_p0 = 0, stackHolyIncrease_p2 = 0, stackHolyIncrease_p3 = 0;
  std::string GetDescriptionUltimateDamage() const override {
    return Localize("Extra grace when a round begins and from her ultimate: {0}.", stackHolyIncrease_p0);
  }
  FIELDS_OF(SignatureItemData, stackHolyIncrease_p0, healAllyByMaxHp, stackHolyIncrease_p2, stackHolyIncrease_p3)
};
RECORDS(SeraphinaTB, SK_SeraphinaTB_0, SK_SeraphinaTB_2, SK_SeraphinaTB_3, SI_Seraphina)

namespace {
class HeroSeraphinaTB : public BaseHeroTB {
  struct DragonBreath {
    int turns = 0;  // of its holder
    Ref<BaseEffect> look;
  };

  KitSkillTB<SK_SeraphinaTB_0> skDataUltimate{*this};
  KitSkillTB<SK_SeraphinaTB_2> skDataBasicAttack{*this};
  KitSkillTB<SK_SeraphinaTB_3> skDataRandomBuff{*this};
  SignatureTB<SI_Seraphina> signatureItemData{*this};
  // BreathOf() indexes this with slotIndex through at(), which throws for a place outside 0 to 5.
  std::array<DragonBreath, 6> dragonBreathAllies;  // by their places
  int holyAuraStacks = 0;

  void OnCreate() override {
    BaseHeroTB::OnCreate();
    Listen(EventID::HeroTakeHardCC, *this, [this](const HardCCTakenData& taken) { OnHeroTakeHardCC(taken); });
  }

  Routine BeginSkill() override {
    Fx("effects/duel/lotus", mode->map->Centre());
    return Cast();
  }

  float UltimateBonus() const override { return 1; }  // her first perk gives grace

  Routine CastSkill() override {
    AttackAll(skillTargets, Ultimate({.damageMultiply = skDataUltimate->damageMultiply}));
    for (const Ref<BaseUnitTB>& ally : Allies()) {
      ActiveDragonBreath(*ally);
      if (Perk(1)) ally->GetHeal(ally->stats.maxHpTB * signatureItemData->healAllyByMaxHp);
    }
    AddHolyAura(skDataUltimate->stackAuraWhenCastUltimate + HolyBonus());
    co_await CompleteSkill(1);
  }

  // ---- her blessing, which outlives her
  DragonBreath& BreathOf(const BaseUnitTB& ally) { return dragonBreathAllies.at(std::size_t(ally.slotIndex)); }
  // The side must be tested first. An enemy's slotIndex would otherwise pick the entry of the ally
  // who stands in the same place on her side.
  bool IsDragonBreathActive(const BaseUnitTB& unit) { return IsAlly(unit) && BreathOf(unit).turns > 0; }

  void ActiveDragonBreath(BaseUnitTB& ally) {
    // The count is set, not added to, so a new cast while 1 turn is left brings a duration of 3
    // back to 3 and not to 4.
    BreathOf(ally).turns = skDataUltimate->durationDragonBreath;
    SetLook(BreathOf(ally).look, true, "effects/blessing", ally);
  }

  void OnAHeroEndTurn(const BaseUnitTB& actor) override {
    // The count drops only while it is above zero, so it never goes negative, and only at the end
    // of the holder's own turn. From 2 it goes to 1, then to 0, when the look is hidden;
    // std::exchange() empties the handle so that an ended blessing keeps no old effect.
    if (IsDragonBreathActive(actor) && --BreathOf(actor).turns == 0 && BreathOf(actor).look)
      std::exchange(BreathOf(actor).look, {})->object.Hide();
  }

  void OnHeroTakeDamage(const ProcessedAttackDataTB& hit) override {
    if (!hit.attacker || hit.victim->IsDead()) return;
    // This stands before the test of her own death because the blessing goes on without her. The
    // random buffs and the grace below need her alive.
    if (IsDragonBreathActive(*hit.attacker)) Breathe(hit);
    if (IsDead() || !skDataRandomBuff || !IsAlly(*hit.victim) || hit.attackType != AttackTypeTB::NORMAL_ATTACK) return;
    const StatsModifier gifts[] = {{Stat::ATTACK_PERCENT_TB, skDataRandomBuff->buffAttack},
                                   {Stat::DEF_PERCENT_TB, skDataRandomBuff->buffDef},
                                   {Stat::SPEED_TB, skDataRandomBuff->buffSpeed}};
    // The index must stay within the length of gifts, so a fourth gift would need Index(4).
    hit.victim->TakeBuffs({{*this, gifts[chance.Index(3)], skDataRandomBuff->duration}});
    AddHolyAura(skDataRandomBuff->holyStackGain);
  }

  // Gives a blessed attacker his two rewards. Direct damage of any attack type heals him, 200
  // damage at a leech of 0.2 giving 40, while the extra damage comes with normal attacks only.
  void Breathe(const ProcessedAttackDataTB& hit) {
    if (!IsDamageOverTime(hit.damageType) && hit.damage > 0)
      hit.attacker->GetHeal(hit.damage * skDataUltimate->hpLeechByDamage);
    if (hit.attackType != AttackTypeTB::NORMAL_ATTACK) return;
    const Stats& his = hit.victim->stats;
    // For a victim with 5000 max HP and 300 attack, rates of 0.05 and 0.5 give 250 and 150, so 150
    // is dealt. The limit keeps enemies with huge HP from taking huge extra damage.
    const float damage = std::min(his.maxHpTB * skDataUltimate->extraDamageByEnemyMaxHp,
                                  his.attackTB * skDataUltimate->extraDamageMaxByEnemyAttack);
    // The extra damage is marked PASSIVE_SKILL, so if it comes back through OnHeroTakeDamage() the
    // test for a normal attack above stops it from setting off another.
    const ProcessedAttackDataTB extra{
        {AttackTypeTB::PASSIVE_SKILL, DamageTypeTB::HP_PERCENT, damage}, hit.attacker, hit.victim};
    extra.victim->TakeDamage(extra, false);
    // The function keeps a copy of extra, since the local one is gone by the time the text is
    // shown.
    Later(.15f, [extra] { extra.victim->figure->ShowTextDamage(extra); });
  }

  // ---- her grace
  int HolyBonus() const {
    if (Perk(3)) return signatureItemData->stackHolyIncrease_p3;
    if (Perk(2)) return signatureItemData->stackHolyIncrease_p2;
    return Perk(0) ? signatureItemData->stackHolyIncrease_p0 : 0;
  }

  // Grace above the maximum is lost: 8 stacks and 5 more with a maximum of 10 make 10.
  void AddHolyAura(int stacks) { holyAuraStacks = std::min(holyAuraStacks + stacks, skDataUltimate->stackMax); }

  // Takes the whole price or nothing. With 2 stacks and a price of 3 it returns false and leaves
  // the 2 in place.
  bool SpendHolyAura(int stacks) {
    if (holyAuraStacks < stacks) return false;
    holyAuraStacks -= stacks;
    return true;
  }

  void OnBeginNewRound() override { AddHolyAura(HolyBonus()); }

  void OnHeroTakeHardCC(const HardCCTakenData& taken) {
    // The side is tested before the payment, so control on an enemy costs her no grace.
    if (!IsAlly(*taken.victim) || !SpendHolyAura(skDataUltimate->stackReduceWhenActive)) return;
    // Only the control of this type from this attacker is lifted; other control on the ally stays.
    taken.victim->ccController.RemoveByUnit(taken.data.type, taken.data.attacker);
    Fx("effects/cleanse", *taken.victim);
  }

  // The price is paid at release, before the attack's data is asked for. At a price of 1, 2 stacks
  // leave 1 and the attack is critical, while a single stack leaves 0 and it is not.
  void ReleaseNormalAttack() override {
    BaseHeroTB::ReleaseNormalAttack();
    if (skDataBasicAttack) SpendHolyAura(skDataBasicAttack->stackReducePerBasicAttack);
  }

  // When the bullet lands, so that her last grace buys an ordinary attack.
  AttackDataTB GetNormalAttackData(const BaseUnitTB& target) override {
    AttackDataTB attack = BaseHeroTB::GetNormalAttackData(target);
    if (!skDataBasicAttack || holyAuraStacks == 0) return attack;
    attack.critType = AttackCritType::AlwaysCrit;
    attack.extraDamage = stats.maxHpTB * skDataBasicAttack->extraDamageByMaxHp;
    return attack;
  }

  std::vector<IconStatusTB> GetStatusIcons() const override {
    std::vector<IconStatusTB> icons = BaseHeroTB::GetStatusIcons();
    // Her grace is put in front of the icons from the base class, and an empty pool shows none.
    if (holyAuraStacks > 0) icons.insert(icons.begin(), {IconStatusTypeTB::SERAPHINA_HOLY_WATER, holyAuraStacks});
    return icons;
  }
};
COMPONENT(HeroSeraphinaTB)
}  // namespace
