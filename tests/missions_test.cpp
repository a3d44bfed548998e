/*
 * Checks how missions and achievements count, pay and survive a reload. The fixture begins with
 * forgotten records and fresh daily missions, and the tests then move progress by posting events,
 * by calling Count, or by changing the campaign records that progress is read from. Completing a
 * mission gives points, and these open the chests that ClaimReward pays. Daily and weekly missions
 * hang on the same user, so a new day can be checked against a week that goes on.
 */
#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/ids/event_id.h"
#include "data/missions/achievement_data.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_achievement_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_mission_data.h"
#include "data/rules/mission_object.h"
#include "data/user_data.h"
#include "engine_fixture.h"

namespace {
class Missions : public EngineTest {
protected:
  Missions() {
    Object::Instantiate("config/game_config");
    User().Forget();
    user.missions.RefreshNewDay();
    user.achievements.InitData();
  }
  ~Missions() override { User().Forget(); }

  // Only for missions on today's list: the result of the search is dereferenced unchecked.
  UserMission& Mission(MissionType type) { return *user.missions.daily.GetData(type); }

  // Set before the constructor's body runs, though it stands below it, so the body may already use
  // it.
  UserData& user = User();
};
}  // namespace

TEST_F(Missions, CountWhatHappens) {
  Object& tracker = Object::Create("tracker");
  for (const UserMission& mission : user.missions.daily.missions) {
    MissionObject& object = Object::Create("mission", &tracker).Add<MissionObject>();
    object.Init(mission.Type());
    object.RegisterListeners();
  }
  PostEvent(EventID::OpenChest, 10);
  PostEvent(EventID::SpinStart);
  DynamicValue::Instance().curGameMode = GameMode::BOSS;
  PostEvent(EventID::BeginBattle, GameMode::BOSS);
  EXPECT_EQ(Mission(MissionType::OPEN_CHEST).progress, 10);
  EXPECT_EQ(Mission(MissionType::LUCKY_SPIN).progress, 1);
  EXPECT_EQ(Mission(MissionType::BATTLE_BOSS).progress, 1);
  EXPECT_EQ(Mission(MissionType::BATTLE_CAMPAIGN).progress, 0);

  // The count must be 1 after this: 11 would mean that the old day's 10 remained, 0 that the
  // listeners still feed yesterday's missions.
  user.missions.RefreshNewDay();
  PostEvent(EventID::OpenChest, 1);
  EXPECT_EQ(Mission(MissionType::OPEN_CHEST).progress, 1) << "a new day's missions are counted as well";
}

TEST_F(Missions, OfAWeekOutliveItsDays) {
  user.missions.RefreshNewWeek();
  UserMission& spins = *user.missions.weekly.GetData(MissionType::LUCKY_SPIN);
  const int target = spins.GetStaticData()->target;
  // One short of the target, so that the single count after the change of day decides whether the
  // week's progress was kept.
  user.missions.Count(MissionType::LUCKY_SPIN, target - 1);
  user.missions.RefreshNewDay();
  EXPECT_EQ(Mission(MissionType::LUCKY_SPIN).progress, 0);
  EXPECT_FALSE(spins.IsReady());
  user.missions.Count(MissionType::LUCKY_SPIN, 1);
  EXPECT_TRUE(spins.Complete());
  EXPECT_EQ(user.missions.weekly.GetCompletedPoints(), spins.GetStaticData()->point);
  EXPECT_EQ(user.missions.daily.GetCompletedPoints(), 0);
  user.missions.RefreshNewWeek();
  EXPECT_EQ(user.missions.weekly.GetCompletedPoints(), 0);
}

TEST_F(Missions, PayOnceAndOpenTheirChestsOnce) {
  EXPECT_FALSE(Mission(MissionType::BATTLE_CAMPAIGN).Complete());
  EXPECT_FALSE(user.missions.daily.ClaimReward(0));
  for (int battle = 0; battle < 3; ++battle) user.campaign.Play();
  user.missions.daily.SortByCompleted();
  EXPECT_EQ(user.missions.daily.missions.front().Type(), MissionType::BATTLE_CAMPAIGN)
      << "what can be claimed is on top";
  EXPECT_TRUE(Mission(MissionType::BATTLE_CAMPAIGN).Complete());
  EXPECT_FALSE(Mission(MissionType::BATTLE_CAMPAIGN).Complete());

  EXPECT_TRUE(user.missions.daily.ClaimReward(0)) << "three battles open the first chest: a lesson shows it";
  EXPECT_FALSE(user.missions.daily.ClaimReward(0));
  EXPECT_FALSE(user.missions.daily.ClaimReward(1));
  ExpectError("Invalid index=5");
  EXPECT_FALSE(user.missions.daily.ClaimReward(5)) << "a chest that isn't there";
}

TEST_F(Missions, LeadToNoChallengeThatIsStillLocked) {
  // Sets the stage, builds a fresh mission list and counts the usable btGoTo buttons below it, so
  // lists built earlier don't add to the number.
  const auto waysAtStage = [&](int stage) {
    user.campaign.currentStageId = stage;
    const auto buttons = Object::Instantiate("cells/missions").FindBelow<Button>();
    return std::ranges::count_if(buttons,
                                 [](const Button* one) { return one->object.name == "btGoTo" && one->Interactable(); });
  };
  EXPECT_EQ(waysAtStage(112), waysAtStage(201) - 2) << "boss hunting and gold farming";
}

TEST_F(Missions, OfOldAndNewerSavesAreKept) {
  // The text claims its chests as "0" and as "z1", and both forms must be read, as chests 0 and 1.
  // Type 77 is unknown and is dropped with two errors, which leaves one mission of two.
  user.missions = FromText<UserMissionData>(
      R"({"daily": {"duration": 0, "missions": [{"type": 11, "progress": 4}, {"type": 77, "progress": 1}],
                    "claimedChests": ["0", "z1"]}})",
      "save", Reading::SAVE);
  ExpectError("Not found mission=77");
  ExpectError("Mission Invalid=77");
  user.missions.ValidateData();
  ASSERT_EQ(user.missions.daily.missions.size(), 1u);
  EXPECT_EQ(Mission(MissionType::OPEN_CHEST).progress, 4);
  EXPECT_TRUE(user.missions.daily.IsClaimedReward(0) && user.missions.daily.IsClaimedReward(1));
}

TEST_F(Missions, AchievementsAreClaimedOneMilestoneAfterTheOther) {
  UserAchievement& maps = user.achievements.inventory.at(MissionType::COMPLETE_CAMPAIGN_MAP);
  user.campaign.currentStageId = 120;  // the last one of the first map
  EXPECT_FALSE(maps.Claim());
  user.campaign.isPassedCurrentStage = true;
  EXPECT_EQ(maps.GetProgress(), 1) << "before he goes on to the next map";
  // Stage 305 lies on the third map, so two maps are won: two milestones can be claimed and a
  // third claim fails.
  user.campaign.currentStageId = 305;
  EXPECT_EQ(maps.GetDescription(), "Win the first campaign map");
  EXPECT_TRUE(maps.Claim());
  EXPECT_EQ(maps.GetDescription(), "Win 2 campaign maps");
  EXPECT_TRUE(maps.Claim());
  EXPECT_FALSE(maps.Claim());

  // Three kinds of damage at once: more claims than there are milestones, a type without data, and
  // a missing achievement. Afterwards the size must match the static data again.
  maps.claimedTimes = 99;
  user.achievements.inventory[999].type = MissionType(999);
  user.achievements.inventory.Remove(MissionType::HERO_LEVEL);
  ExpectError("Remove invalid achievement=999");
  user.achievements.ValidateData();
  EXPECT_EQ(user.achievements.inventory.size(), GameData::staticData.achievements->size());
  EXPECT_TRUE(user.achievements.inventory.at(MissionType::COMPLETE_CAMPAIGN_MAP).IsCompleted());
  for (const auto& [type, achievement] : user.achievements.inventory) achievement.GetProgress();  // all have one
}
