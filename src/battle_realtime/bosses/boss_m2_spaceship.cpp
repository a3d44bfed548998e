// The saucer flies to the castle and shoots, flies on over a few points and shoots again. After some small shots it
// gathers its light for a big one.
#include "battle_realtime/bosses/base_boss.h"
#include "battle_realtime/bosses/flight_path.h"
#include "battle_realtime/combat/sensor.h"

namespace {
constexpr int kShotsBeforeBig = 4;
constexpr float kBigShotDamage = 3;
constexpr float kRestSeconds = 1;    // after each attack, before it flies on
constexpr float kFlightPace = 1.8f;  // times the speed at which it came

class BossM2SpaceShip : public BaseBoss {
public:
  void Active(Vec2 spawnPosition) override;
  void OnFrame() override;
  void OnUnitExitSensor(BaseUnit&) override {}

  FIELDS_OF(BaseBoss, animBigShot, eventBigShot, bigShot, sfxGather, sfxBigShot)

protected:
  void UpdateAttack() override {}  // each attack follows a flight
  void BeginAttack() override;
  void ReleaseNormalAttack() override;
  void OnAnimationEventExecute(const ClipMark& mark) override;
  void OnAttackDone(const std::string& clip) override;

private:
  std::string animBigShot = "beam", eventBigShot = "beam";
  std::string bigShot;  // a model
  std::string sfxGather = "sfx_ship_gather", sfxBigShot = "sfx_ship_beam";

  FlightPath path{{.side = 1, .bottom = 6, .top = 4}};
  bool isOnItsWay = false;
  int shots = 0;  // since the last big one

  void FlyOn();
};
COMPONENT(BossM2SpaceShip)

void BossM2SpaceShip::Active(Vec2 spawnPosition) {
  BaseBoss::Active(spawnPosition);
  isOnItsWay = false;
  shots = 0;
}

void BossM2SpaceShip::OnFrame() {
  BaseBoss::OnFrame();
  if (!isOnItsWay || IsStopUpdateBehaviour()) return;
  isOnItsWay = !path.Fly(object, stats.moveSpeed * kFlightPace * Time::frame);
  if (!isOnItsWay) BeginAttack();
}

void BossM2SpaceShip::BeginAttack() {
  if (IsDead()) return;
  sensor->object.Hide();  // from its first attack on it goes its own way
  if (shots < kShotsBeforeBig) return clips->Play(NextAttackClip(), {.loop = false});
  shots = 0;
  clips->Play(animBigShot, {.loop = false});
  PlaySfx(sfxGather);
}

void BossM2SpaceShip::ReleaseNormalAttack() {
  BaseBoss::ReleaseNormalAttack();
  ++shots;
}

void BossM2SpaceShip::OnAnimationEventExecute(const ClipMark& mark) {
  BaseBoss::OnAnimationEventExecute(mark);
  if (mark.name != eventBigShot) return;
  Shoot(bigShot, firePoint, kBigShotDamage);
  PlaySfx(sfxBigShot);
}

void BossM2SpaceShip::OnAttackDone(const std::string& clip) {
  BaseBoss::OnAttackDone(clip);
  if (clip != animIdle && clip != animMove) After(kRestSeconds, [this] { FlyOn(); });
}

void BossM2SpaceShip::FlyOn() {
  if (IsDead()) return;
  path.Wander(object.World());
  isOnItsWay = true;
  clips->Play(animMove, {.loop = true});
}
}  // namespace
