// All about one hero, and his growth. It shows the hero of DynamicValue::upgradeHero; arrows lead to the others.
#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "data/dynamic_value.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "progression/units/skill_list.h"
#include "progression/units/trial.h"
#include "progression/units/unit_panel.h"
#include "startup/tutorial/tutorial_controller.h"

namespace {
class LHeroInfo : public BaseUI {
public:
  FIELDS_OF(BaseUI, panel, skills, btClose, btLeft, btRight, btOutfit, btTrial)

  void OnCreate() override {
    btClose->clicked.Connect(*this, [this] { Close(); });
    btLeft->clicked.Connect(*this, [this] { Turn(-1); });
    btRight->clicked.Connect(*this, [this] { Turn(1); });
    btOutfit->clicked.Connect(*this, [this] { ChangeOutfit(); });
    btTrial->clicked.Connect(*this, [] {
      const UserHero* owned = GameData::userData.heroes.Find(Current());
      TryHero(Current(), owned ? owned->usingOutfit : 0);
    });
    panel->changed.Connect(*this, [this] { ShowSkills(); });
  }
  void OnEnable() override { Refresh(); }

  void Close() override {
    if (IsClosing()) return;
    BaseUI::Close();
    PostEvent(EventID::ClosePopupHeroInfo);
    TutorialController::Next();
  }

private:
  Ref<HeroPanel> panel;
  Ref<Cells> skills;
  Ref<Button> btClose, btLeft, btRight, btOutfit, btTrial;

  static HeroID& Current() { return DynamicValue::Instance().upgradeHero; }
  void Refresh() {
    panel->Load(Current());
    ShowSkills();
    btOutfit->object.SetShown(Outfits().size() > 1);
  }
  void ShowSkills() {
    const UserHero* hero = GameData::userData.heroes.Find(Current());
    const int level = hero ? int(hero->level) : 1;
    const Quality quality = hero ? Quality(int(hero->quality)) : Quality::COMMON;
    skills->Show<SkillRow>(ShownSkills(*GameData::staticData.units->GetHeroData(Current()), level, quality),
                           [](SkillRow& row, const ShownSkill& skill) { row.Load(skill); });
  }

  // What he may wear: his own look, and what the player has got for him.
  static std::vector<int> Outfits() {
    std::vector<int> outfits{0};
    const UserHeroData& heroes = GameData::userData.heroes;
    if (heroes.IsAcquired(Current()))
      for (const OutfitData& outfit : GameData::staticData.units->GetHeroData(Current())->outfits)
        if (heroes.IsAcquiredOutfit(Current(), outfit.id)) outfits.push_back(outfit.id);
    return outfits;
  }
  void ChangeOutfit() {
    UserHero& hero = *GameData::userData.heroes.GetData(Current());
    const std::vector<int> outfits = Outfits();
    const auto worn = std::ranges::find(outfits, hero.usingOutfit);
    const bool isLast = worn == outfits.end() || worn + 1 == outfits.end();
    hero.SetOutfit(isLast ? 0 : *(worn + 1));
    PlayWidgetSound(AudioTag::SFX_EQUIP);
    PostEvent(isLast ? EventID::UnequipOutfit : EventID::EquipOutfit);
    Refresh();
  }

  // Through the player's heroes, or through the others when it shows one of those.
  void Turn(int way) {
    const UserHeroData& heroes = GameData::userData.heroes;
    std::vector<HeroID> row;
    for (const HeroData& hero : GameData::staticData.units->heroes)
      if (heroes.IsAcquired(hero.id) == heroes.IsAcquired(Current())) row.push_back(hero.id);
    const long count = long(row.size()), at = std::ranges::find(row, Current()) - row.begin();
    Current() = row.at(std::size_t((at + way + count) % count));
    Refresh();
  }
};
COMPONENT(LHeroInfo)
}  // namespace
