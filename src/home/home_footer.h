// The tabs below the home screen. A tab's screen stands beside the footer; one that is a screen of its own opens over
// all, and the tab that was raised stays raised.
#pragma once
#include "engine/ui/toggle.h"

struct Door;

class HomeFooter : public Component {
public:
  void OpenCampaign() { tabCampaign->Set(true); }
  bool IsAtCampaign() const { return tabCampaign->IsOn(); }
  void CheckNotify();

  FIELDS(tabCampaign, tabHeroes, tabMissions, tabChallenge, tabBag, tabShop)
  void OnCreate() override;

private:
  Ref<Toggle> tabCampaign, tabHeroes, tabMissions, tabChallenge, tabBag, tabShop;
  Ref<Toggle> raised;
  void Shows(Toggle& tab, const std::string& screen);
  void LeadsTo(Toggle& tab, const Door& door);
};
