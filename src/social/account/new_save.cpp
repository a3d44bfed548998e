#include "social/account/new_save.h"

#include "core/event_dispatcher.h"
#include "core/ui/ui_manager.h"
#include "data/user_data.h"
#include "startup/tracker_controller.h"

void GoOnWith(const std::string& wholeSave, float untilTitle) {
  if (!User().ReplaceWithNewData(wholeSave)) return;
  TrackerController::Reset();
  PostEvent(EventID::ReloadSceneLogin);  // the settings close: they show the account that was
  UIManager& screens = *UIManager::Instance();
  if (untilTitle == 0) return screens.FadeToLoadScene("Login");
  screens.ShowWaiting(true);
  screens.AfterReal(untilTitle, [&screens] {
    screens.ShowWaiting(false);
    screens.FadeToLoadScene("Login");
  });
}
