// A friendly battle against another player's team: nothing is paid, and nothing is kept.
#include "battle_turnbased/controller/base_mode_tb.h"
#include "battle_turnbased/modes/results_pvp.h"

namespace {
class ModeSpar : public BaseModeTB {
  void SaveData(bool isTeamAWin) override { ShowSparResult(isTeamAWin); }
};
COMPONENT(ModeSpar)
}  // namespace
