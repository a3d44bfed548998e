// The campaign map: the stages of one map after the other, the chests that their stars open, and lists of the stages
// where stars are still missing. Every won stage can be fought again, from 4-1 on also in hard mode.
#include "core/event_dispatcher.h"
#include "core/home_arrival.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/user_data.h"
#include "engine/ui/bar.h"
#include "home/campaign/line_map_row.h"
#include "home/campaign/star_chest.h"

namespace {
// A full map of 20 stages is worth 60 stars, and its chests open at 20, 40 and 60.
constexpr int kStarsOfStage = 3, kChests = 3;

// The order is used as a number: OnCreate takes it for the place in tabs, and StarsOf works out
// the stars from it.
ENUM(CampaignLineMapTab, ALL, STAR_3, STAR_2, STAR_1)

ShownCampaign Shown() { return {ThisRun<HomeArrival>().isShowModeHard}; }
int MapOfCurrentStage() { return CampaignUtils::GetMapIndex(Shown().CurrentStage()); }

// One map.
class ViewLineMapInfoAll : public Component {
public:
  void Open() {  // where the player is
    object.Show();
    ShowMap(MapOfCurrentStage());
  }

  FIELDS(txMapIndex, txMapName, btPrev, notifyPrev, btNext, notifyNext, txCompletedStars, toFirstChest, starProgress,
         chests, stages)
  void OnCreate() override {
    // map is the one shown now. ShowChests hides this button on map 0, so the index does not go
    // below 0.
    btPrev->clicked.Connect(*this, [this] { ShowMap(map->mapIndex - 1); });
    btNext->clicked.Connect(*this, [this] { ShowMap(map->mapIndex + 1); });
  }

private:
  Ref<Text> txMapIndex, txMapName, txCompletedStars;
  Ref<Button> btPrev, btNext;
  Ref<Object> notifyPrev, notifyNext;
  Ref<Bar> toFirstChest, starProgress;  // and from there to the last
  std::vector<Ref<ChestStarCampaign>> chests;
  Ref<LongList> stages;
  // Set by ShowMap before anything else is drawn; the methods below read it without asking for
  // null.
  const CampaignMapData* map = nullptr;

  void ShowMap(int mapIndex) {
    map = GameData::staticData.campaign->GetMapData(mapIndex);
    if (!map) return object.Hide();  // of a newer version of the game
    txMapIndex->text = Localize("Map {0}", mapIndex + 1);
    txMapName->text = map->GetMapName();
    ShowStages();
    ShowChests();
  }

  // From the last one down to the first.
  void ShowStages() {
    const int current = Shown().CurrentStage();
    int last = CampaignUtils::GetStageId(map->mapIndex, map->numberStages - 1);
    // In hard mode the list ends at the current stage. In normal mode the stages ahead are listed
    // too.
    if (Shown().isHard) last = std::min(last, current);
    const int first = CampaignUtils::GetStageId(map->mapIndex, 0);
    // Counts on the ids of a map following one another: from 60 to 79 there are 20 rows, where row
    // 0 is stage 79 and row 19 is stage 60.
    stages->Show<CellCampaignLineMap>(*this, std::size_t(last - first + 1),
                                      [last](CellCampaignLineMap& row, int index) { row.Load(last - index, Shown()); });
    // The current stage's row is its distance from the last: 79 - 64 jumps to row 15. Other maps
    // start at the top.
    stages->JumpTo(map->mapIndex == MapOfCurrentStage() ? last - current : 0);
  }

  void ShowChests() {
    const int won = User().campaign.GetMapStars(map->mapIndex, Shown().isHard), inChest = map->numberStages;
    txCompletedStars->text = Format("{0}/{1}", won, inChest * kStarsOfStage);
    // The first bar covers the stars up to the first chest, the second the rest. With 30 stars on
    // 20 stages the first is full and the second stands at 10 of 40, a quarter.
    toFirstChest->value = std::min(float(won) / float(inChest), 1.f);
    starProgress->value = std::clamp(float(won - inChest) / float(inChest * (kChests - 1)), 0.f, 1.f);
    for (int i = 0; i < int(chests.size()); ++i)
      chests[std::size_t(i)]->Load(inChest * (i + 1), StateOf(i), [this, i] { ClickChest(i); });

    btPrev->object.SetShown(map->mapIndex > 0);
    btNext->object.SetShown(map->mapIndex < MapOfCurrentStage());
    // On map 0 this asks for maps 0 to -1, and the line below does the same past the current map:
    // an empty range, so no dot.
    notifyPrev->SetShown(HasReadyChest(0, map->mapIndex - 1));
    notifyNext->SetShown(HasReadyChest(map->mapIndex + 1, MapOfCurrentStage()));
  }

  void ClickChest(int chest) {
    // A tap claims a ready chest; on an opened or locked one it only tells what is inside.
    if (StateOf(chest) == ChestState::READY) return Claim(chest);
    const RewardData& inside = *map->GetStarReward(chest);
    UIManager::Instance()->ShowTooltips(Format("{0} x{1:n0}", inside.GetName(true), inside.quantity),
                                        TextAlign::CENTER);
  }

  ChestState StateOf(int chest) const {
    // Asked first, so a claimed chest shows as opened whatever its stars would say.
    if (User().campaign.IsClaimedChest(map->mapIndex, chest, Shown().isHard)) return ChestState::OPENED;
    return User().campaign.IsReadyChest(map->mapIndex, chest, Shown().isHard) ? ChestState::READY : ChestState::LOCKED;
  }

  // Both ends are included, and a first map beyond the last gives false.
  static bool HasReadyChest(int firstMap, int lastMap) {
    for (int index = firstMap; index <= lastMap; ++index)
      if (User().campaign.GetNumberReadyChest(index, Shown().isHard) > 0) return true;
    return false;
  }

  void Claim(int chest) {
    const RewardData reward = *map->GetStarReward(chest);
    // The chest is marked as claimed before anything is given, and a refusal ends it here, so a
    // second tap can't pay twice.
    if (!User().campaign.ClaimChest(map->mapIndex, chest, Shown().isHard)) return;
    ItemUtils::Receive({reward}, "campaign_star_chest", {.showPopup = true});
    // Saved after both steps, so the mark and the reward are stored together. The redraw then
    // opens the chest and updates the dots.
    User().Save(true);
    ShowChests();
  }
};
COMPONENT(ViewLineMapInfoAll)

std::vector<int> StagesWith(int stars) {  // of all maps
  std::vector<int> found;
  // Runs from the current map back to the first, and from the last stage of each map to its first,
  // so the newest stages head the list.
  for (int mapIndex = MapOfCurrentStage(); mapIndex >= 0; --mapIndex) {
    const CampaignMapData* map = GameData::staticData.campaign->GetMapData(mapIndex);
    // A map without data starts at -1 and is passed over.
    for (int stage = map ? map->numberStages - 1 : -1; stage >= 0; --stage)
      if (const int id = CampaignUtils::GetStageId(mapIndex, stage); Shown().StarsOf(id) == stars) found.push_back(id);
  }
  return found;
}

class ViewLineMapInfoStars : public Component {
public:
  void Open(int stars) {
    object.Show();
    const std::vector<int> found = StagesWith(stars);
    noteNoStage->SetShown(found.empty());
    // The row function keeps its own copy of the ids, so it does not depend on the local list
    // after Open returns.
    stages->Show<CellCampaignLineMapPassed>(*this, found.size(), [found](CellCampaignLineMapPassed& row, int index) {
      row.Load(found.at(std::size_t(index)), Shown());
    });
    stages->JumpTo(0);
  }

  FIELDS(noteNoStage, stages)

private:
  Ref<Object> noteNoStage;
  Ref<LongList> stages;
};
COMPONENT(ViewLineMapInfoStars)

class LCampaignLineMap : public BaseUI {
public:
  FIELDS_OF(BaseUI, title, groupDifficulty, btModeNormal, btModeHard, tabs, viewAll, viewStars)

  void OnCreate() override {
    // One listener serves both modes: switching to normal turns this toggle off, which comes here
    // as false.
    btModeHard->changed.Connect(*this, [this](bool isOn) {
      ThisRun<HomeArrival>().isShowModeHard = isOn;
      ShowTab();
    });
    for (int i = 0; i < int(tabs.size()); ++i)
      tabs[std::size_t(i)]->changed.Connect(*this, [this, i](bool isOn) {
        // Switching tabs also turns the old one off. Without this check that would choose the old
        // tab again.
        if (!isOn) return;
        curTab = CampaignLineMapTab{i};
        ShowTab();
      });
  }

  void OnStart() override {  // lists can only jump once they show
    Listen(EventID::BeginBattle, *this, [this] { Close(); });
    const bool hasHardMode = HasReached(CampaignUtils::STAGE_UNLOCK_CAMPAIGN_HARD);
    title->SetShown(!hasHardMode);
    groupDifficulty->SetShown(hasHardMode);
    // Keeps the wish for hard mode only if it is unlocked; otherwise the map opens in normal mode.
    ThisRun<HomeArrival>().isShowModeHard &= hasHardMode;
    if (hasHardMode) PlayerStore().Set(UserData::KEY_UNLOCK_CAMPAIGN_HARD, 1);  // seen now, if not before
    (Shown().isHard ? btModeHard : btModeNormal)->Set(true);
    // The tab is remembered from the last opening, but its list may have become empty since, for
    // instance when the last stage with one star was improved. Then all stages are shown.
    if (curTab != CampaignLineMapTab::ALL && StagesWith(StarsOf(curTab)).empty()) curTab = CampaignLineMapTab::ALL;
    tabs.at(std::size_t(curTab))->Set(true);
  }

private:
  static inline CampaignLineMapTab curTab = CampaignLineMapTab::ALL;  // the same until the game ends
  Ref<Object> title, groupDifficulty;
  Ref<Toggle> btModeNormal, btModeHard;
  std::vector<Ref<Toggle>> tabs;
  Ref<ViewLineMapInfoAll> viewAll;
  Ref<ViewLineMapInfoStars> viewStars;

  // STAR_3 is 1 in the enum and gives 3 + 1 - 1 = 3, and STAR_1 gives 1. ALL would give 4, so
  // callers rule it out first.
  static int StarsOf(CampaignLineMapTab tab) { return kStarsOfStage + 1 - int(tab); }

  // Both views are hidden first and each Open shows its own, so the two are never seen together.
  // It reads the mode anew, so a change of difficulty comes here too.
  void ShowTab() {
    viewAll->object.Hide();
    viewStars->object.Hide();
    if (curTab == CampaignLineMapTab::ALL)
      viewAll->Open();
    else
      viewStars->Open(StarsOf(curTab));
  }
};
COMPONENT(LCampaignLineMap)
}  // namespace
