// The home scene's manager: what happens on arrival, the tabs below, the red dots, and the phone's back key.
#pragma once
#include "core/home_screen.h"

class MenuCampaign;
class Toggle;

class LobbyManager : public HomeScreen {
public:
  void CheckNotifications() override;
  void OpenChallenge(ChallengeType focus) override;

  FIELDS(ui_home)
  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<MenuCampaign> ui_home;
  void Arrive();
  void RecommendLoginReward();
  void Back();
};
