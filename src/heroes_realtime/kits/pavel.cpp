// Pavel throws a fire bottle: a strip of the lane burns and slows all who cross it. His critical hits explode.
#include "heroes_realtime/hero_kit.h"

// The bottle's landing starts Burn, which lights a MolotovArea and at each tick damages whoever is
// inside. The area keeps its own list through OnEnter and OnExit and slows enemies just as long as
// they are on it. Burn ends by hiding the area, and OnDisable then frees those still inside. Apart
// from the skill, his critical hits splash around the victim.
struct SK_Pavel_Active : BaseActiveSkillData {
  float damageMultiply = .15f;  // of what his attacks do in a second ...
  float baseDuration = 0;       // ... in so many seconds of fire
  float intervalApplyDamage = .25f;
  float duration = 0;
  FIELDS_OF(BaseActiveSkillData, damageMultiply, baseDuration, intervalApplyDamage, duration)
};
struct SK_Pavel_Passive_1 : BaseSkillData {
  float radius = 0;
  float percentDamage = 0;  // of the critical hit
  FIELDS_OF(BaseSkillData, radius, percentDamage)
};
RECORDS(Pavel, SK_Pavel_Active, SK_Pavel_Passive_1)

namespace {
// A burning strip across the lane. It slows whoever is in it, and nobody else.
class MolotovArea : public Component {
public:
  static MolotovArea& Light(float y, float height, const std::vector<StatsAdjustmentData>& slow) {
    auto& area = PoolingController::Get<MolotovArea>("models/battle/molotov_area", GameController::Instance()->object);
    // The area comes from a pool and may have burned before, so its slow, height and place are set
    // before Show; an enemy entering gets whatever slow holds then.
    area.slow = slow;
    area.object.Get<Body>().size.y = height;
    area.object.SetWorld({0, y});
    area.object.Show();
    return area;
  }

  // Returns a copy, so the damage loop in Burn goes on unharmed if a dying enemy drops out of the
  // list meanwhile.
  Enemies InsideEnemies() const { return inside; }

  void OnEnter(Body& other) override {
    BaseUnit& enemy = *other.object.FindAbove<BaseUnit>();
    inside.push_back(enemy);
    enemy.debuffController->TakeDebuffs(slow);
  }
  void OnExit(Body& other) override { LetGo(*other.object.FindAbove<BaseUnit>()); }
  // LetGo takes each enemy off the list, which ends the loop and keeps the slow from outlasting
  // the fire.
  void OnDisable() override {
    while (!inside.empty()) LetGo(*inside.back());
  }

private:
  std::vector<StatsAdjustmentData> slow;
  Enemies inside;

  void LetGo(BaseUnit& enemy) {
    // Nothing erased means that the enemy was let go before, and its debuffs must not be removed a
    // second time.
    if (std::erase(inside, Ref<BaseUnit>(enemy)) == 0) return;
    for (const StatsAdjustmentData& debuff : slow) enemy.debuffController->RemoveChosenDebuff(debuff);
  }
};
COMPONENT(MolotovArea)

class HeroPavel : public BaseHero {
  static constexpr float kFlightSeconds = .3f;

  KitSkill<SK_Pavel_Active> bottle{*this};
  KitSkill<SK_Pavel_Passive_1> explosion{*this};

  void CastSkill() override {
    PlaySfx("sfx_throw");
    // The height is copied at the throw, as the aim may have changed by the time the bottle lands.
    // The x is not needed: the strip lies at x 0.
    ThrowTo(skillDestination, "models/battle/bullets/molotov", kFlightSeconds,
            [this, y = skillDestination.y] { Start(Burn(y)); });
  }

  Routine Burn(float y) {
    PlaySfx("sfx_fire");
    const Ref<BaseEffect> flames = EffectController::Instance()->SpawnFx("effects/fire_strip", {0, y});
    const Ref<MolotovArea> area = MolotovArea::Light(y, bottle->height, bottle.Effects().debuffs);
    // With .15 over a baseDuration of 3 and ticks of .25, each tick deals .15 / 3 * .25 = .0125 of
    // his damage per second. The real duration plays no part, so a longer fire deals more in all.
    // baseDuration must come from the record above 0.
    const float damage =
        bottle->damageMultiply / bottle->baseDuration * bottle->intervalApplyDamage * stats.DamagePerSecond();
    const int ticks = CountHits(bottle->duration, bottle->intervalApplyDamage);
    for (int tick = 0; tick < ticks; ++tick) {
      // Waiting first gives enemies one interval to leave the strip before it hurts.
      co_await Seconds(bottle->intervalApplyDamage);
      for (const Ref<BaseUnit>& enemy : area->InsideEnemies()) enemy->TakeDirectDamage(*this, {.damage = damage});
    }
    flames->End();
    area->object.Hide();
  }

  void OnOwnHit(const ProcessedAttackData& hit) override {
    // The type of the hit is not asked, so any critical hit reported here explodes, not just a
    // normal attack.
    if (!hit.isCrit || !explosion) return;
    PlaySfx(AudioTag::SFX_EXPLOSIVE_DEFAULT);
    EffectController::Instance()->SpawnImpact("effects/burning_hit", hit.victim->SeenMiddle());
    Splash(*hit.victim, explosion->radius, explosion->percentDamage * hit.damage);
  }
};
COMPONENT(HeroPavel)
}  // namespace
