#include "battle_realtime/hud/button_skill_castle.h"

#include "core/ui/ui_manager.h"

COMPONENT(ButtonSkillCastleIngame)

void ButtonSkillCastleIngame::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] { UIManager::Instance()->ShowTooltips(skill->GetDescription()); });
}

void ButtonSkillCastleIngame::Load(const BaseSkillData& shown) {
  skill = &shown;
  icon->sprite = shown.icon;
}
