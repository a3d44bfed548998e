// The tower: three of its floors, from the last one that was cleared. The player fights on the one above it.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/tells_on_tap.h"
#include "core/ui/ui_manager.h"
#include "data/modes/tower_floor_data.h"
#include "data/user_data.h"
#include "home/prepare/hero_lobby.h"
#include "home/prepare/prepare_battle_tb.h"
#include "views/cells/cell_reward.h"

namespace {
class ElementTower : public Component {
public:
  void LoadInfo(int floorNumber);

  FIELDS(txFloor, groupLocked, lockedGate, groupPassed, groupReady, enemies, txPower, rewards, btBattle)
  void OnCreate() override {
    btBattle->clicked.Connect(*this, [this] { ClickBtBattle(); });
  }

private:
  Ref<Text> txFloor, txPower;
  Ref<Object> groupLocked, groupPassed, groupReady;
  Ref<TellsOnTap> lockedGate;
  Ref<Cells> enemies, rewards;
  Ref<Button> btBattle;
  const TowerFloorData* floorData = nullptr;  // of the floor that waits for a fight

  void ClickBtBattle();
};
COMPONENT(ElementTower)

class LTower : public BaseUI {
public:
  FIELDS_OF(BaseUI, AS(elements, "floor"), noteConquered)
  void OnEnable() override {
    Listen(EventID::BeginBattleTB, *this, [this] { Close(); });
    noteConquered->SetShown(User().challenges.towerFloorPassed >= GameData::staticData.tower->GetTotalFloors());
    int floorNumber = std::max(User().challenges.towerFloorPassed, 1);
    for (const Ref<ElementTower>& element : elements) element->LoadInfo(floorNumber++);
  }

private:
  std::vector<Ref<ElementTower>> elements;  // from below
  Ref<Object> noteConquered;
};
COMPONENT(LTower)
}  // namespace

void ElementTower::LoadInfo(int floorNumber) {
  const int passed = User().challenges.towerFloorPassed;
  floorData = floorNumber == passed + 1 ? GameData::staticData.tower->GetFloorData(floorNumber) : nullptr;
  txFloor->text = Localize("Floor {0}", floorNumber);
  groupPassed->SetShown(floorNumber <= passed);
  groupReady->SetShown(floorData);
  groupLocked->SetShown(floorNumber > passed && !floorData);
  if (passed >= GameData::staticData.tower->GetTotalFloors()) lockedGate->text = "You have conquered the tower!";
  if (!floorData) return;
  enemies->Show<HeroLobby>(floorData->heroes, [this](HeroLobby& enemy, HeroID id) {
    enemy.InitModel(id, {});
    enemy.SetInfo(floorData->level, floorData->quality, 1);
  });
  txPower->text = Format("{0:n0}", std::int64_t(floorData->GetPower()));
  rewards->Show<CellReward>(floorData->rewards);
}

void ElementTower::ClickBtBattle() { OpenPrepareBattleTB(GameMode::TOWER, floorData->GetTeam()); }
