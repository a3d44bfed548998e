#include "home/lobby_manager.h"

#include "core/dynamic_value.h"
#include "core/event_dispatcher.h"
#include "core/ui/recommendations.h"
#include "core/ui/ui_manager.h"
#include "data/user_data.h"
#include "engine/app/app.h"
#include "home/menu_campaign.h"
#include "startup/tutorial/tutorial_controller.h"

COMPONENT(LobbyManager)

void LobbyManager::OnCreate() {
  DynamicValue::Instance().curGameMode = GameMode::IDLE;
  Time::scale = 1;
  BackPressed().Connect(*this, [this] { Back(); });
}

void LobbyManager::OnEnable() {
  DynamicValue::Instance().isPowerUpWatchAds = false;
  AtEndOfFrame([this] { Arrive(); });
}

void LobbyManager::Arrive() {
  UserProfileData& profile = GameData::userData.profile;
  if (!profile.userName.empty()) return;
  profile.SetNewUserName();
  PostEvent(EventID::ChangeName);
  TutorialController::Begin(TutorialType::WELCOME);
}

void LobbyManager::CheckNotifications() { ui_home->CheckNotify(); }

void LobbyManager::OpenChallenge(ChallengeType) {
  UIManager::Instance()->ShowToastMessage(MessageTemplateType::COMING_SOON);
}

void LobbyManager::Back() {
  UIManager& screens = *UIManager::Instance();
  if (TutorialController::IsActivating()) return;
  if (screens.CanBack()) return screens.Back();
  screens.ShowNotice({.content = "Do you want to exit game?", .type = PopupNoticeType::YesNo, .yes = QuitApp});
}
