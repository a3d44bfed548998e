#include "home/campaign/menu_campaign.h"

#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/home_arrival.h"
#include "core/ids/event_id.h"
#include "core/ids/profile.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/events/remote_config.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_setting_data.h"
#include "data/user_data.h"
#include "engine/platform/device.h"
#include "engine/ui/widget_sound.h"
#include "home/campaign/campaign_progress.h"
#include "home/campaign/idle_rewards_popup.h"
#include "home/campaign/lobby_banner.h"
#include "home/lobby/feature_buttons.h"
#include "home/lobby/first_lessons.h"
#include "home/prepare/begin_battle.h"
#include "startup/tutorial/tutorial_controller.h"

COMPONENT(MenuCampaign)

namespace {
constexpr int kLastStageWithoutClock = 104;  // up to here the device's own clock is good enough
constexpr double kFullChest = StaticValue::MAX_IDLE_TIME_BY_MINUTES * 60;  // seconds
constexpr char kTestStageKey[] = "test_campaign_id";

bool IsAfkTimeKnown() {
  return User().campaign.currentStageId <= kLastStageWithoutClock || MasterInfo::IsFetchedData();
}

// The first lessons lead from one battle to the next. Until they are over, what else there is stays in the background.
float AlphaOfFeatures() {
  constexpr int kLastLedStage = 103;
  constexpr float kQuiet = .75f;
  const bool isLed = User().campaign.currentStageId <= kLastLedStage &&
                     !TutorialController::IsCompleted(TutorialType::GET_SECOND_HERO);
  return isLed ? kQuiet : 1;
}

void SetLabel(Object& plate, const std::string& text) { plate.Part("label").Get<Text>().text = text; }
}  // namespace

void MenuCampaign::OnCreate() {
  Listen(EventID::MasterInfoReconnect, *this, [this] { LoadAfkRewards(); });
  Listen(EventID::ClosePopupIdleRewards, *this, [this] { LoadAfkRewards(); });
  for (Button* button : {btMap.Get(), &stars->Get<Button>()})
    button->clicked.Connect(*this, [] { OpenUI(UIKey::CAMPAIGN_LINE_MAP); });
  btNewVersion->clicked.Connect(*this, [] {
    UIManager& screens = *UIManager::Instance();
    const std::string& page = GameConfig::Instance()->gameUrl;
    if (page.empty()) return screens.ShowToastMessageError(MessageErrorType::UPDATE_NEW_VERSION);
    screens.Fade(FadeColor::Black, 7, 1, [page] { ThisDevice().OpenLink(page); });
  });
  btBattle->clicked.Connect(*this,
                            [this] { inputFieldCampaignStage->object.Shown() ? PlayStageTest() : BeginNextBattle(); });
  btNextMap->clicked.Connect(*this, [this] { GoToNextMap(); });
  btnChestAfk->clicked.Connect(*this, [this] { CollectIdleRewards(); });
}

void MenuCampaign::OnEnable() {
  for (Object* features : {events.Get(), &featuresLeft->object, &featuresRight->object, &featuresOnSale->object})
    features->Get<Group>().alpha = AlphaOfFeatures();
  LoadProgress();
  LoadStageField();
  CheckNotify();
  Start(PaintNext(Format("models/maps/lane_{0}", CampaignUtils::GetMapIndex(User().campaign.currentStageId) + 1)));
}

void MenuCampaign::CheckNotify() {
  btNewVersion->object.SetShown(MasterInfo::GetAppStatus() != AppStatus::NORMAL);
  for (const Ref<GroupFeatureButtons>& column : {featuresLeft, featuresRight, featuresOnSale}) column->Refresh();
  stars->Part("notify").SetShown(User().campaign.HasReadyChest());
  CheckEvents();
  LoadAfkRewards();
}

void MenuCampaign::CheckEvents() {
  if (!MasterInfo::IsFetchedData() || !RemoteConfig::isFetchedData) return;
  if (MasterInfo::GetAppStatus() != AppStatus::NORMAL) return;
  for (LobbyBanner* banner : events->FindBelow<LobbyBanner>()) banner->CheckAvailable();
}

void MenuCampaign::LoadProgress() {
  const int stageId = User().campaign.currentStageId;
  const CampaignMapData* known = GameData::staticData.campaign->GetMapDataByStageId(stageId);
  btBattle->object.SetShown(known);
  if (!known) return SetLabel(*stage, CampaignUtils::GetStageNameId(stageId));  // of a newer version of the game
  const CampaignMapData& map = *known;
  SetLabel(*stage, map.GetMapName() + "  " + CampaignUtils::GetStageNameId(stageId));
  SetLabel(*stars, Format("{0:n0}", User().campaign.GetTotalCompletedStars()));

  LoadStages(map);

  const int stageIndex = CampaignUtils::GetStageIndex(stageId);
  if (stageIndex < 0 || stageIndex >= map.numberStages) {
    btBattle->object.Hide();
    return LogError(Format("Invalid stage id={0}", stageIndex));
  }
  const bool isMapWon = CampaignUtils::IsLastStageInMap(stageId) && User().campaign.isPassedCurrentStage;
  btBattle->object.SetShown(!isMapWon);
  btNextMap->object.SetShown(isMapWon && !CampaignUtils::IsLastMap(stageId));
}

// The current one, and those around it on its map.
void MenuCampaign::LoadStages(const CampaignMapData& map) {
  constexpr int kShown = 5;
  const int current = CampaignUtils::GetStageIndex(User().campaign.currentStageId);
  const int first = std::clamp(current - kShown / 2, 0, std::max(0, map.numberStages - kShown));
  std::vector<int> shown;
  for (int index = first; index < std::min(first + kShown, map.numberStages); ++index)
    shown.push_back(CampaignUtils::GetStageId(map.mapIndex, index));
  stages->Show<CellCampaignProgress>(
      shown, [](CellCampaignProgress& cell, int stageId) { cell.Load(stageId, ShownCampaign().StatusOf(stageId)); });
}

void MenuCampaign::GoToNextMap() {
  User().campaign.NextMap();
  UIManager::Instance()->FadeToLoadScene("Home");
}

void MenuCampaign::BeginNextBattle() {
  DynamicValue& values = DynamicValue::Instance();
  ThisRun<HomeArrival>().isShowModeHard = values.isPlayingCampaignHard = false;
  values.isPlayingCompletedStage = CampaignUtils::IsCompletedAllMaps(false);  // a mission still sends him there
  values.lastPlayedCampaignStage = User().campaign.currentStageId;
  PrepareBattle(GameMode::CAMPAIGN);
}

// ---- any stage, for developers
void MenuCampaign::LoadStageField() {
  const bool isDeveloper = GameConfig::Instance()->buildMode == BuildMode::Developer;
  inputFieldCampaignStage->object.SetShown(isDeveloper);
  if (!isDeveloper) return;
  const std::string current = CampaignUtils::GetStageNameId(User().campaign.currentStageId);
  inputFieldCampaignStage->SetValue(PlayerStore().Text(kTestStageKey, current));
}

void MenuCampaign::PlayStageTest() {
  const std::string& typed = inputFieldCampaignStage->Value();
  const int stageId = CampaignUtils::GetStageId(typed);
  if (stageId < 0) return LogError("Nhập sai format");
  if (!GameData::staticData.campaign->GetStageData(stageId)) return LogError(Format("Invalid stage id={0}", stageId));
  User().campaign.currentStageId = stageId;
  User().campaign.isPassedCurrentStage = false;
  PlayerStore().Set(kTestStageKey, typed);
  BeginNextBattle();
}

// ---- idle rewards
void MenuCampaign::LoadAfkRewards() {
  constexpr double kFirstHeap = 120;  // seconds
  const bool isOpen = User().campaign.canReceiveAfkRewards && IsAfkTimeKnown();
  groupAfkRewards->SetShown(isOpen);
  if (!isOpen) return;
  const double seconds = User().campaign.GetAfkTimeInSeconds(), hours = seconds / 3600;
  imgAfkRewards->object.SetShown(seconds > kFirstHeap && !UIManager::Instance()->IsOpen(UIKey::IDLE_REWARDS));
  imgAfkRewards->sprite = Format("idle/heap_{0}", hours < 1 ? 1 : hours < 4 ? 2 : hours < 7 ? 3 : hours < 10 ? 4 : 5);
  liveliness = hours > 6 ? 3 : hours > 2 ? 2 : 1;
  const std::string loop = Format("anim{0}", liveliness);
  const bool isOpening = chest->Current().starts_with("animOpen") && !chest->IsOver();
  if (chest->Current() != loop && !isOpening) chest->Play(loop);
  chestTime->value = float(seconds / kFullChest);
  txTime->text = GetFormattedTimerShort(TimeSpan::OfSeconds(seconds));
  chestNotify->SetShown(User().settings.isNotifyIdle && seconds >= UserCampaignData::kLeastAfkSeconds);
}

void MenuCampaign::CollectIdleRewards() {
  constexpr int kFirstStage = 101;
  constexpr float kOpening = 0.25f;
  if (User().campaign.currentStageId == kFirstStage) return;
  if (!IsAfkTimeKnown())
    return UIManager::Instance()->ShowToastMessageError(MessageErrorType::NETWORK_CONNECTION_FAILED);
  const bool isLesson = TutorialController::CurTutorialType() == TutorialType::CLAIM_REWARDS;
  if (User().campaign.GetAfkTimeInSeconds() <
      (isLesson ? kLeastAfkSecondsInLesson : UserCampaignData::kLeastAfkSeconds))
    return UIManager::Instance()->ShowToastMessage("Nothing to collect!");
  UIManager::Instance()->ActiveShield(true);
  chest->Play(Format("animOpen{0}", liveliness));
  After(kOpening, [] {
    PlayWidgetSound("sfx_chest_open");
    UIManager::Instance()->ActiveShield(false);
    OpenIdleRewards();
  });
}
