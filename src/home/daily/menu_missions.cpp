// The missions tab: what there is to do today and this week, the chests that its points open, and the long-running
// achievements.
#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/home_screen.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/campaign/campaign_utils.h"
#include "data/missions/achievement_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_achievement_data.h"
#include "data/records/user_mission_data.h"
#include "data/rules/event_earnings.h"
#include "data/user_data.h"
#include "engine/ui/bar.h"
#include "engine/ui/widget_sound.h"
#include "home/campaign/menu_campaign.h"
#include "views/cells/cell_reward.h"
#include "views/cells/reward_row.h"
#include "views/refresh_time.h"
#include "views/shop_doors.h"

namespace {
MissionProgressData& MissionsOf(MissionDuration duration) {
  UserMissionData& missions = User().missions;
  return duration == MissionDuration::Daily ? missions.daily : missions.weekly;
}

void Pay(const std::vector<RewardData>& rewards, const char* place, Event<> told) {
  ItemUtils::Receive(rewards, place, {.showPopup = true});
  PostEvent(told);
  User().Save(true);
}

ChallengeType ChallengeOf(MissionType type) {
  if (type == MissionType::BATTLE_BOSS) return ChallengeType::BOSS_HUNTING;
  return type == MissionType::BATTLE_GOLD_FARM ? ChallengeType::GOLD_FARMING : ChallengeType::NONE;
}

void GoTo(MissionType type) {
  HomeScreen& home = *HomeScreen::Instance();
  switch (type) {
    case MissionType::BATTLE_CAMPAIGN: return home.OpenCampaign(true);
    case MissionType::BATTLE_BOSS:
    case MissionType::BATTLE_GOLD_FARM: home.OpenChallenge(ChallengeOf(type)); return;
    case MissionType::COLLECT_IDLE_REWARDS:
      home.OpenCampaign(false);
      return FindShown<MenuCampaign>()->CollectIdleRewards();
    case MissionType::OPEN_CHEST: return OpenShop(ShopTab::FRAGMENTS);
    case MissionType::LUCKY_SPIN: home.OpenCampaign(false); return OpenUI(UIKey::SPIN_NORMAL);
    case MissionType::EXCHANGE_GOLD: return OpenShop(ShopTab::GOLD);
    default: return LogError(Format("Not implements={0}", int(type)));
  }
}

bool IsOpen(MissionType type) {
  const bool isInShop = type == MissionType::OPEN_CHEST || type == MissionType::EXCHANGE_GOLD;
  return HasReached(isInShop ? CampaignUtils::STAGE_UNLOCK_SHOP : CampaignUtils::GetUnlockStage(ChallengeOf(type)));
}

// A mission or an achievement.
class ElementMission : public Component {
public:
  struct Shown {
    std::string description;
    std::vector<RewardData> rewards;
    int points = 0;  // towards the chests; achievements have none
    std::int64_t progress = 0, target = 1;
    std::string count;  // on the bar
    bool isReady = false, isDone = false, canGoTo = false;
    bool isLocked = false;          // a tap tells when it opens
    bool isComingSoon = false;      // there is no more to say of it yet
    bool alwaysShowsClaim = false;  // switched off until it is ready
    bool isBarGolden = false;
    Action tapped;  // claims it, or goes where it is done
  };
  FIELDS(groupUnlocked, groupComingSoon, rewardCells, groupPoint, textQuestPoint, textDescription, imgProgress,
         textProgress, btGoTo, btClaim, labelCompleted)

  void OnCreate() override {
    for (const Ref<Button>& button : {btGoTo, btClaim})
      button->clicked.Connect(*this, [this] { Action(shown.tapped)(); });  // a copy: the row may load another one
    btGoTo->refused.Connect(*this, [this] { Action(shown.tapped)(); });
  }

  void Load(Shown loaded) {
    shown = std::move(loaded);
    object.Get<Group>().alpha = shown.isDone || shown.isComingSoon ? 0.6f : 1;
    groupComingSoon->SetShown(shown.isComingSoon);
    groupUnlocked->SetShown(!shown.isComingSoon);
    rewardCells->Show(shown.rewards);
    groupPoint->SetShown(shown.points > 0);
    textQuestPoint->text = std::to_string(shown.points);
    textDescription->text = shown.description;
    imgProgress->value = std::min(1.f, float(shown.progress) / float(std::max<std::int64_t>(shown.target, 1)));
    imgProgress->color = shown.isBarGolden ? "amber" : "moss";
    textProgress->text = shown.count;
    imgProgress->object.SetShown(!shown.count.empty());
    btClaim->object.SetShown(shown.isReady || (shown.alwaysShowsClaim && !shown.isDone));
    btClaim->SetInteractable(shown.isReady);
    btGoTo->object.SetShown(!shown.isReady && !shown.isDone && shown.canGoTo);
    btGoTo->SetInteractable(!shown.isLocked);
    labelCompleted->SetShown(shown.isDone);
  }

private:
  Ref<RewardRow> rewardCells;
  Ref<Text> textQuestPoint, textDescription, textProgress;
  Ref<Bar> imgProgress;
  Ref<Button> btGoTo, btClaim;
  Ref<Object> groupUnlocked, groupComingSoon, groupPoint, labelCompleted;
  Shown shown;
};
COMPONENT(ElementMission)

class CellRewardMission : public Component {
public:
  FIELDS(cellReward, textRequirePoint, objClaimed, objNotify)

  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      if (!MissionsOf(duration).IsReadyReward(index)) return cellReward->object.Get<Button>().clicked();  // what it is
      const RewardData reward = *Table().GetRewards(index);
      if (MissionsOf(duration).ClaimReward(index)) Pay({reward}, "mission_chest", EventID::ClaimMissionReward);
    });
  }

  void Load(MissionDuration of, int chest) {
    duration = of;
    index = chest;
    const bool isReady = MissionsOf(duration).IsReadyReward(index);
    cellReward->Load(*Table().GetRewards(index), !isReady);
    textRequirePoint->text = std::to_string(Table().GetRequirePoint(index));
    objClaimed->SetShown(MissionsOf(duration).IsClaimedReward(index));
    objNotify->SetShown(isReady);
  }

private:
  Ref<CellReward> cellReward;
  Ref<Text> textRequirePoint;
  Ref<Object> objClaimed, objNotify;
  MissionDuration duration = MissionDuration::Daily;
  int index = 0;
  const StaticMissionData& Table() const { return MissionsOf(duration).Table(); }
};
COMPONENT(CellRewardMission)

class ViewMissions : public Component {
public:
  MissionDuration duration = MissionDuration::Daily;
  FIELDS(duration, textTimeRefresh, textPointAccquired, imgProgressAccquired, rewardCells, missions)

  void OnCreate() override {
    Listen({EventID::CompleteMission, EventID::ClaimMissionReward, EventID::NewDay, EventID::NewWeek}, *this, [this] {
      if (object.Shown()) Refresh();
    });
  }
  void OnEnable() override {
    EveryChange(*this, [this] { Refresh(); });
    duration == MissionDuration::Daily ? ShowTimeToNewDay(*textTimeRefresh) : ShowTimeToNewWeek(*textTimeRefresh);
  }

private:
  Ref<Text> textTimeRefresh, textPointAccquired;
  Ref<Bar> imgProgressAccquired;
  Ref<Cells> rewardCells, missions;

  void Refresh() {
    MissionProgressData& all = MissionsOf(duration);
    all.SortByCompleted();
    std::vector<const UserMission*> known;
    for (const UserMission& mission : all.missions)
      if (mission.GetStaticData()) known.push_back(&mission);
    missions->Show<ElementMission>(known, [](ElementMission& row, const UserMission* mission) { Load(row, *mission); });
    rewardCells->Show<CellRewardMission>(
        all.Table().chestRewards,
        [this](CellRewardMission& cell, const RewardMissionData&, int index) { cell.Load(duration, index); });
    const int points = all.GetCompletedPoints();
    textPointAccquired->text = std::to_string(points);
    imgProgressAccquired->value = std::min(1.f, float(points) / float(all.Table().GetMaxPoint()));
  }

  static void Load(ElementMission& row, const UserMission& mission) {
    const MissionData& data = *mission.GetStaticData();
    const std::string count = mission.GetProgress() >= data.target
                                  ? Localize("Completed")
                                  : Format("{0:n0}/{1:n0}", mission.GetProgress(), data.target);
    row.Load({.description = data.GetDescription(),
              .rewards = {data.completedRewards},
              .points = data.point,
              .progress = mission.GetProgress(),
              .target = data.target,
              .count = mission.isClaimed ? "" : count,
              .isReady = mission.IsReady(),
              .isDone = mission.isClaimed,
              .canGoTo = true,
              .isLocked = !IsOpen(mission.Type()),
              .isComingSoon = data.isComingSoon,
              .tapped = [duration = mission.duration, type = mission.Type(), isReady = mission.IsReady()] {
                isReady ? Claim(duration, type) : GoTo(type);
              }});
  }

  static void Claim(MissionDuration duration, MissionType type) {
    UserMission* mission = MissionsOf(duration).GetData(type);
    if (!mission || !mission->Complete()) return;
    std::vector<RewardData> rewards{mission->GetStaticData()->completedRewards};
    if (duration == MissionDuration::Daily) rewards = WithEventEarnings(rewards, EventSource::MISSIONS);
    Pay(rewards, "mission", EventID::CompleteMission);
    if (duration == MissionDuration::Daily) PlayWidgetSound(AudioTag::SFX_COMPLETE);
  }
};
COMPONENT(ViewMissions)

class ViewAchievement : public Component {
public:
  FIELDS(achievements)

  void OnCreate() override {
    Listen(EventID::CompleteAchievement, *this, [this] { Refresh(); });
  }
  void OnEnable() override {
    EveryChange(*this, [this] { Refresh(); });
  }

private:
  Ref<Cells> achievements;

  void Refresh() {
    std::vector<const UserAchievement*> sorted;
    for (const auto& [type, achievement] : User().achievements.inventory)
      if (achievement.GetStaticData()) sorted.push_back(&achievement);
    std::ranges::stable_sort(sorted, {}, [](const UserAchievement* one) {
      return std::tuple(one->IsCompleted(), !one->IsReady(), one->type);
    });
    achievements->Show<ElementMission>(sorted, [](ElementMission& row, const UserAchievement* one) {
      row.Load({.description = one->GetDescription(),
                .rewards = one->GetCurMilestone().rewards,
                .progress = one->GetProgress(),
                .target = one->GetCurTarget(),
                .count = one->IsCompleted() ? Localize("Completed")
                                            : Format("{0:n0}/{1:n0}", one->GetProgress(), one->GetCurTarget()),
                .isReady = one->IsReady(),
                .isDone = one->IsCompleted(),
                .alwaysShowsClaim = true,
                .isBarGolden = one->IsReady() || one->IsCompleted(),
                .tapped = [type = one->type] { Claim(type); }});
    });
  }

  static void Claim(MissionType type) {
    UserAchievement* achievement = User().achievements.inventory.Find(type);
    if (!achievement) return;
    const std::vector<RewardData> rewards = achievement->GetCurMilestone().rewards;
    if (achievement->Claim()) Pay(rewards, "achievement", EventID::CompleteAchievement);
  }
};
COMPONENT(ViewAchievement)

class MenuMissions : public BaseUI {
public:
  FIELDS_OF(BaseUI, tabDaily, tabWeekly, tabAchievement)

  void OnCreate() override {
    Listen({EventID::CompleteMission, EventID::ClaimMissionReward, EventID::CompleteAchievement}, *this,
           [this] { CheckNotify(); });
  }
  void OnEnable() override { CheckNotify(); }

  void CheckNotify() override {
    for (const auto& [tab, isReady] : Tabs()) ShowDot(tab->object.Part("notify"), DotIf(isReady));
  }
  Dot Waiting() const override {
    return Strongest(Tabs(), [](const auto& tab) { return DotIf(tab.second); });
  }

private:
  Ref<Toggle> tabDaily, tabWeekly, tabAchievement;

  std::vector<std::pair<Ref<Toggle>, bool>> Tabs() const {  // and whether something can be claimed there
    return {{tabDaily, User().missions.daily.IsAnythingReady()},
            {tabWeekly, User().missions.weekly.IsAnythingReady()},
            {tabAchievement, User().achievements.IsAnythingReady()}};
  }
};
COMPONENT(MenuMissions)
}  // namespace
