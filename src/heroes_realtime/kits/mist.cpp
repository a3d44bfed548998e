// Mist opens a gate that shoots at her target. She gets faster as the battle goes on, and may cut everybody at once.
#include "heroes_realtime/hero_kit.h"

struct SK_Mist_0 : BaseActiveSkillData {
  float damageMultiply = 0;      // of each of its bullets: of an attack
  float attackSpeedRate = 1.5f;  // beside hers
  float duration = 0;
  FIELDS_OF(BaseActiveSkillData, damageMultiply, attackSpeedRate, duration)
};
struct SK_Mist_1 : BaseSkillData {
  int maxStacks = 10;
  float interval = 10;
  float buffAttackSpeed = 0;
  FIELDS_OF(BaseSkillData, maxStacks, interval, buffAttackSpeed)
};
struct SK_Mist_2 : BaseSkillData {
  float rate = 0;
  float damageMultiply = 1.5f;  // of an attack
  FIELDS_OF(BaseSkillData, rate, damageMultiply)
};
RECORDS(Mist, SK_Mist_0, SK_Mist_1, SK_Mist_2)

namespace {
class HeroMist : public BaseHero {
  static constexpr Vec2 kGateAt{0, 1.8f};  // from her

  KitSkill<SK_Mist_0> gate{*this};
  KitSkill<SK_Mist_1> frenzy{*this};
  KitSkill<SK_Mist_2> greatCut{*this};
  int stacks = 0;

  void CastSkill() override { Start(OpenGate(object.World() + kGateAt)); }
  Routine OpenGate(Vec2 place) {
    PlaySfx("sfx_dark");
    const Ref<BaseEffect> shown = EffectController::Instance()->SpawnFx("effects/gate", place);
    for (float time = 0; time < gate->duration;) {
      const float rest = stats.AttackRate() / gate->attackSpeedRate;
      co_await Seconds(rest);
      time += rest;
      if (target) ShootFromGate(place);
    }
    shown->object.Hide();
  }
  void ShootFromGate(Vec2 place) {
    AttackData attack = SkillAttack(gate, gate->damageMultiply);
    attack.critType = AttackCritType::Critable;
    BaseBullet::Fire(bullet, {.from = place, .attack = attack, .target = target});
  }

  void OnInitModeDone() override {
    if (frenzy) Start(GetFaster());
  }
  Routine GetFaster() {
    const Ref<BaseMode> mode = GameController::Instance()->mode;
    while (!mode->HasBegun()) co_await NextFrame();
    while (stacks < frenzy->maxStacks && !mode->isEndMode) {
      co_await Seconds(frenzy->interval);
      ++stacks;
      ReloadStats();
      DebugCustom::LogFormat("[Mist] Frenzy stacks={0}, speed={1}", stacks, stats.attackPerSecond);
    }
  }
  void LoadDynamicModifiers() override {
    BaseHero::LoadDynamicModifiers();
    if (stacks > 0) AddModifier({StatsModifierType::ATTACK_SPEED, frenzy->buffAttackSpeed * float(stacks)});
  }

  void ReleaseNormalAttack() override {
    BaseHero::ReleaseNormalAttack();
    if (!greatCut || !chance.Roll(greatCut->rate)) return;
    PlaySfx("sfx_swords");
    AttackData attack = SkillAttack(greatCut, greatCut->damageMultiply);
    attack.critType = AttackCritType::Critable;
    HitAll(GameController::Instance()->GetEnemies(), attack, "effects/sword_cut");
  }
};
COMPONENT(HeroMist)
}  // namespace
