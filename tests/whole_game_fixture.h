// For tests that play the whole game with a finger and, unlike a playthrough, decide by what they find. The game's own
// server answers, and the device's clock runs with the frames.
//   Start();
//   Tap("tabChallenge");
//   if (TryTap("tower/btPlay")) Until({"ui_tower"});
// What can't be done throws, and tells what the screen shows.
#pragma once
#include "../tools/playtest/stand_in_server.h"
#include "player_fixture.h"

class WholeGameTest : public PlayerTest {
protected:
  WholeGameTest();
  ~WholeGameTest() override;

  void Start();  // with the records as they are now, through the title to the home screen
  void Wait(double seconds);
  void SleepUntil(DateTime time);  // in the background

  static bool Shows(const std::string& widget);
  // The first of them that shows. `meanwhile` runs once a second.
  std::string Until(const std::vector<std::string>& widgets, int seconds = 10, const Action& meanwhile = nullptr);

  // These scroll to the widget, and close what lies over it.
  void Tap(const std::string& widget);
  bool TryTap(const std::string& widget);  // false: it is not there, or switched off

  void Back();
  void GoHome();

  void UseUpToday();  // whatever is free, or counted

  static std::string WhatShows(const Object& page);  // all that a player sees of it, but for the times that run on
  // The first lines that only one of two such texts has; none when both show the same.
  static std::string Differences(const std::string& stale, const std::string& fresh);

  StandInServer server;

private:
  void PlayFrame();
  void Touch(Vec2 pixel);
  [[noreturn]] static void GiveUp(const std::string& why);
};
