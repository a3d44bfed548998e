// Who plays alone has company.
#include "server/made_up_players.h"

#include "data/modes/chat_message.h"
#include "data/records/bot_team.h"
#include "data/talents/talent_data.h"
#include "server_callers.h"

namespace {
class MadeUpPlayers : public ServerAloneTest {
protected:
  std::vector<MemberCheckInData> CheckIns(const Caller& member, const std::string& date) {
    return member.Read<std::vector<MemberCheckInData>>("/guilds/checkin/users?date=" + date, "users");
  }
};
}  // namespace

TEST_F(MadeUpPlayers, MeetANewcomerWithAboutThePowerThatHisLeagueAsks) {
  for (const auto& [league, power] :
       {std::pair{11, 60'000}, {12, 100'000}, {13, 200'000}, {14, 300'000}, {15, 450'000}}) {
    const auto opponents = LogIn("ada").Read<std::vector<PlayerArenaData>>(
        Format("/v2/arenas/opponents/{0}/league-{1}", arenaSeasons.KeyAt(now), league));
    ASSERT_EQ(opponents.size(), 10u);
    float sum = 0;
    for (const PlayerArenaData& opponent : opponents) {
      TeamDataTB team = GetTeamDataTB(opponent.heroes);
      team.otherModifiers = TalentUtils::GetModifierForAlly(TalentUtils::ConvertTalentData(opponent.talents));
      sum += team.GetBattlePower();
    }
    EXPECT_NEAR(sum / 10 / float(power), 1.1, 0.25) << "league " << league;
  }
}

TEST_F(MadeUpPlayers, AttackHimAlikeHoweverOftenHeLooks) {
  const auto recordsAfter = [&](int looks) {
    Open({});
    const DateTime start = now;
    const Caller ada = EnterArena("ada", 1000);
    Dictionary<ArenaRecordData> records;
    for (int look = 1; look <= looks; ++look) {
      now = start + TimeSpan::OfHours(24. * look / looks);
      records = ada.Read<Dictionary<ArenaRecordData>>("/v2/arenas/record/" + arena);
    }
    int points = 1000;
    std::vector<std::int64_t> times;
    for (const auto& [key, record] : records) {
      points += record.isOpponentWin ? -record.pointChanged : record.pointChanged;
      times.push_back(record.time);
      EXPECT_EQ(ada.Read<PlayerArenaData>("/arenas/" + arena + "?user_id=" + record.id).heroes.size(), 6u);
    }
    EXPECT_EQ(PointsOf(ada), points);
    EXPECT_TRUE(!records.empty() && records.begin()->second.isOpponentWin);  // a revenge to take
    now = start;
    return times;
  };
  EXPECT_EQ(recordsAfter(1).size(), 3u);
  EXPECT_EQ(recordsAfter(1), recordsAfter(12));
}

TEST_F(MadeUpPlayers, BeatNoTeamThatIsMuchStronger) {
  const std::string first = arenaSeasons.KeyAt(now) + "/league-10";  // begins with beginners
  for (const auto& [level, isBeaten] : {std::pair{30, true}, {200, false}}) {
    SCOPED_TRACE(level);
    PlayerArenaData defence{.nickName = "ada", .point = 1000};
    for (const HeroID hero :
         {HeroID::DALTON, HeroID::PAVEL, HeroID::ALLERIA, HeroID::RAIZIN, HeroID::MINA, HeroID::KAREN})
      defence.heroes.push_back({.id = hero, .level = level, .index = int(defence.heroes.size())});
    const Caller ada = LogIn(Format("ada {0}", level));
    ada.Do("/v2/arenas/" + first, ToText(defence));
    now = now + TimeSpan::OfDays(2);
    const auto records = ada.Read<Dictionary<ArenaRecordData>>("/v2/arenas/record/" + first);
    ASSERT_FALSE(records.empty());
    EXPECT_EQ(records.begin()->second.isOpponentWin, isBeaten);
    for (const auto& [key, record] : records) {
      const auto rival = ada.Read<PlayerArenaData>(Format("/arenas/{0}?user_id={1}", first, record.id));
      if (record.isOpponentWin) EXPECT_GE(rival.GetTotalCombatPower(), defence.GetTotalCombatPower() * 9 / 10);
    }
  }
}

TEST_F(MadeUpPlayers, LetHimIntoTheirGuildAndLiveInIt) {
  const Caller ada = LogIn("ada");
  const GuildInfo wanted = ada.Read<std::vector<GuildInfo>>("/guilds/search?q=Night_Lanterns").at(0);
  ada.Do("/guilds/request-join", "guildId=" + wanted.id);
  EXPECT_EQ(ada.Get("/guilds").body, "");
  now = now + TimeSpan::OfMinutes(1);
  const auto joined = ada.Read<GuildInfo>("/guilds");
  EXPECT_EQ(FromText<std::vector<GuildLog>>(joined.log).at(0).actionId, int(GuildLogAction::Join));
  EXPECT_EQ(ada.Read<GuildInfo>("/guilds"), joined);  // nothing happens twice

  now = now.AddDays(20);
  const auto guild = ada.Read<GuildInfo>("/guilds");
  EXPECT_GT(guild.exp, joined.exp);
  EXPECT_GE(CheckIns(ada, "yesterday").size(), 10u);
  EXPECT_GE(guild.dailyBossToken, int(CheckIns(ada, "").size()));
  const auto log = FromText<std::vector<GuildLog>>(guild.log);
  EXPECT_EQ(log.size(), 21u);
  for (const GuildLog& deed : log)
    for (const GuildMemberInfo& member : guild.members)
      if (member.profile.userName == deed.userName)
        EXPECT_GE(member.profile.lastDayLogin, deed.time.StartOfDay()) << "he is said to be away";
  for (const MemberCheckInData& checkIn : CheckIns(ada, ""))
    EXPECT_EQ(std::ranges::find(guild.members, checkIn.id, &GuildMemberInfo::id)->profile.lastDayLogin,
              now.StartOfDay());
}

TEST_F(MadeUpPlayers, ApplyToHisGuildAndAreFreeWhenItEnds) {
  const Caller ada = LogIn("ada");
  Found(ada, "Owls");
  now = now + TimeSpan::OfMinutes(1);
  const auto waiting = ada.Read<GuildInfo>("/guilds").pendingRequests;
  ASSERT_EQ(waiting.size(), 3u);
  for (const GuildMemberInfo& applicant : waiting)
    EXPECT_EQ(applicant.profile.lastDayLogin, now.StartOfDay()) << "he has just asked";
  ada.Do("/guilds/response-join", "accept=true&userId=" + waiting[0].id);
  ada.Do("/guilds/decline-all-requests");
  EXPECT_TRUE(ada.Read<GuildInfo>("/guilds").pendingRequests.empty());
  now = now.AddDays(1);
  const auto guild = ada.Read<GuildInfo>("/guilds");
  EXPECT_EQ(guild.members.size(), 2u);
  EXPECT_FALSE(guild.pendingRequests.empty());
  ada.Do("/guilds/leave");
  EXPECT_EQ(ada.Get("/guilds?guild_id=" + guild.id).body, "");
}

TEST_F(MadeUpPlayers, HaveSaidSomethingInEveryRoomAndHaveProfiles) {
  const Caller ada = LogIn("ada");
  ada.Do("/guilds/request-join", "guildId=" + ada.Read<std::vector<GuildInfo>>("/guilds/search?q=Oakenwatch").at(0).id);
  for (const std::string room : {"world", "guild-Oakenwatch", "recruitment"}) {
    const auto said = ada.Read<std::vector<ChatMessage>>("/chat/" + room + "?limit=50&after=0", "messages");
    ASSERT_GE(said.size(), 4u) << room;
    const auto profiles = ada.Read<std::vector<PlayerArenaData>>(
        Format("/arenas?user={0}&week={1}", said[0].senderId, arenaSeasons.KeyAt(now)));
    EXPECT_EQ(profiles.at(0).nickName, said[0].senderName);
  }
}

TEST_F(MadeUpPlayers, AnswerOnlyWhatWasJustAsked) {
  const Caller ada = LogIn("ada");
  const std::vector<std::string>& lines = MadeUpTable::Get().worldLines;
  for (int visit = 0; visit < 9; ++visit) now = now.AddDays(1), ada.Get("/chat/world?limit=1&after=0");
  const auto said = ada.Read<std::vector<ChatMessage>>("/chat/world?limit=100&after=0", "messages");  // newest first
  int answers = 0;
  for (std::size_t i = 0; i < said.size(); ++i) {
    const auto answer = std::ranges::find(lines, "> " + said[i].content);
    if (answer == lines.end()) continue;
    ++answers;
    ASSERT_LT(i + 1, said.size()) << said[i].content;
    EXPECT_EQ(said[i + 1].content, *(answer - 1));
  }
  EXPECT_GT(answers, 4);
}

TEST_F(MadeUpPlayers, TalkAtOddTimesAndSayNothingTwiceHoweverOftenHeLooks) {
  const DateTime begin = now;
  const Caller ada = LogIn("ada");
  std::vector<std::int64_t> times;
  for (; now < begin.AddDays(2); now = now + TimeSpan::OfMinutes(7)) {
    times.clear();
    for (const ChatMessage& message : ada.Read<std::vector<ChatMessage>>("/chat/world?limit=50&after=0", "messages"))
      times.push_back(message.time);
    EXPECT_LE(std::ranges::max(times), now.UnixMilliseconds());
  }
  std::ranges::sort(times);
  std::set<std::int64_t> minutesBetween;
  for (std::size_t i = 1; i < times.size(); ++i) minutesBetween.insert((times[i] - times[i - 1]) / 60'000);
  EXPECT_NEAR(double(times.size()), 10 + 2 * 24 * 60 / 83., 2);
  EXPECT_GT(minutesBetween.size(), times.size() / 2);
}

// The clock is his phone's, which was a year ahead.
TEST_F(MadeUpPlayers, DoNotWaitForADateThatWasWrong) {
  const DateTime today = now;
  now = today.AddDays(400);
  const Caller ada = LogIn("ada"), bo = LogIn("bo");
  const std::string world = "/chat/world?limit=50&after=0";
  ada.Do("/chat/world", ToText(ChatMessage{.time = now.UnixMilliseconds(), .senderName = "ada", .content = "Hello"}));
  ada.Do("/guilds/request-join",
         "guildId=" + ada.Read<std::vector<GuildInfo>>("/guilds/search?q=Night_Lanterns").at(0).id);
  Found(bo, "Owls");
  bo.Do("/guilds/update/log", "log=" + ToText(std::vector{GuildLog{now, "bo", int(GuildLogAction::Join)}}));

  now = today;
  for (const ChatMessage& message : ada.Read<std::vector<ChatMessage>>(world, "messages"))
    EXPECT_LE(message.time, now.UnixMilliseconds());
  const std::size_t said = ada.Read<std::vector<ChatMessage>>(world, "messages").size();
  EXPECT_EQ(FromText<std::vector<GuildLog>>(bo.Read<GuildInfo>("/guilds").log).at(0).time, now);
  now = now + TimeSpan::OfMinutes(1);
  EXPECT_EQ(ada.Read<GuildInfo>("/guilds").name, "Night_Lanterns");
  EXPECT_EQ(bo.Read<GuildInfo>("/guilds").pendingRequests.size(), 3u);
  now = now.AddDays(1);
  EXPECT_GT(ada.Read<std::vector<ChatMessage>>(world, "messages").size(), said);
  EXPECT_GE(CheckIns(ada, "").size(), 5u);
}
