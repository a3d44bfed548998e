// The title. Behind it the game loads what it needs; then a tap leads home. No server holds this up.
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/read_table.h"
#include "data/records/user_setting_data.h"
#include "data/user_data.h"
#include "engine/base/content_files.h"
#include "engine/paint/sprites.h"
#include "engine/platform/loading.h"
#include "engine/ui/bar.h"
#include "engine/ui/input.h"
#include "startup/net/arena_exchanges.h"
#include "startup/net/server_copy.h"
#include "startup/outside/fb_controller.h"
#include "startup/remote_config_manager.h"
#include "startup/server_time.h"

namespace {
constexpr float kPaintingInFrame = 4;                    // milliseconds
constexpr float kStepsWhileWaiting = 300, kSteps = 100;  // frames that the bar takes for its whole way

class Login : public Component {
public:
  Ref<Button> btTapToPlay;
  Ref<Object> loading;
  Ref<Bar> imgLoading;
  Ref<Text> txLoading;
  float waitingCheckTime = 3;  // seconds before the player's save is read
  FIELDS(btTapToPlay, loading, imgLoading, txLoading, waitingCheckTime)

  void OnCreate() override {
    Time::rate = 60;
    btTapToPlay->clicked.Connect(*this, [this] { ClickBtTapToPlay(); });
    AppReturned().Connect(*this, [this] {
      ServerCopy::LookAnew();
      if (!isWaitingCheckTime) LookForOtherPhone();
    });
  }
  void OnStart() override {
    AtEndOfFrame([this] {  // the title shows first, and its bar moves on meanwhile
      Start(AskServer());
      Start(ReadTables());
      Start(MakeHome());
    });
    Start(RoutineLoadUserData());
  }
  void OnFrame() override {
    if (isLoading) MoveBar();
  }

private:
  bool isLoading = true, isWaitingCheckTime = true;
  const float loadedBefore = LoadedBefore();
  float targetLoading = .5f, percentLoading = 0;

  Routine AskServer() {  // without a network the game answers itself, and that takes a while, too
    co_await NextFrame();
    RemoteConfigManager::Fetch([](bool) { ServerTime::GetData(); });
  }
  Routine ReadTables() {
    co_await NextFrame();
    for (std::size_t i = 0; ReadTable(i); ++i) co_await NextFrame();
  }
  Routine MakeHome() {
    std::vector<std::string> parts{"scenes/Home", "models/battle/mode_idle"};
    for (const std::string& layout : ContentIn("ui"))
      if (layout.starts_with("ui/menu_")) parts.push_back(layout);
    for (const std::string& part : parts) {
      co_await NextFrame();
      const std::vector<std::string> sprites = SpritesOf(MakeAhead(part));
      while (!PaintAhead(sprites, kPaintingInFrame)) co_await NextFrame();
    }
  }

  Routine RoutineLoadUserData() {
    // It gives up by itself; only a save that is another player's is never loaded.
    const Answer<bool> socialNetwork;
    if (Service<SocialLogin>().HasBegun())
      socialNetwork.Give(true);
    else
      FbController::Instance()->InitFacebook([socialNetwork] { socialNetwork.Give(true); });
    co_await Seconds(waitingCheckTime);
    co_await socialNetwork;
    User().Load();
    CheckArena();
    LookForOtherPhone();
    isWaitingCheckTime = false;
    targetLoading = 1;
  }

  // He may have played on it since. Where its copy comes too late, the home screen finds it.
  void LookForOtherPhone() {
    ServerCopy::SaveDataToServer(false, WhileOpen(*this, [](bool) {
                                   if (!UIManager::Instance()->IsFading() && ServerCopy::FollowOtherPhone())
                                     CheckArena();
                                 }));
  }

  void MoveBar() {
    const float step = targetLoading / (isWaitingCheckTime ? kStepsWhileWaiting : kSteps);
    percentLoading = std::min(percentLoading + step, targetLoading);
    const float shown = std::lerp(loadedBefore, 1, percentLoading);
    imgLoading->value = shown;
    txLoading->text = Localize("Loading...{0:p0}", shown);
    if (isWaitingCheckTime || percentLoading < targetLoading) return;
    isLoading = false;
    After(1, [this] {
      loading->Hide();
      btTapToPlay->object.Show();
    });
  }

  void ClickBtTapToPlay() {
    // The server's time may have come only now.
    User().CheckDataTime();
    if (User().isNewUser) User().settings.ToggleAutoFire(false);
    UIManager::Instance()->FadeToLoadScene("Home");
  }
};
COMPONENT(Login)
}  // namespace
