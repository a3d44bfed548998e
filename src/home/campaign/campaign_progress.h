// A stage in the campaign tab's row: passed, fought now, or locked. content/cells/campaign_progress.json
#pragma once
#include "home/campaign/line_map_row.h"

class CellCampaignProgress : public Component {
public:
  void Load(int stageId, CampaignStageStatus status);

  FIELDS(bg, sprPassed, sprBattling, sprLocked, textStageId, iconLock, iconBattling, labelBoss)

private:
  Ref<Image> bg;
  std::string sprPassed, sprBattling, sprLocked;
  Ref<Text> textStageId;
  Ref<Object> iconLock, iconBattling, labelBoss;
};
