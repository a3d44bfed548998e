#include "views/cells/reward_details.h"

#include "core/home_arrival.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/game_data.h"
#include "data/units/artifact_data.h"
#include "views/artifact_sheet.h"

namespace {
class LArtifactInfo : public BaseUI {
public:
  FIELDS_OF(BaseUI, sheet)
  void Open(ArtifactID sourceId, int exp) { sheet->Load({.id = sourceId, .exp = exp}); }

private:
  Ref<ArtifactSheet> sheet;
};
COMPONENT(LArtifactInfo)

class LArtifactInfoFragment : public BaseUI {
public:
  FIELDS_OF(BaseUI, sheet)
  void Open(ArtifactID sourceId) { sheet->Load({.id = sourceId, .isFragment = true}); }

private:
  Ref<ArtifactSheet> sheet;
};
COMPONENT(LArtifactInfoFragment)
}  // namespace

std::string TextAbout(const RewardData& reward) {
  const std::string title = reward.GetName(true), description = reward.GetDescription();
  return description.empty() ? title : title + "\n" + description;
}

std::string TextAboutReceived(const RewardData& reward) {
  const bool isFighter = reward.type == ItemType::HERO || reward.type == ItemType::TURRET;
  return isFighter ? reward.GetName(true) + "\n" + Localize("Fights for you from now on.") : TextAbout(reward);
}

void TellOfArtifact(const RewardArtifactDetail& artifact) {
  const ArtifactID id = artifact.id;
  if (artifact.IsUniversal()) return UIManager::Instance()->ShowTooltips(ArtifactUtils::GetUniversalTooltips(id));
  if (!GameData::staticData.artifacts->Find(id)) return;
  if (!artifact.isFragment)
    return OpenUI<LArtifactInfo>(UIKey::ARTIFACT_INFO, [id](LArtifactInfo& info) { info.Open(id, 0); },
                                 {.isOverlay = true});
  const bool isInPopup = UIManager::Instance()->IsShowingRewards();  // it would cover the screen
  OpenUI<LArtifactInfoFragment>(UIKey::ARTIFACT_INFO_FRAGMENT, [id](LArtifactInfoFragment& info) { info.Open(id); },
                                {.isOverlay = isInPopup});
}

void OpenOutfitCollection(const RewardOutfitDetail& viewed) {
  ViewedOutfit::viewingHeroId = viewed.heroId;
  ViewedOutfit::viewingOutfitId = viewed.outfitId;
  OpenUI(UIKey::OUTFIT_COLLECTION, {.isOverlay = true});
}
