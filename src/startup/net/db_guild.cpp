#include "startup/net/db_guild.h"

#include "data/dynamic_value.h"

namespace {
const char* TrueOrFalse(bool flag) { return flag ? "true" : "false"; }

// A server that wraps its list: {"users":[...]}. What is asked for is the list.
template <class T>
DataCallback<Dictionary<std::vector<T>>> ListIn(const char* member, DataCallback<std::vector<T>> done) {
  return [member, done = std::move(done)](bool isSuccess, const Dictionary<std::vector<T>>& answer) {
    const std::vector<T>* list = answer.Find(member);
    if (done) done(isSuccess, list ? *list : std::vector<T>());
  };
}

std::optional<GuildInfo>& PlayerGuild() { return DynamicValue::Instance().playerGuildInfo; }
}  // namespace

// ---- finding one
void DBGuild::SearchGuildByName(const std::string& name, DataCallback<Guilds> done) {
  Get(PathWith("/guilds/search?q={0}", name), std::move(done));
}
void DBGuild::SearchGuildById(const std::string& guildId, DataCallback<std::optional<GuildInfo>> done) {
  Get(PathWith("/guilds?guild_id={0}", guildId), std::move(done));
}
void DBGuild::SearchRandomGuilds(DataCallback<Guilds> done) { Get("/guilds/random", std::move(done)); }
void DBGuild::GetTopGuild(DataCallback<Guilds> done) { Get("/guilds/top", ListIn("guilds", std::move(done))); }

// ---- joining and leaving
void DBGuild::CreateGuild(const std::string& name, int logoId, const std::string& description, bool isAutoAccept,
                          const std::string& notice, MessageCallback done) {
  PostForm("/guilds/create",
           {{"name", name},
            {"logoId", std::to_string(logoId)},
            {"description", description},
            {"isAutoAccept", TrueOrFalse(isAutoAccept)},
            {"notice", notice}},
           std::move(done));
}
void DBGuild::RequestJoinGuild(const std::string& guildId, MessageCallback done) {
  PostForm("/guilds/request-join", {{"guildId", guildId}}, std::move(done));
}
void DBGuild::LeaveGuild(DoneCallback done) { Post("/guilds/leave", std::move(done)); }

// ---- the player's own guild
void DBGuild::GetUserGuild(DoneCallback done) {
  const DataCallback<std::optional<GuildInfo>> keep = [done](bool isSuccess, const std::optional<GuildInfo>& guild) {
    if (isSuccess) PlayerGuild() = guild;
    if (isSuccess) DynamicValue::Instance().isGettingUserGuild = true;
    if (done) done(isSuccess);
  };
  Get("/guilds", keep);
}

void DBGuild::GetLog(DataCallback<std::vector<GuildLog>> done) {
  const DataCallback<std::vector<GuildLog>> keep = [done](bool isSuccess, const std::vector<GuildLog>& log) {
    if (isSuccess && PlayerGuild()) PlayerGuild()->log = ToText(log);
    if (done) done(isSuccess, log);
  };
  Get("/guilds/log", ListIn("log", keep));
}
void DBGuild::UpdateLog(const std::vector<GuildLog>& logs, DoneCallback done) {
  PostForm("/guilds/update/log", {{"log", ToText(logs)}}, std::move(done));
}
void DBGuild::IncreaseGuildExp(int exp) { PostForm("/guilds/exp/increase", {{"exp", std::to_string(exp)}}, {}); }

void DBGuild::GetDailyToken(DoneCallback done) {
  const DataCallback<Dictionary<int>> keep = [done](bool isSuccess, const Dictionary<int>& answer) {
    const int* tokens = answer.Find("dailyBossToken");
    if (tokens && PlayerGuild()) PlayerGuild()->dailyBossToken = *tokens;
    if (done) done(isSuccess);
  };
  Get("/guilds/daily-boss-token", keep);
}
void DBGuild::IncreaseGuildToken(int tokens) {
  PostForm("/guilds/daily-boss-token", {{"token", std::to_string(tokens)}}, {});
}

void DBGuild::SignInToday(DoneCallback done) { Post("/guilds/checkin", std::move(done)); }

void DBGuild::GetListMemberSignedIn(bool isToday, DataCallback<std::vector<MemberCheckInData>> done) {
  const DataCallback<std::vector<MemberCheckInData>> keep = [=](bool isSuccess, const auto& users) {
    if (isSuccess && isToday) DynamicValue::Instance().checkedInMembers = users;
    if (done) done(isSuccess, users);
  };
  Get(isToday ? "/guilds/checkin/users?date=" : "/guilds/checkin/users?date=yesterday", ListIn("users", keep));
}

// ---- for its leader
void DBGuild::ResponseJoinGuild(const std::string& userId, bool isAccept, MessageCallback done) {
  PostForm("/guilds/response-join", {{"accept", TrueOrFalse(isAccept)}, {"userId", userId}}, std::move(done));
}
void DBGuild::DeclineAllRequests(DoneCallback done) { Post("/guilds/decline-all-requests", std::move(done)); }
void DBGuild::ChangeLeader(const std::string& leaderId, DoneCallback done) {
  PostForm("/guilds/member/leader", {{"leaderId", leaderId}}, std::move(done));
}
void DBGuild::KickMember(const std::string& userId, DoneCallback done) {
  PostForm("/guilds/member/kick", {{"userId", userId}}, std::move(done));
}
void DBGuild::DisbandGuild(DoneCallback done) { Post("/guilds/disband", std::move(done)); }
void DBGuild::UpdateLogo(int logoId, DoneCallback done) {
  PostForm("/guilds/update/logo", {{"logoId", std::to_string(logoId)}}, std::move(done));
}
void DBGuild::UpdateNotice(const std::string& notice, DoneCallback done) {
  PostForm("/guilds/update/notice", {{"notice", notice}}, std::move(done));
}
void DBGuild::UpdateDescription(const std::string& description, DoneCallback done) {
  PostForm("/guilds/update/description", {{"description", description}}, std::move(done));
}
void DBGuild::UpdateAutoAccept(bool isAutoAccept, DoneCallback done) {
  PostForm("/guilds/update/auto-accept", {{"isAutoAccept", TrueOrFalse(isAutoAccept)}}, std::move(done));
}
