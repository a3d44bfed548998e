// A mode in the challenge tab: when it opens, how often it can still be played today, and the way in.
//   { "use": "cells/challenge_banner", "BannerDungeon": { "type": "DUNGEON" } }
#pragma once
#include "core/ids/game_mode.h"
#include "engine/engine.h"

class ChallengeBanner : public Component {
public:
  ChallengeType type = ChallengeType::NONE;
  std::string aboutWays;  // of one with several buttons
  virtual void Refresh();
  virtual void Enter() {}  // its own screen, for modes that have one

  FIELDS(type, aboutWays, objUnlock, objLocked, txStageUnlock, txEntry, txTime, objNotify, btPlay)
  void OnCreate() override;

protected:
  struct Entries {
    int played, limit;        // today
    bool canBuyMore = false;  // then having none left is no warning
    bool IsAnyLeft() const { return played < limit; }
  };
  virtual std::optional<Entries> Today() const { return {}; }  // none: it is played as often as one likes
  virtual std::string State() const { return ""; }             // of its season or run
  virtual bool IsOffered() const { return true; }              // else it is not there at all
  virtual bool IsDone() const { return false; }                // there's nothing left to win before it begins anew
  virtual void Play() { Enter(); }
  virtual std::vector<Ref<Button>> WaysIn() const { return {btPlay}; }

  bool IsUnlocked() const;
  Ref<Button> btPlay;

private:
  Ref<Object> objUnlock, objLocked, objNotify;
  Ref<Text> txStageUnlock, txEntry, txTime;
  void ShowIfDone();
  void TapCard();
};
