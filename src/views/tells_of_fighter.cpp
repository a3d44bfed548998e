#include "views/tells_of_fighter.h"

#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/game_data.h"
#include "data/units/hero_data.h"
#include "data/units/static_unit_data.h"
#include "engine/ui/button.h"

COMPONENT(TellsOfFighter)

namespace {
void Tell(const std::string& name, const std::string& skillName, const std::string& about) {
  UIManager::Instance()->ShowTooltips(
      Format("{0}\n<color=gold>{1}</color>\n{2}", Localize(name), Localize(skillName), about), TextAlign::CENTER);
}
}  // namespace

void TellOfFighter(const std::string& name, const BaseUnitData& data, int level) {
  const SkillLevels& skill = data.skills.front();
  Tell(name, skill.At(1).skillName, skill.TextAt(SkillUtils::GetSkillLevel(0, level)));
}

void TellOfHeroTB(HeroID hero) {
  if (const HeroData* data = GameData::staticData.units->GetHeroData(hero))
    Tell(data->heroName, "Ultimate", data->turnBasedSkills.front().At(1).GetDescription());
}

void TellsOfFighter::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] { TellOfHeroTB(hero); });
}
