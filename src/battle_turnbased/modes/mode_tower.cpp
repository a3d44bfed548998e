// The next floor of the tower: DynamicValue's teamB waits there. Whoever clears it is paid at once and may climb on.
#include "battle_turnbased/controller/base_mode_tb.h"
#include "battle_turnbased/modes/results_tb.h"
#include "data/items/item_utils.h"
#include "data/modes/tower_floor_data.h"
#include "data/user_data.h"

namespace {
class ModeTower : public BaseModeTB {
  void SaveData(bool isTeamAWin) override {
    if (!isTeamAWin) return ShowDefeatTB();
    UserChallengeData& challenges = User().challenges;
    const TowerFloorData* floor = GameData::staticData.tower->Find(challenges.towerFloorPassed + 1);
    challenges.PassTowerFloor();
    std::vector<RewardData> rewards;
    if (floor) rewards = ItemUtils::Receive(floor->rewards, "mode_tower");
    User().Save(true);
    ShowVictoryTB(rewards);
  }
};
COMPONENT(ModeTower)
}  // namespace
