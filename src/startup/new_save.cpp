#include "startup/new_save.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/user_data.h"
#include "startup/tracker_controller.h"
#include "startup/tutorial/tutorial_controller.h"

namespace {
// A fade may run already, as into a battle, and no other one begins before its end. Nothing is stored until the title.
Routine GoToTitle(float delay) {
  UIManager& screens = *UIManager::Instance();
  screens.ShowWaiting(true);
  co_await RealSeconds(delay);
  while (screens.IsFading()) co_await NextFrame();
  screens.ShowWaiting(false);
  screens.FadeToLoadScene("Login");
}
}  // namespace

void GoOnWith(const std::string& wholeSave, float untilTitle) {
  if (!User().ReplaceWithNewData(wholeSave)) return;
  TrackerController::Reset();
  TutorialController::Forget();
  if (SceneName() == "Login") return User().Load();
  PostEvent(EventID::ReloadSceneLogin);  // the settings close: they show the account that was
  UIManager::Instance()->Start(GoToTitle(untilTitle));
}

std::string WarningOfLoss() {
  return Format("<color=red>{0}</color>", Localize("You may lost your current unsaved data."));
}
