// The tide reaver sends his waves from afar. After some of them he sinks into the ground, comes up again right before
// the wall and mows along it.
#include "battle_realtime/bosses/flying_boss.h"
#include "core/effects/effect_controller.h"

namespace {
class BossMap3Kassadin : public FlyingBoss {
public:
  FIELDS_OF(FlyingBoss, animSink, animRise, animMow, fxWater, sfxSink, sfxRise)

protected:
  void BeginSpecial() override;
  void OnAttackDone(const std::string& clip) override;

private:
  std::string animSink = "vanish", animRise = "rise", animMow = "mow";
  std::string fxWater = "effects/splash";
  std::string sfxSink = "sfx_sink", sfxRise = "sfx_splash";

  void Splash() { EffectController::Instance()->SpawnFx(fxWater, object.World()); }
  void Rise();
};
COMPONENT(BossMap3Kassadin)

void BossMap3Kassadin::BeginSpecial() {
  Vanish(true);
  clips->Play(animSink, {.loop = false});
  Splash();
  PlaySfx(sfxSink);
}

void BossMap3Kassadin::Rise() {
  object.SetWorld(AtWall());
  clips->Play(animRise, {.loop = false, .mix = 0});
  Splash();
  PlaySfx(sfxRise);
}

void BossMap3Kassadin::OnAttackDone(const std::string& clip) {
  FlyingBoss::OnAttackDone(clip);
  if (clip == animSink) Rise();
  if (clip == animRise) {
    Vanish(false);
    clips->Play(animMow, {.loop = false});
  }
  if (clip == animMow) FlyOn();
}
}  // namespace
