#include "startup/platform/player_account.h"

#include "startup/net/db_service.h"
#include "startup/platform/social_login.h"

std::string PlayerAccount::GetID() const {
  if (DBService::IsLoginSuccess()) return DBService::Instance()->UserId();
  const std::string socialId = Service<SocialLogin>().UserId();
  return socialId.empty() ? "" : "FB::" + socialId;
}
