// One player has two phones and a tablet, and uses them in turn. Whatever becomes of answers, and whenever a phone
// dies: all that he has won is on one of them or in his account's copy, unless he has agreed to a question that warned
// him. By hand, for longer or from another beginning:
//   PHONES_STEPS=5000 PHONES_SEED=7 build/check/unit_tests --gtest_filter='Phones.*'
#include <array>
#include <cstdlib>
#include <set>

#include "core/master_info.h"
#include "core/this_run.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "engine/base/device_clock.h"
#include "engine/base/json_values.h"
#include "engine/base/random.h"
#include "engine/platform/http.h"
#include "engine/platform/store.h"
#include "engine/play/sight.h"
#include "engine/ui/input.h"
#include "startup/net/server_copy.h"
#include "startup/platform/player_account.h"
#include "startup/platform/stand_ins.h"
#include "whole_game_fixture.h"

namespace fs = std::filesystem;

namespace {
int Wanted(const char* variable, int usual) {
  const char* text = std::getenv(variable);
  return text ? std::atoi(text) : usual;
}

class Phones : public WholeGameTest {
protected:
  using Prizes = std::set<std::string>;
  const fs::path drawer = folder;  // where all of them lie
  Random player{std::uint64_t(Wanted("PHONES_SEED", 2))};
  int countPrizes = 0, countQuestions = 0, countSwitches = 0;
  Prizes given;  // he knows that they may be gone

  // The one in his hand is switched off at once.
  void PickUp(const std::string& phone) {
    AbandonAllHttp();
    ResetEngine();
    MasterInfo::Forget();
    BeginRunForNewPlayer();
    SetFrameParts({.input = TellInput});
    folder = drawer / phone;
    const bool isNew = !fs::exists(folder);
    UseStandIns(folder / "outside", "ada");
    Object::Instantiate("config/game_config");
    Crash();
    if (isNew) {
      user.profile.CompleteAllTutorials();
      user.profile.exp = 5400;
      user.campaign.currentStageId = 112;
      user.Save(true);
    }
    LoadScene("Bootstrap");
    Rest(1);
  }

  // Plays no more than he must until the home screen is there, and answers whatever he is asked.
  void Rest(double seconds) {
    for (Wait(seconds); true; Wait(.5)) {
      if (Shows("btTapToPlay"))
        TryTap("btTapToPlay");
      else if (Shows("btnYes"))
        Answer();
      else if (SceneName() == "Home" && !UIManager::Instance()->IsFading() && !IsWaiting())
        return;
    }
  }

  static bool IsWaiting() { return UIManager::Instance()->object.Part("waiting").Shown(); }

  void Answer() {
    const std::string question = FindWidget("textContent").object->Get<Text>().text;
    const bool isCopiedFirst = question.find("The device will reset") != std::string::npos;  // as he logs out
    const bool isWarned = !isCopiedFirst && question.find("unsaved data") != std::string::npos;
    ++countQuestions;
    if (!player.Roll(.5f)) return Tap("btnNo");
    if (isWarned) given.merge(PrizesIn(PlayerStore().Text("data_user_profile")));
    ++countSwitches;
    Tap("btnYes");
  }

  static Prizes PrizesIn(const std::string& profile) {
    const auto codes = FromText<std::vector<std::string>>(JsonAt(profile, "/usedGiftcodes").value_or("[]"));
    return {codes.begin(), codes.end()};
  }

  void Win() {
    user.profile.UseGiftcode(Format("prize {0}", ++countPrizes));
    user.profile.isDataChanged = true;
    player.Roll(.5f) ? SaveHereAndOnServer() : user.Save(true);
  }

  void ChangeNetwork() {
    server.delay = std::array{0, 0, 0, 2, 1000}[std::size_t(player.Index(5))];  // at once, late, or never heard
    if (player.Roll(.3f)) server.Add({.method = "POST", .path = "/users", .status = 500, .isOnce = true});
  }

  void UseSettings() {
    const bool isLoggedIn = Service<PlayerAccount>().IsLoggedIn();
    if (isLoggedIn && player.Roll(.8f)) return;
    Tap("header/btSettings");
    TryTap(isLoggedIn ? "btLogout" : "btLink");
    Rest(server.delay > 2 ? 2 : 2 + 3 * server.delay);
    while (UIManager::Instance()->CanBack()) Back();
  }

  void ExpectNothingLost() {
    Prizes there = given;
    for (const auto& phone : fs::directory_iterator(drawer))
      if (fs::exists(phone.path() / "player.db"))
        there.merge(PrizesIn(ReadStore(phone.path()).Text("data_user_profile")));
    for (const std::string& copy : server.game.Database().All<std::string>("SELECT text FROM saves"))
      there.merge(PrizesIn(JsonAt(copy, "/profile").value_or("{}")));
    for (int number = 1; number <= countPrizes; ++number)
      ASSERT_TRUE(there.contains(Format("prize {0}", number))) << "prize " << number;
  }
};
}  // namespace

TEST_F(Phones, OfOnePlayerLoseNothingWithoutAWarning) {
  PickUp("old");
  for (int step = 0; step < Wanted("PHONES_STEPS", 60) && !HasFatalFailure(); ++step) {
    SCOPED_TRACE(Format("step {0}", step));
    switch (player.Index(7)) {
      case 0: PickUp(std::array{"old", "new", "tablet"}[std::size_t(player.Index(3))]); break;
      case 1:
      case 2: UseSettings(); break;
      case 3: ChangeNetwork(); break;
      case 4: PassDeviceTime(TimeSpan::OfMinutes(player.Whole(1, 900))), Rest(3); break;
      default: Win(); break;
    }
    ExpectNothingLost();
  }
  EXPECT_GT(countQuestions, countSwitches);
  EXPECT_GT(countSwitches, 0);
}
