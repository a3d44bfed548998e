// The end of a won campaign battle: its stars land one by one above what the battle has paid already. A video may pay
// the gold or the gems again.
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "core/audio_manager.h"
#include "core/camera_controller.h"
#include "core/feature.h"
#include "core/game_config.h"
#include "core/home_arrival.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/services/analytics.h"
#include "core/services/service.h"
#include "core/shown_numbers.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_stage.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/dynamic_value.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/platform/device.h"
#include "engine/ui/layout.h"
#include "engine/ui/widget_sound.h"
#include "home/prepare/begin_battle.h"
#include "home/results/stars_landing.h"
#include "startup/shown_in_run.h"
#include "startup/tracker_controller.h"
#include "views/cells/cell_reward.h"
#include "views/cells/new_hero.h"
#include "views/recommendations.h"
#include "views/rewarded_ad.h"

namespace {
class LWin : public BaseUI {
public:
  FIELDS_OF(BaseUI, AS(stars, "star"), AS(litStars, "lit"), landing, forNextStar, AS(starsAhead, "small"),
            txForNextStar, panel, rewards, newHero, groupWatch, AS(watched, "coin"), txOffered, txTimes, btWatch,
            txReplay, waysOn, btHome, btNext, top, btMoreGames)
  void OnCreate() override;
  void OnEnable() override;
  void OnLateFrame() override { groupWatch->size.y = panel->size.y; }  // which grows with its rewards

private:
  std::vector<Ref<Button>> stars;
  std::vector<Ref<Clips>> litStars;
  std::vector<Ref<Image>> starsAhead;  // as many as the next one makes
  Ref<Image> panel, groupWatch;
  Ref<Cells> rewards;
  Ref<Object> landing, forNextStar, waysOn, top;
  Ref<NewHero> newHero;
  Ref<Text> txForNextStar;
  Ref<Image> watched;  // what the video pays
  Ref<Text> txOffered, txTimes, txReplay;
  Ref<Button> btWatch, btHome, btNext, btMoreGames;
  RewardData offered;  // again for a video
  int times = 1;       // the won amount, with the video

  void ShowWon(std::vector<RewardData> won);
  void PlacePanel();
  void MakeHomeTheWayOn();
  void ShowButtons(bool isOn);
  void ShowWayToNextStar(int won);
  Routine LightStars(int count);
  void OfferVideo(const std::vector<RewardData>& won);
  void ReceiveOffered();
  void GoOn();
  void Leave(const std::string& scene, Action beforeLoad = nullptr);
};
COMPONENT(LWin)
COMPONENT(StarsLanding)

const DynamicValue& Battle() { return DynamicValue::Instance(); }

// In the first stages the way leads over the home screen, where new things wait.
bool CanGoOn() {
  constexpr int kFirstStage = 104;
  const std::set<int> newsAtHome{CampaignUtils::STAGE_UNLOCK_SHOP, CampaignUtils::STAGE_UNLOCK_MODE_GOLD_HUNTING,
                                 CampaignUtils::STAGE_UNLOCK_GEMSTONES, CampaignUtils::STAGE_UNLOCK_TALENT};
  const int played = Battle().lastPlayedCampaignStage, current = User().campaign.currentStageId;
  if (Battle().isPlayingCompletedStage) return false;
  if (Battle().isPlayingCampaignHard) return played < current;
  return played >= kFirstStage && !CampaignUtils::IsLastStageInMap(played) && !newsAtHome.contains(current);
}

bool HasMoreGames() {
  constexpr int kLastStage = 700;
  return Feature::RulesOf(UIKey::MORE_GAMES).isActive() && User().campaign.currentStageId <= kLastStage &&
         !ThisRun<ShownInRun>().recommendedScreens.contains(UIKey::MORE_GAMES);
}

bool AsksToRate() {
  constexpr int kFirstStage = 120;
  const int played = Battle().lastPlayedCampaignStage;
  return played >= kFirstStage && !CampaignUtils::IsLastStageInMap(played) && User().profile.IsAvailableShowRate();
}

void ReportFirstWin() {
  constexpr int kLastStage = 300;
  const int played = Battle().lastPlayedCampaignStage;
  if (Battle().isPlayingCompletedStage || played > kLastStage) return;
  Guarded("analytics", [&] { Service<Analytics>().ReportEvent(Format("first_win_{0}", played)); });
}

bool HasVideo() {
  constexpr int kFirstStage = 105;
  const int played = Battle().lastPlayedCampaignStage;
  if (Battle().isPlayingCompletedStage || played < kFirstStage) return false;
  const CampaignStageData* stage = GameData::staticData.campaign->GetStageData(played);
  return stage && !stage->isStageBoss && !stage->isHideButtonWatchAds;
}

int TimesForVideo() {
  if (User().profile.IsBestAdDue()) return 5;
  return looks.Roll(.3f) ? 3 : 2;
}

std::string StarCondition(int star) {
  if (star == 0) return Localize("Win the battle");
  const float hp = star == 1 ? StaticValue::HP_REMAINING_STAR_2 : StaticValue::HP_REMAINING_STAR_3;
  return Localize("Base's HP remaining above {0}.", ToStringRate(hp, ColorText::GREEN));
}
}  // namespace

void LWin::OnCreate() {
  for (int i = 0; i < int(stars.size()); ++i)
    stars[std::size_t(i)]->clicked.Connect(
        *this, [i] { UIManager::Instance()->ShowTooltips(StarCondition(i), TextAlign::CENTER); });
  btWatch->clicked.Connect(*this, [this] {
    WatchAdForBonus(*this,
                    offered.type == ItemType::GOLD ? "rewarded_win_campaign_xGold" : "rewarded_win_campaign_xGem",
                    [this] { ReceiveOffered(); });
  });
  btHome->clicked.Connect(*this, [this] { Leave("Home"); });
  btNext->clicked.Connect(*this, [this] { GoOn(); });
  btMoreGames->clicked.Connect(*this, [] {
    ThisRun<ShownInRun>().recommendedScreens.insert(UIKey::MORE_GAMES);
    ThisDevice().OpenLink(GameConfig::Instance()->moreGameUrl);
  });
}

// It looks as "Next" does where there is no such button.
void LWin::MakeHomeTheWayOn() {
  const auto LabelOf = [](const Ref<Button>& button) -> Text& { return button->object.Part("label").Get<Text>(); };
  btHome->object.position.x = 0;
  btHome->object.Get<Image>().sprite = btNext->object.Get<Image>().sprite;
  btHome->object.Get<Image>().size = btNext->object.Get<Image>().size;
  LabelOf(btHome).style = LabelOf(btNext).style;
  LabelOf(btHome).most = LabelOf(btNext).most;
}

void LWin::OnEnable() {
  const Ref<GameController> battle = GameController::Instance();
  if (!battle) return;  // a picture of the layout
  const BaseMode& mode = *battle->mode;
  ReportFirstWin();
  ThisRun<HomeArrival>().isShowTutorialUpgrade = false;  // the lesson consoles who was beaten last
  ShowWon(mode.rewards);
  const bool canGoOn = CanGoOn();
  btNext->object.SetShown(canGoOn);
  if (!canGoOn) MakeHomeTheWayOn();
  txReplay->object.SetShown(Battle().isPlayingCompletedStage);  // the first victory paid far more
  btMoreGames->object.SetShown(HasMoreGames());
  OfferVideo(mode.rewards);
  PlacePanel();

  if (const Ref<AudioManager> audio = AudioManager::Instance()) audio->StopMusic();
  PlayWidgetSound(AudioTag::SFX_WIN);
  Start(LightStars(mode.stars));
  TrackerController::ShowLevelUpOrAd();
}

// A hero who joins stands above the rest, with his name.
void LWin::ShowWon(std::vector<RewardData> won) {
  constexpr float kBelowHero = -220;
  if (const auto hero = std::ranges::find(won, ItemType::HERO, &RewardData::type); hero != won.end()) {
    newHero->object.Show();
    newHero->Load(*hero);
    panel->object.position.y = groupWatch->object.position.y = kBelowHero;
    won.erase(hero);
  }
  rewards->Show<CellReward>(won);
  panel->object.SetShown(!won.empty());
}

// It makes room for the video's offer.
void LWin::PlacePanel() {
  constexpr float kRim = 16;
  const bool isNarrow = groupWatch->object.Shown();
  panel->object.position.x = isNarrow ? -144 : 0;
  panel->size.x = isNarrow ? 380 : 700;
  rewards->object.Get<Scroll>().size.x = panel->size.x - kRim;
  Grid& grid = rewards->object.Get<Grid>();
  grid.columns = isNarrow ? 3 : 5;
  grid.gap.x = isNarrow ? 2 : 12;
  grid.Arrange();
}

// No button shines before it hears fingers, but for one that was on its way.
void LWin::ShowButtons(bool isOn) {
  for (const Ref<Object>& buttons : {waysOn, top, Ref(btWatch->object)}) buttons->SetShown(isOn);
}

void LWin::ShowWayToNextStar(int won) {
  forNextStar->SetShown(won < int(stars.size()));
  if (!forNextStar->Shown()) return;
  txForNextStar->text = StarCondition(won);
  for (int i = 0; i < int(starsAhead.size()); ++i) starsAhead[std::size_t(i)]->object.SetShown(i <= won);
}

Routine LWin::LightStars(int count) {
  constexpr float kFirst = 1, kNext = .25f;  // seconds
  constexpr float kBeforeMore = 1;           // the last star has landed, and was seen
  for (const Ref<Clips>& star : litStars) star->object.Hide();
  landing->Show();
  ShowButtons(false);
  UIManager::Instance()->ActiveShield(true);
  co_await Seconds(kFirst);
  co_await NextFrame();
  UIManager::Instance()->ActiveShield(true);  // a new level, which waits behind the stars, has lowered it
  for (int i = 0; i < count; ++i) {
    Clips& star = *litStars.at(std::size_t(i));
    star.ended.Connect(*this, [](const std::string&) {
      CameraController::Instance()->AddShake(CameraShakeType::Medium);
      PlayWidgetSound(AudioTag::SFX_COMPLETE);
    });
    star.object.Show();
    co_await Seconds(kNext);
  }
  const bool asksToRate = AsksToRate();
  if (asksToRate || FindShown<LevelUpScreen>()) co_await Seconds(kBeforeMore);
  landing->Hide();
  ShowWayToNextStar(count);
  UIManager::Instance()->ActiveShield(false);
  while (FindShown<LevelUpScreen>()) co_await NextFrame();
  if (asksToRate) {
    OpenUI(UIKey::RATE_US, {.isUnasked = true});
    User().profile.ShowPopupRate();
  } else {
    ShowRecommendPopup();
  }
  while (UIManager::Instance()->IsBlocked()) co_await NextFrame();  // until that has opened
  ShowButtons(true);
  UIManager::Instance()->ActiveShield(true, .4f);  // they come under a finger that was on its way
}

// ---- once more for a video
void LWin::OfferVideo(const std::vector<RewardData>& won) {
  std::vector<RewardData> choice;
  for (const RewardData& reward : won)
    if (reward.type == ItemType::GOLD || reward.type == ItemType::GEM) choice.push_back(reward);
  const bool isOffered = HasVideo() && !choice.empty();
  groupWatch->object.SetShown(isOffered);
  if (!isOffered) return;
  offered = choice[std::size_t(looks.Index(int(choice.size())))];
  times = TimesForVideo();
  watched->sprite = offered.type == ItemType::GOLD ? "icon/gold" : "icon/gem";
  txOffered->text = ToShortString(offered.quantity);
  txTimes->text = Format("x{0}", times);
}

void LWin::ReceiveOffered() {
  if (!groupWatch->object.Shown()) return;
  groupWatch->object.Hide();
  RewardData more = offered;
  more.quantity = offered.quantity * (times - 1);
  User().profile.WatchAdWinCampaign();
  ItemUtils::Receive({more}, offered.type == ItemType::GOLD ? "ad_x_gold_campaign" : "ad_x_gem_campaign",
                     {.showPopup = true});
  User().Save(true);
  std::vector<RewardData> won = GameController::Instance()->mode->rewards;
  for (RewardData& reward : won)
    if (reward.type == offered.type) reward.quantity *= times;
  ShowWon(won);
  PlacePanel();
}

// ---- the ways out
void LWin::GoOn() {
  const UserData& user = User();
  if (!Battle().isPlayingCampaignHard && !user.heroes.acquired.empty())  // the team may change at home
    return Leave("Home", [] { ThisRun<HomeArrival>().homeNavigation = HomeNavigation::NEXT_CAMPAIGN; });
  Leave("Game",
        [next = Battle().isPlayingCampaignHard ? user.campaign.currentStageIdHard : user.campaign.currentStageId] {
          DynamicValue::Instance().lastPlayedCampaignStage = next;
          CountBattle(GameMode::CAMPAIGN);
        });
}

void LWin::Leave(const std::string& scene, Action beforeLoad) {
  const bool isSkipped = groupWatch->object.Shown() && offered.type == ItemType::GOLD;
  UIManager::Instance()->FadeToLoadScene(scene, [isSkipped, beforeLoad] {
    if (isSkipped) User().profile.SkipAdCampaign();
    if (beforeLoad) beforeLoad();
  });
}
