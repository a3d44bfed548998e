// What the home screen does for those who can't know it. The home scene's manager derives from this; in other scenes
// there is none.
#pragma once
#include "core/ids/game_mode.h"
#include "core/ids/home.h"
#include "core/singleton.h"

class HomeScreen : public Singleton<HomeScreen> {
public:
  virtual void CheckNotifications() = 0;  // refreshes the red dots

  // What lies above the tabs closes.
  virtual void OpenMenu(HomeMenuType menu) = 0;              // one of the tabs
  virtual Action ReopensMenu() const = 0;                    // opens the one that shows now, also in a later home scene
  virtual void OpenCampaign(bool isBeginPrepareBattle) = 0;  // its tab, or on into the battle of the next stage
  virtual void PrepareNextBattle() = 0;                      // ... above the tab that shows now
  virtual void OpenUpgrade(MenuUpgradeType page) = 0;        // the upgrade tab, at this page
  // The challenge tab, with this mode's banner in view. False: the mode can't be entered, and the tab stays.
  virtual bool OpenChallenge(ChallengeType type) = 0;
};
