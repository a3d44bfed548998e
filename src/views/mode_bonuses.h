// What a thing adds in each kind of battle, side by side: content/cells/mode_bonuses.json.
#pragma once
#include "engine/engine.h"

class ModeBonuses : public Component {
public:
  void Load(const std::string& campaign, const std::string& arena) {
    textCampaign->text = campaign;
    textArena->text = arena;
  }
  FIELDS(textCampaign, textArena)

private:
  Ref<Text> textCampaign, textArena;
};
