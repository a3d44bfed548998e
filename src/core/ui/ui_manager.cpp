#include "core/ui/ui_manager.h"

#include <algorithm>

#include "core/audio_tag.h"
#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/animation_popup_ui.h"
#include "core/ui/chosen_tabs.h"
#include "engine/draw/screen_change.h"
#include "engine/ui/widget_sound.h"

COMPONENT(UIManager)

namespace {
constexpr int kSortingOrderStep = 20;
constexpr float kShieldSeconds = 10;
constexpr float kPaintingInFrame = 5;   // milliseconds; the last picture begun may take as long again
constexpr float kPaintingInDark = 8;    // little moves there that could stutter
constexpr double kShortWait = .3;       // seconds: from then on he waits, and it is painted as fast as in the dark
constexpr double kLate = .6;            // seconds: he may have thought that his tap was lost
constexpr float kUnderway = .35f;       // seconds: then a finger was on its way to what showed before
constexpr double kLongestPainting = 5;  // seconds: a machine that is too slow for it shows the screen all the same

const char* TextOf(MessageErrorType error) {
  switch (error) {
    case MessageErrorType::DEFAULT: return "An error occurred. Please try again later...";
    case MessageErrorType::NETWORK_CONNECTION_FAILED: return "Unable to connect. Please check your network connection.";
    case MessageErrorType::INSUFFICIENT_RESOURCES: return "Insufficient resources";
    case MessageErrorType::NOT_ENOUGH_GEMS: return "Not enough gems";
    case MessageErrorType::NOT_ENOUGH_GOLD: return "Not enough gold";
    case MessageErrorType::INVALID_NAME: return "Invalid name";
    case MessageErrorType::SUSPENDED_ACCOUNT: return "Your account has been suspended";
    case MessageErrorType::UPDATE_NEW_VERSION: return "Please update the lastest game version!";
    case MessageErrorType::SUSPENDED_ACCOUNT_AND_BLOCK_DEVICE:
      return "Your account and your device have been suspended.";
  }
  return "";
}

void SetSeen(const BaseUI& screen, bool isSeen) {
  screen.object.Get<Group>().alpha = isSeen ? 1 : 0;
  for (AnimationPopupUI* panel : screen.object.FindBelow<AnimationPopupUI>()) panel->Enable(isSeen);
}

// A panel that springs up fades the screen in. All others fade from what shows now.
void Appear(const BaseUI& screen) {
  SetSeen(screen, true);
  if (Object* unseen = screen.object.FindPart("unseen")) {  // its moment begins now
    unseen->Hide();
    unseen->Show();
  }
  float& alpha = screen.object.Get<Group>().alpha;
  if (alpha == 0) return;
  alpha = 0;
  FadeFromHere();
  alpha = 1;
}
}  // namespace

void UIManager::OnCreate() {
  SceneLoaded().Connect(*this, [this] {
    DropParked();  // the events that they hear have ended
    Listen({EventID::NewDay, EventID::ChangeLanguage}, *this, [this] { DropParked(); });
    ForgetDestroyed();
    if (activeUIs.empty()) lastSortingOrder = overlaySortingOrder = 0;
    tooltips->Close();
    reward->Close();  // or it would lie over a battle
  });
}

// ---- opening
void UIManager::LoadUI(const std::string& key, const UIOptions& options, Opened opened) {
  LetToastGiveWay();
  if (requests.empty() && FindCached(key)) return Open({key, options, std::move(opened)});
  isWaitAsked &= waiting->object.Shown();  // else it has run out
  waiting->Show();
  requests.push_back({key, options, std::move(opened)});
  if (requests.size() == 1) Start(RoutineLoadUI());
}

Routine UIManager::RoutineLoadUI() {
  while (!requests.empty()) {
    co_await NextFrame();
    const Request request = requests.front();
    const bool isNew = !FindCached(request.key);
    Guarded(request.key.c_str(), [&] { Open(request); });
    const double begun = Time::real;
    if (isNew) co_await ShowPainted(FindCached(request.key));
    if (Time::real - begun > kLate && !isWaitAsked && !isFading) {
      waiting->Show();  // without its glass
      co_await RealSeconds(kUnderway);
    }
    requests.pop_front();
  }
  if (!isWaitAsked) waiting->Close();
}

void UIManager::Open(const Request& request) {
  BaseUI* screen = FindCached(request.key);
  if (!screen) screen = Create(request.key);
  if (!screen) return;
  tooltips->Close();  // it tells of what lies behind this one now
  // One that lies open below others begins anew: it may be asked for another hero or tab now.
  if (!request.opened) screen->object.Hide();
  ApplyUiProperty(*screen, request.options);
  if (request.options.isUnasked) Object::Instantiate("cells/unseen", &screen->object).name = "unseen";
  if (!request.opened) {
    openedByKey[request.key] = request.options;
    return;
  }
  openedByKey.erase(request.key);
  request.opened(*screen);
}

// It runs already, but is seen only when all its pictures are there, so that no frame takes long.
Routine UIManager::ShowPainted(Ref<BaseUI> screen) {
  const double begun = Time::real;
  const auto mayHurry = [&] { return IsDark() || Time::Reached(Time::real, begun + kShortWait); };
  while (screen && !PaintAhead(screen->object, mayHurry() ? kPaintingInDark : kPaintingInFrame) &&
         !Time::Reached(Time::real, begun + kLongestPainting))
    co_await NextFrame();
  if (screen) Appear(*screen);
}

// One that still closes is closed at once, so that it can open anew.
BaseUI* UIManager::FindCached(const std::string& key) {
  const auto found = cachedUIs.find(key);
  if (found == cachedUIs.end()) return nullptr;
  const Ref<BaseUI> screen = found->second;
  if (screen && screen->IsClosing()) screen->FinishClosing();
  return screen.Get();
}

bool UIManager::IsOpen(const std::string& key) const {
  const auto found = cachedUIs.find(key);
  return found != cachedUIs.end() && found->second && found->second->object.Shown();
}

bool UIManager::Stays(const std::string& key) const { return IsOpen(key) && cachedUIs.at(key)->Stays(); }

Action UIManager::ReopensScreens() const {
  std::vector<Request> again;
  for (const Ref<BaseUI>& screen : activeUIs) {
    const auto options = screen ? openedByKey.find(screen->object.name) : openedByKey.end();
    if (options == openedByKey.end() || screen->IsClosing()) continue;
    UIOptions now = options->second;
    now.isUnasked = false;
    again.push_back(
        {options->first, now, [tabs = ChosenTabs(screen->object)](BaseUI& opened) { tabs.ChooseIn(opened.object); }});
  }
  if (again.empty()) return nullptr;
  return [again] {
    for (const auto& [key, options, chooseTabs] : again)
      Instance()->LoadUI(key, options, [=](BaseUI& screen) {
        Instance()->openedByKey[key] = options;
        chooseTabs(screen);
      });
  };
}

BaseUI* UIManager::Create(const std::string& key) {
  const std::string layout = "ui/" + key;
  if (!HasContent(layout)) {
    if (missing.insert(key).second) LogError("UI Address not found: " + layout);
    return nullptr;
  }
  Object& made = InstantiateHidden(layout);
  made.name = key;
  made.Add<Group>();
  BaseUI* screen = made.Find<BaseUI>();
  if (!screen) screen = &made.Add<BaseUI>();  // it only shows something
  cachedUIs[key] = screen;
  SetSeen(*screen, false);
  return screen;
}

// The top of the stack is always drawn above the others of its kind.
void UIManager::ApplyUiProperty(BaseUI& screen, const UIOptions& options) {
  std::erase(activeUIs, Ref(screen));
  activeUIs.push_back(screen);

  Canvas* canvas = screen.object.Find<Canvas>();
  if (!canvas) canvas = &screen.object.Add<Canvas>();
  canvas->layer = options.isOverlay ? CanvasLayer::OVERLAY : CanvasLayer::POPUP;
  const int step =
      options.increaseSortingOrder && !options.isOverlay ? options.increaseSortingOrder : kSortingOrderStep;
  canvas->order = SortingOrder(options.isOverlay) += step;
  if (options.isOverlay && reward->object.Shown()) canvas->order += reward->object.Get<Canvas>().order;

  screen.isOverlay = options.isOverlay;
  screen.isPoolingWhenClose = options.isPoolingWhenClose;
  screen.isBackable = options.isBackable;
  screen.isLoadFromResources = true;
  const bool isSeenAtOnce = !screen.object.Shown() && screen.object.Get<Group>().alpha > 0;  // it waited for this
  if (isSeenAtOnce) FadeFromHere();
  screen.object.SetParent(nullptr);
  screen.object.Show();
}

void UIManager::Renew(BaseUI& screen) {
  const auto place = std::ranges::find(activeUIs, Ref(screen));
  if (place == activeUIs.end()) return;
  screen.object.Hide();  // first: what it notes as it goes is not for the new one
  BaseUI& fresh = *Create(screen.object.name);
  const Canvas& old = screen.object.Get<Canvas>();
  Canvas& canvas = fresh.object.Find<Canvas>() ? fresh.object.Get<Canvas>() : fresh.object.Add<Canvas>();
  canvas.layer = old.layer;
  canvas.order = old.order;
  fresh.isOverlay = screen.isOverlay;
  fresh.isPoolingWhenClose = screen.isPoolingWhenClose;
  fresh.isBackable = screen.isBackable;
  fresh.isLoadFromResources = true;
  *place = fresh;
  screen.object.Destroy();
  fresh.object.SetParent(nullptr);
  fresh.object.Show();
  Appear(fresh);  // at once: its pictures have just been seen
}

// ---- closing
void UIManager::HideUI(BaseUI& screen) {
  const auto place = std::find(activeUIs.begin(), activeUIs.end(), Ref(screen));
  if (place == activeUIs.end()) return;
  // Below the top it gives no order back: the next screen would share it with one that is open.
  if (place + 1 == activeUIs.end()) SortingOrder(screen.isOverlay) -= kSortingOrderStep;
  activeUIs.erase(place);
  if (screen.isPoolingWhenClose) return screen.object.SetParent(groupScreenOverlayUI.Get());
  cachedUIs.erase(screen.object.name);
  screen.object.Destroy();
}

bool UIManager::IsClosing() const {
  return notice->IsClosing() || gearInfo->IsClosing() || reward->IsClosing() ||
         std::ranges::any_of(activeUIs, [](const Ref<BaseUI>& screen) { return screen && screen->IsClosing(); });
}

void UIManager::HideAllActiveUI() {
  const std::vector<Ref<BaseUI>> open(activeUIs.rbegin(), activeUIs.rend());
  for (const Ref<BaseUI>& screen : open)
    if (screen) screen->Close();
}

// Those that wait for their next opening are made anew then.
void UIManager::DropParked() {
  for (Object* parked : groupScreenOverlayUI->Children()) parked->Destroy();
}

// Not all screens close: a scene takes along those that are open in it.
void UIManager::ForgetDestroyed() {
  std::erase_if(activeUIs, [](const Ref<BaseUI>& screen) { return !screen; });
  std::erase_if(cachedUIs, [](const auto& cached) { return !cached.second; });
}

// ---- the back key
bool UIManager::IsBlocked() const { return isFading || shieldUI->Shown() || waiting->object.Shown(); }

BaseUI* UIManager::SharedPopup() const {  // the first that shows
  for (BaseUI* popup : std::initializer_list<BaseUI*>{notice.Get(), gearInfo.Get()})
    if (popup->IsBackable()) return popup;
  if (reward->IsBackable() && !IsRewardCovered()) return reward.Get();
  return tooltips->IsBackable() ? tooltips.Get() : nullptr;
}

bool UIManager::IsRewardCovered() const {  // by a screen that came later
  return std::any_of(activeUIs.begin(), activeUIs.end(), [this](const Ref<BaseUI>& screen) {
    return screen && screen->isOverlay && screen->object.Get<Canvas>().order > reward->object.Get<Canvas>().order;
  });
}

bool UIManager::IsBusy() {
  ForgetDestroyed();
  return IsBlocked() || SharedPopup() || !activeUIs.empty();
}

void UIManager::Back() {
  ForgetDestroyed();
  if (IsBlocked()) return;
  if (BaseUI* popup = SharedPopup()) return popup->Back();
  if (activeUIs.empty()) return;
  BaseUI& top = *activeUIs.back();
  const bool hasOverlay =
      std::any_of(activeUIs.begin(), activeUIs.end(), [](auto& screen) { return screen->isOverlay; });
  if (top.isOverlay || !hasOverlay) top.Back();  // else an older screen covers the top
}

// ---- shield and fade
void UIManager::ActiveShield(bool isOn, float delayDeactive) {
  shieldUI->SetShown(isOn);
  if (isOn) AfterReal(delayDeactive > 0 ? delayDeactive : kShieldSeconds, [this] { shieldUI->Hide(); });
}

void UIManager::Fade(FadeColor color, float fadingSpeedToMax, float fadingSpeedBackToMin, Action toMaxCallback,
                     Action toMinCallback) {
  if (isFading) return;
  isFading = true;
  const float light = color == FadeColor::White ? 1 : 0;
  imgFade->tint = {light, light, light, 0};
  imgFade->object.Show();
  Start(RoutineFade(fadingSpeedToMax, fadingSpeedBackToMin, std::move(toMaxCallback), std::move(toMinCallback)));
}

// A scene that takes long shows the hourglass. Its dim glass would shine there.
Routine UIManager::PaintInDark() {
  const double begun = Time::real;
  Object& glass = waiting->object.Part("shield");
  glass.Hide();
  if (requests.empty() && !isWaitAsked) waiting->Show();
  while (!PaintAhead(kPaintingInDark) && !Time::Reached(Time::real, begun + kLongestPainting)) co_await NextFrame();
  if (requests.empty() && !isWaitAsked) waiting->Close();
  glass.Show();
}

Routine UIManager::RoutineFade(float speedToMax, float speedToMin, Action toMax, Action toMin) {
  constexpr int kFramesToBegin = 4;
  while (imgFade->tint.a < 1) {
    co_await NextFrame();
    imgFade->tint.a = std::min(1.f, imgFade->tint.a + speedToMax * Time::realFrame);
  }
  if (toMax) Guarded("full fade", toMax);
  // Or he would see for a moment what lies behind the screen that opens: a scene's first frames ask for it.
  for (int frame = 0; frame < kFramesToBegin; ++frame) co_await NextFrame();
  co_await PaintInDark();
  while (imgFade->tint.a > 0) {
    co_await NextFrame();
    if (!requests.empty()) continue;
    imgFade->tint.a = std::max(0.f, imgFade->tint.a - speedToMin * Time::realFrame);
  }
  imgFade->object.Hide();
  isFading = false;
  if (toMin) toMin();
}

void UIManager::FadeToLoadScene(const std::string& sceneName, Action actionBeforeLoad) {
  Fade(FadeColor::Black, 7, 1, [sceneName, actionBeforeLoad = std::move(actionBeforeLoad)] {
    if (actionBeforeLoad) Guarded("before a scene change", actionBeforeLoad);
    if (!sceneName.empty()) LoadScene(sceneName);
  });
}

// ---- popups
void UIManager::ShowWaiting(bool isOn) {
  isWaitAsked = isOn;
  if (isOn)
    waiting->Show();
  else if (requests.empty())  // else a screen is still being painted
    waiting->Close();
}

void UIManager::ShowToastMessage(const std::string& content, bool isLocalize) {
  toast->Show(isLocalize ? Localize(content) : content);
}

void UIManager::ShowToastMessage(MessageTemplateType type) {
  switch (type) {
    case MessageTemplateType::PURCHASE_SUCCESS:
      PlayWidgetSound(AudioTag::SFX_PURCHASE_SUCCESS);
      return ShowToastMessage("Purchase successful");
    case MessageTemplateType::COMEBACK_TOMORROW: return Refuse("Please come back tomorrow!");
    case MessageTemplateType::COMING_SOON: return ShowToastMessage("Coming soon next updated.");
  }
}

void UIManager::Refuse(const std::string& why, bool isLocalize) {
  ShowToastMessage(why, isLocalize);
  PlayWidgetSound(AudioTag::SFX_ERROR);
}

void UIManager::ShowToastMessageError(MessageErrorType errorType, bool isPlaySfxError) {
  ShowToastMessage(TextOf(errorType));
  if (isPlaySfxError) PlayWidgetSound(AudioTag::SFX_ERROR);
}

void UIManager::ShowNotice(Notice texts) {
  if (texts.isLocalizeContent) texts.content = Localize(texts.content);
  for (std::string* text : {&texts.title, &texts.labelYes, &texts.labelNo}) *text = Localize(*text);
  tooltips->Close();
  notice->Show(std::move(texts));
}

void UIManager::ShowTooltips(const std::string& content, TextAlign align) {
  if (content.empty()) return DebugCustom::LogError("Empty tooltips content ");
  EndToastMessage();
  tooltips->Show(content, align);
}

void UIManager::FollowInTooltips(const Tooltips::Teller& teller, const std::vector<Ref<Object>>& shown) {
  EndToastMessage();
  tooltips->Follow(teller, shown);
}

void UIManager::ShowRewards(int count, PopupReward::LoadCell load, PopupReward::Options options) {
  tooltips->Close();
  reward->Open(count, std::move(load), options);
}
