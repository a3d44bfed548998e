// Rivet fires rockets by the dozen at an aimed circle. His shots may burst, and friends of his faction make him
// stronger.
#include "engine/base/json_text.h"
#include "heroes_realtime/hero_kit.h"

// A cast sends out waves of two rockets, and each rocket carries an action that deals its share of
// the damage once it arrives. The rocket knows nothing of damage: Active gives it a start, a goal
// and the action, and OnFrame flies it until Arrive runs that action. His normal shots may split
// on a hit, and when the mode is ready he gets constant buffs by the number of units of his
// faction.
struct AS_IronManUltimate : BaseActiveSkillData {
  int totalWaves = 0;             // of two rockets
  float totalDamageMultiply = 0;  // of all rockets: of what his attacks do in a second
  FIELDS_OF(BaseActiveSkillData, totalWaves, totalDamageMultiply)
};
struct PS_IronManPassive_1 : BaseSkillData {
  float rateSplit = 0;
  float damageMultiply = 0;  // of an attack
  FIELDS_OF(BaseSkillData, rateSplit, damageMultiply)
};
struct PS_IronManPassive_2 : BaseSkillData {
  StatsModifiers perFriend;
  // Gives the modifiers for one friend, not yet multiplied by their number.
  void AddNumbers(NamedNumbers& numbers) const override { NameModifiers(perFriend, numbers); }
  FIELDS_OF(BaseSkillData, perFriend)
};
RECORDS(IronMan, AS_IronManUltimate, PS_IronManPassive_1, PS_IronManPassive_2)

namespace {
// Rises for a while, then steers to its goal. It touches nobody on its way.
class RocketIronMan : public Projectile {
public:
  void Active(Vec2 from, float angle, Vec2 goal, Action arrived) {
    endPosition = goal;
    applyDamageAction = std::move(arrived);
    // Rockets come from a pool, and one with an old timer would skip its rise.
    timer = 0;
    object.angle = angle;
    object.SetWorld(from);
    object.Show();
  }

  void OnFrame() override {
    const Vec2 way = endPosition - object.World();
    Vec2 heading = Vec2{0, 1}.Turned(object.angle);
    float speed = kRisingSpeed;
    // For the first second it keeps its starting angle at speed 2, about two units, and does not
    // yet test whether it is near the goal.
    if ((timer += Time::frame) > kDelayBeforeChase) {
      if (way.Length() <= kNear) return Arrive();
      const Vec2 change = way.Normal() - heading;
      // Turns the heading towards the goal by a limited step and brings it back to length 1. In a
      // frame of .02 seconds the step is at most .1; the minimum keeps it from overshooting the
      // wanted direction.
      heading = (heading + change.Normal() * std::min(change.Length(), kRotateSpeed * Time::frame)).Normal();
      // It slows down within 2.8 units of the goal, where 2.5 times the distance falls below 7:
      // one unit away it flies at 2.5.
      speed = std::min(kSpeed, way.Length() * kRotateSpeed / 2);  // or it would circle its goal for ever
    }
    object.angle = AngleFromUp(heading);
    object.position += heading * speed * Time::frame;
  }

private:
  static constexpr float kRisingSpeed = 2, kSpeed = 7, kRotateSpeed = 5, kDelayBeforeChase = 1, kNear = .548f;

  Vec2 endPosition;
  Action applyDamageAction;
  float timer = 0;

  void Arrive() {
    EffectController::Instance()->SpawnFxExplodeNormal(object.World());
    object.Hide();
    // The member is emptied before the action runs, so a new action given to this rocket meanwhile
    // would not be wiped.
    std::exchange(applyDamageAction, {})();
  }
};
COMPONENT(RocketIronMan)

class HeroIronMan : public BaseHero {
  static constexpr Vec2 kRocketPoints[] = {{-.3f, .3f}, {.3f, .3f}};  // his shoulders
  static constexpr float kBetweenWaves = .15f, kSpread = 30, kStray = .75f;

  KitSkill<AS_IronManUltimate> rockets{*this};
  KitSkill<PS_IronManPassive_1> splitShot{*this};
  KitSkill<PS_IronManPassive_2> friendship{*this};

  void CastSkill() override { Start(FireRockets()); }
  Routine FireRockets() {
    for (int wave = 0; wave < rockets->totalWaves; ++wave) {
      PlaySfx("sfx_rockets");
      for (const Vec2 point : kRocketPoints) FireRocket(GetCenterBodyPoint() + point);
      co_await Seconds(kBetweenWaves);
    }
    // The skill is complete once the waves are launched; the last rockets are still in the air, as
    // each rises for a second first.
    CompleteSkill();
  }
  void FireRocket(Vec2 from) {
    auto& rocket = PoolingController::Get<RocketIronMan>("models/battle/bullets/homing_rocket",
                                                         GameController::Instance()->object);
    const float angle = chance.Range(-kSpread, kSpread);
    // Each rocket flies to its own point up to .75 off, but the damage circle lies around
    // skillDestination itself.
    rocket.Active(from, angle, skillDestination + chance.InCircle() * kStray, [this] {
      PlaySfx(AudioTag::SFX_EXPLOSIVE_DEFAULT);
      // Two rockets a wave: with 6 waves and a total of 12, each of the 12 rockets deals 1. ssize
      // is signed, which keeps the product signed too.
      const float share = rockets->totalDamageMultiply / float(std::ssize(kRocketPoints) * rockets->totalWaves);
      HitAll(EnemiesWithin(skillDestination, rockets->radius), SkillAttack(rockets, share * stats.attackPerSecond));
    });
  }

  void ReleaseNormalAttack() override {
    const auto split = [this](BaseBullet& shot, BaseUnit& victim) {
      if (splitShot && chance.Roll(splitShot->rateSplit)) SplitInThree(shot, victim, splitShot->damageMultiply);
    };
    Shoot(GetNormalAttackData(1), {.afterHit = split});
  }

  void OnInitModeDone() override {
    if (!friendship) return;
    // This relies on his being in the list himself: the size is unsigned, so an empty list would
    // wrap round to a huge number.
    const auto friends = GameController::Instance()->mode->GetUnitByFactions(Faction()).size() - 1;  // without him
    DebugCustom::Log(Format("[IronMan] SameFaction={0}", friends));
    if (friends == 0) return;
    // A copy, so that the multiplying leaves the skill's own numbers as they are. A value of 5
    // with 3 friends becomes 15.
    StatsModifiers buffs = friendship->perFriend;
    for (StatsModifier& buff : buffs) buff.value *= float(friends);
    DebugCustom::Log(Format("[IronMan] Buffs={0}", ToText(buffs)));
    // The number of friends is taken at this moment; those who come or fall later do not change
    // these buffs.
    for (const StatsModifier& buff : buffs) AddConstantBuff(buff);
  }
};
COMPONENT(HeroIronMan)
}  // namespace
