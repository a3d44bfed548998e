// A hero's skills in one kind of battle.
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "progression/units/hero_page.h"
#include "progression/units/skill_list.h"
#include "progression/units/unit_upgrade.h"

namespace {
class HeroSkillsPage : public HeroPage {
public:
  bool isTurnBased = false;
  FIELDS(isTurnBased)

  bool IsOfTurnBasedBattles() const override { return isTurnBased; }

  void Load(HeroID id) override {
    const HeroData& hero = *GameData::staticData.units->GetHeroData(id);
    const UserHero shown = UnitUpgrade<UserHero>::OwnedOrNew(id);
    const auto quality = Quality(int(shown.quality));
    std::vector<ShownSkill> skills =
        isTurnBased ? ShownSkillsTB(hero, quality)
                    : ShownSkills(hero, shown.level, quality, UnitUpgrade<UserHero>::GetStats(shown));
    if (!isTurnBased) skills.at(0).icon = SkillIconInOutfit(hero, User().heroes.GetUsingOutfit(id));
    ShowSkills(object.Get<Cells>(), skills);
  }
};
COMPONENT(HeroSkillsPage)
}  // namespace
