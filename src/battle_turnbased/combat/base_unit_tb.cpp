#include "battle_turnbased/combat/base_unit_tb.h"

#include "battle_turnbased/combat/status_bar_tb.h"
#include "battle_turnbased/controller/base_mode_tb.h"
#include "core/event_dispatcher.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"
#include "engine/objects/clock.h"

namespace {
constexpr float kFlashSeconds = .15f, kFlashStrength = .8f;
constexpr float kSoundRest = .1f;  // real seconds
constexpr float kTickSeconds = .1f;
constexpr float kBodyHeight = .55f;
constexpr int kDrawnFrom = 500, kDrawnInFocus = 650;  // above the ground and the shade
constexpr std::array kOrderOfSlot{30, 40, 0, 10, 20, 50};

constexpr char kIdle[] = "idle", kHit[] = "hit", kDie[] = "die";
}  // namespace

void BaseUnitTB::OnCreate() {
  puppet = object.Part("puppet").Get<Puppet>();
  ring = object.Part("ring").Get<Image>();
  bar = object.Part("bar").Get<StatusBarTB>();
  clips = puppet->object.Get<Clips>();
  clips->ended.Connect(*this, [this](const std::string& clip) {
    if (clip == kDie && !MayRevive()) object.Hide();
    if (clip != kIdle && !IsDead()) PlayAnimationIdle();
  });
  speaker = object.Add<Speaker>();
  speaker->rest = kSoundRest;
}

void BaseUnitTB::Init(const SlotDataTB& slot, bool isInTeamA, BaseModeTB& battle) {
  mode = battle;
  isTeamA = isInTeamA;
  slotIndex = slot.slotIndex;
  battleData = slot.heroData;
  puppet->mirrored = !isTeamA;
  InitSortingOrder();
  heroData = GameData::staticData.units->GetHeroData(battleData.id);
  if (heroData) {
    factionType = heroData->factionType;
    attributeType = heroData->attributeType;
  }
  ownModifiers = battleData.GetModifiers(true);
  energy = battle.GetBeginningEnergy(*this);
  ReloadStats();
  hp = stats.maxHpTB * battleData.hpRemaining;
  bar->Init(*this);
}

bool BaseUnitTB::IsWeakerThan(FactionType attacker) const {
  const FactionData* faction = GameData::staticData.factions->Find(factionType);
  return faction && faction->IsWeakerThan(attacker);
}

Vec2 BaseUnitTB::GetCenterBodyPoint() const { return object.World() + Vec2{0, kBodyHeight}; }

// ---- stats
void BaseUnitTB::ReloadStats() {
  modifiers.clear();
  LoadPermanentModifiers();
  buffController.RemainModifiers();
  debuffController.RemainModifiers();
  stats = CalculateCurrentStats();
}

void BaseUnitTB::LoadPermanentModifiers() {
  modifiers += ownModifiers;
  for (const Ref<BaseUnitTB>& ally : isTeamA ? mode->unitTeamA : mode->unitTeamB)
    if (!ally->IsDead()) modifiers += ally->GetModifierToAlly(*this);
  modifiers += mode->GetModifiers(*this);
  if (stackIncreaseSkillDamage > 0) AddModifier({StatsModifierType::SKILL_DAMAGE_TB, stackIncreaseSkillDamage});
  constexpr float kAmplified = .5f;
  if (effectOverTimeController.Has(EffectOverTimeType::SOPHIA_AMPLIFY_DAMAGE))
    AddModifier({StatsModifierType::AMPLIFY_DAMAGE_TAKEN_TB, kAmplified});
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
  if (!IsDead() && !effects.empty()) damageOverTimeController.TakeDots(effects);
}

void BaseUnitTB::TakeEffectOverTime(const std::vector<EffectOverTimeDataTB>& effects) {
  if (!IsDead()) effectOverTimeController.TakeEffects(effects);
}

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
  const std::vector<AttackDataTB> ticks = damageOverTimeController.GetHits();
  damageOverTimeController.ReduceDurationByTurn();
  if (!ticks.empty()) Start(TakeTicks(ticks));
}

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
  const float heal = effectOverTimeController.GetValue(EffectOverTimeType::HEAL_OVER_TIME);
  if (heal > 0) GetHeal(heal);
  if (effectOverTimeController.ReduceDurationByTurn()) ReloadStats();  // a mark may have changed them
}

// ---- death
void BaseUnitTB::Kill(const ProcessedAttackDataTB& hit) {
  if (std::exchange(hasDied, true)) return;
  Die();
  mode->OnHeroDie(hit);
}

void BaseUnitTB::Die() {
  hp = 0;
  ResetHarms();
  buffController.Reset();
  clips->Play(kDie, {.loop = false});
}

void BaseUnitTB::Revive(float hpPercent) {
  hasDied = false;
  ReloadStats();
  hp = stats.maxHpTB * hpPercent;
  object.SetWorld(mode->map->PlaceOf(isTeamA, slotIndex));
  object.Show();
  PlayAnimationIdle();
}

// ---- looks
void BaseUnitTB::OnLateFrame() {
  if (!mode) return;  // it is only looked at
  const Ref<BaseUnitTB> focus = mode->Focus();
  puppet->order = (focus.Get() == this ? kDrawnInFocus : kDrawnFrom) + sortingOrder;
  ring->sprite = mode->IsActing(*this) ? "fx/slot?color=gold" : isTeamA ? "fx/slot?color=tarn" : "fx/slot?color=ember";
  ShowCrowdControl();
  bar->object.SetShown(!IsDead() && !focus);
  if (bar->object.Shown()) bar->Load(*this);
}

void BaseUnitTB::InitSortingOrder() { sortingOrder = kOrderOfSlot.at(std::size_t(slotIndex)); }

void BaseUnitTB::PlayAnimationIdle() { clips->Play(kIdle, {.loop = true}); }

void BaseUnitTB::PlayAnimationTakeHit() {
  if (clips->Current() == kIdle && !ccController.IsFreeze()) clips->Play(kHit, {.loop = false});
}

// Who is frozen in the middle of his own action plays it to its end.
void BaseUnitTB::ShowCrowdControl() {
  const bool isFrozen = ccController.IsFreeze(), isStone = ccController.Has(CrowdControlType::PETRIFY);
  clips->Hold((isFrozen || isStone) && !mode->IsActing(*this));
  hasFlashedFrozen &= isFrozen;
  if (hitFlash)
    puppet->flash = *hitFlash;
  else if (isFrozen)
    puppet->flash = {Color::Named("tarn"), .5f};
  else
    puppet->flash = isStone ? Flash{Color{.5f, .5f, .5f}, .7f} : Flash{};
}

void BaseUnitTB::PlaySfx(const std::string& sound) {
  if (!sound.empty()) speaker->PlayOnce(sound);
}

// Ice shows only the first hit.
void BaseUnitTB::FlashColor(Color color) {
  if (!hitFlash && !hasFlashedFrozen) mode->Start(FlashRoutine(color));
}

Routine BaseUnitTB::FlashRoutine(Color color) {
  for (float time = 0; time < kFlashSeconds; time += Time::frame) {
    hitFlash = {color, time / kFlashSeconds * kFlashStrength};
    co_await NextFrame();
  }
  hitFlash.reset();
  hasFlashedFrozen = ccController.IsFreeze();
}

void BaseUnitTB::ShowTextDamage(const ProcessedAttackDataTB& hit) const {
  EffectController::Instance()->ShowTextDamage(GetCenterBodyPoint(), hit);
}
