// Heirani calls beams down on an aimed circle. Her shots pierce, and every enemy she fells makes her stronger.
#include "heroes_realtime/hero_kit.h"

// A cast calls beams one by one, each onto a random enemy in the aimed circle or, if it is empty,
// onto a random point near its middle; the damage follows when the beam lands. Normal shots pierce
// if she has that passive, and weaken after their first victim. Kills raise a counter, and a
// reload of her stats turns it into modifiers, so the counter must change before the reload.
struct AS_MysticBeams : BaseActiveSkillData {
  float totalDamageMultiply = 0;  // of all beams: of what her attacks do in a second
  float interval = .25f;
  float duration = 0;

  // Rounds instead of cutting off, so a quotient just under a whole number loses no beam: 2
  // seconds at .25 make 8, and 1.1 seconds (4.4) make 4. The interval must not be 0.
  int Beams() const { return int(std::lround(duration / interval)); }
  // The total is split evenly: 4 over 8 beams is .5 each.
  float DamageOfBeam() const { return totalDamageMultiply / float(Beams()); }
  void AddNumbers(NamedNumbers& numbers) const override {
    numbers.Add("beams", float(Beams()));
    numbers.Add("damageOfBeam", DamageOfBeam());
  }
  FIELDS_OF(BaseActiveSkillData, totalDamageMultiply, interval, duration)
};
struct PS_PiercingShot : BaseSkillData {
  float damageMultiply = 0;  // after the first whom a shot hits
  FIELDS_OF(BaseSkillData, damageMultiply)
};
struct PS_SoulCollector : BaseSkillData {
  int maxStacks = 0;
  StatsModifiers perSoul;
  void AddNumbers(NamedNumbers& numbers) const override { NameModifiers(perSoul, numbers); }
  FIELDS_OF(BaseSkillData, maxStacks, perSoul)
};
RECORDS(Heirani, AS_MysticBeams, PS_PiercingShot, PS_SoulCollector)

namespace {
class HeroHeirani : public BaseHero {
public:
  FIELDS_OF(BaseHero, beam)

private:
  static constexpr float kFallSeconds = .35f;
  static constexpr float kStray = .5f;  // of the radius, when nobody is there

  KitSkill<AS_MysticBeams> beams{*this};
  KitSkill<PS_PiercingShot> piercing{*this};
  KitSkill<PS_SoulCollector> souls{*this};
  std::string beam = "models/battle/bullets/mystic_beam";
  int collected = 0;

  // ---- the beams
  void CastSkill() override { Start(CallBeams()); }
  Routine CallBeams() {
    for (int called = 0; called < beams->Beams(); ++called) {
      CallBeam();
      co_await Seconds(beams->interval);
    }
    CompleteSkill();
  }

  void CallBeam() {
    const Enemies near = EnemiesWithin(skillDestination, beams->radius);
    // Drawn afresh for each beam, so one enemy may be struck several times and another not at all.
    const Ref<BaseUnit> enemy = near.empty() ? Ref<BaseUnit>() : near[std::size_t(chance.Index(int(near.size())))];
    const Vec2 point =
        enemy ? enemy->GetCenterBodyPoint() : skillDestination + chance.InCircle() * beams->radius * kStray;
    // The point is fixed now, but the damage goes to the chosen enemy even if it has left that
    // point by the landing. A beam called with nobody near has an empty enemy and shows just its
    // impact.
    DropOn(point, beam, kFallSeconds, [this, enemy, point] {
      EffectController::Instance()->SpawnImpact("effects/hit", point);
      PlaySfx("sfx_hero_magic");
      if (enemy) enemy->TakeAttack(SkillAttack(beams, beams->DamageOfBeam() * stats.attackPerSecond));
    });
  }

  // ---- her shots
  void ReleaseNormalAttack() override {
    const auto weaken = [this](BaseBullet& shot, BaseUnit&) {
      // This sets the multiplier and does not multiply it: with .6 the second and the third victim
      // both take .6, not .6 and .36. It runs after a hit, so the first victim is spared the
      // change.
      if (piercing) shot.attack.damageMultiply = piercing->damageMultiply;
    };
    BaseBullet& shot = Shoot(
        bullet, {.attack = GetNormalAttackData(1), .target = target, .isPiercing = bool(piercing), .afterHit = weaken});
    shot.object.scale = Vec2{1, 1} * (1 + float(quality) / 10);
    PlaySfx(sfxShot);
  }

  void OnOwnKill(const ProcessedAttackData&) override {
    // The count runs on past maxStacks, but the stats are reloaded just up to it: with 3 stacks
    // the fourth kill changes nothing.
    if (souls && ++collected <= souls->maxStacks) ReloadStats();
  }
  void LoadDynamicModifiers() override {
    BaseHero::LoadDynamicModifiers();
    if (!souls) return;
    // The whole sum goes in at each load, not one soul more: a value of 5 with 3 souls adds 15.
    // The minimum holds the cap, as collected may be above it.
    for (const StatsModifier& modifier : souls->perSoul)
      AddModifier({modifier.type, modifier.value * float(std::min(collected, souls->maxStacks))});
  }
};
COMPONENT(HeroHeirani)
}  // namespace
