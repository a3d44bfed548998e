/*
 * Drives widgets and screens that several parts of the game share, by tapping them and letting
 * time pass, and checks what they show and report. Each test hangs its objects under one canvas;
 * those that need screens or the waiting sign also create a UI manager. Where a widget depends on
 * a service, the home screen or the network, the test puts in its own version and decides when and
 * what it answers. Such replacements for services and the HTTP transport are taken out again at
 * the end of the test.
 */
#include "core/home_arrival.h"
#include "core/home_screen.h"
#include "core/ping_manager.h"
#include "core/ui/ui_manager.h"
#include "core/widgets/faction_filter.h"
#include "core/widgets/text_value_change.h"
#include "engine/platform/http.h"
#include "engine/ui/costs.h"
#include "home/lobby/home_footer.h"
#include "player_fixture.h"
#include "startup/outside/profile_pictures.h"
#include "views/cells/cell_avatar.h"
#include "views/price_tag.h"

namespace {
class SharedViews : public PlayerTest {
protected:
  Object& canvas = Object::Create("canvas");
};

TEST_F(SharedViews, NumbersCountToTheirValueAndNeverStopHalfWay) {
  Text& text = canvas.Add<Text>();
  TextValueChange& number = canvas.Add<TextValueChange>();
  number.form = "n0";
  number.SetNumber(1000);
  number.UpdateNumber(3000, 2);
  // With the scale at 0 the game stands still, yet the number must go on counting. From 1000 to
  // 3000 in 2 seconds makes 2,000 after one.
  Time::scale = 0;
  Play(1);
  EXPECT_EQ(text.text, "2,000");
  // The new count starts from the 2,000 on show, not from the 3000 it was heading for: after 1.5
  // of 2 seconds, 2000 - 1500 = 500 are left.
  number.UpdateNumber(0, 2);  // bought something meanwhile
  Play(1.5);
  EXPECT_NEAR(std::stoi(text.text), 500, 1);
  // Hiding ends the count at its goal at once, and an update while hidden is shown without
  // counting.
  canvas.Hide();
  EXPECT_EQ(text.text, "0");
  number.UpdateNumber(50, 2);
  EXPECT_EQ(text.text, "50");
}

TEST_F(SharedViews, APriceOfNothingTakesNoMarkFromAButtonThatAlsoSellsForMoney) {
  Button& button = canvas.Add<Button>();
  Text& price = Object::Create("price", &canvas).Add<Text>();
  for (const bool sellsForMoney : {false, true}) {
    // Tells the button whether it also sells for money. Only then may the mark stay on when the
    // price in gems drops to 0.
    Costs::Mark(canvas, sellsForMoney);
    ShowPrice(price, ItemType::GEM, 300);
    EXPECT_TRUE(Costs::AreOn(button));
    EXPECT_TRUE(Costs::HaveChanged(button, Time::real)) << "it was free";
    // A change counts for the moment in which it happens, so a frame has to pass before the next
    // check. After that, another amount of the same currency is no change, but another currency
    // is.
    Frames(1);
    ShowPrice(price, ItemType::GEM, 200);
    EXPECT_FALSE(Costs::HaveChanged(button, Time::real));
    ShowPrice(price, ItemType::GOLD, 200);
    EXPECT_TRUE(Costs::HaveChanged(button, Time::real));
    ShowPrice(price, ItemType::GEM, 0);
    EXPECT_EQ(Costs::AreOn(button), sellsForMoney);
  }
}

TEST_F(SharedViews, FiltersTellTheFactionAndBeginWithAll) {
  FactionFilter& filter = Object::Instantiate("cells/faction_filter", &canvas).Get<FactionFilter>();
  std::vector<FactionType> told;
  filter.clicked.Connect(filter, [&](FactionType faction) { told.push_back(faction); });
  filter.object.Part("filterWater").Get<Toggle>().OnTap({});
  EXPECT_FALSE(filter.Fits(FactionType::FIRE));
  // Hiding and showing puts the filter back to all without a signal, so told still holds only the
  // tap on water.
  filter.object.Hide();
  filter.object.Show();
  EXPECT_TRUE(filter.Fits(FactionType::FIRE));
  EXPECT_TRUE(filter.object.Part("filterAll").Get<Toggle>().IsOn());
  EXPECT_EQ(told, std::vector{FactionType::WATER});
}

TEST_F(SharedViews, ALatePictureNeverShowsOnSomeoneElse) {
  // Keeps the callbacks instead of answering, so the test can deliver them late and in the order
  // it wants.
  struct SlowPictures : ProfilePictures {
    std::vector<std::function<void(const std::string&)>> answers;
    void Get(const std::string&, std::function<void(const std::string&)> answer) override { answers.push_back(answer); }
  };
  SetService<ProfilePictures>(std::make_unique<SlowPictures>());
  auto& answers = static_cast<SlowPictures&>(Service<ProfilePictures>()).answers;
  CellAvatar& avatar = Object::Instantiate("cells/avatar", &canvas).Get<CellAvatar>();
  const Image& photo = avatar.object.Part("photo").Get<Image>();
  avatar.SetInfo({.playerId = "ada"});
  avatar.SetInfo({.playerId = "ben"});
  const std::string nobody = photo.sprite;
  // Ada's picture arrives while the cell already shows Ben. It must not appear now, but it is
  // remembered: when Ada returns below, it shows at once and no third request is made.
  answers.at(0)("photo/ada");
  EXPECT_EQ(photo.sprite, nobody);
  answers.at(1)("");  // he has none
  EXPECT_EQ(photo.sprite, nobody);
  avatar.SetInfo({.playerId = "ada"});
  EXPECT_EQ(photo.sprite, "photo/ada");
  EXPECT_EQ(answers.size(), 2u) << "each picture is asked for once";
  SetService<ProfilePictures>(nullptr);
}

class WithManager : public SharedViews {
protected:
  UIManager& manager = Object::Instantiate("ui/ui_manager").Get<UIManager>();
};

TEST_F(WithManager, ABannerOpensItsLockBeforeItLeadsAnywhere) {
  // Static because the methods of a local class cannot use the automatic variables of the function
  // around it.
  static bool isOpened;
  struct Home : HomeScreen {
    void CheckNotifications() override {}
    void OpenMenu(HomeMenuType) override {}
    Action ReopensMenu() const override { return nullptr; }
    void OpenUpgrade(MenuUpgradeType) override {}
    void OpenCampaign(bool) override {}
    void PrepareNextBattle() override {}
    bool OpenChallenge(ChallengeType) override { return isOpened = true; }
  };
  canvas.Add<Home>();
  OpenUI(UIKey::UNLOCK_ARENA);
  Play(1);
  BaseUI& banner = *FindShown<BaseUI>();
  Object& confirm = banner.object.Part("btConfirm");
  // The lock is still opening, so a tap on the background must not close the banner, and there is
  // no button to confirm yet.
  banner.object.Part("btBackground").Get<Button>().OnTap({});
  EXPECT_TRUE(banner.object.Shown());
  EXPECT_FALSE(confirm.Shown());
  Play(1.5);
  ASSERT_TRUE(confirm.Shown());
  confirm.Get<Button>().OnTap({});
  EXPECT_TRUE(isOpened);
  // The banner leaves word which challenge to show, besides asking the home screen to open it.
  EXPECT_EQ(ThisRun<HomeArrival>().challengeFocus, ChallengeType::ARENA);
  EXPECT_FALSE(manager.CanBack());
}

TEST_F(WithManager, ATabWhoseScreenIsYetToComeIsNeverRaised) {
  HomeFooter& footer = Object::Instantiate("cells/footer", &canvas).Add<HomeFooter>();
  std::vector<HomeMenuType> chosen;
  // The footer only reports a tap, and the listener raises the tab. Raising one by code, as below
  // with CAMPAIGN, reports nothing, so chosen holds taps alone.
  footer.chosen.Connect(footer, [&](HomeMenuType menu) {
    chosen.push_back(menu);
    footer.Raise(menu);
  });
  footer.Raise(HomeMenuType::CAMPAIGN);
  footer.object.Part("tabMissions").Get<ButtonFooterHome>().isComingSoon = true;
  for (const char* tab : {"tabMissions", "tabChallenge"}) footer.object.Part(tab).Get<Toggle>().OnTap({});
  EXPECT_EQ(chosen, std::vector{HomeMenuType::CHALLENGE});
  EXPECT_FALSE(footer.object.Part("tabMissions").Get<Toggle>().IsOn());
}

TEST_F(WithManager, WithoutANetworkNothingIsRisked) {
  static HttpFailure given;
  struct Page : HttpTransport {
    // Answers at once, but the answer is only passed on by StepHttp. That is why the waiting sign
    // can be seen in between.
    void Send(HttpId id, const HttpRequest&) override { AnswerHttp(id, {.failure = given}); }
  };
  SetHttpTransport(std::make_unique<Page>());
  PingManager& ping = canvas.Add<PingManager>();
  int opened = 0;
  // opened is never set back, so the one success has to come last.
  for (const HttpFailure failure : {HttpFailure::TIMEOUT, HttpFailure::STATUS, HttpFailure::NONE}) {
    given = failure;
    ping.CheckPing([&] { ++opened; });
    EXPECT_TRUE(manager.object.Part("waiting").Shown());
    StepHttp(.1f);
    EXPECT_FALSE(manager.object.Part("waiting").Shown());
    EXPECT_EQ(opened, failure == HttpFailure::NONE);
  }
  SetHttpTransport(nullptr);
}

TEST_F(WithManager, ASlowNetworkIsOneToo) {
  static std::vector<HttpId> sent;
  struct SlowServer : HttpTransport {
    void Send(HttpId id, const HttpRequest&) override { sent.push_back(id); }
  };
  SetHttpTransport(std::make_unique<SlowServer>());
  // Lets the given time pass before it answers the latest request, then steps once more so that
  // the answer is delivered.
  const auto answerAfter = [](float seconds) {
    StepHttp(seconds);
    AnswerHttp(sent.back(), {.status = 200});
    StepHttp(.01f);
  };
  PingManager& ping = canvas.Add<PingManager>();
  int opened = 0;
  const auto opensAfter = [&](float seconds) {
    ping.CheckPing([&] { ++opened; });
    answerAfter(seconds);
    return std::exchange(opened, 0) == 1;
  };
  SendHttp({.address = "http://game/time"});
  answerAfter(.1f);
  // How long a ping may take depends on how fast other requests were. After one of 0.1 seconds,
  // 1.5 are too long; after one that took 1.5 itself, the same ping passes.
  EXPECT_FALSE(opensAfter(1.5f)) << "all else is fast: there is no network any more";
  SendHttp({.address = "http://game/time"});
  answerAfter(1.5f);
  EXPECT_TRUE(opensAfter(1.5f));
  SetHttpTransport(nullptr);
}
}  // namespace
