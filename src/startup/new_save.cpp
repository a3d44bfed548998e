#include "startup/new_save.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/base/json_values.h"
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
  PostEvent(EventID::ReloadSceneLogin);  // the settings close: they show the account that was
  UIManager::Instance()->Start(GoToTitle(untilTitle));
}

UserProfileData ProfileIn(const std::string& wholeSave) {
  const std::string profile = JsonAt(wholeSave, "/profile").value_or("{}");
  return FromText<UserProfileData>(profile, "the server's copy", Reading::SAVE);
}

std::string WarningOfLoss() {
  return Format("<color=red>{0}</color>", Localize("You may lost your current unsaved data."));
}

void AskToSwitch(const std::string& wholeSave, Action yes, Action no) {
  const UserProfileData profile = ProfileIn(wholeSave);
  UIManager::Instance()->ShowNotice(
      {.content = Localize("Facebook already has data:\n<color=yellow>{0} (Level.{1})</color>\nDo you want to change?",
                           profile.userName, profile.GetAccountLevel()) +
                  "\n" + WarningOfLoss(),
       .type = PopupNoticeType::YesNo,
       .isLocalizeContent = false,
       .labelYes = "Switch [to the other save]",
       .yes = std::move(yes),
       .no = no,
       .close = no});
}
