// The home scene's manager: what happens on arrival, the tabs, the red dots, and the phone's back key.
// A tab is a BaseUI with a layout of its own, content/ui/menu_<tab>.json.
#pragma once
#include <map>

#include "core/home_screen.h"

class BaseUI;
class HomeFooter;

class LobbyManager : public HomeScreen {
public:
  void CheckNotifications() override;
  void OpenMenu(HomeMenuType menu) override;
  Action ReopensMenu() const override;
  void OpenCampaign(bool isBeginPrepareBattle) override;
  void PrepareNextBattle() override;
  void OpenUpgrade(MenuUpgradeType page) override;
  bool OpenChallenge(ChallengeType type) override;

  FIELDS(menus, footer)
  void OnCreate() override;
  void OnStart() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDestroy() override;

private:
  Ref<Object> menus;
  Ref<HomeFooter> footer;
  std::map<HomeMenuType, Ref<BaseUI>> screens;
  HomeMenuType current = HomeMenuType::CAMPAIGN;
  float rested = 0;  // seconds since he last did something here

  void ShowMenu(HomeMenuType menu);
  void TurnTo(HomeMenuType menu);  // the dots of the others stay as they are
  void LeadToTop();                // of the open menu
  Routine Arrive();
  void CheckNavigation();
  void GoTo(HomeNavigation target);
  bool CheckNewUser();
  Routine GreetAfterCelebrations();
  Routine UntilHeRests();
  bool TellOfUnlockedMode();  // once
  static Action NewsFor(bool wasHere);
  void Back();
};
