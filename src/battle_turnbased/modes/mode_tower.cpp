// The next floor of the tower: DynamicValue's teamB waits there. Whoever clears it is paid at once and may climb on.
#include "battle_turnbased/controller/base_mode_tb.h"
#include "battle_turnbased/modes/results_tb.h"
#include "data/modes/tower_floor_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_challenge_data.h"
#include "data/user_data.h"

namespace {
class ModeTower : public BaseModeTB {
  void SaveData(bool isTeamAWin) override {
    if (!isTeamAWin) return ShowDefeatTB();
    UserChallengeData& challenges = User().challenges;
    const std::vector<RewardData> won = GameData::staticData.tower->GetFloorRewards(challenges.towerFloorPassed + 1);
    challenges.PassTowerFloor();
    const std::vector<RewardData> rewards = ItemUtils::Receive(won, "mode_tower");
    User().Save(true);
    ShowVictoryTB(rewards);
  }
};
COMPONENT(ModeTower)
}  // namespace
