#include "startup/new_save.h"

#include <algorithm>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/base/json_values.h"
#include "startup/tracker_controller.h"

namespace {
UserProfileData ProfileIn(const std::string& wholeSave) {
  const std::string profile = JsonAt(wholeSave, "/profile").value_or("{}");
  return FromText<UserProfileData>(profile, "the server's copy", Reading::SAVE);
}
}  // namespace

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

void AskToSwitch(const std::string& wholeSave, Action yes, Action no) {
  const UserProfileData profile = ProfileIn(wholeSave);
  UIManager::Instance()->ShowNotice(
      {.content = Localize("Facebook already has data:\n<color=yellow>{0} (Level.{1})</color>\nDo you want to change?",
                           profile.userName, profile.GetAccountLevel()),
       .type = PopupNoticeType::YesNo,
       .isLocalizeContent = false,
       .labelYes = "Switch [to the other save]",
       .yes = std::move(yes),
       .no = no,
       .close = no});
}

// Nothing takes away what an account has learned, nor the points of what was bought for it.
bool IsFurther(const std::string& wholeSave) {
  if (!UserData::IsSave(wholeSave)) return false;
  const UserProfileData there = ProfileIn(wholeSave), &here = User().profile;
  const int exp = std::min<int>(there.exp, GameData::staticData.accountLevels->MaxExp());  // as it would be loaded
  return exp > here.exp || there.vipPoints > here.vipPoints;
}
