#include "challenge/maze/relic_screens.h"

#include <algorithm>

#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/game_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/relics/relic_data.h"
#include "data/user_data.h"

COMPONENT(RelicCardCircle)

namespace {
std::string RelicColor(int level) {
  const RelicLevelData* look = GameData::staticData.relics->GetLevelData(level);
  return look ? look->color : "common";
}

class RelicCard : public Component {
public:
  void LoadInfo(RelicModelData data) {
    const RelicData* kind = data.GetStaticData();
    object.SetShown(kind);
    if (!kind) return;
    const int level = std::clamp(data.level, kind->GetMinLevel(), kind->GetMaxLevel());
    const std::string color = RelicColor(level);
    txName->text = kind->GetName();
    txName->color = Color::Named(color + "+55");
    txLevel->text = Localize("Lv. {0}", level);
    txDescription->text = kind->GetDescription(level);
    icon->sprite = kind->icon;
    object.Get<Image>().sprite = "maze/relic_card?color=" + color;
    bgCategory->sprite = "maze/relic_frame?color=" + color;
  }

  void Highlight(bool isOn) {
    objHighlight->SetShown(isOn);
    objFade->SetShown(!isOn);
    object.scale = Vec2{1, 1} * (isOn ? 1.1f : 1);
  }

  FIELDS(txName, txLevel, txDescription, icon, bgCategory, objHighlight, objFade)

private:
  Ref<Text> txName, txLevel, txDescription;
  Ref<Image> icon, bgCategory;
  Ref<Object> objHighlight, objFade;
};
COMPONENT(RelicCard)

class LRelicChoose : public BaseUI {
public:
  void Open(const std::vector<RelicModelData>& relics, std::function<void(int)> confirm) {
    confirmAction = std::move(confirm);
    for (std::size_t i = 0; i < cards.size(); ++i)
      i < relics.size() ? cards[i]->LoadInfo(relics[i]) : cards[i]->object.Hide();
  }

  FIELDS_OF(BaseUI, AS(cards, "card"), btConfirm)
  void OnCreate() override {
    for (std::size_t i = 0; i < cards.size(); ++i)
      cards[i]->object.Get<Button>().clicked.Connect(*this, [this, i] { OnChooseRelic(i); });
    btConfirm->SetInteractable(false);
    btConfirm->clicked.Connect(*this, [this] {
      Close();
      confirmAction(index);
    });
  }

private:
  std::vector<Ref<RelicCard>> cards;
  Ref<Button> btConfirm;
  int index = -1;
  std::function<void(int)> confirmAction;

  void OnChooseRelic(std::size_t chosen) {
    index = int(chosen);
    for (std::size_t i = 0; i < cards.size(); ++i) cards[i]->Highlight(i == chosen);
    btConfirm->SetInteractable(true);
  }
};
COMPONENT(LRelicChoose)

// Shows relics that he holds, which crumble with their run.
class RelicsOfRun : public BaseUI {
public:
  FIELDS_OF(BaseUI)
  void OnFrame() override {
    if (run != User().maze.dateIndex) Close();
  }

private:
  const int run = User().maze.dateIndex;
};

class LRelicAcquired : public RelicsOfRun {
public:
  void Open(std::vector<RelicModelData> picks) {
    std::erase_if(picks, [](const RelicModelData& pick) { return !pick.GetStaticData(); });
    std::ranges::stable_sort(picks, std::greater(), [](RelicModelData pick) { return std::pair(pick.level, pick.id); });
    elements->Show<RelicCardCircle>(picks);
    elements->object.Get<Scroll>().canScroll = picks.size() > kCellsInSight;
    places->SetShown(!picks.empty() && picks.size() < kCellsInSight);
    noteNoRelics->SetShown(picks.empty());
  }

  FIELDS_OF(RelicsOfRun, elements, places, noteNoRelics)

private:
  static constexpr std::size_t kCellsInSight = 16;
  Ref<Cells> elements;
  Ref<Object> places, noteNoRelics;
};
COMPONENT(LRelicAcquired)

class LRelicInfo : public RelicsOfRun {
public:
  Ref<RelicCard> card;
  FIELDS_OF(RelicsOfRun, card)
};
COMPONENT(LRelicInfo)
}  // namespace

void OpenRelicChoose(const std::vector<RelicModelData>& relics, std::function<void(int index)> confirmAction) {
  if (relics.empty()) return confirmAction(-1);
  OpenUI<LRelicChoose>(UIKey::RELIC_CHOOSE, [=](LRelicChoose& screen) { screen.Open(relics, confirmAction); });
}

void OpenRelicAcquired(const std::optional<RelicBattleData>& relicBattleData) {
  const std::vector<RelicModelData> picks = relicBattleData.value_or(RelicBattleData{}).GetAllPicks();
  OpenUI<LRelicAcquired>(UIKey::RELIC_ACQUIRED, [picks](LRelicAcquired& screen) { screen.Open(picks); });
}

void RelicCardCircle::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] {
    OpenUI<LRelicInfo>(UIKey::RELIC_INFO, [relic = data](LRelicInfo& screen) { screen.card->LoadInfo(relic); });
  });
}

void RelicCardCircle::Load(RelicModelData relic) {
  data = relic;
  const RelicData* kind = data.GetStaticData();
  if (!kind) return;
  icon->sprite = kind->icon;
  object.Get<Image>().sprite = "maze/relic_frame?color=" + RelicColor(data.level);
  object.Show();
}
