// Ads, the phone's store and the social network: what the player gets when they fail, come late or stay silent.
#include <fstream>

#include "core/game_config.h"
#include "core/localize_manager.h"
#include "core/services/analytics.h"
#include "core/ui/ui_manager.h"
#include "data/records/package_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "engine/base/device_clock.h"
#include "engine/draw/screen.h"
#include "engine/draw/screenshot.h"
#include "engine/draw/view.h"
#include "engine/platform/store.h"
#include "engine/play/service_answers.h"
#include "engine/play/sight.h"
#include "engine/ui/input.h"
#include "player_fixture.h"
#include "purchases/in_app_purchase_controller.h"
#include "startup/machine_translation.h"
#include "startup/net/db_service.h"
#include "startup/outside/account_code.h"
#include "startup/outside/fb_controller.h"
#include "startup/outside/mediation_ads.h"
#include "startup/outside/player_account.h"
#include "startup/outside/profile_pictures.h"
#include "startup/outside/social_sharing.h"
#include "startup/outside/stand_in_answer.h"
#include "startup/outside/stand_ins.h"
#include "startup/shown_in_run.h"
#include "startup/tracker_controller.h"

namespace {
class OutsideServices : public PlayerTest {
protected:
  OutsideServices() { UseStandIns(folder / "outside", "ada"); }
  ~OutsideServices() override {
    EndStandIns();
    ForgetServiceAnswers();
  }
  void Open() {
    Object::Instantiate("config/outside_services");
    Play(.1);  // the store begins
  }
  void CrashWithServices() {
    EndStandIns();
    UseStandIns(folder / "outside", "ada");
    Crash();
  }
  const std::string ada = PlayerOfCode(AccountCodeOf("ada"));  // as the network names her
};

// A page of the network, in its place.
struct Page : HttpTransport {
  std::string asked, body;
  void Send(HttpId id, const HttpRequest& request) override {
    asked = request.address;
    AnswerHttp(id, {.status = 200, .body = body});
  }
};

const std::string kGems = "com.fellmarch.brakemoor.gem1200";
}  // namespace

// ---- the phone's store
TEST_F(OutsideServices, PayWhatWasBoughtOnceWheneverTheGameDies) {
  const int gems = user.items.gem;
  SetServiceAnswer("store.buy", "late 25");
  std::optional<bool> isBought;
  Service<Marketplace>().Buy(kGems, [&](bool answer) { isBought = answer; });
  Play(24.9);
  EXPECT_FALSE(isBought);
  Play(0.2);
  EXPECT_EQ(isBought, true);

  CrashWithServices();  // before it was paid
  ASSERT_EQ(Service<Marketplace>().Confirmed().size(), 1u);
  EXPECT_TRUE(InAppPurchaseController::Pay(kGems, Service<Marketplace>().Confirmed()[0].transaction));
  CrashWithServices();  // paid, but not finished
  Open();
  Play(1);
  EXPECT_EQ(user.items.gem, gems + 1200);
  EXPECT_TRUE(Service<Marketplace>().Confirmed().empty());

  SetServiceAnswer("store.buy", "refused");
  Service<Marketplace>().Buy(kGems, [&](bool answer) { isBought = answer; });
  Play(1);
  EXPECT_EQ(isBought, false);
  SetServiceAnswer("store.buy", "");
  Service<Marketplace>().Buy(kGems, [&](bool answer) { isBought = answer; });
  Play(1);
  CrashWithServices();
  EXPECT_EQ(user.items.gem, gems + 2400) << "delivered and saved by itself";
}

TEST_F(OutsideServices, PayAlsoWhenTheListOfWhatWasPaidIsDamaged) {
  Open();
  const int gems = user.items.gem;
  PlayerStore().Set("paid_purchases", R"(["test-0#])");
  ExpectError("paid_purchases");
  Service<Marketplace>().Buy(kGems, [](bool) {});
  Play(2);
  EXPECT_EQ(user.items.gem, gems + 1200);
  EXPECT_TRUE(Service<Marketplace>().Confirmed().empty());
}

TEST_F(OutsideServices, KeepAPurchaseUntilThereIsASaveForIt) {
  Open();
  UserData::isDisableSaveDataLocal = true;  // another save is about to take this one's place
  Service<Marketplace>().Buy(kGems, [](bool) {});
  Play(2);
  EXPECT_EQ(Service<Marketplace>().Confirmed().size(), 1u);
  Crash();
  const int gems = user.items.gem;
  Play(1);
  EXPECT_EQ(user.items.gem, gems + 1200);
}

TEST_F(OutsideServices, AskThePlayerOverAScreenThatWaits) {
  Object::Instantiate("ui/ui_manager");
  SetFrameParts({.input = TellInput});
  StandInAnswer::hasPlayer = true;
  auto& languages = Object::Instantiate("config/languages").Get<LocalizeManager>();
  languages.ChooseLanguage(LanguageID::German);
  for (const char* button : {"btnYes", "btnNo"}) {
    std::optional<bool> isBought;
    Service<Marketplace>().Buy(kGems, [&](bool answer) { isBought = answer; });
    UIManager::Instance()->ActiveShield(true);
    UIManager::Instance()->ShowWaiting(true);
    Play(1);
    const Sight sight = FindTappable(Format("stand_in_dialog/{0}", button));
    ASSERT_TRUE(sight.shows) << sight.problem;
    const std::string question = TextsOf(*FindWidget("stand_in_dialog/textContent").object).front();
    EXPECT_EQ(question.find("Das kaufen?"), 0u);
    EXPECT_NE(question.find("\nEdelsteine x1.200\n"), std::string::npos) << question;
    EXPECT_EQ(TextsOf(*sight.object).front(), button == std::string("btnYes") ? "Ja" : "Nein");
    TouchDown(sight.pixel);
    TouchUp(sight.pixel);
    Play(0.1);
    EXPECT_EQ(isBought, button == std::string("btnYes"));
  }
  languages.ChooseLanguage(LanguageID::English);
  StandInAnswer::hasPlayer = false;
}

TEST_F(OutsideServices, TakeTheBackKeyAsANo) {
  Object::Instantiate("ui/ui_manager");
  SetFrameParts({.input = TellInput});
  StandInAnswer::hasPlayer = true;
  int heardBelow = 0;
  BackPressed().Connect(Object::Create("below").Add<Group>(), [&] { ++heardBelow; });
  std::optional<bool> isBought;
  Service<Marketplace>().Buy(kGems, [&](bool answer) { isBought = answer; });
  Play(1);
  PressBack();
  Play(0.1);
  EXPECT_EQ(isBought, false);
  EXPECT_EQ(heardBelow, 0);
  PressBack();
  Play(0.1);
  EXPECT_EQ(heardBelow, 1);
  StandInAnswer::hasPlayer = false;
}

// ---- ads
TEST_F(OutsideServices, PayForAnAdThatWasWatchedToItsEnd) {
  Open();
  Play(1);
  using enum ShowResult;
  const struct {
    const char *rewarded, *interstitial;
    std::vector<ShowResult> results;
    int counted;
  } cases[]{{"finished", "", {Finished}, 1},
            {"skipped", "", {Skipped}, 0},
            {"failed", "", {Failed}, 0},
            {"never", "", {}, 0},
            {"finished", "finished", {Finished}, 0},  // none is ready: one between battles takes its place
            {"never", "", {Failed}, 0},               // told to who waited for the silent one
            {"finished", "failed", {Failed}, 0},
            {"finished", "", {Failed, Finished}, 1}};
  std::vector<ShowResult> results;
  for (const auto& row : cases) {
    SCOPED_TRACE(&row - cases);
    SetServiceAnswer("ads.rewarded", row.rewarded);
    SetServiceAnswer("ads.interstitial", row.interstitial);
    const int watched = user.profile.totalAdsWatched;
    results.clear();
    MediationAds::Instance()->ShowRewardedVideoAd("rewarded_lucky_spin", [&](ShowResult r) { results.push_back(r); });
    Play(1);
    EXPECT_EQ(results, row.results);
    EXPECT_EQ(user.profile.totalAdsWatched, watched + row.counted);
  }
}

TEST_F(OutsideServices, ShowAnAdAfterEverySecondBattleToWhoNeverPaid) {
  Open();
  Play(1);
  user.campaign.currentStageId = 110;
  user.profile.firstTimeLogin = DeviceNow().AddDays(-1);
  const struct {
    const char* interstitial;
    int battlesLeftOver;
  } battles[]{{"", 1}, {"failed", 2}, {"", 0}, {"", 1}, {"", 0}};  // after a failed one the next battle tries
  for (const auto& battle : battles) {
    SetServiceAnswer("ads.interstitial", battle.interstitial);
    TrackerController::ShowAdBattle();
    Play(2);
    EXPECT_EQ(ThisRun<ShownInRun>().countBattleShowAds, battle.battlesLeftOver) << &battle - battles;
  }
  user.purchases.isEverPurchased = true;
  TrackerController::ShowAdBattle();
  EXPECT_EQ(ThisRun<ShownInRun>().countBattleShowAds, 0);
}

// A gift code removes the ads too, and then the player has never paid.
TEST_F(OutsideServices, ShowNoAdBetweenBattlesOnceTheyAreRemoved) {
  Open();
  Play(1);
  user.campaign.currentStageId = 250;
  user.profile.firstTimeLogin = DeviceNow().AddDays(-10);
  const auto isAdShown = [&] {
    bool isShown = false;
    for (int battle = 0; battle < 4; ++battle) {
      Play(2);
      EXPECT_TRUE(Service<AdNetwork>().IsReady(AdFormat::INTERSTITIAL));
      TrackerController::ShowAdBattle();
      isShown |= !Service<AdNetwork>().IsReady(AdFormat::INTERSTITIAL);  // showing one uses it up
    }
    return isShown;
  };
  EXPECT_TRUE(isAdShown());

  ASSERT_TRUE(InAppPurchaseController::Pay(GameData::staticData.removeAds->product, "one"));
  EXPECT_FALSE(isAdShown());
  user.purchases.isEverPurchased = false;
  EXPECT_FALSE(isAdShown());
}

TEST_F(OutsideServices, OfferAtTheSecondVideoOfARunToRemoveAds) {
  Object::Instantiate("ui/ui_manager");
  Open();
  Play(1);
  for (const auto& [stage, isOffered] : {std::pair(200, false), {200, false}, {201, false}, {201, true}}) {
    user.campaign.currentStageId = stage;
    MediationAds::Instance()->ShowRewardedVideoAd("");
    Play(0.5);
    EXPECT_EQ(ThisRun<ShownInRun>().recommendedScreens.contains(UIKey::PACKAGE_REMOVE_ADS), isOffered);
  }
}

TEST_F(OutsideServices, ShowNoAdBeforeThePlayerWasAskedForHisConsent) {
  SetServiceAnswer("consent", "late 20");
  Open();
  std::vector<ShowResult> results;
  const auto show = [&] {
    MediationAds::Instance()->ShowInterstitialAd("interstitial_win_battle",
                                                 [&](ShowResult r) { results.push_back(r); });
    Play(1);
  };
  Play(5);
  MediationAds::Instance()->Init();
  Play(5);
  EXPECT_FALSE(Service<AdNetwork>().IsReady(AdFormat::INTERSTITIAL));
  show();
  Play(10);
  show();
  user.purchases.isRemovedAds = true;
  show();
  EXPECT_EQ(results, (std::vector{ShowResult::Failed, ShowResult::Finished, ShowResult::Finished}));
}

TEST_F(OutsideServices, PayForAdsWithoutTheirNetworkToWhoHasRemovedThem) {
  SetServiceAnswer("consent", "never");
  Open();
  user.purchases.isRemovedAds = true;
  std::vector<ShowResult> results;
  const auto hear = [&](ShowResult result) { results.push_back(result); };
  MediationAds::Instance()->ShowRewardedVideoAd("rewarded_lucky_spin", hear);
  MediationAds::Instance()->ShowInterstitialAd("interstitial_win_battle", hear);
  EXPECT_EQ(results, (std::vector{ShowResult::Finished, ShowResult::Finished}));
}

TEST_F(OutsideServices, AskForConsentAgainWhenTheGameWantsIt) {
  SetServiceAnswer("consent", "never");
  Open();
  Play(1);
  SetServiceAnswer("consent", "");
  MediationAds::Instance()->ShowConsentFormBeforeAction();
  Play(1);
  EXPECT_TRUE(Service<AdNetwork>().IsReady(AdFormat::INTERSTITIAL));
}

TEST_F(OutsideServices, AreAskedForAdsEverMoreSeldomWhileTheyHaveNone) {
  struct Empty : AdNetwork {
    std::vector<double> tries;
    Listener listener;
    void Begin(const std::string&, Listener hears, std::function<void()> done) override {
      listener = std::move(hears);
      done();
    }
    void Load(AdFormat format, const std::string&) override {
      if (format == AdFormat::REWARDED) return;
      tries.push_back(Time::real);
      listener({AdEvent::LOAD_FAILED, format});
    }
  };
  SetService<AdNetwork>(std::make_unique<Empty>());
  Open();
  Play(200);
  const std::vector<double>& tries = static_cast<Empty&>(Service<AdNetwork>()).tries;
  std::vector<std::int64_t> pauses;
  for (std::size_t i = 1; i < tries.size(); ++i) pauses.push_back(std::lround(tries[i] - tries[i - 1]));
  EXPECT_EQ(pauses, (std::vector<std::int64_t>{2, 4, 8, 16, 32, 64, 64}));

  for (int tap = 0; tap < 5; ++tap) MediationAds::Instance()->ShowInterstitialAd("interstitial_win_battle");
  const std::size_t before = tries.size();
  Play(70);
  EXPECT_EQ(tries.size(), before + 1) << "taps don't add to the tries that follow";
}

TEST_F(OutsideServices, ShowABannerOnTallScreensToWhoNeverPaid) {
  GameConfig::Instance()->isEnableBanner = true;
  for (const auto& [height, stage, hasPaid, isActive] : {std::tuple(2160.f, 106, false, true),
                                                         {2159.f, 106, false, false},
                                                         {2160.f, 105, false, false},
                                                         {2160.f, 106, true, false}}) {
    SetScreen({1080, height});
    user.campaign.currentStageId = stage;
    user.purchases.isEverPurchased = hasPaid;
    EXPECT_EQ(MediationAds::IsActiveBannerAds(), isActive);
  }
}

// ---- translation
TEST_F(OutsideServices, TranslateWithoutAKeyAndSayThatItIsATest) {
  std::string translated;
  Object::Instantiate("config/languages")
      .Get<MachineTranslation>()
      .Translate("Hello", "DA", [&](const std::string& text) { translated = text; });
  Play(1);
  EXPECT_EQ(translated, "[Test translation, DA] Hello");
}

// ---- the social network
TEST_F(OutsideServices, HoldUpTheStartForTenSecondsAtMost) {
  for (const char* answer : {"never", "late 15"}) {
    SetServiceAnswer("social.start", answer);
    Open();
    int began = 0;
    FbController::Instance()->InitFacebook([&] { ++began; });
    Play(9.9);
    EXPECT_EQ(began, 0);
    Play(10);
    EXPECT_EQ(began, 1);
    FbController::Instance()->object.Destroy();
  }
}

TEST_F(OutsideServices, KnowWhoIsLoggedInAndKeepHisSecret) {
  Object::Instantiate("ui/ui_manager");
  Open();
  std::optional<bool> isLoggedIn;
  const auto logIn = [&](const char* answer) {
    SetServiceAnswer("social.login", answer);
    isLoggedIn.reset();
    FbController::Instance()->LoginWithReadPermission([&](bool is) { isLoggedIn = is; });
    Play(1);
    return isLoggedIn;
  };
  EXPECT_EQ(logIn("refused"), false);
  EXPECT_EQ(logIn("never"), std::nullopt);
  EXPECT_EQ(logIn("late 3"), std::nullopt);
  FbController::Instance()->EndLogin();  // he waits no longer
  Play(3);
  EXPECT_EQ(Service<PlayerAccount>().GetID(), "");
  Service<SocialLogin>().ComeBackWith(AccountCodeOf("bo"));
  EXPECT_EQ(logIn("late 3"), std::nullopt);
  FbController::Instance()->EndLogin();
  EXPECT_EQ(logIn(""), true);
  EXPECT_EQ(Service<PlayerAccount>().GetID(), "FB::" + ada);

  const std::string token = Service<SocialLogin>().GetTokenFb();
  ASSERT_FALSE(token.empty());
  Play(3);
  EXPECT_EQ(Service<SocialLogin>().GetTokenFb(), token);  // not Bo's, who answers only now
  EXPECT_FALSE(HasLogged(token));
  EXPECT_EQ(PlayerStore().Text("FbUserInfo").find(token), std::string::npos);

  FbController::Instance()->Logout();
  EXPECT_EQ(Service<PlayerAccount>().GetID(), "");
  EXPECT_FALSE(PlayerStore().Has("FbUserInfo"));
}

TEST_F(OutsideServices, TellAtTheStartWhoseSaveThisIs) {
  Object::Instantiate("ui/ui_manager");
  const struct {
    std::string stored, id;
    bool goesOn;
  } cases[]{{Format(R"({"id":"{0}"})", ada), "FB::" + ada, true},
            {R"({"id":"ada"})", "FB::" + ada, true},  // of an older version
            {"half a te", "FB::" + ada, true},
            {R"({"id":"bo"})", "", false}};
  ExpectError("FbUserInfo:1");
  for (const auto& row : cases) {
    SCOPED_TRACE(row.stored);
    CrashWithServices();
    Service<SocialLogin>().LogIn("public_profile", [](auto) {});
    Play(0.1);
    PlayerStore().Set("FbUserInfo", row.stored);
    Open();
    bool goesOn = false;
    FbController::Instance()->InitFacebook([&] { goesOn = true; });
    Play(12);
    EXPECT_EQ(goesOn, row.goesOn);
    EXPECT_EQ(Service<PlayerAccount>().GetID(), row.id);
    user.Save(true);
    EXPECT_EQ(PlayerStore().Keys().empty(), !row.goesOn) << "the other one's progress is not stored again";
    FbController::Instance()->object.Destroy();
  }
}

TEST_F(OutsideServices, AskTheGameServerWhoseSaveADamagedIdIs) {
  Object::Instantiate("ui/ui_manager");
  const struct {
    const char *account, *copy;
    bool isHis;
  } cases[]{{"player-1", "", true}, {"player-2", "", false}, {"qlayer-1", "player-1", true}};
  for (const auto& [account, accountCopy, isHis] : cases) {
    SCOPED_TRACE(account);
    auto server = std::make_unique<Page>();
    server->body = R"({"token":"t","refreshToken":"r","user":{"id":"player-1"}})";
    SetHttpTransport(std::move(server));
    CrashWithServices();
    Service<SocialLogin>().LogIn("public_profile", [](auto) {});
    Play(0.1);
    PlayerStore().Set("FbUserInfo", R"({"id":"adb"})");
    PlayerStore().Set("linked_account", account);
    PlayerStore().Set("linked_account_copy", accountCopy);
    Object::Instantiate("config/game_server");
    Open();
    bool goesOn = false;
    FbController::Instance()->InitFacebook([&] { goesOn = true; });
    Play(1);
    StepHttp(0.1f);
    EXPECT_EQ(goesOn, isHis);
    EXPECT_EQ(PlayerStore().Has("data_user_profile"), isHis);
    EXPECT_EQ(PlayerStore().Text("FbUserInfo").find(Format(R"("id":"{0}")", ada)) != std::string::npos, isHis);
    EXPECT_EQ(PlayerStore().Text("linked_account"), isHis ? "player-1" : "") << "mended";
    FbController::Instance()->object.Destroy();
    DBService::Instance()->object.Destroy();
  }
  SetHttpTransport(nullptr);
}

TEST_F(OutsideServices, ShowFriendsAndTheirGifts) {
  struct Network : SocialLogin {
    std::string body, asked;
    bool HasBegun() const override { return true; }
    std::optional<SocialToken> Token() const override { return SocialToken{.text = "secret", .userId = "ada"}; }
    void Graph(const HttpRequest& request, AnswerCallback answer) override {
      asked = request.address;
      answer({.status = body.empty() ? WebStatus::ERROR : WebStatus::SUCCESS, .body = body});
    }
  };
  SetService<SocialLogin>(std::make_unique<Network>());
  auto& network = static_cast<Network&>(Service<SocialLogin>());
  Open();

  for (int count : {0, 2, 10}) {
    network.body = R"({"data":[)";
    for (int i = 0; i < count; ++i)
      network.body += Format(R"({0}{"id":"{1}","picture":{"data":{"url":"p{1}"}}})", i ? "," : "", i);
    network.body += "]}";
    SocialSharing::Friends friends;
    SocialSharing::GetFriends(3, true, [&](const auto& found) { friends = found; });
    ASSERT_EQ(int(friends.size()), std::min(count, 3));
    for (std::size_t i = 1; i < friends.size(); ++i)
      EXPECT_EQ(std::stoi(friends[i].id), std::stoi(friends[i - 1].id) + 1);
    if (count) EXPECT_EQ(friends[0].profileImageURL, "p" + friends[0].id);
  }

  network.body = R"({"data":[{"id":"123_456","data":"gem","from":{"id":"7","name":"Bo"}},{"id":"8"}]})";
  SocialSharing::AppRequests gifts;
  SocialSharing::GetDataFromFriendAppRequest([&](const auto& found) { gifts = found; });
  ASSERT_EQ(gifts.size(), 1u);
  EXPECT_EQ(gifts[0].requestIdPrefix + gifts[0].senderName, "123Bo");

  std::vector<std::string> deleted;
  const auto remove = [&](const char* body) {
    network.body = body;
    SocialSharing::DeleteDataFromFriendAppRequest(gifts, [&](const auto& ids) { deleted = ids; });
    return deleted;
  };
  EXPECT_EQ(remove(R"({"123_456:x":true,"9":false})"), std::vector<std::string>{"123_456"});
  EXPECT_EQ(network.asked, "?ids=%5B%22123_456%22%5D&method=delete");
  EXPECT_TRUE(remove("").empty());

  auto transport = std::make_unique<Page>();
  Page& page = *transport;
  SetHttpTransport(std::move(transport));
  for (const auto& [body, isDeleted] : {std::pair(R"({"123_456:x":true,"9":false})", true), {"no JSON", false}}) {
    page.body = body;
    std::optional<SocialSharing::Ids> ids;
    SocialSharing::SendDeleteRequest({"123_456"}, [&](const auto& found) { ids = found; });
    StepHttp(0.1f);
    EXPECT_EQ(ids, isDeleted ? SocialSharing::Ids{"123_456"} : SocialSharing::Ids());
  }
  EXPECT_EQ(page.asked, "https://social.example/?ids=%5B%22123_456%22%5D&method=delete&access_token=secret");
  SetHttpTransport(nullptr);
}

TEST_F(OutsideServices, RenewALoginFiveMinutesBeforeItsEnd) {
  struct Network : SocialLogin {
    DateTime expires = DeviceNow() + TimeSpan::OfMinutes(6);
    int renewals = 0;
    std::optional<SocialToken> Token() const override { return SocialToken{.expires = expires}; }
    void RenewToken(std::function<void(bool)> answer) override {
      expires = expires + TimeSpan::OfHours(1);
      ++renewals;
      answer(true);
    }
  };
  SetService<SocialLogin>(std::make_unique<Network>());
  Open();
  FbController& social = *FbController::Instance();
  social.Start(social.RoutineCheckTokenExpiration());
  const int& renewals = static_cast<Network&>(Service<SocialLogin>()).renewals;
  Play(299);
  EXPECT_EQ(renewals, 0);
  PassDeviceTime(TimeSpan::OfMinutes(1));
  Play(300);
  EXPECT_EQ(renewals, 1);
  Play(300);
  EXPECT_EQ(renewals, 1);
}

TEST_F(OutsideServices, ShowThePictureThatAPlayerHasThere) {
  auto transport = std::make_unique<Page>();
  Page& host = *transport;
  SetHttpTransport(std::move(transport));
  SetService<ProfilePictures>(nullptr);
  Open();
  const auto spriteOf = [](const std::string& playerId) {
    std::string sprite = "none yet";
    Service<ProfilePictures>().Get(playerId, [&](const std::string& found) { sprite = found; });
    StepHttp(0.1f);
    return sprite;
  };
  EXPECT_EQ(spriteOf("FB::bo"), "") << "the network doesn't know this game";

  FbController::Instance()->appToken = "app";
  EXPECT_EQ(spriteOf("FB::bo"), "");
  EXPECT_EQ(host.asked, "https://social.example/bo/picture?width=130&height=130&access_token=app");
  Screen screen({.inWindow = false, .width = 90, .height = 160});
  SaveScreenshot(folder / "screen.png");
  std::ifstream file(folder / "screen.png");
  host.body = {std::istreambuf_iterator<char>(file), {}};
  const SpritePicture shown = PaintSprite(FindSprite(spriteOf("FB::bo")));
  EXPECT_EQ(std::pair(shown.width, shown.height), std::pair(90, 160));
  SetHttpTransport(nullptr);
}

TEST_F(OutsideServices, GetAPictureOfTheScreenAsAPhoto) {
  Screen screen({.inWindow = false, .width = 90, .height = 160});
  const std::string file = folder / "screen.png";
  EXPECT_EQ(PictureAsJpeg(file), "");
  SaveScreenshot(file);
  const std::string jpeg = PictureAsJpeg(file);
  EXPECT_TRUE(jpeg.starts_with("\xFF\xD8") && jpeg.ends_with("\xFF\xD9"));
}
