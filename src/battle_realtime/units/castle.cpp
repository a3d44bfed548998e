#include "battle_realtime/units/castle.h"

#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/units/castle_skills.h"
#include "core/camera_controller.h"
#include "core/debug_custom.h"
#include "core/effects/effect_controller.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/dynamic_value.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

COMPONENT(BaseCastle)

namespace {
constexpr float kRegenStep = .5f;  // seconds
constexpr float kFlashSeconds = .1f;
constexpr Color kHitColor{1, 0, 0};
constexpr int kRechargeGemsPerMap = 10;
constexpr int kLastSafeStage = 102;  // the first stages can't be lost

bool IsChange(float value) { return value != 0 && !std::isnan(value); }
}  // namespace

Ref<BaseCastle> BaseCastle::Instance() {
  static Ref<BaseCastle> current;
  if (!current) current = FindShown<BaseCastle>();
  return current;
}

bool BaseCastle::IsLobby() const { return GameController::IsIdleFight(); }

float BaseCastle::Front() const { return object.World().y + object.Get<Body>().size.y / 2; }

void BaseCastle::Init(int unitId) {
  BaseUnit::Init(unitId);
  if (IsLobby()) return;
  level = battleData.level;
  LoadSkills();
}

void BaseCastle::Renew() {
  BaseUnit::Renew();
  mp = stats.maxMp;
  if (IsLobby()) return;
  StopRoutines();
  Start(RoutineRegenMp());
  Start(RoutineRegenHp());
  StartSkills();
}

void BaseCastle::OnInitModeDone(const std::vector<Ref<BaseUnit>>& allies) {
  if (IsLobby()) return;
  DebugCustom::Log("BaseCastle INIT MODE DONE");
  LogStats("[Castle-Before] MaxHP={0}, MaxMP={1}, Def={2}");
  allyBuffMaxHp = allyBuffMaxMp = allyBuffDef = 0;
  for (const Ref<BaseUnit>& ally : allies) {
    allyBuffMaxHp += ally->stats.buffCastleHp;
    allyBuffMaxMp += ally->stats.buffCastleMp;
    allyBuffDef += ally->stats.buffCastleDef;
  }
  DebugCustom::LogFormat("[Castle] BuffHP={0}, BuffMP={1}, BuffDef={2}", allyBuffMaxHp, allyBuffMaxMp, allyBuffDef);
  ReloadStats();
  hp = stats.maxHp;
  mp = stats.maxMp;
  changed();
  LogStats("[Castle-After] MaxHP={0}, MaxMP={1}, Def={2}");
}

void BaseCastle::LogStats(const char* line) const {
  DebugCustom::LogFormat(line, stats.maxHp, stats.maxMp, stats.defense);
}

void BaseCastle::LoadStaticModifiers() {
  BaseUnit::LoadStaticModifiers();
  if (IsLobby()) return;
  const CastleData& castle = GameData::staticData.units->castle;
  modifiers += DynamicValue::Instance().playerTeamData.GetCastleModifiers();
  if (skillReduceDamage) AddModifier({StatsModifierType::DAMAGE_REDUCTION, skillReduceDamage->percentReduce});
  AddModifier(
      {StatsModifierType::MAX_MP_BY_POINT, castle.mpIncreasePerLevelUpgrade * float(battleData.mpUpgradeLevel - 1)});
  AddModifier({StatsModifierType::REGEN_MP_BY_POINT,
               castle.regenMpIncreasePerLevelUpgrade * float(battleData.regenMpUpgradeLevel - 1)});
  AddModifier({StatsModifierType::REGEN_MP_BY_PERCENT, bonusMpRegenPercent});
  AddModifier({StatsModifierType::MAX_HP_PERCENT, allyBuffMaxHp});
  AddModifier({StatsModifierType::MAX_MP_BY_PERCENT, allyBuffMaxMp});
  AddModifier({StatsModifierType::DEF_PERCENT, allyBuffDef});
}

// ---- HP and MP
float BaseCastle::MpPercent() const { return stats.maxMp > 0 ? std::clamp(mp / stats.maxMp, 0.f, 1.f) : 0; }

void BaseCastle::AdjustMp(float value) {
  if (isEndMode || !IsChange(value)) return;
  mp = std::clamp(mp + value, 0.f, stats.maxMp);
  changed();
}

void BaseCastle::AdjustHp(float value) {
  if (isEndMode || !IsChange(value)) return;
  hp = std::clamp(hp + value, 0.f, stats.maxHp);
  changed();
}

int BaseCastle::GetCostRechargeMp() const {
  if (DynamicValue::Instance().curGameMode == GameMode::TRIAL) return 0;
  return (CampaignUtils::GetMapIndex(User().campaign.currentStageId) + 1) * kRechargeGemsPerMap;
}

bool BaseCastle::RechargeMP() {
  if (MpPercent() >= 1) return false;
  const int cost = GetCostRechargeMp();
  if (ItemUtils::GetQuantityHave(ItemType::GEM) < cost) {
    UIManager::Instance()->ShowToastMessageError(MessageErrorType::NOT_ENOUGH_GEMS);
    return false;
  }
  if (cost > 0) ItemUtils::Consume(ItemType::GEM, cost, "recharge_castle_mp");
  AdjustMpPercent(1);
  return true;
}

Routine BaseCastle::RoutineRegenMp() {
  for (;; co_await Seconds(kRegenStep))
    if (!isPause && MpPercent() < 1) AdjustMp(stats.regenMpPerSecond * kRegenStep);
}

// One that has been down never mends itself again, though others may restore it.
Routine BaseCastle::RoutineRegenHp() {
  const float share = GameData::staticData.units->castle.maxHpPercentRegen;
  for (; !IsDead(); co_await Seconds(kRegenStep)) {
    const float perSecond = stats.regenHpPerSecond + stats.maxHp * share;
    if (!isPause && HpPercent() < 1) AdjustHp(perSecond * (1 + bonusHpRegenPercent) * kRegenStep);
  }
}

// ---- hits
// One whose attacker has died before it landed does nothing.
void BaseCastle::TakeAttack(const AttackData& attack) {
  if (IsLobby() || isEndMode || IsDead() || attack.attacker->IsDead()) return;
  TakeDamage(ProcessAttackData(attack), true);
}

// Nothing passes its defence, and nothing stays on it.
ProcessedAttackData BaseCastle::ProcessAttackData(const AttackData& attack) {
  const Stats& attacker = attack.attacker->stats;
  const bool isCrit = RollCrit(attack);
  float damage = attack.initialDamage + attacker.attack * attack.damageMultiply;
  if (isCrit) damage *= CritFactor(attacker);
  damage = AdjustDamageByDefense(damage, 0);
  damage = AdjustDamageByCC(damage, attacker);
  damage = AdjustDamageByReduceTakenDamage(damage);
  return {{attack.type, damage, isCrit, false}, attack.attacker, *this};
}

void BaseCastle::TakeDamage(const ProcessedAttackData& hit, bool) {
  if (isEndMode || isImmortal || IsDead() || hit.attacker->IsDead()) return;
  secondsUnhurt = 0;
  hp = std::max(hp - PassShield(hit.damage), 0.f);
  if (MayTurnImmortal())
    TurnImmortal();
  else if (hp <= 0 && MayFall())
    Die();
  changed();
  FlashColor(kHitColor);
  PostEvent(EventID::CastleTakeDamage);
}

bool BaseCastle::MayFall() const {
  const DynamicValue& battle = DynamicValue::Instance();
  if (battle.curGameMode == GameMode::TRIAL) return false;
  return battle.curGameMode != GameMode::CAMPAIGN || battle.isPlayingCampaignHard ||
         battle.lastPlayedCampaignStage > kLastSafeStage;
}

void BaseCastle::Die() {
  BaseUnit::Die();
  Collapse();
  fallen();
}

// The wall sinks in its own dust, and so do all who stand on it.
void BaseCastle::Collapse() {
  constexpr float kSeconds = .7f;
  constexpr Vec2 kDown{0, -.6f};
  CameraController::Instance()->AddShake(CameraShakeType::Heavy);
  PlaySfx("sfx_boss_slam");
  EffectController::Instance()->SpawnFx("effects/collapse", TurretPosition());
  MoveTo(masonry->object, masonry->object.World() + kDown, kSeconds, {.ease = Ease::IN_BACK});
  const Ref<BaseMode> mode = GameController::Instance()->mode;
  for (const Ref<BaseUnit>& ally : mode ? mode->Allies() : std::vector<Ref<BaseUnit>>())
    MoveTo(ally->object, ally->object.World() + kDown, kSeconds, {.ease = Ease::IN_BACK});
}

void BaseCastle::FlashColor(Color color) {
  constexpr float kStrength = .5f;  // it is as wide as the screen
  if (!flashLimit.Allows()) return;
  Animate(object, kFlashSeconds, [this, color](float part) { masonry->tint = Color().Mixed(color, part * kStrength); },
          {.done = [this] { masonry->tint = {}; }});
}
