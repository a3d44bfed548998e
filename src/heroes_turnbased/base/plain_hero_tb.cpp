// A hero who has no kit of his own strikes one enemy.
#include "heroes_turnbased/hero_kit_tb.h"

namespace {
class PlainHeroTB : public BaseHeroTB {
  SkillTB<UltimateTB> ultimate{*this};

  Routine CastSkill() override {
    StrikeAll(RandomEnemies(1), Ultimate({.damageMultiply = ultimate->damageMultiply}));
    co_await Seconds(.5f);
  }
};
COMPONENT(PlainHeroTB)
}  // namespace
