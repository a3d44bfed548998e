#include "startup/outside/player_account.h"

#include "startup/net/db_service.h"
#include "startup/outside/fb_controller.h"

std::string PlayerAccount::GetID() const {
  if (DBService::IsLoginSuccess()) return DBService::Instance()->UserId();
  const Ref<FbController> social = FbController::Instance();
  return social && social->LoggedInUserInfo() ? "FB::" + social->LoggedInUserInfo()->id : "";
}
