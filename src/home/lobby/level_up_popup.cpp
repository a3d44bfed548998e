// Celebrates a new level of the player's account. It can be closed when all of it has been seen.
#include "core/audio_tag.h"
#include "core/ui/ui_manager.h"
#include "engine/ui/widget_sound.h"
#include "home/results/stars_landing.h"
#include "startup/tracker_controller.h"
#include "views/cells/cell_reward.h"

namespace {
class LLevelUp : public LevelUpScreen {
public:
  FIELDS_OF(LevelUpScreen, celebration, btnBackground, wing, txLevel, groupCells, hint)

  void OnCreate() override {
    btnBackground->clicked.Connect(*this, [this] { Back(); });
    wing->ended.Connect(*this, [this](const std::string&) { ShowRest(); });
  }

  void Back() override {
    if (isBackable) Close();  // else there is more to come
  }

  void Open(const LevelUpData& levelUp) override {
    isBackable = false;
    celebration->Hide();
    Start(Celebrate(levelUp));
  }

private:
  Ref<Object> celebration;  // all that is seen
  Ref<Button> btnBackground;
  Ref<Clips> wing;
  Ref<Text> txLevel;
  Ref<Cells> groupCells;
  Ref<Object> hint;

  Routine Celebrate(LevelUpData levelUp) {
    // First what brought the level.
    while (UIManager::Instance()->IsShowingRewards() || FindShown<StarsLanding>()) co_await NextFrame();
    celebration->Show();
    txLevel->text = ToText(levelUp.levelAfter);
    groupCells->Show<CellReward>(levelUp.rewards,
                                 [](CellReward& cell, const RewardData& reward) { cell.Load(reward, false); });
    SetRestShown(false);
    SetCanClose(false);
    wing->Play("appear");
    PlayWidgetSound(AudioTag::SFX_LEVEL_UP);
  }
  void ShowRest() {
    constexpr float kReading = 0.7f;
    SetRestShown(true);
    AfterReal(kReading, [this] { SetCanClose(true); });
  }
  void SetRestShown(bool on) {
    txLevel->object.SetShown(on);
    groupCells->object.SetShown(on);
  }
  void SetCanClose(bool on) {
    btnBackground->SetInteractable(on);
    hint->SetShown(on);
    isBackable = on;
  }
};
COMPONENT(LLevelUp)
}  // namespace
