#include "home/lobby/lobby_manager.h"

#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_turnbased/modes/mode_arena.h"
#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/home_arrival.h"
#include "core/ids/event_id.h"
#include "core/ids/profile.h"
#include "core/localize_manager.h"
#include "core/ui/chosen_tabs.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/announced_modes.h"
#include "data/modes/dynamic_value.h"
#include "data/modes/mode_name.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/rules/unfinished_run.h"
#include "data/user_data.h"
#include "engine/app/app.h"
#include "engine/base/utf8.h"
#include "engine/draw/screen_change.h"
#include "engine/ui/widget_sound.h"
#include "home/lobby/celebrations.h"
#include "home/lobby/first_lessons.h"
#include "home/lobby/guild_door.h"
#include "home/lobby/home_footer.h"
#include "home/lobby/online_play.h"
#include "home/prepare/begin_battle.h"
#include "startup/net/server_copy.h"
#include "startup/outside/fb_controller.h"
#include "startup/shown_in_run.h"
#include "startup/tracker_controller.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/cell_reward.h"
#include "views/notice_of_code.h"
#include "views/recommendations.h"
#include "views/unlock_toast.h"

COMPONENT(LobbyManager)

namespace {
struct HomeVisits {
  bool isGreeted = false;
  bool isAdvised = false;  // to link an account
};

void NoteRecommended(const std::string& calendar) { ThisRun<ShownInRun>().recommendedScreens.insert(calendar); }

// Once until the game ends.
Action Recommend(const std::string& calendar) {
  if (ThisRun<ShownInRun>().recommendedScreens.contains(calendar)) return nullptr;
  return [calendar] {
    NoteRecommended(calendar);
    OpenUI(calendar, {.isUnasked = true});
  };
}

std::string LayoutOf(HomeMenuType menu) { return "ui/menu_" + ToLower(NameOf(menu)); }
}  // namespace

void LobbyManager::OnCreate() {
  DynamicValue::Instance().curGameMode = GameMode::IDLE;
  Time::rate = 30;  // here the player stays long, and little moves
  Time::scale = 1;
  BackPressed().Connect(*this, [this] { Back(); });
  FingerPressed().Connect(*this, [this](const Finger&) { rested = 0; });
  footer->waiting = [this](HomeMenuType menu) { return screens.at(menu)->Waiting(); };
  footer->chosen.Connect(*this, [this](HomeMenuType menu) { ShowMenu(menu); });
  footer->chosenAgain.Connect(*this, [this] { LeadToTop(); });
  Listen(EventID::ChangeLanguage, *this, [this] { ShowMenu(current); });

  User().purchases.ValidateData();  // what the last battle has opened goes on sale
  for (const auto& [index, name] : NamesOf(HomeMenuType()).All()) {
    const HomeMenuType menu{index};
    Object& screen = InstantiateHidden(LayoutOf(menu));
    screen.Hide();
    screen.SetParent(menus.Get());
    screens[menu] = screen.Get<BaseUI>();
  }
  TurnTo(HomeMenuType::CAMPAIGN);
}

void LobbyManager::OnStart() { TrackerController::Begin(); }

void LobbyManager::OnDestroy() { Time::rate = 60; }

// ---- the tabs
void LobbyManager::OpenMenu(HomeMenuType menu) {
  FadeFromHere(&footer->object);
  UIManager::Instance()->HideAllActiveUI();
  ShowMenu(menu);
}

Action LobbyManager::ReopensMenu() const {
  return [menu = current, tabs = ChosenTabs(screens.at(current)->object)] {
    LobbyManager& home = dynamic_cast<LobbyManager&>(*Instance());
    home.OpenMenu(menu);
    tabs.ChooseIn(home.screens.at(menu)->object);
  };
}

void LobbyManager::ShowMenu(HomeMenuType menu) {
  TurnTo(menu);
  footer->CheckNotify();
}

void LobbyManager::TurnTo(HomeMenuType menu) {
  current = menu;
  for (const auto& [type, screen] : screens) screen->object.Hide();
  screens.at(menu)->object.Show();  // also when it was the current one: it may have something else to show
  footer->Raise(menu);
}

void LobbyManager::LeadToTop() {
  constexpr float kSeconds = .3f;
  for (Scroll* list : screens.at(current)->object.FindBelow<Scroll>())
    if (list->object.Shown() && list->way == ScrollWay::DOWN) list->SetOffset(0, kSeconds);
}

// The fight behind the campaign tab goes on only while it can be seen.
void LobbyManager::OnFrame() {
  const Ref<GameController> battle = GameController::Instance();
  if (!battle || !battle->mode) return;
  const UIManager& open = *UIManager::Instance();
  const bool isCovered = open.IsOpen(UIKey::PREPARE_BATTLE) || open.IsOpen(UIKey::CAMPAIGN_LINE_MAP);
  if (current == HomeMenuType::CAMPAIGN && !isCovered)
    battle->mode->Resume();
  else
    battle->mode->Pause();
}

void LobbyManager::OpenUpgrade(MenuUpgradeType page) {
  ThisRun<HomeArrival>().upgradePage = page;
  OpenMenu(HomeMenuType::UPGRADE);
}

void LobbyManager::OpenCampaign(bool isBeginPrepareBattle) {
  OpenMenu(HomeMenuType::CAMPAIGN);
  if (isBeginPrepareBattle) PrepareNextBattle();
}

// Of the stage that is played again, else of the next one. After a map's last stage that one lies behind the campaign
// tab's "Next map", which has lessons of its own.
void LobbyManager::PrepareNextBattle() {
  DynamicValue& values = DynamicValue::Instance();
  const bool isAllWon = CampaignUtils::IsCompletedAllMaps(false);
  values.isPlayingCompletedStage |= isAllWon;
  if (User().campaign.isPassedCurrentStage && !values.isPlayingCompletedStage) {
    if (current != HomeMenuType::CAMPAIGN) OpenMenu(HomeMenuType::CAMPAIGN);
    return;
  }
  if (isAllWon || !values.isPlayingCompletedStage) values.lastPlayedCampaignStage = User().campaign.currentStageId;
  PrepareBattle(GameMode::CAMPAIGN);
}

bool LobbyManager::OpenChallenge(ChallengeType type) {
  if (!CheckUnlocked(CampaignUtils::GetUnlockStage(type))) return false;
  if ((type == ChallengeType::ARENA || type == ChallengeType::MAZE) && !CheckOnlinePlay()) return false;
  if (type != ChallengeType::NONE) ThisRun<HomeArrival>().challengeFocus = type;
  ThisRun<HomeArrival>().entersChallenge = type != ChallengeType::NONE;
  OpenMenu(HomeMenuType::CHALLENGE);
  return true;
}

// ---- arrival
void LobbyManager::OnEnable() {
  ModeArena::isTestMode = false;
  DynamicValue::Instance().isPowerUpWatchAds = false;
  Start(Arrive());
}

// It is dark still. First the fight behind the campaign tab begins, and the tracker ticks: all that in one frame would
// take a phone too long.
Routine LobbyManager::Arrive() {
  constexpr int kFramesBefore = 3;
  for (int frame = 0; frame < kFramesBefore; ++frame) co_await NextFrame();
  footer->CheckNotify();
  CheckNavigation();
}

void LobbyManager::CheckNavigation() {
  const GameMode cutShort = User().challenges.unfinishedRun.mode;
  if (const std::vector<RewardData> received = SettleUnfinishedRun(); !received.empty())
    ShowRewards(received, {.title = GetModeName(cutShort)});
  DynamicValue& values = DynamicValue::Instance();
  const HomeNavigation target = std::exchange(ThisRun<HomeArrival>().homeNavigation, HomeNavigation::NONE);
  const bool fightsOn = target == HomeNavigation::NEXT_CAMPAIGN || target == HomeNavigation::REPLAY_CAMPAIGN;
  const bool cameFromMap = values.isPlayingCompletedStage || values.isPlayingCampaignHard;
  const bool goesToMap = cameFromMap && target == HomeNavigation::NONE;
  if (!fightsOn) values.isPlayingCompletedStage = values.isPlayingCampaignHard = false;
  goesToMap ? OpenUI(UIKey::CAMPAIGN_LINE_MAP) : GoTo(target);
  const Action reopen = std::exchange(ThisRun<HomeArrival>().reopen, nullptr);
  if (reopen) reopen();
  if (CheckNewUser()) return;
  const bool isBackOnScreen = bool(reopen);
  const bool isTabCovered = fightsOn || goesToMap || isBackOnScreen;  // a lesson about it waits for the next time
  if (!isTabCovered && CheckTutorials(target)) return;
  if (target == HomeNavigation::NONE && !isBackOnScreen) Start(GreetAfterCelebrations());
}

Routine LobbyManager::GreetAfterCelebrations() {
  const bool hasToWait = IsCelebrationDue() || UIManager::Instance()->IsShowingRewards();
  while (IsCelebrationDue() || (hasToWait && UIManager::Instance()->IsBusy())) co_await NextFrame();
  const bool wasHere = std::exchange(ThisRun<HomeVisits>().isGreeted, true);  // else only what is new today greets him
  if (TellOfUnlockedMode()) co_return;
  if (!NewsFor(wasHere)) co_return ShowRecommendPopup();
  co_await UntilHeRests();
  const Action show = NewsFor(wasHere);  // he may have found it by himself
  if (!show) co_return;
  show();
  PlayWidgetSound(AudioTag::SFX_NOTIFICATION);
}

// First he sees that he is home. Fingers aren't stopped for what comes by itself: whoever knows already what he wants
// does that first.
Routine LobbyManager::UntilHeRests() {
  constexpr float kFadeIn = 1, kDelay = 0.5f;
  UIManager& screens = *UIManager::Instance();
  rested = 0;
  while (rested < kFadeIn + kDelay) {
    co_await NextFrame();
    for (const char* calendar : {UIKey::LOGIN_8_DAY, UIKey::LOGIN_30_DAY})
      if (screens.IsOpen(calendar)) NoteRecommended(calendar);
    const bool isFree = current == HomeMenuType::CAMPAIGN && !IsTouched() && !TutorialController::IsActivating() &&
                        (screens.IsFading() || !screens.IsBusy());
    rested = isFree ? rested + Time::frame : 0;
  }
}

// Nothing else disturbs who is here for the first time.
bool LobbyManager::CheckNewUser() {
  UserProfileData& profile = User().profile;
  if (!profile.userName.empty()) return false;
  profile.SetNewUserName();
  PostEvent(EventID::ChangeName);
  TutorialController::Begin(TutorialType::WELCOME);
  return true;
}

void LobbyManager::GoTo(HomeNavigation target) {
  switch (target) {
    case HomeNavigation::NEXT_CAMPAIGN:
    case HomeNavigation::REPLAY_CAMPAIGN: return OpenCampaign(true);
    case HomeNavigation::UPGRADE_HEROES: return OpenUpgrade(MenuUpgradeType::HEROES);
    case HomeNavigation::UPGRADE_TURRETS: return OpenUpgrade(MenuUpgradeType::TURRETS);
    case HomeNavigation::UPGRADE_CASTLE: return OpenUpgrade(MenuUpgradeType::CASTLE);
    case HomeNavigation::UPGRADE_TALENT: return OpenUpgrade(MenuUpgradeType::TALENT);
    case HomeNavigation::OPEN_RANKING: return OpenUI(UIKey::RANKING);
    case HomeNavigation::OPEN_CHALLENGE: OpenChallenge(ChallengeType::NONE); return;
    case HomeNavigation::OPEN_ARENA: OpenChallenge(ChallengeType::ARENA); return;
    case HomeNavigation::OPEN_DUNGEON: OpenChallenge(ChallengeType::DUNGEON); return;
    case HomeNavigation::OPEN_TOWER: OpenChallenge(ChallengeType::TOWER); return;
    case HomeNavigation::OPEN_MAZE: OpenChallenge(ChallengeType::MAZE); return;
    case HomeNavigation::OPEN_GUILD_BOSS: ThisRun<HomeArrival>().entersGuildBoss = true; return OpenGuild();
    case HomeNavigation::NONE:
    case HomeNavigation::TRIAL_BUNDLE_EVENT:
    case HomeNavigation::TRIAL_BUNDLE_HEROES: return;
  }
}

// ---- news and offers
bool LobbyManager::TellOfUnlockedMode() {
  for (const AnnouncedMode& mode : kAnnouncedModes) {
    if (!HasReached(mode.stage) || PlayerStore().Int(mode.told) != 0) continue;
    PlayerStore().Set(mode.told, 1);
    OpenUI(mode.banner);
    return true;
  }
  return false;
}

namespace {
// Once, as soon as he has something to lose: a phone may clear what it keeps for a game that has rested for some days.
Action TellOfAccount() {
  constexpr const char* kTold = "is_told_of_account";
  const bool canHelp = Service<SocialLogin>().IsKnownEverywhere() && !FbController::IsLinked();
  const bool isTold = PlayerStore().Int(kTold) != 0 || ThisRun<HomeVisits>().isAdvised;
  if (isTold || !canHelp || !ServerCopy::IsWorthwhile()) return nullptr;
  const auto told = [] { PlayerStore().Set(kTold, 1); };  // not before he has answered: the game may end any time
  const auto link = [] {
    ThisRun<HomeVisits>().isAdvised = true;  // should it fail, he is advised again the next time he plays
    OpenUI<BaseUI>(UIKey::SETTINGS, [](BaseUI& settings) {
      if (Button& button = settings.object.Part("btLink").Get<Button>(); button.object.Shown()) button.clicked();
    });
  };
  return [told, link] {
    UIManager::Instance()->ShowNotice(
        {.content = "Your progress is saved on this phone only. If the phone is lost or clears its data, it is gone.\n"
                    "Link an account to keep it safe and play on any phone.",
         .type = PopupNoticeType::YesNo,
         .isUnasked = true,
         .title = "Keep your progress safe",
         .labelYes = "Link account",
         .labelNo = "Later",
         .yes = link,
         .no = told,
         .close = told});
  };
}
}  // namespace

// What opens by itself next; nothing when there is none.
Action LobbyManager::NewsFor(bool wasHere) {
  const UserProfileData& profile = User().profile;
  Action show;
  if (profile.Is8DayLoginAvailable()) show = Recommend(UIKey::LOGIN_8_DAY);
  if (!show && !profile.isClaimedLoginRewardToday) show = Recommend(UIKey::LOGIN_30_DAY);
  if (!show && wasHere) show = TellOfAccount();
  if (!show && wasHere) show = NoticeOfCode();
  return show;
}

void LobbyManager::CheckNotifications() {
  screens.at(current)->CheckNotify();
  footer->CheckNotify();
}

void LobbyManager::Back() {
  UIManager& manager = *UIManager::Instance();
  if (TutorialController::IsTeaching()) return;
  if (manager.IsFading()) return;  // he doesn't see yet what is open
  if (manager.CanBack()) return manager.Back();
  if (screens.at(current)->IsBackable()) {
    PlayWidgetSound(AudioTag::SFX_SELECT);
    return OpenCampaign(false);
  }
  manager.ShowNotice({.content = "Do you want to exit game?", .type = PopupNoticeType::YesNo, .yes = QuitApp});
}
