// The missions tab: what there is to do today, the chests that its points open, and the long-running achievements.
#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/home_screen.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_key.h"
#include "data/campaign/campaign_utils.h"
#include "data/cells/cell_reward.h"
#include "data/items/item_utils.h"
#include "data/missions/achievement_data.h"
#include "data/user_data.h"
#include "engine/ui/bar.h"
#include "engine/ui/widget_sound.h"
#include "home/home_doors.h"
#include "home/menu_campaign.h"
#include "startup/localize_manager.h"
#include "startup/tracker_controller.h"

namespace {
MissionProgressData& Daily() { return GameData::userData.missions.daily; }

// Call it once the claim is recorded: the event makes the lists redraw from the player's data, and
// the save at the end covers claim and reward together.
void Pay(const std::vector<RewardData>& rewards, const char* place, EventID told) {
  ItemUtils::Receive(rewards, place, {.showPopup = true});
  PostEvent(told);
  GameData::userData.Save(true);
}

void GoTo(MissionType type) {
  HomeScreen& home = *HomeScreen::Instance();
  // A function, so that the tab changes just for the missions that need it. The tab must be open
  // before FindShown, whose result is used unchecked.
  const auto Campaign = [&]() -> MenuCampaign& {
    home.OpenMenu(HomeMenuType::CAMPAIGN);
    return *FindShown<MenuCampaign>();
  };
  const Door shop{.screen = UIKey::SHOP, .unlockStage = CampaignUtils::STAGE_UNLOCK_SHOP};
  switch (type) {
    case MissionType::BATTLE_CAMPAIGN: return Campaign().BeginNextBattle();
    case MissionType::COLLECT_IDLE_REWARDS: return Campaign().CollectIdleRewards();
    case MissionType::BATTLE_BOSS: return home.OpenChallenge(ChallengeType::BOSS_HUNTING);
    case MissionType::BATTLE_GOLD_FARM: return home.OpenChallenge(ChallengeType::GOLD_FARMING);
    case MissionType::LUCKY_SPIN: return OpenDoor({.screen = UIKey::SPIN_NORMAL});
    // Types without a case of their own land here too, so a new mission leads to the shop until it
    // gets one.
    default: return OpenDoor(shop);  // chests and gold
  }
}

// A mission or an achievement.
class ElementMission : public Component {
public:
  // All that a row needs, filled in by both the daily and the achievement view. They fill it by
  // position, so a change in the order of these fields must be made there as well.
  struct Shown {
    std::string description;
    RewardData reward;
    long progress = 0, target = 1;
    bool isReady = false, isDone = false, canGoTo = false;
    Action tapped;  // claims it, or goes where it is done
  };
  FIELDS(cellReward, textDescription, imgProgress, textProgress, btGoTo, btClaim, labelCompleted)

  void OnCreate() override {
    // Both buttons can share one handler because Load shows at most one of them. Claiming can
    // redraw the list and replace shown.tapped while it is still running.
    for (const Ref<Button>& button : {btGoTo, btClaim})
      button->clicked.Connect(*this, [this] { Action(shown.tapped)(); });  // a copy: the row may load another one
  }

  void Load(Shown loaded) {
    shown = std::move(loaded);
    cellReward->Load(shown.reward);
    textDescription->text = shown.description;
    // A target of 0 counts as 1 here to avoid dividing by zero. Progress of 30 towards 20 fills
    // the bar at 1 and reads 20/20.
    imgProgress->value = std::min(1.f, float(shown.progress) / float(std::max(shown.target, 1L)));
    textProgress->text = ToShortString(std::min(shown.progress, shown.target)) + "/" + ToShortString(shown.target);
    btClaim->object.SetShown(shown.isReady);
    // A row that is neither ready nor done and has nowhere to go shows no button at all.
    btGoTo->object.SetShown(!shown.isReady && !shown.isDone && shown.canGoTo);
    labelCompleted->SetShown(shown.isDone);
  }

private:
  Ref<CellReward> cellReward;
  Ref<Text> textDescription, textProgress;
  Ref<Bar> imgProgress;
  Ref<Button> btGoTo, btClaim;
  Ref<Object> labelCompleted;
  Shown shown;
};
COMPONENT(ElementMission)

class CellRewardMission : public Component {
public:
  FIELDS(cellReward, textRequirePoint, objClaimed, objNotify)

  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      // Copied before the claim. The cell can be tapped in any state, and the result of
      // ClaimReward alone decides whether it pays.
      const RewardData reward = Data().rewards;
      if (Daily().ClaimReward(index)) Pay({reward}, "mission_chest", EventID::ClaimMissionReward);
    });
  }

  void Load(int chest) {
    index = chest;
    const bool isReady = Daily().IsReadyReward(index);
    cellReward->Load(Data().rewards, !isReady);
    textRequirePoint->text = std::to_string(Data().requirePoint);
    objClaimed->SetShown(Daily().IsClaimedReward(index));
    objNotify->SetShown(isReady);
  }

private:
  Ref<CellReward> cellReward;
  Ref<Text> textRequirePoint;
  Ref<Object> objClaimed, objNotify;
  int index = 0;
  // Read afresh from the static table each time; an index outside it throws.
  const RewardMissionData& Data() const {
    return GameData::staticData.dailyMissions->chestRewards.at(std::size_t(index));
  }
};
COMPONENT(CellRewardMission)

class ViewDailyMission : public Component {
public:
  FIELDS(textTimeRefresh, textPointAccquired, imgProgressAccquired, rewardCells, missions)

  void OnCreate() override {
    for (const EventID event : {EventID::CompleteMission, EventID::ClaimMissionReward, EventID::NewDay})
      Listen(event, *this, [this] {
        // A hidden view can skip the event, since OnEnable refreshes it when it is shown again.
        if (object.Shown()) Refresh();
      });
  }
  void OnEnable() override {
    Refresh();
    Start(CountDown());
  }

private:
  Ref<Text> textTimeRefresh, textPointAccquired;
  Ref<Bar> imgProgressAccquired;
  Ref<Cells> rewardCells, missions;

  void Refresh() {
    const StaticDailyMissionData& table = *GameData::staticData.dailyMissions;
    // This reorders the player's own list, so it must come before pointers into that list are
    // collected below.
    Daily().SortByCompleted();
    std::vector<const UserMission*> known;
    // Missions without static data are left out here, because Load and the row's claim use that
    // data unchecked.
    for (const UserMission& mission : Daily().missions)
      if (mission.GetStaticData()) known.push_back(&mission);
    missions->Show<ElementMission>(known, [](ElementMission& row, const UserMission* mission) { Load(row, *mission); });
    rewardCells->Show<CellRewardMission>(
        table.chestRewards, [](CellRewardMission& cell, const RewardMissionData&, int index) { cell.Load(index); });
    const int points = Daily().GetCompletedPoints();
    textPointAccquired->text = std::to_string(points);
    imgProgressAccquired->value = std::min(1.f, float(points) / float(table.GetMaxPoint()));
  }

  static void Load(ElementMission& row, const UserMission& mission) {
    const MissionData& data = *mission.GetStaticData();
    const bool isReady = mission.IsReady();
    // The action keeps the type and not the mission, whose place in the list may have changed by
    // the time of the tap. The readiness is that of the last load, so Claim checks again.
    row.Load({data.GetDescription(), data.completedRewards, mission.GetProgress(), data.target, isReady,
              mission.isClaimed, !data.isComingSoon, [type = mission.type, isReady] {
                if (isReady)
                  Claim(type);
                else
                  GoTo(type);
              }});
  }

  static void Claim(MissionType type) {
    UserMission* mission = Daily().GetData(type);
    // Complete has to succeed before anything is paid, so a second tap on a claimed mission brings
    // nothing.
    if (!mission || !mission->Complete()) return;
    // The reward is copied into the list before Pay posts its event; the refresh that follows may
    // sort the missions, and this pointer could then mean another one.
    Pay({mission->GetStaticData()->completedRewards}, "mission", EventID::CompleteMission);
    PlayWidgetSound(AudioTag::SFX_COMPLETE);
  }

  Routine CountDown() {
    while (true) {
      textTimeRefresh->text = Localize("Refreshed after {0}", TrackerController::FormattedTimeLeftNewDay());
      co_await Seconds(1);
    }
  }
};
COMPONENT(ViewDailyMission)

class ViewAchievement : public Component {
public:
  FIELDS(achievements)

  void OnCreate() override {
    Listen(EventID::CompleteAchievement, *this, [this] { Refresh(); });
  }
  void OnEnable() override { Refresh(); }

private:
  Ref<Cells> achievements;

  void Refresh() {
    std::vector<const UserAchievement*> sorted;
    for (const auto& [type, achievement] : GameData::userData.achievements.inventory)
      if (achievement.GetStaticData()) sorted.push_back(&achievement);
    // False sorts before true: first what can be claimed, then what is under way, then what is
    // completed, each group by type.
    std::ranges::stable_sort(sorted, {}, [](const UserAchievement* one) {
      return std::tuple(one->IsCompleted(), !one->IsReady(), one->type);
    });
    achievements->Show<ElementMission>(sorted, [](ElementMission& row, const UserAchievement* one) {
      // The row shows just the first reward of the milestone, though Claim pays them all; an empty
      // list would throw here. The false for canGoTo means an achievement never offers a way to
      // go.
      row.Load({one->GetDescription(), one->GetCurMilestone().rewards.at(0), one->GetProgress(), one->GetCurTarget(),
                one->IsReady(), one->IsCompleted(), false, [type = one->type] { Claim(type); }});
    });
  }

  static void Claim(MissionType type) {
    UserAchievement* achievement = GameData::userData.achievements.inventory.Find(type);
    if (!achievement) return;
    // Copied before the claim, after which the current milestone may be the next one.
    const std::vector<RewardData> rewards = achievement->GetCurMilestone().rewards;
    if (achievement->Claim()) Pay(rewards, "achievement", EventID::CompleteAchievement);
  }
};
COMPONENT(ViewAchievement)

class MenuMissions : public BaseUI {
public:
  FIELDS_OF(BaseUI, tabDaily, tabAchievement, viewDaily, viewAchievement)

  void OnCreate() override {
    // Each toggle shows or hides its own view, and a view fills itself in OnEnable, so nothing
    // needs loading here.
    tabDaily->changed.Connect(*this, [this](bool isOn) { viewDaily->SetShown(isOn); });
    tabAchievement->changed.Connect(*this, [this](bool isOn) { viewAchievement->SetShown(isOn); });
  }

private:
  Ref<Toggle> tabDaily, tabAchievement;
  Ref<Object> viewDaily, viewAchievement;
};
COMPONENT(MenuMissions)
}  // namespace
