#include "startup/net/db_guild.h"

#include "data/modes/guild_database.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "startup/net/db_service.h"
#include "startup/net/player_guild.h"

namespace {
const char* TrueOrFalse(bool flag) { return flag ? "true" : "false"; }

struct ResponseGetTopGuild {
  std::vector<GuildInfo> guilds;
  FIELDS(guilds)
};
struct ResponseGetGuildLog {
  std::vector<GuildLog> log;
  FIELDS(log)
};
struct ResponseGetGuildToken {
  std::optional<int> dailyBossToken;
  FIELDS(dailyBossToken)
};
struct GuildCheckInData {
  std::vector<MemberCheckInData> users;
  FIELDS(users)
};

// The server wraps its list: {"users":[...]}. What is asked for is the list.
template <class Response, class List>
DataCallback<Response> ListIn(List Response::* member, DataCallback<List> done) {
  return [member, done = std::move(done)](ServerResult result, const Response& answer) {
    if (done) done(result, answer.*member);
  };
}

std::string DayOf(bool isToday) { return isToday ? "" : "yesterday"; }

// Questions about his guild, by number.
int asked = 0, latestKept = 0;

// For what changes his guild: the answer to an earlier question may still show it as it was.
AnswerCallback Changing(AnswerCallback done) {
  return [done = std::move(done)](const ServerAnswer& answer) {
    if (answer.IsSuccess()) latestKept = asked;
    done(answer);
  };
}

// Whoever asked may have given up by now, but the player is out all the same. He may even be in another guild.
AnswerCallback Leaving(DoneCallback done) {
  return Changing([done = std::move(done), left = PlayerGuild::GetId()](const ServerAnswer& answer) {
    if (answer.IsSuccess() && (!PlayerGuild::Get() || PlayerGuild::GetId() == left))
      ThisRun<GuildOfRun>() = {.isGettingUserGuild = true};
    if (done) done(answer.IsSuccess());
  });
}

// He may have a guild now, though whoever asked may have given up; and a refusal may tell that an earlier try has
// brought him one. His game reads it before anybody is told, and the log of the guild that he wanted hears of him.
AnswerCallback Joining(MessageCallback tell, const std::string& wanted = "") {
  return Changing([done = AnswerCallback(std::move(tell)), wanted](const ServerAnswer& answer) {
    if (!answer.IsSuccess() && answer.Message() != GuildDatabase::ERROR_MESSAGE_USER_IN_OTHER_GUILD)
      return done(answer);
    ThisRun<GuildOfRun>().isGettingUserGuild = false;  // should no answer come, home asks again
    DBService::Instance()->dbGuild.GetUserGuild([done, answer, wanted, before = PlayerGuild::GetId()](bool) {
      if (before != wanted && PlayerGuild::GetId() == wanted)
        PlayerGuild::UpdateLog(User().profile.userName, GuildLogAction::Join);
      done(answer);
    });
  });
}
}  // namespace

// ---- finding one
void DBGuild::SearchGuildByName(const std::string& name, DataCallback<Guilds> done) {
  Get(PathWith("/guilds/search?q={0}", name), std::move(done));
}
void DBGuild::SearchGuildById(const std::string& guildId, DataCallback<std::optional<GuildInfo>> done) {
  Get(PathWith("/guilds?guild_id={0}", guildId), std::move(done));
}
void DBGuild::SearchRandomGuilds(DataCallback<Guilds> done) { Get("/guilds/random", std::move(done)); }
void DBGuild::GetTopGuild(DataCallback<Guilds> done) {
  Get("/guilds/top", ListIn(&ResponseGetTopGuild::guilds, std::move(done)));
}

// ---- joining and leaving
void DBGuild::CreateGuild(const std::string& name, int logoId, const std::string& description, bool isAutoAccept,
                          const std::string& notice, MessageCallback done) {
  PostForm("/guilds/create",
           {{"name", name},
            {"logoId", std::to_string(logoId)},
            {"description", description},
            {"isAutoAccept", TrueOrFalse(isAutoAccept)},
            {"notice", notice}},
           Joining(std::move(done)));
}
void DBGuild::RequestJoinGuild(const std::string& guildId, MessageCallback done) {
  PostForm("/guilds/request-join", {{"guildId", guildId}}, Joining(std::move(done), guildId));
}
void DBGuild::LeaveGuild(DoneCallback done) { Post("/guilds/leave", Leaving(std::move(done))); }

// ---- the player's own guild
void DBGuild::GetUserGuild(DoneCallback done) {
  constexpr float kPatience = 30;  // seconds; on a line that died unnoticed the chat would never ask again
  const DataCallback<std::optional<GuildInfo>> keep = [done, number = ++asked](ServerResult result, const auto& guild) {
    if (result.IsAnswered() && number > latestKept) {  // answers may overtake each other
      latestKept = number;
      ThisRun<GuildOfRun>().playerGuildInfo = guild;
      ThisRun<GuildOfRun>().isGettingUserGuild = true;
    }
    if (done) done(result.IsAnswered());
  };
  dataBaseService.Send({.timeout = kPatience}, "/guilds", keep);
}

void DBGuild::GetLog(DataCallback<std::vector<GuildLog>> done) {
  const DataCallback<std::vector<GuildLog>> keep = [done](ServerResult result, const std::vector<GuildLog>& log) {
    if (result && PlayerGuild::Get()) PlayerGuild::Get()->log = ToText(log);
    if (done) done(result, log);
  };
  Get("/guilds/log", ListIn(&ResponseGetGuildLog::log, keep));
}
void DBGuild::UpdateLog(const std::vector<GuildLog>& logs, DoneCallback done) {
  PostForm("/guilds/update/log", {{"log", ToText(logs)}}, std::move(done));
}
void DBGuild::IncreaseGuildExp(int exp, std::int64_t id) {
  Report(WithForm({{"exp", std::to_string(exp)}}), "/guilds/exp/increase", id);
}

void DBGuild::GetDailyToken(DoneCallback done) {
  const DataCallback<ResponseGetGuildToken> keep = [done](ServerResult result, const auto& answer) {
    if (answer.dailyBossToken && PlayerGuild::Get()) PlayerGuild::Get()->dailyBossToken = *answer.dailyBossToken;
    if (done) done(result.IsAnswered());
  };
  Get("/guilds/daily-boss-token", keep);
}
void DBGuild::IncreaseGuildToken(int tokens) {
  Report(WithForm({{"token", std::to_string(tokens)}}), "/guilds/daily-boss-token");
}

void DBGuild::SignInToday(DoneCallback done) { Post("/guilds/checkin", std::move(done)); }

void DBGuild::GetListMemberSignedIn(bool isToday, DataCallback<std::vector<MemberCheckInData>> done) {
  const DataCallback<std::vector<MemberCheckInData>> keep = [=](ServerResult result, const auto& users) {
    if (result && isToday) ThisRun<GuildOfRun>().checkedInMembers = users;
    if (done) done(result, users);
  };
  Get("/guilds/checkin/users?date=" + DayOf(isToday), ListIn(&GuildCheckInData::users, keep));
}
void DBGuild::GetNumberMemberSignedIn(bool isToday, AnswerCallback done) {
  Get("/guilds/checkin/count?date=" + DayOf(isToday), std::move(done));
}

// ---- for its leader
void DBGuild::ResponseJoinGuild(const std::string& userId, bool isAccept, MessageCallback done) {
  PostForm("/guilds/response-join", {{"accept", TrueOrFalse(isAccept)}, {"userId", userId}}, Changing(std::move(done)));
}
void DBGuild::DeclineAllRequests(DoneCallback done) { Post("/guilds/decline-all-requests", Changing(std::move(done))); }
void DBGuild::ChangeLeader(const std::string& leaderId, DoneCallback done) {
  PostForm("/guilds/member/leader", {{"leaderId", leaderId}}, Changing(std::move(done)));
}
void DBGuild::KickMember(const std::string& userId, DoneCallback done) {
  PostForm("/guilds/member/kick", {{"userId", userId}}, Changing(std::move(done)));
}
void DBGuild::DisbandGuild(DoneCallback done) { Post("/guilds/disband", Leaving(std::move(done))); }
void DBGuild::UpdateLogo(int logoId, DoneCallback done) {
  PostForm("/guilds/update/logo", {{"logoId", std::to_string(logoId)}}, Changing(std::move(done)));
}
void DBGuild::UpdateNotice(const std::string& notice, DoneCallback done) {
  PostForm("/guilds/update/notice", {{"notice", notice}}, Changing(std::move(done)));
}
void DBGuild::UpdateDescription(const std::string& description, DoneCallback done) {
  PostForm("/guilds/update/description", {{"description", description}}, Changing(std::move(done)));
}
void DBGuild::UpdateAutoAccept(bool isAutoAccept, DoneCallback done) {
  PostForm("/guilds/update/auto-accept", {{"isAutoAccept", TrueOrFalse(isAutoAccept)}}, Changing(std::move(done)));
}
void DBGuild::UpdateBuffs(const std::string& buffs, DoneCallback done) {
  PostForm("/guilds/update/buffs", {{"buffs", buffs}}, Changing(std::move(done)));
}
