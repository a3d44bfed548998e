// What a thing adds in each kind of battle, side by side: content/cells/mode_bonuses.json.
#pragma once
#include "data/stats.h"
#include "engine/engine.h"

class ModeBonuses : public Component {
public:
  void Load(const StatsModifiers& campaign, const StatsModifiers& arena) {
    Load(StatsUtils::GetText(campaign), StatsUtils::GetText(arena));
  }
  void Load(const std::string& campaign, const std::string& arena) {
    textCampaign->text = campaign;
    textArena->text = arena;
  }
  FIELDS(textCampaign, textArena)

private:
  Ref<Text> textCampaign, textArena;
};
