// Who comes back on a new phone needn't be taught anew: beside each lesson of the home screen stands the settings'
// button, so that he can log in. The lesson waits aside until they are closed, and while something is celebrated: a
// late purchase comes at any time.
#include "core/ui/ui_manager.h"
#include "startup/tutorial/tutorial_controller.h"

namespace {
class LessonDoor : public Component {
public:
  FIELDS(btSettings)

  void OnCreate() override {
    btSettings->clicked.Connect(*this, [] { OpenUI(UIKey::SETTINGS); });
  }
  void OnFrame() override {
    if (!TutorialController::IsActivating()) return btSettings->object.Hide();
    UIManager& screens = *UIManager::Instance();
    const bool isCelebrating =
        screens.DoRewardsStay() || screens.Stays(UIKey::VIP_LEVEL_UP) || screens.Stays(UIKey::LEVEL_UP);
    TutorialController::StepAside(isCelebrating || screens.Stays(UIKey::SETTINGS));
    btSettings->object.SetShown(SceneName() == "Home" && !screens.IsBusy());
  }

private:
  Ref<Button> btSettings;
};
COMPONENT(LessonDoor)
}  // namespace
