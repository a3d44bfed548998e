#include "whole_game_fixture.h"

#include <cmath>
#include <regex>
#include <sstream>

#include "core/ui/ui_manager.h"
#include "data/events/remote_config.h"
#include "data/goods/offer_data.h"
#include "data/modes/mode_maze_data.h"
#include "data/records/user_ability_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "engine/app/app.h"
#include "engine/base/device_clock.h"
#include "engine/play/play_transport.h"
#include "engine/play/sight.h"
#include "engine/play/widget_path.h"
#include "engine/ui/bar.h"
#include "engine/ui/input.h"
#include "engine/ui/scroll.h"
#include "startup/outside/stand_ins.h"

namespace {
// Each widget on a line of its own with all that a player sees of it, but for the times that run on.
void NoteShown(const Object& object, const std::string& place, std::string& notes) {
  static const std::regex kTime(R"([\d:]*\d:\d\d)");
  const bool isPassing = object.name == "cursor" || object.name.starts_with("more");  // it blinks; its tabs scroll
  if (!object.Shown() || isPassing) return;
  const std::string path = place + "/" + object.name;
  notes += path;
  if (const Text* text = object.Find<Text>()) notes += " \"" + std::regex_replace(text->text, kTime, "#") + "\"";
  if (const Image* image = object.Find<Image>()) notes += " " + image->sprite;
  if (const Bar* bar = object.Find<Bar>()) notes += Format(" {0}%", int(bar->value * 20) * 5);
  if (const Group* group = object.Find<Group>(); group && group->isGrey) notes += " grey";
  if (const Touchable* widget = object.Find<Touchable>(); widget && !widget->Interactable()) notes += " off";
  notes += "\n";
  for (const Object* child : object.Children()) NoteShown(*child, path, notes);
}
}  // namespace

WholeGameTest::WholeGameTest() {
  server.game.clock = DeviceNow;
  SetHttpTransport(
      std::make_unique<PlayTransport>([this](const PlayRequest& request) { return server.Answer(request); }));
  SetFrameParts({.input = TellInput});
  UseStandIns(folder / "outside", "ada");
  user.profile.CompleteAllTutorials();
}

WholeGameTest::~WholeGameTest() {
  ResetEngine();
  EndStandIns();
  SetHttpTransport(nullptr);
  RemoteConfig::isFetchedData = ModeMazeData::isOpen = false;
  RemoteConfig::response = {};
}

void WholeGameTest::Start() {
  user.Save(true);
  LoadScene("Bootstrap");
  Until({"btTapToPlay"}, 15);
  Tap("btTapToPlay");
  Until({"Home"});
  Wait(2);
}

void WholeGameTest::PlayFrame() {
  const double before = Time::real;
  RunAppFrame();
  PassDeviceTime(TimeSpan::OfMilliseconds(std::lround(Time::real * 1000) - std::lround(before * 1000)));
}

void WholeGameTest::Wait(double seconds) {
  for (const double due = Time::real + seconds; !Time::Reached(Time::real, due);) PlayFrame();
}

void WholeGameTest::SleepUntil(DateTime time) {
  LeaveApp();
  PlayFrame();
  PassDeviceTime(time - DeviceNow());
  ReturnToApp();
  Wait(3);
}

bool WholeGameTest::Shows(const std::string& widget) { return FindWidget(widget).shows; }

std::string WholeGameTest::Until(const std::vector<std::string>& widgets, int seconds, const Action& meanwhile) {
  for (int second = 0; second <= seconds; ++second, Wait(1)) {
    if (const auto shown = std::ranges::find_if(widgets, Shows); shown != widgets.end()) return *shown;
    if (meanwhile) meanwhile();
  }
  GiveUp(widgets.front() + " did not come");
}

void WholeGameTest::Tap(const std::string& widget) {
  for (int second = 0; !TryTap(widget); ++second, Wait(1)) {
    if (second == 8) GiveUp(FindTappable(widget).problem);
    if (Shows("reward") || Shows("ui_level_up")) Back();  // a victory's buttons come once they are gone
  }
}

bool WholeGameTest::TryTap(const std::string& widget) {
  constexpr int kTries = 24, kPatience = 3;  // a fade or a flight ends by itself
  for (int tries = 1; tries <= kTries; ++tries) {
    const Sight sight = FindTappable(widget);
    if (sight.shows) return Touch(sight.pixel), true;
    if (!sight.object || !sight.object->Shown() || sight.problem.ends_with("switched off")) return false;
    if (Scroll* list = sight.object->FindAbove<Scroll>()) list->ShowPart(*sight.object, true, 0);
    tries % kPatience == 0 && sight.problem.find("covered") != std::string::npos ? Back() : Wait(.3);
  }
  GiveUp(FindTappable(widget).problem);
}

void WholeGameTest::Touch(Vec2 pixel) {
  TouchDown(pixel);
  PlayFrame();
  TouchUp(pixel);
  Wait(.6);
}

void WholeGameTest::Back() {
  for (const char* only : {"ui_level_up/btnBackground", "popup_unlock_hero_slot/btDone"})  // they take no back key
    if (const Sight sight = FindTappable(only); sight.shows) return Touch(sight.pixel);
  PressBack();
  Wait(.6);
}

void WholeGameTest::GoHome() {
  Until({"Home"});
  Tap("tabCampaign");
}

void WholeGameTest::GiveUp(const std::string& why) {
  std::string choices;
  for (const PlayChoice& choice : FindChoices()) choices += " " + choice.screen + "/" + choice.name;
  throw std::runtime_error(why + "; a finger reaches" + choices);
}

void WholeGameTest::UseUpToday() {
  UserProfileData& profile = user.profile;
  profile.isClaimedLoginRewardToday = true;
  profile.countWatchAdsSpin = profile.countWatchAdsOpenChestFreeGems = profile.countWatchAdsOpenNormalChest = 3;
  profile.countWatchAdsExchangeGold = profile.countExchangeGold2 = profile.countExchangeGold3 = 3;
  user.abilities.countViewAdsFastRecover = 3;
  UserChallengeData& challenges = user.challenges;
  challenges.countPlayedGoldFarming = challenges.countPlayedBossHunting = challenges.countPlayedWorldBoss = 2;
  for (const OfferPackageData& offer : *GameData::staticData.offerPackages)
    if (offer.period != OfferPackageType::LIMITED)
      while (!user.purchases.IsCompletedPurchasePackage(offer.id)) user.purchases.PurchasePackage(offer.id);
}

std::string WholeGameTest::WhatShows(const Object& page) {
  std::string notes;
  NoteShown(page, "", notes);
  return notes;
}

std::string WholeGameTest::Differences(const std::string& stale, const std::string& fresh) {
  constexpr int kTold = 8;
  std::map<std::string, int> counts;
  std::istringstream was(stale), is(fresh);
  for (std::string line; std::getline(was, line);) ++counts[line];
  for (std::string line; std::getline(is, line);) --counts[line];
  std::string told;
  int lines = 0;
  for (const auto& [line, count] : counts)
    if (count != 0 && ++lines <= kTold) told += (count > 0 ? "\n  still " : "\n  anew  ") + line;
  return lines > kTold ? Format("{0}\n  and {1} more", told, lines - kTold) : told;
}
