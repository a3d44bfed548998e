#include "core/ui/faction_bonus.h"

#include "core/localize_manager.h"
#include "core/unit_rules.h"

COMPONENT(FactionBonusDescription)
COMPONENT(LFactionBonus)

namespace {
void ShowShare(Text& text, const std::string& content, float share) {
  text.text = Localize(content, Format("{0:n0}", share * 100));
  text.object.SetShown(share > 0);
}
}  // namespace

void FactionBonusDescription::OnCreate() {
  const FactionBonus bonus = ValuesOf(type);
  ShowShare(*textAttack, "Attack +{0}%", bonus.increaseAttack);
  ShowShare(*textFireRate, "Fire Rate +{0}%", bonus.increaseFireRate);
}

void FactionBonusDescription::Highlight(bool isOn) {
  for (const Ref<Text>& text : {textDescription, textAttack, textFireRate}) text->color = isOn ? colorOk : colorNotOk;
  iconFactionBonus->alpha = isOn ? 1 : .5f;
  lit->SetShown(isOn);
}

void FactionBonusDescription::ShowFactions(const std::string& most, const std::string& next) {
  const std::size_t countOfMost = type == FactionBonusType::SAME_32 ? 3 : units.size();
  for (std::size_t i = 0; i < units.size(); ++i) units[i]->sprite = i < countOfMost ? most : next;
}

void LFactionBonus::OnCreate() {
  btnBackground->clicked.Connect(*this, [this] { Back(); });
}

void LFactionBonus::Open(FactionBonusType type, const std::string& most, const std::string& next) {
  for (const auto& note : notes) {
    note->Highlight(note->type == type);
    note->ShowFactions(most, next);
  }
}
