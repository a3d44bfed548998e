// Opens screens, keeps the open ones in order, closes them, and owns what all of them share: the input shield, the
// fade, toasts and popups.
//   OpenUI<LWin>(UIKey::GAME_RESULT_WIN, [=](LWin& win) { win.Open(stage); }, {.isBackable = false});
//   UIManager::Instance()->ShowToastMessage("Not enough gems");
#pragma once
#include <deque>
#include <map>
#include <set>

#include "core/ids/messages.h"
#include "core/singleton.h"
#include "core/ui/base_ui.h"
#include "core/ui/popup_notice.h"
#include "core/ui/popup_reward.h"
#include "core/ui/popup_toast_message.h"
#include "core/ui/popup_waiting.h"
#include "core/ui/tooltips.h"
#include "core/ui/ui_key.h"

struct UIOptions {
  bool isBackable = true;           // the device's back key closes it
  bool isPoolingWhenClose = false;  // waits for its next opening, unless the scene, the day or the language change
  bool isOverlay = false;           // above all screens that are not, and above rewards that show already
  int increaseSortingOrder = 0;     // leaves more room below it than usual
  bool isUnasked = false;           // comes up by itself: for a moment it keeps off the taps of who plays on
};

class UIManager : public Singleton<UIManager> {
public:
  using Opened = std::function<void(BaseUI&)>;

  // Screens come in the order in which they were asked for; until then, fingers reach nothing. `opened` runs when the
  // screen shows. A key without a layout opens nothing.
  void LoadUI(const std::string& key, const UIOptions& options, Opened opened = nullptr);
  void HideUI(BaseUI& screen);  // for BaseUI: this one has closed
  void HideAllActiveUI();
  void Renew(BaseUI& screen);  // makes an open one anew where it lies, below whatever has come up above it
  bool IsOpen(const std::string& key) const;
  bool Stays(const std::string& key) const;  // it is open, and doesn't close yet
  bool IsOnTop(const BaseUI& screen) const { return !activeUIs.empty() && activeUIs.back().Get() == &screen; }
  // Opens the same screens in another scene or a later one, with the same tabs chosen. One that was told what to show
  // when it opened is left out. None when there is nothing to open.
  Action ReopensScreens() const;

  // The device's back key. Where CanBack is false nothing is open or a fade runs, and the key is the scene's own.
  bool CanBack() { return !isFading && IsBusy(); }
  void Back();  // closes what lies on top; does nothing while fingers reach nothing either

  bool IsBlocked() const;  // fingers reach nothing
  bool IsBusy();           // something is open, or it is blocked

  void ActiveShield(bool isOn, float delayDeactive = 0);  // goes off by itself, after 10 s when no time is given
  void ShowWaiting(bool isOn);                            // while a server is asked

  // Speeds are shares of the whole way in a second. While a fade runs, another one is not begun.
  void Fade(FadeColor color, float fadingSpeedToMax, float fadingSpeedBackToMin, Action toMaxCallback = nullptr,
            Action toMinCallback = nullptr);
  bool IsFading() const { return isFading; }
  bool IsDark() const { return isFading && imgFade->tint.a >= 1; }
  bool IsOpening() const { return !requests.empty(); }  // a screen, which can't be seen yet
  bool IsClosing() const;                               // a window still fades
  void FadeToLoadScene(const std::string& sceneName, Action actionBeforeLoad = nullptr);

  // Texts are English; players read them in their language.
  void ShowToastMessage(const std::string& content, bool isLocalize = true);
  void Refuse(const std::string& why, bool isLocalize = true);  // says it with the sound of an error
  void ShowToastMessage(MessageTemplateType type);
  void LetToastGiveWay() { toast->GiveWay(); }      // to a window that opens
  void EndToastMessage() { toast->object.Hide(); }  // for what comes up in its place
  void ShowToastMessageError(MessageErrorType errorType, bool isPlaySfxError = true);
  void ShowNotice(Notice notice);
  void ShowTooltips(const std::string& content, TextAlign align = TextAlign::LEFT);  // beside what was tapped
  bool AreTooltipsThere() const { return tooltips->IsThere(); }  // then a tap beside a window is meant for them
  void FollowInTooltips(const Tooltips::Teller& teller, const std::vector<Ref<Object>>& shown);

  BaseUI& GearInfoPopup() const { return *gearInfo; }  // for ShowGearInfo
  void ShowRewards(int count, PopupReward::LoadCell load, PopupReward::Options options = {});
  bool IsShowingRewards() const { return reward->object.Shown(); }
  bool DoRewardsStay() const { return reward->Stays(); }
  void CloseRewards() { reward->Close(); }

  FIELDS(notice, gearInfo, reward, tooltips, toast, waiting, shieldUI, imgFade, groupScreenOverlayUI)

  void OnCreate() override;

private:
  struct Request {
    std::string key;
    UIOptions options;
    Opened opened;
  };
  Ref<PopupNotice> notice;
  Ref<BaseUI> gearInfo;
  Ref<PopupReward> reward;
  Ref<Tooltips> tooltips;
  Ref<PopupToastMessage> toast;
  Ref<PopupWaiting> waiting;
  Ref<Object> shieldUI, groupScreenOverlayUI;
  Ref<Area> imgFade;
  bool isFading = false;
  bool isWaitAsked = false;  // since the loading began: that wait outlasts it
  std::deque<Request> requests;
  std::map<std::string, Ref<BaseUI>> cachedUIs;  // the open ones, and those that wait for their next opening
  std::vector<Ref<BaseUI>> activeUIs;            // the last one is the top
  std::map<std::string, UIOptions> openedByKey;  // those that need no more than that
  std::set<std::string> missing;                 // keys without a layout, told once
  int lastSortingOrder = 0, overlaySortingOrder = 0;

  Routine RoutineLoadUI();
  void Open(const Request& request);
  Routine ShowPainted(Ref<BaseUI> screen);
  BaseUI* FindCached(const std::string& key);
  BaseUI* Create(const std::string& key);
  int& SortingOrder(bool isOverlay) { return isOverlay ? overlaySortingOrder : lastSortingOrder; }
  void ApplyUiProperty(BaseUI& screen, const UIOptions& options);
  void DropParked();
  void ForgetDestroyed();
  BaseUI* SharedPopup() const;
  bool IsRewardCovered() const;
  Routine PaintInDark();
  Routine RoutineFade(float speedToMax, float speedToMin, Action toMax, Action toMin);
};

template <class Screen>
void OpenUI(const std::string& key, std::function<void(Screen&)> open, const UIOptions& options = {}) {
  UIManager::Instance()->LoadUI(key, options, [open = std::move(open)](BaseUI& screen) {
    open(dynamic_cast<Screen&>(screen));  // throws when the layout names another class
  });
}
inline void OpenUI(const std::string& key, const UIOptions& options = {}) {
  UIManager::Instance()->LoadUI(key, options);
}
