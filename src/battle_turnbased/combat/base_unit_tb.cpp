/*
 * Sets a unit up from its slot, keeps its stats in step with what feeds them, lets effects on and
 * off it, and handles the edges of its turn, its death and its return. Stats are rebuilt rather
 * than changed in place: ReloadStats empties the modifier list, gathers it again from the
 * permanent sources and the controllers, and computes the whole. So whoever alters a source has to
 * reload afterwards. BeginTurn deals the ticks of damage over time, while EndTurn heals and counts
 * down the other effects.
 */
#include "battle_turnbased/combat/base_unit_tb.h"

#include "battle_turnbased/combat/unit_figure_tb.h"
#include "battle_turnbased/controller/base_mode_tb.h"
#include "core/event_dispatcher.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"
#include "engine/objects/clock.h"

namespace {
constexpr float kTickSeconds = .1f;
constexpr float kBodyHeight = .55f;
constexpr Vec2 kTextAway{.68f, .1f};
}  // namespace

void BaseUnitTB::OnCreate() { figure = object.Get<UnitFigureTB>(); }

void BaseUnitTB::Init(const SlotDataTB& slot, bool isInTeamA, BaseModeTB& battle) {
  mode = battle;
  isTeamA = isInTeamA;
  slotIndex = slot.slotIndex;
  battleData = slot.heroData;
  heroData = GameData::staticData.units->GetHeroData(battleData.id);
  if (heroData) {
    factionType = heroData->factionType;
    attributeType = heroData->attributeType;
  }
  ownModifiers = battleData.GetModifiers(true);
  energy = battle.GetBeginningEnergy(*this);
  ReloadStats();
  // After the reload, because hpRemaining is a share of the maximum: .4 of 2000 leaves 800 HP.
  hp = stats.maxHpTB * battleData.hpRemaining;
  figure->Init(*this, battle);
}

bool BaseUnitTB::IsWeakerThan(FactionType attacker) const {
  const FactionData* faction = GameData::staticData.factions->Find(factionType);
  return faction && faction->IsWeakerThan(attacker);
}

Vec2 BaseUnitTB::GetCenterBodyPoint() const { return object.World() + Vec2{0, kBodyHeight * object.scale.y}; }
Vec2 BaseUnitTB::TextPlace() const {
  return GetCenterBodyPoint() + Vec2{isTeamA ? kTextAway.x : -kTextAway.x, kTextAway.y};
}

// ---- stats
void BaseUnitTB::ReloadStats() {
  constexpr float kAmplified = .5f;
  // Without this, the modifiers of the last load would count a second time.
  modifiers.clear();
  LoadPermanentModifiers();
  buffController.RemainModifiers();
  debuffController.RemainModifiers();
  if (effectOverTimeController.Has(EffectOverTimeType::SOPHIA_AMPLIFY_DAMAGE))
    AddModifier({StatsModifierType::AMPLIFY_DAMAGE_TAKEN_TB, kAmplified});
  stats = CalculateCurrentStats();
}

void BaseUnitTB::LoadPermanentModifiers() {
  modifiers += ownModifiers;
  // What an ally lends ends with his death, but it stays in these stats until the next reload.
  for (const Ref<BaseUnitTB>& ally : isTeamA ? mode->unitTeamA : mode->unitTeamB)
    if (!ally->IsDead()) modifiers += ally->GetModifierToAlly(*this);
  modifiers += mode->GetModifiers(*this);
  if (stackIncreaseSkillDamage > 0) AddModifier({StatsModifierType::SKILL_DAMAGE_TB, stackIncreaseSkillDamage});
}

Stats BaseUnitTB::CalculateCurrentStats() const {
  return StatsUtils::CalculateHeroStats(battleData.id, battleData.quality, battleData.level, modifiers);
}

// ---- what lasts on it
void BaseUnitTB::TakeBuffs(const std::vector<StatsAdjustmentDataTB>& buffs) {
  if (IsDead() || buffs.empty()) return;
  buffController.TakeBuffs(buffs);
  ReloadStats();
}

void BaseUnitTB::TakeDebuffs(const std::vector<StatsAdjustmentDataTB>& debuffs) {
  if (IsDead() || debuffs.empty()) return;
  debuffController.TakeDebuffs(debuffs);
  ReloadStats();
}

void BaseUnitTB::TakeCCs(const std::vector<CrowdControlDataTB>& effects) {
  if (!IsDead()) ccController.TakeCC(effects);
}

void BaseUnitTB::TakeDOTs(const std::vector<DamageOverTimeDataTB>& effects) {
  // No reload here: burns and the like feed no stat. Hit asks their controller directly.
  if (!IsDead() && !effects.empty()) damageOverTimeController.TakeDots(effects);
}

void BaseUnitTB::TakeEffectOverTime(const std::vector<EffectOverTimeDataTB>& effects) {
  if (!IsDead()) effectOverTimeController.TakeEffects(effects);
}

// Leaves the stats as they were, so a caller whose unit lives on reloads them itself, as
// CleanDebuffs does. After Die it is Revive that does it.
void BaseUnitTB::ResetHarms() {
  debuffController.Reset();
  damageOverTimeController.Reset();
  ccController.Reset();
  effectOverTimeController.Reset();
}

void BaseUnitTB::CleanDebuffs() {
  ResetHarms();
  ReloadStats();
  EffectController::Instance()->SpawnFx("effects/cleanse", object);
}

void BaseUnitTB::BeginTurn() {
  if (IsDead()) return;
  // Collected before the countdown, so an effect in its last turn still deals its tick.
  const std::vector<AttackDataTB> ticks = damageOverTimeController.GetHits();
  damageOverTimeController.ReduceDurationByTurn();
  if (!ticks.empty()) Start(TakeTicks(ticks));
}

// Takes the ticks by value because the routine runs on after BeginTurn and its local list are
// gone.
Routine BaseUnitTB::TakeTicks(std::vector<AttackDataTB> ticks) {
  for (const AttackDataTB& tick : ticks) {
    TakeAttack(tick);
    co_await Seconds(kTickSeconds);
  }
}

void BaseUnitTB::EndTurn() {
  if (IsDead()) return;
  ccController.ReduceDurationByTurn();
  if (debuffController.ReduceDurationByTurn()) ReloadStats();
  if (buffController.ReduceDurationByTurn()) ReloadStats();
  // Read before its own countdown, so the last turn heals too, and after the reloads above, so
  // that GetHeal works with the stats that remain.
  const float heal = effectOverTimeController.GetValue(EffectOverTimeType::HEAL_OVER_TIME);
  if (heal > 0) GetHeal(heal);
  if (effectOverTimeController.ReduceDurationByTurn()) ReloadStats();  // a mark may have changed them
}

// ---- death
void BaseUnitTB::Kill(const ProcessedAttackDataTB& hit) {
  // The flag is set before anything else runs, so a second Kill, even one set off from within Die
  // or OnHeroDie, returns at once.
  if (std::exchange(hasDied, true)) return;
  Die();
  mode->OnHeroDie(hit);
}

void BaseUnitTB::Die() {
  // Kill may come while HP are left; from here on IsDead holds.
  hp = 0;
  ResetHarms();
  buffController.Reset();
  figure->PlayAnimationDie();
}

void BaseUnitTB::Revive(float hpPercent) {
  hasDied = false;
  ReloadStats();
  // The maximum may have changed since its death, hence the reload first. hpPercent is a fraction:
  // .3 of 2000 gives 600 HP.
  hp = stats.maxHpTB * hpPercent;
  figure->StandInPosition();
  object.Show();
  figure->PlayAnimationIdle();
}
