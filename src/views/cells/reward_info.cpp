// What an outfit or an artifact looks like and does.
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "core/unit_rules.h"
#include "data/campaign/campaign_utils.h"
#include "data/growth/artifact_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "views/cells/reward_details.h"

namespace {
// Shows either an outfit, worn by its hero's puppet, or an artifact in a cell; the outfit detail
// decides which. Open() fills what both have in common, then ShowOutfit() or ShowArtifact() adds
// the kind and the stats. It dereferences the data that HasRewardInfo() looks up, so a reward
// should pass that test first.
class LRewardInfo : public BaseUI {
public:
  FIELDS_OF(BaseUI, hero, cell, textName, textKind, textStats, textStatsArena, arena, textNote)

  void Open(const RewardData& reward) {
    cell->object.SetShown(!reward.outfitDetail);
    hero->object.SetShown(bool(reward.outfitDetail));
    textName->text = reward.GetTitle();
    textNote->text = reward.GetDescription();
    // Decides only whether the objects in `arena` are seen; textStatsArena gets its text either
    // way.
    const bool isArenaOpen = GameData::userData.campaign.currentStageId >= CampaignUtils::STAGE_UNLOCK_MODE_ARENA;
    for (const Ref<Object>& part : arena) part->SetShown(isArenaOpen);
    // Returns here because an outfit has no artifact detail for the lines below to read.
    if (reward.outfitDetail) return ShowOutfit(*reward.outfitDetail);
    cell->Show(LookOf(reward));
    ShowArtifact(*GameData::staticData.artifacts->GetData(reward.artifactDetail->id));
  }

private:
  Ref<Puppet> hero;
  Ref<CellPicture> cell;
  Ref<Text> textName, textKind, textStats, textStatsArena, textNote;
  std::vector<Ref<Object>> arena;  // what is seen once the arena is open

  void ShowOutfit(const RewardOutfitDetail& shown) {
    const HeroData& wearer = *GameData::staticData.units->GetHeroData(shown.heroId);
    const OutfitData& outfit = *wearer.GetOutfitData(shown.outfitId);
    hero->puppet = wearer.Avatar();
    // The puppet's skins go by the outfit's id written as text.
    hero->skin = std::to_string(outfit.id);
    // Replaces the title that Open() has set, while the description in textNote stays.
    textName->text = Localize(outfit.name);
    ShowKind(outfit.tier, Localize("Outfit of {0}", Localize(wearer.heroName)));
    // The flag chooses the set of modifiers: false for the ordinary stats, true for those of the
    // arena.
    textStats->text = StatsUtils::GetText(outfit.GetModifiers(false));
    textStatsArena->text = StatsUtils::GetText(outfit.GetModifiers(true));
  }

  void ShowArtifact(const ArtifactData& artifact) {
    // The stats are those of level 1, however far the player's own artifact has come.
    constexpr int kFirstLevel = 1;
    ShowKind(artifact.tier, Localize("Artifact"));
    textStats->text = StatsUtils::GetText(artifact.GetModifiers(kFirstLevel, artifact.faction, false));
    textStatsArena->text = StatsUtils::GetText(artifact.GetModifiers(kFirstLevel, artifact.faction, true));
  }

  void ShowKind(Tier tier, const std::string& kind) {
    // The tier gives the word and the quality that belongs to it gives the colour; the kind after
    // it stays uncoloured.
    const UnitQualityData& quality = GameData::staticData.units->GetQualityData(GetQualityByTier(tier));
    textKind->text = Format("<color={0}>{1}</color> {2}", quality.color, NameOf(tier), kind);
  }
};
COMPONENT(LRewardInfo)
}  // namespace

bool HasRewardInfo(const RewardData& reward) {
  // A universal artifact has no sheet of its own, and the others need an entry in the table
  // because Open() reads it. Fragments pass as well as whole artifacts.
  if (reward.type == ItemType::ARTIFACT)
    return reward.artifactDetail && !reward.artifactDetail->IsUniversal() &&
           GameData::staticData.artifacts->Find(reward.artifactDetail->id);
  if (reward.type != ItemType::OUTFIT || !reward.outfitDetail) return false;
  // Both the hero and this outfit of his must be found; the pointer returned last becomes the
  // answer.
  const HeroData* hero = GameData::staticData.units->GetHeroData(reward.outfitDetail->heroId);
  return hero && hero->GetOutfitData(reward.outfitDetail->outfitId);
}

void OpenRewardInfo(const RewardData& reward) {
  // The lambda holds a copy, so it doesn't depend on the life of the caller's reward.
  OpenUI<LRewardInfo>("ui_reward_info", [reward](LRewardInfo& info) { info.Open(reward); }, {.isOverlay = true});
}
