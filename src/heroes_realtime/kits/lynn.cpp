// Lynn plays for the men on the wall: they attack harder and faster. Whoever uses a skill finds weak points by her
// song.
#include "heroes_realtime/hero_kit.h"

struct SK_Lynn_Active : BaseActiveSkillData {
  int targets = 2;  // besides herself
  FIELDS_OF(BaseActiveSkillData, targets)
};
struct SK_Lynn_Passive_2 : BaseSkillData {};
RECORDS(Lynn, SK_Lynn_Active, SK_Lynn_Passive_2)

namespace {
class HeroLynn : public BaseHero {
  KitSkill<SK_Lynn_Active> song{*this};
  KitSkill<SK_Lynn_Passive_2> encore{*this};

  void CastSkill() override {
    PlaySfx("sfx_light");
    std::vector<Ref<BaseUnit>> men = GameController::Instance()->mode->heroes;
    std::erase_if(men, [](const Ref<BaseUnit>& hero) {
      return GameData::staticData.units->GetHeroData(HeroID(hero->id))->gender != Gender::MALE;
    });
    chance.Shuffle(men);
    men.resize(std::min(men.size(), std::size_t(song->targets)));
    men.push_back(*this);
    for (const Ref<BaseUnit>& hero : men) GiveBuffs(*hero, song);
  }

  void OnUnitUseActiveSkill(int battleId) override {
    if (!encore) return;
    for (const Ref<BaseUnit>& hero : GameController::Instance()->mode->heroes)
      if (hero->battleId == battleId) GiveBuffs(*hero, encore);
  }
};
COMPONENT(HeroLynn)
}  // namespace
