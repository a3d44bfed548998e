// The game's heartbeat. Once a second, in every scene, it begins a new day when the server's date changes and saves
// what has changed; on the home screen it also asks the server again for what is still missing. It counts for the daily
// missions and shows new account levels.
#pragma once
#include "core/singleton.h"
#include "core/ui/base_ui.h"
#include "data/profile/account_level.h"

// The screen that celebrates a new account level.
class LevelUpScreen : public BaseUI {
public:
  virtual void Open(const LevelUpData& levelUp) = 0;
};

class TrackerController : public Singleton<TrackerController> {
public:
  static void Begin();  // on the home screen; it stays, in every scene, until Reset
  static void Reset();  // before the save is replaced or the account changes

  static std::string FormattedTimeLeftNewDay();  // "07:59:01"
  static std::string FormattedTimeLeftNewWeek();
  static std::string FormattedTimeLeftNewMonth();

  // A level that was reached in battle waits for the next scene, or for the result's screen to ask for it. False: there
  // is none.
  bool ShowLevelUp(float delay);
  static bool IsLevelUpDue() { return Instance() && Instance()->levelUp; }

  static void ShowAdBattle();     // after a battle: an ad now and then, for who has never paid and knows the game
  static void ShowLevelUpOrAd();  // over its result: a new account level spares the player the ad

  void OnCreate() override;
  void OnStart() override;

private:
  DateTime newDay;            // the next one; in the past until the server's time is known
  bool isTimeMissing = true;  // the server's
  bool knowsWindows = false;  // of events and offers
  bool hasWarned = false;     // that the game can't be saved
  bool isAskingForGuild = false;
  double lastTimeTryReconnect = -100;
  std::optional<LevelUpData> levelUp;

  void OnSceneLoaded();
  Routine RoutineTick();
  void Tick();
  void CheckNewDay();
  void CheckWindows();
  void TickAtHome();
  void Reconnect();
  void AskForGuild();
  void WarnIfNotSaved();
};
