// The score of the battle against the world boss: the way to the next chest, the chests won, and its rage.
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/controller/mode_world_boss.h"
#include "engine/ui/bar.h"

namespace {
class WorldBossScore : public Component {
public:
  FIELDS(progress, txScore, txChests, txRage)

  void OnLateFrame() override {
    const Ref<GameController> battle = GameController::Instance();
    if (!battle || !battle->mode) return;
    const auto& mode = battle->mode->object.Get<ModeWorldBoss>();
    const std::int64_t next = mode.NextMilestone();
    progress->value = next > 0 ? float(double(mode.score) / double(next)) : 1;
    txScore->text = next > 0 ? Format("{0:n0}/{1:n0}", mode.score, next) : Format("{0:n0}", mode.score);
    txChests->text = Format("{0}", mode.ChestsWon());
    txRage->text = Format("{0}", mode.Rage());
  }

private:
  Ref<Bar> progress;
  Ref<Text> txScore, txChests, txRage;
};
COMPONENT(WorldBossScore)
}  // namespace
