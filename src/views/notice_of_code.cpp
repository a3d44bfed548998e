#include "views/notice_of_code.h"

#include "core/localize_manager.h"
#include "core/services/service.h"
#include "core/ui/ui_manager.h"
#include "engine/platform/device.h"
#include "engine/platform/store.h"
#include "startup/outside/fb_controller.h"

void CopyCode() {
  ThisDevice().WriteClipboard(Service<SocialLogin>().Code());
  UIManager::Instance()->ShowToastMessage("The code is copied");
}

Action NoticeOfCode() {
  const std::string code = Service<SocialLogin>().Code();
  if (PlayerStore().Int(FbController::kToldOfCode) != 0 || !FbController::IsLinked() || code.empty()) return nullptr;
  const auto told = [] { PlayerStore().Set(FbController::kToldOfCode, 1); };
  const auto copy = [told] {
    told();
    CopyCode();
  };
  return [=] {
    UIManager::Instance()->ShowNotice(
        {.content =
             Localize("Only with this code will you find your progress on another device:\n{0}\nKeep it in a safe "
                      "place, and show it to nobody.",
                      "<color=gold>" + code + "</color>"),
         .type = PopupNoticeType::YesClose,
         .isLocalizeContent = false,
         .isUnasked = true,
         .title = "Keep your progress safe",
         .labelYes = "Copy code",
         .yes = copy,
         .close = told});
  };
}
