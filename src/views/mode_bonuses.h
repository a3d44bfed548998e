// What a thing adds in each kind of battle, side by side: content/cells/mode_bonuses.json.
#pragma once
#include "data/stats.h"
#include "engine/engine.h"

class ModeBonuses : public Component {
public:
  void Load(const StatsModifiers& campaign, const StatsModifiers& arena) {
    textCampaign->text = StatsUtils::GetText(campaign);
    textArena->text = StatsUtils::GetText(arena);
  }
  FIELDS(textCampaign, textArena)

private:
  Ref<Text> textCampaign, textArena;
};
