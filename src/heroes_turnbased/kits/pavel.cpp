// Pavel's bottles rain on the strongest enemies; when the last one has burst, they feel it all at once.
#include "heroes_turnbased/hero_kit_tb.h"

namespace {
class HeroPavelTB : public BaseHeroTB {
  Routine CastSkill() override {
    constexpr int kBottles = 4;
    constexpr float kBetween = .2f;
    for (int i = 0; i < kBottles; ++i) {
      co_await Launch(skillTargets);
      for (const Ref<BaseUnitTB>& victim : UnitsTB(skillTargets)) {
        victim->PlayAnimationTakeHit();
        victim->FlashColor({1, 0, 0});
        SpawnImpact("effects/fire_burst", *victim);
      }
      co_await Seconds(kBetween);
    }
    co_await BaseHeroTB::CastSkill();
  }
};
COMPONENT(HeroPavelTB)
}  // namespace
