// The tabs below the home screen. The raised one is the current one; a tap on another asks for it.
#pragma once
#include "core/ids/home.h"
#include "engine/engine.h"

class HomeFooter : public Component {
public:
  Signal<HomeMenuType> chosen;
  void Raise(HomeMenuType menu);
  void CheckNotify();

  FIELDS(tabCampaign, tabHeroes, tabMissions, tabChallenge, tabBag, tabShop)
  void OnCreate() override;
  void OnEnable() override { CheckNotify(); }

private:
  Ref<Toggle> tabCampaign, tabHeroes, tabMissions, tabChallenge, tabBag, tabShop;
  HomeMenuType raised = HomeMenuType::CAMPAIGN;
  Toggle& Tab(HomeMenuType menu) const;
  void Choose(HomeMenuType menu);
};
