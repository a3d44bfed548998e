// Relics outside of battles: the choice of a new one, and those that a run has gathered.
#pragma once
#include "data/relics/relic_battle_data.h"
#include "engine/engine.h"

// `confirmAction` gets the place of the chosen offer; -1 at once when there are none, and nothing when he leaves.
void OpenRelicChoose(const std::vector<RelicModelData>& relics, std::function<void(int index)> confirmAction);
void OpenRelicAcquired(const std::optional<RelicBattleData>& relicBattleData);

// content/cells/relic_circle.json; a tap tells what it does.
class RelicCardCircle : public Component {
public:
  void Load(RelicModelData relic);

  FIELDS(icon)
  void OnCreate() override;

private:
  Ref<Image> icon;
  RelicModelData data;
};
