// The end of a lost campaign battle: some gold for the effort, and another try.
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/audio_manager.h"
#include "core/ui/recommendations.h"
#include "core/ui/ui_manager.h"
#include "data/cells/cell_reward.h"
#include "startup/tracker_controller.h"

namespace {
class LLose : public BaseUI {
public:
  FIELDS_OF(BaseUI, panel, rewards, btHome, btReplay)

  void OnCreate() override {
    btHome->clicked.Connect(*this, [] { UIManager::Instance()->FadeToLoadScene("Home"); });
    btReplay->clicked.Connect(*this, [] { UIManager::Instance()->FadeToLoadScene("Game"); });
  }

  void OnEnable() override {
    const Ref<GameController> battle = GameController::Instance();
    if (!battle) return;  // a picture of the layout
    const std::vector<RewardData>& paid = battle->mode->rewards;
    rewards->Show<CellReward>(paid, [](CellReward& cell, const RewardData& reward) { cell.Load(reward); });
    panel->SetShown(!paid.empty());
    if (const Ref<AudioManager> audio = AudioManager::Instance()) audio->StopMusic();
    ShowRecommendPopup();
    TrackerController::ShowAdBattle();
  }

private:
  Ref<Object> panel;
  Ref<Cells> rewards;
  Ref<Button> btHome, btReplay;
};
COMPONENT(LLose)
}  // namespace
