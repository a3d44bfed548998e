// One player has two phones and a tablet, and uses them in turn. Whatever becomes of answers, and whenever a phone
// dies: all that he has won is on one of them or in his account's copy, unless he has agreed to a question that warned
// him. By hand, for longer or from another beginning:
//   PHONES_STEPS=5000 PHONES_SEED=7 build/check/unit_tests --gtest_filter='Phones.*'
#include <algorithm>
#include <array>
#include <cstdlib>
#include <set>

#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/master_info.h"
#include "core/this_run.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "engine/base/device_clock.h"
#include "engine/base/json_values.h"
#include "engine/base/random.h"
#include "engine/platform/http.h"
#include "engine/platform/store.h"
#include "engine/play/sight.h"
#include "engine/ui/input.h"
#include "purchases/in_app_purchase_controller.h"
#include "startup/net/server_copy.h"
#include "startup/platform/player_account.h"
#include "startup/platform/stand_ins.h"
#include "startup/tutorial/tutorial_controller.h"
#include "whole_game_fixture.h"

namespace fs = std::filesystem;

namespace {
int Wanted(const char* variable, int usual) {
  const char* text = std::getenv(variable);
  return text ? std::atoi(text) : usual;
}

class Phones : public WholeGameTest {
protected:
  using Names = std::set<std::string>;
  static constexpr std::array kPhones{"old", "new", "tablet"};
  const fs::path drawer = folder;  // where all of them lie
  const fs::path serverFile = drawer / "server.db", backup = drawer / "backup.db";
  Random player{std::uint64_t(Wanted("PHONES_SEED", 2))};
  int countPrizes = 0, countQuestions = 0;
  enum class Choice { ACCOUNTS, DEVICES, NEITHER };
  std::optional<Choice> decided;  // about the next question; else he chooses by chance
  Names payments;                 // all that he has ever made
  Names given;                    // he knows that they may be gone

  Phones() { OpenServer(); }
  void OpenServer() {
    server.game = LocalGameServer(serverFile);
    server.game.clock = DeviceNow;
  }

  // The one in his hand is switched off at once.
  void PickUp(const std::string& phone) {
    AbandonAllHttp();
    ResetEngine();
    MasterInfo::Forget();
    BeginRunForNewPlayer();
    SetFrameParts({.input = TellInput});
    folder = drawer / phone;
    const bool isNew = !fs::exists(folder);
    EndStandIns();  // they may be this phone's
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

  // Plays no more than he must until nothing covers the home screen, and answers whatever he is asked.
  void Rest(double seconds) {
    for (Wait(seconds); true; Wait(.5)) {
      if (Shows("btTapToPlay"))
        TryTap("btTapToPlay");
      else if (Shows("ui_which_save"))
        ChooseSave();
      else if (Shows("btnYes"))
        Answer();
      else if (SceneName() == "Home" && UIManager::Instance()->CanBack())
        Back();
      else if (SceneName() == "Home" && !UIManager::Instance()->IsBusy())
        return;
    }
  }

  void ChooseSave() {
    ++countQuestions;
    if (decided || player.Roll(.5f)) Buy();
    const std::string there = server.game.Database().One<std::string>("SELECT text FROM saves").value_or("{}");
    const Names paid = PaymentsIn(PlayerStore().Text("data_user_purchases"));
    const Choice choice = decided.value_or(Choice(player.Index(3)));
    if (choice == Choice::NEITHER) return Back();
    if (choice == Choice::DEVICES) {
      given.merge(PrizesIn(JsonAt(there, "/profile").value_or("{}")));
      return Tap("device/btChoose"), Tap("btnYes");
    }
    given.merge(PrizesIn(PlayerStore().Text("data_user_profile")));
    Tap("account/btChoose"), Tap("btnYes");
    Rest(1);
    const Names now = PaymentsIn(PlayerStore().Text("data_user_purchases"));
    EXPECT_TRUE(std::ranges::includes(now, paid)) << "what he has paid for on this phone is gone";
  }

  void Answer() {
    const std::string question = FindWidget("textContent").object->Get<Text>().text;
    const bool isCopiedFirst = question.find("The device will reset") != std::string::npos;  // as he logs out
    const bool isWarned = !isCopiedFirst && question.find("unsaved data") != std::string::npos;
    if (Shows("btnNo") && !player.Roll(.5f)) return Tap("btnNo");
    if (isWarned) {
      given.merge(PrizesIn(PlayerStore().Text("data_user_profile")));
      given.merge(PaymentsIn(PlayerStore().Text("data_user_purchases")));
    }
    Tap("btnYes");
  }

  static Names PrizesIn(const std::string& profile) {
    const auto codes = FromText<std::vector<std::string>>(JsonAt(profile, "/usedGiftcodes").value_or("[]"));
    return {codes.begin(), codes.end()};
  }
  static Names PaymentsIn(const std::string& purchases) {
    Names names;
    for (const char* list : {"/paid", "/owed"})
      for (const auto& one : FromText<std::vector<PaidPurchase>>(JsonAt(purchases, list).value_or("[]")))
        names.insert(one.transaction);
    return names;
  }

  void Win() {
    user.profile.UseGiftcode(Format("prize {0}", ++countPrizes));
    user.profile.isDataChanged = true;
    player.Roll(.5f) ? SaveHereAndOnServer() : user.Save(true);
  }

  void Fight() {
    if (TutorialController::IsActivating() || user.campaign.isPassedCurrentStage) return;  // a new game, or a whole map
    const int stage = user.campaign.currentStageId;
    Tap("btBattle");
    if (Until({"ui_prepare_battle", "Game"}) == "ui_prepare_battle") Tap("ui_prepare_battle/btBattle");
    Until({"Game"});
    Wait(2);
    GameController::Instance()->mode->EndGame(true);
    Until({"ui_win"});
    EXPECT_TRUE(user.campaign.currentStageId != stage || user.campaign.isPassedCurrentStage);
    Wait(3);
    Tap("ui_win/btHome");
    Until({"Home"});
    Rest(1);
  }

  void Buy() {
    const std::size_t before = user.purchases.paid.size();
    InAppPurchaseController::BuyProductID("com.fellmarch.brakemoor.gem100", *UIManager::Instance());
    Wait(1);
    ASSERT_EQ(user.purchases.paid.size(), before + 1);
    payments.insert(user.purchases.paid.back().transaction);
    while (UIManager::Instance()->IsShowingRewards()) Wait(2), Back();
  }

  // Each payment has brought its goods once.
  void ExpectOwnedOnce() const {
    constexpr int kVipPoints = 60;  // with 100 gems
    EXPECT_EQ(user.profile.vipPoints, kVipPoints * std::ssize(user.purchases.paid));
  }

  void ChangeNetwork() {
    server.delay = std::array{0, 0, 0, 2, 1000}[std::size_t(player.Index(5))];  // at once, late, or never heard
    if (player.Roll(.3f)) server.Add({.method = "POST", .path = "/users", .status = 500, .isOnce = true});
  }

  void Link() {
    Tap("header/btSettings"), TryTap("btLink");
    Rest(3);
  }

  void UseSettings() {
    const bool isLoggedIn = Service<PlayerAccount>().IsLoggedIn();
    if (isLoggedIn && player.Roll(.8f)) return;
    Tap("header/btSettings");
    TryTap(isLoggedIn ? "btLogout" : "btLink");
    Rest(server.delay > 2 ? 2 : 2 + 3 * server.delay);
  }

  void CopyServer(const fs::path& from, const fs::path& to) {
    const Names before = AllThatIsThere();
    server.game = LocalGameServer();  // closes the file
    fs::copy_file(from, to, fs::copy_options::overwrite_existing);
    OpenServer();
    const Names after = AllThatIsThere();  // who has logged out had it only there
    std::ranges::set_difference(before, after, std::inserter(given, given.end()));
  }

  Names AllThatIsThere() {
    Names there = given;
    const auto add = [&](const std::string& profile, const std::string& purchases) {
      there.merge(PrizesIn(profile));
      there.merge(PaymentsIn(purchases));
    };
    for (const auto& phone : fs::directory_iterator(drawer))
      if (fs::exists(phone.path() / "player.db")) {
        const StoreValues store = ReadStore(phone.path());
        add(store.Text("data_user_profile"), store.Text("data_user_purchases"));
      }
    for (const std::string& copy : server.game.Database().All<std::string>("SELECT text FROM saves"))
      add(JsonAt(copy, "/profile").value_or("{}"), JsonAt(copy, "/purchases").value_or("{}"));
    return there;
  }

  void ExpectNothingLost() {
    const Names there = AllThatIsThere();
    for (int number = 1; number <= countPrizes; ++number)
      ASSERT_TRUE(there.contains(Format("prize {0}", number))) << "prize " << number;
    ASSERT_TRUE(std::ranges::includes(there, payments));
  }

  // On a good day he takes up one after the other, and goes on with his account's save.
  void Settle() {
    decided = Choice::ACCOUNTS;
    server.delay = 0;
    server.Forget("POST", "/users");
    for (const char* phone : kPhones) {
      PickUp(phone);
      for (; TutorialController::IsActivating(); Wait(1)) TutorialController::GiveUp();  // no question comes into one
      Service<PlayerAccount>().IsLoggedIn() ? Rest(3) : Link();
      ExpectOwnedOnce();
    }
  }
};
}  // namespace

TEST_F(Phones, OfOnePlayerLoseNothingWithoutAWarning) {
  PickUp("old");
  CopyServer(serverFile, backup);
  for (int step = 0; step < Wanted("PHONES_STEPS", 60) && !HasFatalFailure(); ++step) {
    SCOPED_TRACE(Format("step {0}", step));
    switch (player.Index(11)) {
      case 0:
      case 1: PickUp(kPhones[std::size_t(player.Index(3))]); break;
      case 2:
      case 3: UseSettings(); break;
      case 4: ChangeNetwork(); break;
      case 5: PassDeviceTime(TimeSpan::OfMinutes(player.Whole(1, 900))), Rest(3); break;
      case 6: Fight(); break;
      case 7: Buy(), Rest(1); break;
      case 8: player.Roll(.5f) ? CopyServer(serverFile, backup) : CopyServer(backup, serverFile); break;
      default: Win(); break;
    }
    ExpectOwnedOnce();
    ExpectNothingLost();
  }
  Settle();
  EXPECT_GT(countQuestions, 0);
  const Names owned = PaymentsIn(PlayerStore().Text("data_user_purchases"));
  for (const std::string& payment : payments) EXPECT_TRUE(owned.contains(payment) || given.contains(payment));
}

TEST_F(Phones, MakeTheirAccountAnewWhenTheServerHasForgottenIt) {
  PickUp("old");
  CopyServer(serverFile, backup);
  Link();
  Buy();
  CopyServer(backup, serverFile);
  PickUp("old");
  Rest(3);
  EXPECT_TRUE(Service<PlayerAccount>().IsLoggedIn());
  const auto copy = server.game.Database().One<std::string>("SELECT text FROM saves");
  ASSERT_TRUE(copy);
  EXPECT_EQ(PaymentsIn(JsonAt(*copy, "/purchases").value()), payments);
  EXPECT_EQ(countQuestions, 0);
}

// Where his copies were is known to this phone only.
TEST_F(Phones, BringAllThatWasPaidForWhenTheyAreLinkedAgainAfterTheServerHasForgottenIt) {
  PickUp("old");
  CopyServer(serverFile, backup);
  Link();
  Buy();
  CopyServer(backup, serverFile);
  PickUp("new");
  Link();
  decided = Choice::NEITHER;
  PickUp("old");
  Rest(3);
  EXPECT_FALSE(Service<PlayerAccount>().IsLoggedIn());
  decided = Choice::ACCOUNTS;
  Link();
  EXPECT_EQ(countQuestions, 2);
  EXPECT_EQ(PaymentsIn(PlayerStore().Text("data_user_purchases")), payments);
  ExpectOwnedOnce();
}
