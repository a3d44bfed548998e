// What a stage of the dungeon opens: its enemies before the fight, or its three cards.
#pragma once
#include "core/ui/base_ui.h"
#include "data/modes/dungeon_data.h"
#include "engine/ui/button.h"
#include "engine/ui/cells.h"
#include "engine/ui/text.h"
#include "views/cells/cell_reward.h"

class PopupDungeonStageBotInfo : public BaseUI {
public:
  Signal<> lacksHeroes;  // he wants to fight, and nobody of his stands
  void Open(int stageIndex);

  FIELDS_OF(BaseUI, textTitle, txPower, heroCells, rewardCells, btBattle)
  void OnCreate() override;

private:
  Ref<Text> textTitle, txPower;
  Ref<Cells> heroCells, rewardCells;
  Ref<Button> btBattle;
};

class DungeonRewardCard : public Component {
public:
  void Flip(const RewardData& reward);
  void SetHighlight(bool isOn) { highlight->SetShown(isOn); }

  FIELDS(cellReward, txDescription, contentCard, AS(highlight, "drawn"))
  void OnEnable() override;  // face down

private:
  Ref<CellReward> cellReward;
  Ref<Text> txDescription;
  Ref<Object> contentCard, highlight;

  Routine RoutineFlip();
};

// The reward is his as soon as he has taken a card; the button only shows it to him.
class PopupDungeonCards : public BaseUI {
public:
  Signal<> confirmed;
  void Open(const DungeonStageData& ofStage);

  FIELDS_OF(BaseUI, btOk, AS(cards, "card"))
  void OnCreate() override;

private:
  Ref<Button> btOk;
  std::vector<Ref<DungeonRewardCard>> cards;
  const DungeonStageData* stage = nullptr;  // none when he has taken a card
  std::vector<RewardData> received;

  void PickReward(std::size_t cardIndex);
  void ClickBtOk();
};
