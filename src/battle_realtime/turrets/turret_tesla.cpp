// The tesla shoots no bullets. While it fires, lightning runs along its barrel to the first enemy there and leaps from
// him to others nearby. Its skill calls lightning out of the sky.
#include "battle_realtime/combat/areas.h"
#include "battle_realtime/combat/battle_layer.h"
#include "battle_realtime/turrets/base_turret.h"
#include "battle_realtime/turrets/tesla_lightning.h"
#include "core/camera_controller.h"

struct AS_LightningStrike : BaseActiveSkillData {
  float damageMultiply = 0;  // of what its attacks do in a second
  FIELDS_OF(BaseActiveSkillData, damageMultiply)
};
struct PS_LightningSplash : BaseSkillData {
  int bounces = 0;
  float radius = 0;
  FIELDS_OF(BaseSkillData, bounces, radius)
};
struct PS_IncreaseCritDamage : BaseSkillData {};  // its table raises CRIT_DAMAGE
RECORDS(Tesla, AS_LightningStrike, PS_LightningSplash, PS_IncreaseCritDamage)

namespace {
constexpr int kForks = 3;  // at most
constexpr float kDamageOfFork = .4f;
constexpr int kLeaps = 1;            // before it has learned more ...
constexpr float kLeap = 2;           // ... and how far
constexpr int kBolts = 10;           // of the skill, anywhere ...
constexpr float kBoltsWithin = .8f;  // ... in so much of its circle

class TurretTesla : public BaseTurret {
public:
  FIELDS_OF(BaseTurret, beam, fork, impact, sfxLightningStrike)

  void OnCreate() override {
    BaseTurret::OnCreate();
    for (int i = 0; i < kForks; ++i) forks.push_back(Object::Instantiate(fork, &object).Get<TeslaLightning>());
    CeaseFire();
  }
  void OnDisable() override { CeaseFire(); }  // the battle is over, or held

private:
  Ref<TeslaLightning> beam;
  std::string fork;    // a model
  std::string impact;  // an effect
  std::string sfxLightningStrike;
  std::vector<Ref<TeslaLightning>> forks;
  KitSkill<AS_LightningStrike> lightningStrike{*this};
  KitSkill<PS_LightningSplash> lightningSplash{*this};
  Enemies others;    // at the forks' ends
  float loaded = 0;  // seconds since its last hit, while it had somebody to hit

  void Fire() override {
    if (Time::frame <= 0) return HideLightning();  // paused: it would crackle on
    const Vec2 from = puppet->PartTip(weapon);
    const Vec2 to = from + Vec2{0, stats.attackRange}.Turned(puppet->aim.value_or(0));
    const LineHit hit = FirstOnLine(from, to, BattleLayer::BODY_ENEMY);
    beam->Join(from, hit.body ? hit.point : to);
    beam->object.Show();
    const Ref<BaseUnit> victim = hit.body ? Ref<BaseUnit>(*hit.body->object.FindAbove<BaseUnit>()) : Ref<BaseUnit>();
    Fork(victim);
    if (victim) Load(victim);
  }

  void CeaseFire() override {
    HideLightning();
    loaded = 0;
  }
  void HideLightning() {
    beam->object.Hide();
    Fork({});
  }

  Enemies NearestTo(const BaseUnit& victim) const {
    const auto away = [&victim](const Ref<BaseUnit>& enemy) {
      return (enemy->GetCenterBodyPoint() - victim.GetCenterBodyPoint()).Length();
    };
    Enemies near = EnemiesAround(victim, lightningSplash ? lightningSplash->radius : kLeap);
    std::stable_sort(near.begin(), near.end(),
                     [&](const auto& one, const auto& other) { return away(one) < away(other); });
    const int most = std::min(lightningSplash ? lightningSplash->bounces : kLeaps, kForks);
    near.resize(std::min(near.size(), std::size_t(most)));
    return near;
  }

  // From who has nobody near him they still reach those whom they had, until these die.
  void Fork(const Ref<BaseUnit>& victim) {
    if (const Enemies near = victim ? NearestTo(*victim) : Enemies(); !victim || !near.empty()) others = near;
    std::erase_if(others, [](const Ref<BaseUnit>& other) { return !other || other->IsDead(); });
    for (std::size_t i = 0; i < forks.size(); ++i) {
      forks[i]->object.SetShown(i < others.size());
      if (i < others.size()) forks[i]->Join(victim->GetCenterBodyPoint(), others[i]->SeenMiddle());
    }
  }

  void Load(const Ref<BaseUnit>& victim) {
    loaded += Time::frame;
    if (loaded < stats.AttackRate()) return;
    loaded = 0;
    HitAll({victim}, GetNormalAttackData(1), impact);
    HitAll(Enemies(others), GetNormalAttackData(kDamageOfFork), impact);  // a death may cease the fire
  }

  // ---- out of the sky
  void UseActiveSkill(Vec2 point) override {
    const float radius = lightningStrike->radius;
    for (int bolt = 0; bolt < kBolts; ++bolt) {
      const Vec2 place = point + looks.InCircle() * radius * kBoltsWithin;
      EffectController::Instance()
          ->SpawnFx("effects/thunderbolt", place)
          .object.Get<Line>()
          .Join(Vec2{place.x, View::Top()}, place);
    }
    HitAll(EnemiesWithin(point, radius),
           SkillAttack(lightningStrike, lightningStrike->damageMultiply * stats.attackPerSecond,
                       lightningStrike->initialDamage),
           impact);
    CameraController::Instance()->AddShake(CameraShakeType::Medium);
    PlaySfx(sfxLightningStrike);
  }
};
COMPONENT(TurretTesla)
}  // namespace
