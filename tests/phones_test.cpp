// Two people have a phone and a tablet each, share a third phone, and use them in turn. Whatever becomes of answers,
// and whenever a phone dies: nobody loses what he has won or bought unless a question has warned of it, and what he has
// paid for is his alone. By hand, from another beginning or for longer, until somebody has bought more than the 100
// things that a save names:
//   PHONES_STEPS=1000 PHONES_SEED=7 build/check/unit_tests --gtest_filter='Phones.*'
#include <algorithm>
#include <array>
#include <cstdlib>
#include <fstream>
#include <set>

#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/master_info.h"
#include "core/this_run.h"
#include "core/ui/ui_manager.h"
#include "data/profile/premium.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "engine/base/device_clock.h"
#include "engine/base/json_values.h"
#include "engine/base/random.h"
#include "engine/platform/http.h"
#include "engine/platform/sql.h"
#include "engine/platform/store.h"
#include "engine/play/play_transport.h"
#include "engine/play/sight.h"
#include "engine/ui/input.h"
#include "purchases/in_app_purchase_controller.h"
#include "startup/net/server_copy.h"
#include "startup/outside/account_code.h"
#include "startup/outside/player_account.h"
#include "startup/outside/social_login.h"
#include "startup/outside/stand_ins.h"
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
  struct Phone {
    const char *name, *owner;  // no owner: both use it
  };
  static constexpr std::array kPhones{Phone{"phone of ada", "ada"}, Phone{"tablet of ada", "ada"},
                                      Phone{"phone of bo", "bo"}, Phone{"tablet of bo", "bo"},
                                      Phone{"shared phone", ""}};
  static constexpr const Phone &kAdas = kPhones[0], &kAdasTablet = kPhones[1], &kShared = kPhones[4];
  static constexpr Phone kAdasDesktop{"desktop of ada", "ada"};  // not in the walk

  // One save, on a phone or as an account's copy, and who has it: whose account or phone that is. Nobody has that of
  // the shared phone while it is linked to no account.
  struct Save {
    std::string owner;
    Names won, paid;
    Names All() const { return Both(won, paid); }
  };

  const fs::path drawer = folder;  // where all phones lie
  const fs::path serverFile = drawer / "server.db", backup = drawer / "backup.db";
  Random player{std::uint64_t(Wanted("PHONES_SEED", 2))};

  const Phone* phone = nullptr;  // in the hand
  std::string holder;            // of whom
  TimeSpan isFast;               // the phone's clock
  bool hasPlayedOnEach = true;   // before he links it
  enum class Choice { ACCOUNTS, DEVICES, NEITHER };
  std::optional<Choice> decided;  // about the next question; else he chooses by chance
  std::vector<PlayRequest> onTheirWay;
  std::vector<std::string> diary;
  int countWon = 0, countQuestions = 0;
  bool hasServerForgotten = false;  // then one account's saves may have nothing in common

  std::map<std::string, Names> owned;      // by person; by "": in a save that is nobody's yet. Who links it has them
  std::map<std::string, Names> takenOver;  // what the other one has paid for in a save that he has linked as it was
  Names givenUp;                           // whoever chose so was warned

  Phones() {
    SetHttpTransport(std::make_unique<PlayTransport>([this](const PlayRequest& request) { return Answer(request); }));
    OpenServer();
  }
  void OpenServer() {
    server.game = LocalGameServer(serverFile);
    server.game.clock = [this] { return DeviceNow() - isFast; };
  }
  // A copy may be so slow that the game believes it lost.
  PlayReply Answer(const PlayRequest& request) {
    if (server.delay != kSlow || Describe(request) != "POST /users" || player.Roll(.5f)) return server.Answer(request);
    onTheirWay.push_back(request);
    return {.status = 0, .delay = kSlow};
  }
  static constexpr double kSlow = 2, kNever = 1000;  // seconds

  // A browser that is killed soon after its page was closed: what went out last is on the server, and not on its disk.
  // `last` is done in that moment.
  void KillAfterClosing(const Action& last = [] {}) {
    Note("closes the page, and its browser is killed");
    user.Save(true);
    const fs::path kept = folder / "player.db", disk = drawer / "disk.db";
    ClosePlayerStore();
    fs::copy_file(kept, disk);
    OpenPlayerStore(folder);
    last();
    AppLeft()();
    ClosePlayerStore();
    fs::rename(disk, kept);
    OpenPlayerStore(folder);
  }

  void Note(const std::string& deed) { diary.push_back(deed); }
  std::string LastDeeds() const {
    constexpr std::ptrdiff_t kTold = 60;
    std::string told;
    for (auto deed = diary.end() - std::min(kTold, std::ssize(diary)); deed != diary.end(); ++deed)
      told += "\n" + *deed;
    return told;
  }

  // The one in the hand is switched off at once.
  void PickUp(const Phone& next, const std::string& person) {
    Note(Format("{0} takes the {1}", person, next.name));
    AbandonAllHttp();
    ResetEngine();
    MasterInfo::Forget();
    BeginRunForNewPlayer();
    SetFrameParts({.input = TellInput});
    phone = &next;
    holder = person;
    folder = drawer / phone->name;
    const bool isNew = !fs::exists(folder);
    EndStandIns();  // they may be this phone's
    UseStandIns(folder / "outside", holder);
    Object::Instantiate("config/game_config");
    Crash();
    if (isNew) {
      user.profile.CompleteAllTutorials();
      user.profile.exp = hasPlayedOnEach ? 5400 : 0;
      user.campaign.currentStageId = 112;
      user.Save(true);
    }
    LoadScene("Bootstrap");
    Rest(1);
  }
  void PickUp(const Phone& next) { PickUp(next, next.owner); }

  void PickUpAny() {
    const Phone& next = player.Roll(.4f) ? kShared : kPhones[std::size_t(player.Index(4))];
    SetPhoneClock(player.Roll(.2f) ? TimeSpan::OfDays(player.Whole(-400, 100)) : TimeSpan());
    PickUp(next, *next.owner ? next.owner : player.Roll(.5f) ? "ada" : "bo");
  }
  void SetPhoneClock(TimeSpan fast) { SetDeviceClock(DeviceNow() - std::exchange(isFast, fast) + fast); }

  // Plays no more than he must until nothing covers the home screen, and answers whatever he is asked.
  void Rest(double seconds) {
    for (Wait(seconds); true; Wait(.5)) {
      if (Shows("btTapToPlay"))
        TryTap("btTapToPlay");
      else if (Shows("ui_which_save"))
        ChooseSave();
      else if (Shows("btnYes"))
        AnswerNotice();
      else if (SceneName() == "Home" && UIManager::Instance()->CanBack())
        Back();
      else if (SceneName() == "Home" && !UIManager::Instance()->IsBusy())
        return;
    }
  }

  static Names Without(const Names& all, const Names& some) {
    Names rest;
    std::ranges::set_difference(all, some, std::inserter(rest, rest.end()));
    return rest;
  }
  static Names Both(Names names, const Names& more) {
    names.insert(more.begin(), more.end());
    return names;
  }

  // ---- where everything is
  static Save ReadSave(const std::string& owner, const std::string& profile, const std::string& purchases) {
    Save save{.owner = owner};
    for (const auto& code : FromText<std::vector<std::string>>(JsonAt(profile, "/usedGiftcodes").value_or("[]")))
      save.won.insert(code);
    for (const char* list : {"/paid", "/owed"})
      for (const auto& one : FromText<std::vector<PaidPurchase>>(JsonAt(purchases, list).value_or("[]")))
        save.paid.insert(one.transaction);
    return save;
  }
  static Save SaveOn(const Phone& phone, const fs::path& folder) {
    const StoreValues store = ReadStore(folder);
    const std::string linked = FromText<std::string>(JsonAt(store.Text("FbUserInfo", "{}"), "/id").value_or("\"\""));
    return ReadSave(*phone.owner ? phone.owner : PersonOf(linked), store.Text("data_user_profile", "{}"),
                    store.Text("data_user_purchases", "{}"));
  }
  static std::string PersonOf(const std::string& socialId) {
    for (const char* person : {"ada", "bo"})
      if (socialId == PlayerOfCode(AccountCodeOf(person))) return person;
    return "";
  }
  Save SaveInHand() const { return SaveOn(*phone, folder); }

  std::string CopyOf(const std::string& person) {
    return server.game.Database()
        .One<std::string>("SELECT text FROM saves JOIN accounts ON id = playerId WHERE socialId = ?1",
                          "FB=" + LockOfCode(AccountCodeOf(person)))
        .value_or("");
  }
  Save CopyAsSave(const std::string& person) {
    const std::string copy = CopyOf(person), text = copy.empty() ? "{}" : copy;
    return ReadSave(person, JsonAt(text, "/profile").value_or("{}"), JsonAt(text, "/purchases").value_or("{}"));
  }
  std::vector<Save> AllSaves() {
    std::vector<Save> saves{CopyAsSave("ada"), CopyAsSave("bo")};
    for (const Phone& one : kPhones) {
      const fs::path place = drawer / one.name;
      if (!fs::exists(place / "player.db")) continue;
      saves.push_back(SaveOn(one, place));
      const std::string waiting = ReadStore(place).Text("purchases_of_others", "[]");  // until their owner comes back
      for (const auto& purchase : FromText<std::vector<PaidPurchase>>(waiting))
        saves.push_back({.owner = PersonOf(purchase.owner), .won = {}, .paid = {purchase.transaction}});
    }
    return saves;
  }
  Names WithinReachOf(const std::string& person) {
    Names things;
    for (const Save& save : AllSaves())
      if (save.owner == person || save.owner.empty() || person.empty()) things.merge(save.All());
    return things;
  }

  void ExpectEachHasHisOwn() {
    Names& nobodys = owned[""];
    const std::vector<Save> saves = AllSaves();
    Names unlinked;
    for (const Save& save : saves)
      if (save.owner.empty()) unlinked.merge(save.All());
    for (const Save& save : saves)
      if (!save.owner.empty())
        for (const std::string& thing : save.All()) {
          if (nobodys.erase(thing) == 0) continue;
          owned[save.owner].insert(thing);
          // His link has failed, and its copy came all the same: the phone can't know, and whoever links it next has
          // all.
          if (unlinked.contains(thing)) takenOver["ada"].insert(thing), takenOver["bo"].insert(thing);
        }
    for (const auto& [person, things] : owned)
      for (const std::string& thing : Without(things, WithinReachOf(person)))
        ASSERT_TRUE(givenUp.contains(thing)) << person << " has lost " << thing;
    for (const Save& save : saves)
      if (!save.owner.empty())
        for (const std::string& payment : save.paid)
          ASSERT_TRUE(owned[save.owner].contains(payment) || takenOver[save.owner].contains(payment))
              << save.owner << " has what another one has paid for: " << payment;
    ExpectOwnedOnce();
  }
  // Each payment has brought its goods once.
  void ExpectOwnedOnce() const {
    constexpr int kVipPoints = 60;  // with 100 gems
    Names paid;
    for (const PaidPurchase& one : user.purchases.paid) paid.insert(one.transaction);
    ASSERT_EQ(paid.size(), user.purchases.paid.size());
    ASSERT_EQ(user.profile.vipPoints, kVipPoints * std::ssize(paid));
  }

  // ---- questions
  // The account asks for his choice as long as he links it, and later whenever another phone has written.
  void ChooseSave() {
    ++countQuestions;
    Wait(.5);  // before, it takes no answer
    const std::string account = PersonOf(Service<SocialLogin>().Token()->userId);
    const bool isLinking = UIManager::Instance()->IsOpen("ui_settings");
    const bool isUnexpected = !decided && !isLinking && !hasServerForgotten;
    if (const Save own = SaveInHand(); isUnexpected && own.owner == account)
      EXPECT_NE(Without(own.won, CopyAsSave(account).won), Names()) << "there is nothing to choose" << LastDeeds();
    if (decided || player.Roll(.5f)) Buy();
    const Save here = SaveInHand(), there = CopyAsSave(account);
    const Choice choice = decided.value_or(Choice(player.Index(3)));
    if (choice == Choice::NEITHER) return Note("  neither save"), Back();
    if (choice == Choice::DEVICES) {
      Note("  the phone's save for " + account);
      givenUp.merge(Without(there.won, here.won));
      TakeOver(account);
      return Tap("device/btChoose"), Tap("btnYes");
    }
    Note("  the save of the account of " + account);
    const Names own = Both(Both(owned[account], owned[""]), there.paid);
    givenUp.merge(Without(here.won, there.won));
    Tap("account/btChoose"), Tap("btnYes");
    Rest(1);
    const Names now = SaveInHand().paid;
    for (const std::string& payment : here.paid)
      EXPECT_TRUE(now.contains(payment) || !own.contains(payment)) << payment << ", paid for on this phone, is gone";
  }

  // A save may have been the other one's, who has let go of it: "no longer kept safe". All that is in it goes along.
  void TakeOver(const std::string& account) {
    const Save here = SaveInHand();
    takenOver[account].insert(here.paid.begin(), here.paid.end());
    const std::string other = account == "ada" ? "bo" : "ada";
    for (const std::string& thing : Without(here.All(), CopyAsSave(other).All()))
      if (owned[other].contains(thing)) givenUp.insert(thing);
  }

  void AnswerNotice() {
    const std::string question = FindWidget("textContent").object->Get<Text>().text;
    const auto asks = [&](const char* part) { return question.find(part) != std::string::npos; };
    const bool isCopiedFirst = asks("The device will reset") && ServerCopy::IsWorthwhile();  // as he logs out
    if (Shows("btnNo") && !decided && !player.Roll(.5f)) return Note("  no"), Tap("btnNo");
    Note("  yes: " + question.substr(0, 50));
    if (asks("unsaved data") && !isCopiedFirst) givenUp.merge(SaveInHand().All());
    if (asks("delete your account")) givenUp.merge(Both(SaveInHand().All(), CopyAsSave(SaveInHand().owner).All()));
    Tap("btnYes");
  }

  // ---- what he does
  void Own(const std::string& thing) {
    const std::string owner = SaveInHand().owner;
    Note(Format("{0} wins or buys {1}", owner.empty() ? "nobody" : owner, thing));
    owned[owner].insert(thing);
  }
  void Win() {
    const std::string prize = Format("prize {0}", ++countWon);
    Own(prize);
    user.profile.UseGiftcode(prize);
    user.profile.isDataChanged = true;
  }
  void WinPrize() {
    Win();
    player.Roll(.5f) ? SaveHereAndOnServer() : user.Save(true);
  }

  enum class Victory { WITH_PRIZE, WITH_A_DAMAGED_CASTLE };  // which brings no three stars
  void Fight(Victory victory = Victory::WITH_PRIZE) {
    if (TutorialController::IsActivating() || user.campaign.isPassedCurrentStage) return;  // a new game, or a whole map
    const int stage = user.campaign.currentStageId;
    Tap("btBattle");
    const std::string next = Until({"ui_prepare_battle", "Game", "ui_which_save"});
    if (next == "ui_which_save") return Rest(1);  // it came first
    if (next == "ui_prepare_battle") Tap("ui_prepare_battle/btBattle");
    Until({"Game"});
    Wait(2);
    BaseMode& battle = *GameController::Instance()->mode;
    if (victory == Victory::WITH_PRIZE)
      Win();  // its mark is saved with the battle
    else
      battle.castle->AdjustHpPercent(-.5f);
    battle.EndGame(true);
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
    Own(user.purchases.paid.back().transaction);
    while (UIManager::Instance()->IsShowingRewards()) Wait(2), Back();
  }

  struct Request {
    const char *method, *path;
  };
  static constexpr std::array kRefused{Request{"POST", "/users"}, Request{"GET", "/users"},
                                       Request{"POST", "/login/facebook"}, Request{"POST", "/users/delete"}};
  void ChangeNetwork() {
    server.delay = std::array{0., 0., 0., kSlow, kNever}[std::size_t(player.Index(5))];
    Note(Format("answers take {0} s", server.delay));
    if (player.Roll(.3f)) RefuseOnce();
  }
  void RefuseOnce() {
    const auto [method, path] = kRefused[std::size_t(player.Index(int(kRefused.size())))];
    Note(Format("the server will refuse {0} {1}", method, path));
    server.Add(
        {.method = method, .path = path, .status = player.Roll(.5f) ? 500 : 200, .body = "<html>", .isOnce = true});
  }

  void Link() {
    Note("links");
    if (ServerCopy::HasGrownFrom(CopyOf(holder))) TakeOver(holder);  // nobody asks him
    Tap("header/btSettings"), TryTap("btLink");
    Rest(3);
  }
  void LinkBy(const std::string& code) {
    Tap("header/btSettings"), Tap("btHasCode"), Tap("ui_account_code/input");
    TypeText(code);
    Tap("ui_account_code/btConfirm");
    Rest(3);
  }
  void BeginDay(const Phone& device) {
    PassDeviceTime(TimeSpan::OfDays(1));
    PickUp(device);
    Rest(3);
  }

  void LinkTabletToo() {  // which is new, by the code of the phone in hand
    const std::string code = Service<SocialLogin>().Code();
    hasPlayedOnEach = false;
    PickUp(kAdasTablet, "somebody");
    LinkBy(code);
  }
  void LogOut(const char* button = "btLogout") {
    Note(button);
    Tap("header/btSettings"), TryTap(button);
    Rest(3);
  }
  void UseSettings() {
    if (!Service<PlayerAccount>().IsLoggedIn()) return Link();
    const bool isOwn = SaveInHand().owner == holder;
    if (!isOwn || player.Roll(.3f)) LogOut(isOwn && player.Roll(.3f) ? "btDeleteAccount" : "btLogout");
  }

  void Sleep() {
    const int minutes = player.Roll(.2f) ? player.Whole(1, 20) * 1440 : player.Whole(1, 900);
    Note(Format("sleeps for {0} minutes", minutes));
    SleepUntil(DeviceNow() + TimeSpan::OfMinutes(minutes));
    Rest(1);
  }

  void ChangeServer() {
    switch (player.Index(3)) {
      case 0: return KeepBackup();
      case 1: return GoBackToBackup();
      default: return DeliverLate();
    }
  }
  void KeepBackup() {
    Note("the server's backup");
    server.game = LocalGameServer();  // closes the file
    fs::copy_file(serverFile, backup, fs::copy_options::overwrite_existing);
    OpenServer();
  }
  void GoBackToBackup() {
    Note("the server goes back to its backup");
    hasServerForgotten = true;
    std::map<std::string, Names> before;
    for (const char* person : {"ada", "bo"}) before[person] = WithinReachOf(person);
    server.game = LocalGameServer();
    fs::copy_file(backup, serverFile, fs::copy_options::overwrite_existing);
    OpenServer();
    for (const auto& [person, things] : before) givenUp.merge(Without(things, WithinReachOf(person)));
  }
  void DeliverLate() {
    Note(Format("{0} late copies arrive", onTheirWay.size()));
    for (const PlayRequest& request : std::exchange(onTheirWay, {})) server.Answer(request);
  }

  // What he has won in the last moment is lost, unless its copy has come.
  void CloseAndKill() {
    const int wonBefore = countWon;
    KillAfterClosing([this] {
      if (player.Roll(.5f)) WinPrize();
    });
    const std::string last = Format("prize {0}", countWon);
    if (countWon > wonBefore && !WithinReachOf(SaveInHand().owner).contains(last)) givenUp.insert(last);
    player.Roll(.5f) ? PickUp(*phone, holder) : PickUpAny();
  }

  void TakeStep() {
    switch (player.Index(15)) {
      case 0:
      case 1:
      case 2: return PickUpAny();
      case 3:
      case 4: return UseSettings();
      case 5: return ChangeNetwork();
      case 6: return Sleep();
      case 7: return Fight();
      case 8:
      case 9: return Buy(), Rest(1);
      case 10: return ChangeServer();
      case 11: return CloseAndKill();
      default: return WinPrize();
    }
  }

  void EndLessons() {  // no question comes into one
    for (; TutorialController::IsActivating(); Wait(1)) TutorialController::GiveUp();
  }

  // On a good day he takes up one phone after the other, and goes on with his account's save.
  void Settle(const std::string& person) {
    decided = Choice::ACCOUNTS;
    server.delay = 0;
    for (const auto& [method, path] : kRefused) server.Forget(method, path);
    DeliverLate();
    SetPhoneClock({});
    for (const Phone& one : kPhones) {
      if ((*one.owner && one.owner != person) || HasFailure()) continue;
      PickUp(one, person);
      EndLessons();
      // The first try may only bring the question which of the other one's saves goes on.
      while (Service<PlayerAccount>().IsLoggedIn() && SaveInHand().owner != person) LogOut(), EndLessons();
      Service<PlayerAccount>().IsLoggedIn() ? Rest(3) : Link();
      ExpectEachHasHisOwn();
    }
    if (HasFailure()) return;
    const Names paid = SaveInHand().paid;
    for (const std::string& thing : owned[person])
      EXPECT_TRUE(!thing.starts_with("test-") || paid.contains(thing) || givenUp.contains(thing))
          << person << " no longer has " << thing;
  }
};
}  // namespace

TEST_F(Phones, OfTwoPeopleLoseNothingWithoutAWarningAndMixNothing) {
  PickUp(kAdas);
  KeepBackup();
  for (int step = 0; step < Wanted("PHONES_STEPS", 60) && !HasFailure(); ++step) {
    Note(Format("-- step {0}", step));
    TakeStep();
    ExpectEachHasHisOwn();
    if (HasFailure()) ADD_FAILURE() << "after" << LastDeeds();
  }
  if (HasFailure()) return;
  Settle("ada");
  Settle("bo");
  EXPECT_GT(countQuestions, 0);
  if (HasFailure()) ADD_FAILURE() << "after" << LastDeeds();
}

TEST_F(Phones, OfOnePlayerGoOnWhereSheWas) {
  const std::array devices{&kAdas, &kAdasTablet, &kAdasDesktop};
  const auto takeUp = [&](const Phone& device) {
    PickUp(device, "somebody");  // only the code tells who she is
    Rest(3);
  };
  const auto putDown = [&] {
    LeaveApp();
    Wait(1);
    PassDeviceTime(TimeSpan::OfHours(8));
  };
  decided = Choice::ACCOUNTS;
  PickUp(kAdas);
  Link();
  const std::string code = Service<SocialLogin>().Code();
  putDown();
  for (const Phone* device : {&kAdasTablet, &kAdasDesktop}) takeUp(*device), LinkBy(code), putDown();
  EXPECT_EQ(countQuestions, 2);  // each had a game of its own

  for (int day = 1; day <= 3; ++day)
    for (const Phone* device : devices) takeUp(*device), Fight(), Buy(), putDown();
  for (const Phone* device : devices) {
    takeUp(*device);
    EXPECT_EQ(SaveInHand().All(), owned["ada"]) << device->name;
    EXPECT_TRUE(user.campaign.isPassedCurrentStage) << "these nine battles were the map's last ones";
    ExpectOwnedOnce();
    putDown();
  }
  EXPECT_EQ(countQuestions, 2);

  // What is won on two of them without a network can't be had together.
  server.isDown = true;
  for (const Phone* device : {&kAdas, &kAdasTablet}) takeUp(*device), WinPrize(), putDown();
  server.isDown = false;
  takeUp(kAdas);
  EXPECT_EQ(countQuestions, 2);
  takeUp(kAdasTablet);
  EXPECT_EQ(countQuestions, 3);
}

// A wrong answer would cost her what she has won.
TEST_F(Phones, OfOnePlayerAskNothingWhereThereIsNothingToChoose) {
  const auto expectAll = [&](const char* when) {
    EXPECT_EQ(Without(owned["ada"], SaveInHand().All()), Names()) << when;
    EXPECT_EQ(countQuestions, 0) << when << LastDeeds();
  };
  const auto takeUp = [&](const Phone& device) {
    PickUp(device);
    Rest(3);
  };
  const auto winAndCopy = [&] {
    Win();
    SaveHereAndOnServer();
    Rest(1);
  };
  PickUp(kAdas);
  Link();
  winAndCopy();
  LinkTabletToo();
  expectAll("on a new tablet, by her code");

  takeUp(kAdas);
  for (int i = 0; i < 150; ++i) Win(), SaveHereAndOnServer(), Wait(.1);
  takeUp(kAdasTablet);
  expectAll("on a tablet that lay in a drawer");

  winAndCopy();
  SqlDatabase(drawer / kAdas.name / "player.db", SqlUse::WRITE)
      .Run("UPDATE entries SET value = '{' WHERE key = 'data_user_profile'");
  ExpectError("data_user_profile can't be read whole");
  takeUp(kAdas);
  expectAll("on the phone, whose profile is damaged, but not the second copy of that");
  takeUp(kAdasTablet);

  for (const bool isOnDisk : {true, false}) {
    if (isOnDisk) Win();
    KillAfterClosing([&] { Win(); });
    takeUp(kAdasTablet);
    expectAll("after the last moment was lost");
  }
  Win();
  KillAfterClosing();
  takeUp(kAdas);
  winAndCopy();
  takeUp(kAdasTablet);
  expectAll("after it was lost, and she has gone on with the phone");

  // What she won as the phone died is copied only as she leaves it the next time, and that copy isn't noted either.
  takeUp(kAdas);
  Win();
  user.Save(true);
  takeUp(kAdas);
  KillAfterClosing();
  takeUp(kAdas);
  expectAll("after two kills");

  // So does a glance that ends before the server has told what it has.
  Win();
  user.Save(true);
  server.delay = 3;
  PickUp(kAdas);
  KillAfterClosing();
  server.delay = 0;
  takeUp(kAdas);
  expectAll("after a kill and a glance");

  // What the castle has earned would wait for her on the tablet, too.
  takeUp(kAdas);
  PassDeviceTime(TimeSpan::OfHours(2));
  Tap("btnChestAfk"), Tap("ui_idle_rewards/btnConfirm");
  Wait(1);
  takeUp(kAdasTablet);
  winAndCopy();
  takeUp(kAdas);
  expectAll("after her idle income and a kill");

  // She was killed before the copy of what she won, and has won as much on the tablet, or more of it.
  const auto earn = [&](int gold) {
    user.items.gold += gold;
    user.items.isDataChanged = true;
    user.Save(true);
  };
  for (const auto& [lost, again] : {std::pair(100, 300), {300, 100}}) {
    takeUp(kAdas);
    const int gold = user.items.gold;
    earn(lost);
    takeUp(kAdasTablet);
    earn(again);
    SaveHereAndOnServer();
    Rest(1);
    for (const Phone* device : {&kAdas, &kAdasTablet}) {
      takeUp(*device);
      EXPECT_EQ(user.items.gold, gold + 300) << device->name;
    }
    expectAll("after she has won the same on both");
  }

  // So it is with a battle, which adds to the month's pass, too: she wins it once more, and then the next one.
  takeUp(kAdasTablet);
  user.profile.isWatchedAdsCampaign = true;  // from then on battles without an ad are counted
  user.campaign.currentStageId = 212;
  user.campaign.isDataChanged = true;
  winAndCopy();
  takeUp(kAdas);
  Fight(Victory::WITH_A_DAMAGED_CASTLE);
  takeUp(kAdasTablet);
  for (int stage = 0; stage < 2; ++stage) Fight(Victory::WITH_A_DAMAGED_CASTLE);
  SaveHereAndOnServer();
  Rest(1);
  takeUp(kAdas);
  EXPECT_EQ(user.campaign.currentStageId, 214);
  expectAll("after a victory that was never copied");

  for (int stage = 0; stage < 2; ++stage) Fight(Victory::WITH_A_DAMAGED_CASTLE);
  takeUp(kAdasTablet);
  Fight(Victory::WITH_A_DAMAGED_CASTLE);
  SaveHereAndOnServer();
  Rest(1);
  PassDeviceTime(TimeSpan::OfDays(1));
  takeUp(kAdas);
  EXPECT_EQ(user.campaign.currentStageId, 216);
  expectAll("after more of them, on the next day");

  takeUp(kAdas);
  Win();
  user.Save(true);
  takeUp(kAdasTablet);
  Buy(), Rest(1), Buy(), Rest(1);
  takeUp(kAdas);
  expectAll("after a prize that wasn't copied, and purchases on the tablet");

  takeUp(kAdas);
  user.purchases.BuySubscription(SubscriptionPackID::Basic);
  winAndCopy();
  Tap("btSubscription"), Tap("packs/pack/button");
  Wait(1);
  takeUp(kAdasTablet);
  winAndCopy();
  takeUp(kAdas);
  expectAll("after a subscription's gems of the day and a kill");

  // What she pays for without the server, or while that refuses all copies, comes along with what she wins on the
  // tablet.
  for (const bool isDown : {true, false}) {
    takeUp(kAdas);
    server.isDown = isDown;
    server.Add({.method = "POST", .path = "/users", .status = 500});
    Buy(), Buy();
    Rest(8);  // with a VIP level that is celebrated
    server.isDown = false;
    server.Forget("POST", "/users");
    takeUp(kAdasTablet);
    winAndCopy();
    takeUp(kAdas);
    expectAll("after a purchase that was never copied");
  }

  server.delay = 9;
  Buy(), Buy();
  server.isDown = true;
  Rest(9);
  server.isDown = false;
  server.delay = 0;
  takeUp(kAdasTablet);
  winAndCopy();
  takeUp(kAdas);
  expectAll("after a purchase that came while the one before was copied");

  // The phone's last copy has arrived, though it never heard so, and is sent once more after the tablet's.
  takeUp(kAdas);
  Win();
  AppLeft()();
  takeUp(kAdasTablet);
  winAndCopy();
  server.Add({.method = "GET", .path = "/users", .status = 500});
  takeUp(kAdas);
  AppLeft()();
  Wait(3);  // what it has heard is saved
  server.Forget("GET", "/users");
  takeUp(kAdas);
  expectAll("after a glance at the phone");

  // What she wins on both without a network can't be had together. Once she has decided, that is the end of it.
  server.isDown = true;
  for (const Phone* device : {&kAdas, &kAdasTablet}) takeUp(*device), winAndCopy();
  server.isDown = false;
  takeUp(kAdas);
  decided = Choice::DEVICES;
  server.Add({.method = "POST", .path = "/users", .status = 500});
  takeUp(kAdasTablet);
  EXPECT_EQ(countQuestions, 1);
  const Names kept = SaveInHand().All();
  server.Forget("POST", "/users");
  for (const Phone* device : {&kAdasTablet, &kAdas}) {
    takeUp(*device);
    EXPECT_EQ(SaveInHand().All(), kept) << device->name;
  }
  EXPECT_EQ(countQuestions, 1);
}

// A day begins on each of them by itself, and no copy has a number for that.
TEST_F(Phones, OfAMemberHaveTheGiftsOfEachDayOnce) {
  const auto beginDayUnheard = [&](const Phone& device) {
    server.Add({.method = "GET", .path = "/users", .status = 500});
    BeginDay(device);
    server.Forget("GET", "/users");
  };
  PickUp(kAdas);
  Link();
  LinkTabletToo();
  user.profile.timeExpiredPremium = DeviceNow().AddDays(100);
  SaveHereAndOnServer();
  Rest(1);
  const int gems = user.items.gem;
  const auto expectGifts = [&](int days, const char* when) {
    EXPECT_EQ(user.items.gem, gems + 500 * days) << when;
    EXPECT_EQ(Without(owned["ada"], SaveInHand().won), Names()) << when;
    EXPECT_EQ(countQuestions, 0) << when << LastDeeds();
  };

  BeginDay(kAdas);
  Win();
  user.Save(true);  // and it dies before the copy
  BeginDay(kAdasTablet);
  beginDayUnheard(kAdas);
  BeginDay(kAdas);
  expectGifts(4, "after she has only looked at the tablet");

  beginDayUnheard(kAdas);
  BeginDay(kAdasTablet);
  Win();
  SaveHereAndOnServer();
  Rest(1);
  PickUp(kAdas);
  Rest(3);
  expectGifts(6, "after a day that no copy has");

  PassDeviceTime(TimeSpan::OfDays(1));  // over midnight she is there
  Wait(2);
  PickUp(kAdasTablet);
  Rest(3);
  expectGifts(7, "on the other one on the same day");
}

TEST_F(Phones, OfAMemberKeepTheGiftsOfDaysThatAnOlderVersionHasBegun) {
  const auto updateBoth = [&] {  // nothing in any save names the gifts until now
    ClosePlayerStore();
    for (const Phone* one : {&kAdas, &kAdasTablet})
      SqlDatabase(drawer / one->name / "player.db", SqlUse::WRITE)
          .Run("UPDATE entries SET value = json_remove(value, '$.dayGifts') WHERE key = 'data_user_profile'");
    server.game.Database().Run("UPDATE saves SET text = json_remove(text, '$.profile.dayGifts')");
  };
  const auto beginDayBeforeUpdate = [&](const Phone& device) {
    BeginDay(device);
    updateBoth();
  };
  PickUp(kAdas);
  Link();
  LinkTabletToo();
  user.profile.timeExpiredPremium = DeviceNow().AddDays(100);
  SaveHereAndOnServer();
  Rest(1);
  const int gems = user.items.gem;

  beginDayBeforeUpdate(kAdas);
  BeginDay(kAdasTablet);
  EXPECT_EQ(user.items.gem, gems + 2 * 500) << "the tablet is updated first";
  beginDayBeforeUpdate(kAdas);
  BeginDay(kAdas);
  BeginDay(kAdasTablet);
  EXPECT_EQ(user.items.gem, gems + 5 * 500) << "the phone is updated first";

  // What a battle has earned that was cut short is paid at home, on each of them.
  constexpr int kEarned = 7000;
  PickUp(kAdas);
  Rest(3);
  const std::int64_t gold = user.items.gold;
  user.challenges.NoteRun(GameMode::FARM_GOLD, {{ItemType::GOLD, kEarned}}, {});
  SaveHereAndOnServer();
  Rest(1);
  PickUp(kAdasTablet);
  Rest(3);
  PassDeviceTime(TimeSpan::OfDays(1));  // over midnight she is there
  Wait(40);
  updateBoth();
  BeginDay(kAdas);
  for (const Phone* device : {&kAdasTablet, &kAdas}) PickUp(*device), Rest(3);
  EXPECT_EQ(user.items.gold, gold + kEarned + 2 * PremiumUtils::GOLD_PER_DAY);
  EXPECT_EQ(countQuestions, 0);
}

// The tablet takes the place of the phone's save, gets the gifts of the day from there, and the membership is owed to
// it.
TEST_F(Phones, OfAMemberHaveTheGiftsOfADayOnceAlsoWhereOnlyOneKnowsOfHerRenewal) {
  PickUp(kAdas);
  Link();
  LinkTabletToo();
  user.profile.timeExpiredPremium = DeviceNow().StartOfDay().AddDays(2);
  SaveHereAndOnServer();
  Rest(1);
  PassDeviceTime(TimeSpan::OfDays(1));  // its last one, whose gifts both have
  PickUp(kAdas);
  Rest(3);
  PickUp(kAdasTablet);
  Rest(3);
  Win();
  user.Save(true);  // and it dies before the copy
  PickUp(kAdas);
  Rest(3);
  InAppPurchaseController::BuyProductID("com.fellmarch.premium.member.7", *UIManager::Instance());
  Wait(1);
  Own(user.purchases.paid.back().transaction);
  Rest(8);
  PassDeviceTime(TimeSpan::OfDays(1));
  PickUp(kAdas);
  Rest(3);
  const std::int64_t gold = user.items.gold;
  PickUp(kAdasTablet);
  Rest(12);
  EXPECT_TRUE(user.profile.IsPremiumMember());
  EXPECT_EQ(user.items.gold, gold);
  EXPECT_EQ(countQuestions, 0);
}

// Its backup only tells what was won before this start.
TEST_F(Phones, AskWhenADamagedProfileNoLongerTellsWhatWasWonSince) {
  PickUp(kAdas);
  Link();
  PickUp(kAdas);
  user.items.gem += 100;
  SaveHereAndOnServer();
  Rest(1);
  user.items.gem -= 100;  // an exchange
  user.items.gold += 1000;
  const int gold = user.items.gold;
  user.Save(true);
  PlayerStore().Set("data_user_profile", "{");
  ExpectError("data_user_profile can't be read whole");
  decided = Choice::DEVICES;
  PickUp(kAdas);
  Rest(3);
  EXPECT_EQ(countQuestions, 1);
  EXPECT_EQ(user.items.gold, gold);
}

// All of it is in the account's copy, which a damaged save must not replace.
TEST_F(Phones, GetBackFromTheirAccountWhatDamageHasTaken) {
  const std::string key = "data_user_items";
  const auto damageRecord = [&] {
    PlayerStore().Set(key, "{");
    ExpectError(key + " can't be read whole");
  };
  const auto damageFile = [&] {
    PickUp(kAdasTablet);
    const fs::path file = drawer / kAdas.name / "player.db";
    std::ifstream kept(file, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(kept), {});
    // In both tables, but not in their indexes.
    for (std::size_t at = 0; (at = bytes.find(key + "{", at)) != std::string::npos; ++at) bytes[at] = 'D';
    std::ofstream(file, std::ios::binary) << bytes;
    ExpectError("the store was damaged");
  };
  PickUp(kAdas);
  Link();
  for (const Action& damage : {Action(damageRecord), Action(damageFile)}) {
    PickUp(kAdas);
    user.items.Receive(ItemType::GOLD, 1000);
    const int gold = user.items.gold;
    SaveHereAndOnServer();
    Rest(1);
    damage();
    PickUp(kAdas);
    Rest(3);
    EXPECT_EQ(user.items.gold, gold);
    EXPECT_EQ(countQuestions, 0);
  }
}

TEST_F(Phones, LogOutAtOnceWhereTheOtherOneHasWonNothingElse) {
  PickUp(kAdas);
  Link();
  Win();
  user.Save(true);
  server.game.Database().Run("UPDATE saves SET text = json_set(text, '$.profile.copiesOnTheirWay', json('[7]'))");
  decided = Choice::DEVICES;
  LogOut();
  EXPECT_FALSE(Service<PlayerAccount>().IsLoggedIn());
  EXPECT_EQ(CopyAsSave("ada").won, owned["ada"]);
}

// It is in their account's copy, too, and would be unreadable again.
TEST_F(Phones, AskNothingAboutAProfileOfWhichANewVersionNoLongerReadsAMember) {
  PickUp(kAdas);
  Link();
  PickUp(kAdas);
  SaveHereAndOnServer();
  Rest(1);
  PlayerStore().Set("data_user_profile",
                    MergeJson(PlayerStore().Text("data_user_profile"), R"({"claimedVipRewards":"none"})"));
  server.game.Database().Run("UPDATE saves SET text = json_set(text, '$.profile.claimedVipRewards', 'none')");
  ExpectError("data_user_profile can't be read whole");
  PickUp(kAdas);
  Rest(3);
  EXPECT_EQ(countQuestions, 0);
}

TEST_F(Phones, MakeTheirAccountAnewWhenTheServerHasForgottenIt) {
  PickUp(kAdas);
  KeepBackup();
  Link();
  Buy();
  GoBackToBackup();
  PickUp(kAdas);
  Rest(3);
  EXPECT_TRUE(Service<PlayerAccount>().IsLoggedIn());
  EXPECT_EQ(CopyAsSave("ada").paid, owned["ada"]);
  EXPECT_EQ(countQuestions, 0);
}

// Where her copies were is known to this phone only.
TEST_F(Phones, BringAllThatWasPaidForWhenTheyAreLinkedAgainAfterTheServerHasForgottenIt) {
  PickUp(kAdas);
  KeepBackup();
  Link();
  Buy();
  GoBackToBackup();
  PickUp(kAdasTablet);
  Link();
  decided = Choice::NEITHER;
  PickUp(kAdas);
  Rest(3);
  EXPECT_FALSE(Service<PlayerAccount>().IsLoggedIn());
  decided = Choice::ACCOUNTS;
  Link();
  EXPECT_EQ(countQuestions, 2);
  EXPECT_EQ(SaveInHand().paid, owned["ada"]);
  ExpectOwnedOnce();
}
