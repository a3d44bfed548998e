// The home scene's manager: what happens on arrival, the tabs, the red dots, and the phone's back key.
// A tab is a BaseUI with a layout of its own, content/ui/menu_<tab>.json. One without a layout is still to come.
#pragma once
#include <map>

#include "core/home_screen.h"

class BaseUI;
class HomeFooter;

class LobbyManager : public HomeScreen {
public:
  void CheckNotifications() override;
  void OpenMenu(HomeMenuType menu) override;
  void OpenUpgrade(MenuUpgradeType page) override;
  void OpenChallenge(ChallengeType focus) override;
  void OpenCampaignBattle();  // of the stage that is played again, else of the next one

  FIELDS(menus, footer)
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDestroy() override;

private:
  Ref<Object> menus;
  Ref<HomeFooter> footer;
  std::map<HomeMenuType, Ref<BaseUI>> screens;
  HomeMenuType current = HomeMenuType::CAMPAIGN;

  void Arrive();
  void GoTo(HomeNavigation target);
  void Recommend();
  bool TellOfUnlockedMode();  // once
  bool Recommend(const std::string& calendar);
  void Back();
};
