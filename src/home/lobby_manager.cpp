/*
 * Runs the home scene from arrival to exit. Each enabling puts the arrival work off to the end of
 * the frame: it names a nameless player, then starts the welcome lesson or recommends the login
 * reward, depending on the campaign stage. The back key is handled here too, and the red dots are
 * passed on to the campaign tab and the footer.
 */
#include "home/lobby_manager.h"

#include "core/audio_tag.h"
#include "core/dynamic_value.h"
#include "core/event_dispatcher.h"
#include "core/ui/ui_manager.h"
#include "data/user_data.h"
#include "engine/app/app.h"
#include "engine/ui/widget_sound.h"
#include "home/home_footer.h"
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
  if (profile.userName.empty()) {
    profile.SetNewUserName();
    PostEvent(EventID::ChangeName);
  }
  // Stage 101 starts the lesson, 102 brings nothing, and from 103 on an unclaimed login reward is
  // recommended.
  constexpr int kFirstStage = 101, kLastQuietStage = 102;
  const int stage = GameData::userData.campaign.currentStageId;
  if (stage == kFirstStage) TutorialController::Begin(TutorialType::WELCOME);
  if (stage > kLastQuietStage && !profile.isClaimedLoginRewardToday) RecommendLoginReward();
}

// Once until the game ends.
void LobbyManager::RecommendLoginReward() {
  constexpr float kDelay = 0.5f;
  // The insert fails if the key is already there, so coming home again doesn't repeat it.
  if (!DynamicValue::Instance().recommendedScreens.insert(UIKey::LOGIN_30_DAY).second) return;
  UIManager::Instance()->ActiveShield(true);
  After(kDelay, [] {
    UIManager::Instance()->ActiveShield(false);
    OpenUI(UIKey::LOGIN_30_DAY);
    PlayWidgetSound(AudioTag::SFX_NOTIFICATION);
  });
}

void LobbyManager::CheckNotifications() {
  ui_home->CheckNotify();
  FindShown<HomeFooter>()->CheckNotify();
}

void LobbyManager::OpenChallenge(ChallengeType) {
  UIManager::Instance()->ShowToastMessage(MessageTemplateType::COMING_SOON);
}

// The order matters: a lesson swallows the key, then an open screen closes, then the footer
// returns to the campaign, and only there is quitting offered.
void LobbyManager::Back() {
  UIManager& screens = *UIManager::Instance();
  if (TutorialController::IsActivating()) return;
  if (screens.CanBack()) return screens.Back();
  HomeFooter& footer = *FindShown<HomeFooter>();
  if (!footer.IsAtCampaign()) return footer.OpenCampaign();
  screens.ShowNotice({.content = "Do you want to exit game?", .type = PopupNoticeType::YesNo, .yes = QuitApp});
}
