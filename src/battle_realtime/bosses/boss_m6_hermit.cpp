// The hermit comes down to throw what he has grown. After every second time he sits down behind a shield that nothing
// breaks, until he has rested.
#include "battle_realtime/bosses/flying_boss.h"
#include "core/effects/effect_controller.h"

namespace {
class BossMap6OldMan : public FlyingBoss {
public:
  FIELDS_OF(FlyingBoss, animShield, shieldSeconds, fxShield, sfxShield)

protected:
  void BeginSpecial() override { Start(RestBehindShield()); }

private:
  std::string animShield = "meditate";
  float shieldSeconds = 4.5f;
  std::string fxShield = "effects/shield_hermit", sfxShield = "sfx_light";

  Routine RestBehindShield();
};
COMPONENT(BossMap6OldMan)

Routine BossMap6OldMan::RestBehindShield() {
  isImmortal = true;
  clips->Play(animShield, {.loop = true});
  const Ref<BaseEffect> shield = EffectController::Instance()->SpawnFx(fxShield, object);
  PlaySfx(sfxShield);
  co_await Seconds(shieldSeconds);
  isImmortal = false;
  shield->object.Hide();
  FlyOn();
}
}  // namespace
