// The rules of guilds, and their log.
#include "core/ids/items.h"
#include "core/master_info.h"
#include "data/modes/dynamic_value.h"
#include "data/modes/guild_database.h"
#include "data/profile/account_level.h"
#include "data/profile/vip_data.h"
#include "data/records/user_guild_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "engine/animation/puppet.h"
#include "server_fixture.h"
#include "startup/net/player_guild.h"

TEST(GuildRules, GiveLevelsByExperience) {
  const GuildDatabase rules{.expLevels = {0, 100, 300}};
  for (const auto& [exp, level, progress] : {std::tuple(0, 1, 0.f), {150, 2, .25f}, {300, 3, 1.f}, {999, 3, 1.f}}) {
    EXPECT_EQ(rules.GetGuildLevelByExp(exp), level);
    EXPECT_FLOAT_EQ(rules.GetGuildLevelProgressByExp(exp), progress);
  }
  EXPECT_EQ(GuildDatabase().MaxLevel(), 1);
}

TEST(GuildRules, HaveALogoForEveryIdAndARewardForEnoughMembers) {
  const GuildDatabase rules{.defaultLogo = "none",
                            .logos = {"a", "b"},
                            .checkinRewards = {{{0, {{ItemType::GOLD, 7}}}, 2}, {{5, {{ItemType::GOLD, 9}}}, 10}}};
  EXPECT_EQ(rules.GetGuildLogo(-1) + rules.GetGuildLogo(1) + rules.GetGuildLogo(2), "nonebnone");
  EXPECT_FALSE(rules.GetCheckinRewardData(1));
  EXPECT_EQ(ToText(rules.GetCheckinRewardData(9)->GetRewards()), ToText(std::vector<RewardData>{{ItemType::GOLD, 7}}));
  EXPECT_EQ(ToText(rules.GetCheckinRewardData(30)->GetRewards()),
            ToText(std::vector<RewardData>{{ItemType::TOKEN_GUILD, 5}, {ItemType::GOLD, 9}}));
}

TEST(GuildRules, EnrageTheBossStepByStep) {
  const GuildDatabase rules{.bossPowerData = {{{1}, 0}, {{2}, 100}, {{3}, 300}}};
  for (const auto& [damage, rage, next, progress] : {std::tuple(0.f, 0, 100, 0.f),
                                                     {99.f, 0, 100, .99f},
                                                     {100.f, 1, 300, 0.f},
                                                     {150.f, 1, 300, .25f},
                                                     {5e9f, 2, 300, 1.f}}) {
    SCOPED_TRACE(damage);
    EXPECT_EQ(rules.GetBossRageCount(damage), rage);
    EXPECT_EQ(rules.GetNextLevelBossPowerData(damage)->takenDamage, next);
    EXPECT_FLOAT_EQ(rules.GetCurDamageBossProgress(damage), progress);
    EXPECT_EQ(rules.GetGuildBossRewards(damage).at(0).quantity, rage + 1);
  }
}

using GuildBossOfToday = PlayerTest;

TEST_F(GuildBossOfToday, ComesAtMidnightAlsoToWhoIsChoosingHisTeam) {
  GoTo(DateTime(2024, 5, 15));
  KeepManagers();
  DynamicValue::Instance().curGameMode = GameMode::GUILD_BOSS;
  const Puppet& boss = Object::Instantiate("ui/ui_prepare_battle_tb").Part("guildBoss").Get<Puppet>();
  for (const int day : {15, 16}) {
    GoTo(DateTime(2024, 5, day));
    EXPECT_EQ(boss.puppet, GuildDatabase::GetTodayBossPuppet());
  }
}

TEST_F(GuildBossOfToday, BringsBattlesBagsAndACheckInAnew) {
  GoTo(DateTime(2024, 5, 15));
  user.guild.PlayGuildBoss();
  user.guild.ClaimBossReward(0);
  user.guild.CheckInToday("Lanterns");
  GoTo(DateTime(2024, 5, 16));
  EXPECT_EQ(user.guild.countPlayedBoss, 0);
  EXPECT_TRUE(user.guild.claimedRewardBoss.empty());
  EXPECT_FALSE(user.guild.isCheckedIn);
}

using GuildFounding = ServerTest;

TEST_F(GuildFounding, TakesLevel50Vip3And500Gems) {
  KeepManagers();
  LogIn("ada");
  Object& view = Object::Instantiate("ui/ui_guild").Part("viewCreate");
  view.Show();
  view.Part("ipfName").Get<InputField>().SetValue("Lanterns");
  view.Part("ipfDescription").Get<InputField>().SetValue("Hi");
  for (const auto& [level, vip, gems, asked] :
       {std::tuple(49, 3, 500, 0), {50, 2, 500, 0}, {50, 3, 499, 0}, {50, 3, 500, 1}}) {
    user.profile.exp = GameData::staticData.accountLevels->expLevels.at(std::size_t(level - 1));
    user.profile.vipPoints = GameData::staticData.vip->GetData(vip)->point;
    user.items.gem = gems;
    view.Part("btCreate").Get<Button>().clicked();
    PlayWithServer(.2);
    EXPECT_EQ(CountRequests("POST /guilds/create"), asked) << level << " " << vip << " " << gems;
  }
}

namespace {
class GuildLogs : public ServerTest {
protected:
  GuildLogs() {
    GoTo(DateTime(2024, 5, 15));
    LogIn("ada");
    Told([&](DoneCallback done) {
      Server().dbGuild.CreateGuild("Lanterns", 0, "Hi", false, "", [done](bool isMade, auto&) { done(isMade); });
    });
    Told([&](DoneCallback done) { Server().dbGuild.GetUserGuild(done); });
  }
  std::vector<GuildLog> OnServer() {
    PlayWithServer(.2);
    return Told<std::vector<GuildLog>>([&](auto done) { Server().dbGuild.GetLog(done); }).second;
  }
};
}  // namespace

TEST_F(GuildLogs, TellHowLongAgoAndWhat) {
  const auto told = [](double minutesAgo, int action, const char* name = "Bo") {
    return GuildLog{MasterInfo::GetCurrentDateTime() - TimeSpan::OfMinutes(minutesAgo), name, action, 1234567}
        .GetDescription();
  };
  EXPECT_EQ(told(.5, 1), "1m ago\n<color=yellow>Bo</color> joined our Guild");
  EXPECT_EQ(told(59, 3, "<size=900>"), "59m ago\n<color=yellow>size=900</color> was kicked from Guild");
  EXPECT_EQ(told(25 * 60, 10),
            "25h ago\n<color=yellow>Bo</color> dealt <color=red>1,234,567</color> damage to Guild Boss");
  EXPECT_EQ(told(60, 7), "1h ago\n");
  EXPECT_EQ(told(60, 0), "");
}

TEST_F(GuildLogs, KeepTheNewest21AndTakeOneAtATime) {
  for (int i = 1; i <= 22; ++i) {
    PlayerGuild::UpdateLog("Bo", GuildLogAction::DealDamageGuildBoss, i);
    PlayerGuild::UpdateLog("Cy", GuildLogAction::Join);
    PlayWithServer(.2);
  }
  const std::vector<GuildLog> log = OnServer();
  ASSERT_EQ(log.size(), 21u);
  EXPECT_EQ(log.front().value, 22);
  EXPECT_EQ(log.back().value, 2);
}

TEST_F(GuildLogs, AreNotReplacedWhenTheyCannotBeRead) {
  PlayerGuild::UpdateLog("Bo", GuildLogAction::Join);
  PlayWithServer(.2);
  for (const int status : {200, 500}) {
    standIn.Add({.method = "GET", .path = "/guilds/log", .status = status, .body = "?", .isOnce = true});
    PlayerGuild::UpdateLog("Cy", GuildLogAction::Join);
    EXPECT_EQ(OnServer().at(0).userName, "Bo");
  }
  PlayerGuild::UpdateLog("Di", GuildLogAction::Join);
  EXPECT_EQ(OnServer().size(), 2u);
}

TEST_F(GuildLogs, KeepWhatHisGameHasNotRead) {
  PlayerGuild::UpdateLog("Bo", GuildLogAction::Join);
  PlayWithServer(.2);
  for (const char* answer : {"{}", R"({"log":null})"}) {
    standIn.Add({.method = "GET", .path = "/guilds/log", .status = 200, .body = answer, .isOnce = true});
    PlayerGuild::UpdateLog("Cy", GuildLogAction::Join);
    PlayWithServer(.2);
  }
  const std::vector<GuildLog> log = OnServer();
  ASSERT_FALSE(log.empty());
  EXPECT_EQ(log.front().userName, "Cy");
  EXPECT_EQ(log.back().userName, "Bo");
}
