// All about one artifact at its experience, or about fragments of one: content/cells/artifact_sheet.json.
#pragma once
#include "engine/ui/bar.h"
#include "views/cells/cell_picture.h"
#include "views/mode_bonuses.h"

class ArtifactSheet : public Component {
public:
  void Load(const RewardArtifactDetail& shown);  // one that the tables have
  bool showsNext = false;                        // what the next level would add
  FIELDS(showsNext, cell, textName, textKind, progress, textProgress, bonuses, textNote)

private:
  Ref<CellPicture> cell;
  Ref<Text> textName, textKind, textProgress, textNote;
  Ref<Bar> progress;
  Ref<ModeBonuses> bonuses;

  void ShowFragments(ArtifactID id);
  void ShowLevel(Tier tier, int exp);
};
