// Guilds. Their texts for refusals are compared by the game.
#include <algorithm>

#include "server_call.h"

namespace {
constexpr std::size_t kMostMembers = 30;
constexpr const char *kNameExists = "guild's name exists", *kInOtherGuild = "user already exists in other guild",
                     *kIsFull = "guild was full member";

// ---- who is where
bool Has(const std::vector<GuildMemberInfo>& players, const std::string& id) {
  return std::any_of(players.begin(), players.end(), [&](const GuildMemberInfo& one) { return one.id == id; });
}
void Remove(std::vector<GuildMemberInfo>& players, const std::string& id) {
  std::erase_if(players, [&](const GuildMemberInfo& one) { return one.id == id; });
}

ServerGuild* GuildOf(ServerData& data, const std::string& playerId) {
  for (ServerGuild& guild : data.guilds)
    if (Has(guild.members, playerId)) return &guild;
  return nullptr;
}
ServerGuild& OwnGuild(ServerCall& call) {
  if (ServerGuild* guild = GuildOf(call.data, call.player->id)) return *guild;
  throw ServerRefusal("not in a guild");
}
ServerGuild& LedGuild(ServerCall& call) {
  ServerGuild& guild = OwnGuild(call);
  if (guild.leaderId != call.player->id) throw ServerRefusal("only the leader may do this");
  return guild;
}

void Join(ServerData& data, ServerGuild& guild, const std::string& playerId) {
  if (guild.members.size() >= kMostMembers) throw ServerRefusal(kIsFull);
  for (ServerGuild& other : data.guilds) Remove(other.pendingRequests, playerId);
  guild.members.push_back({.id = playerId});
}

// ---- what is shown
GuildInfo Shown(const ServerGuild& guild, const ServerCall& call) {
  GuildInfo shown = static_cast<const GuildInfo&>(guild);
  if (guild.lastBossToken < call.now.StartOfDay()) shown.dailyBossToken = 0;
  for (auto* players : {&shown.members, &shown.pendingRequests})
    for (GuildMemberInfo& player : *players)
      if (const ServerAccount* account = call.data.accounts.Find(player.id)) player.profile = account->Profile();
  return shown;
}

template <class Wanted>
std::vector<GuildInfo> GuildsThat(const ServerCall& call, Wanted wanted) {
  std::vector<GuildInfo> guilds;
  for (const ServerGuild& guild : call.data.guilds)
    if (wanted(guild)) guilds.push_back(Shown(guild, call));
  return guilds;
}

std::string ShowGuild(ServerCall& call) {  // the one of that id, else the player's own
  const std::string id = call.Query("guild_id");
  const auto found = GuildsThat(call, [&](const ServerGuild& guild) {
    return id.empty() ? Has(guild.members, call.player->id) : guild.id == id;
  });
  return found.empty() ? "" : ToText(found[0]);
}

std::string Lower(std::string text) {
  std::transform(text.begin(), text.end(), text.begin(),
                 [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
  return text;
}

std::string Search(ServerCall& call) {
  const std::string name = Lower(call.Query("q"));
  return ToText(GuildsThat(call, [&](const ServerGuild& guild) { return Lower(guild.name).find(name) != name.npos; }));
}

std::string Recommend(ServerCall& call) {
  constexpr std::size_t kMost = 10;
  auto guilds = GuildsThat(call, [](const ServerGuild& guild) { return guild.members.size() < kMostMembers; });
  Random(std::uint64_t(call.now.UnixMilliseconds())).Shuffle(guilds);
  guilds.resize(std::min(guilds.size(), kMost));
  return ToText(guilds);
}

std::string ShowTop(ServerCall& call) {
  Dictionary<std::vector<GuildInfo>> top;
  std::vector<GuildInfo>& guilds = top["guilds"] = GuildsThat(call, [](const ServerGuild&) { return true; });
  std::stable_sort(guilds.begin(), guilds.end(),
                   [](const GuildInfo& one, const GuildInfo& other) { return one.exp > other.exp; });
  return ToText(top);
}

// ---- joining and leaving
std::string Create(ServerCall& call) {
  const std::string name = call.Form("name");
  if (name.empty()) throw ServerRefusal("a guild needs a name");
  if (GuildOf(call.data, call.player->id)) throw ServerRefusal(kInOtherGuild);
  for (const ServerGuild& guild : call.data.guilds)
    if (Lower(guild.name) == Lower(name)) throw ServerRefusal(kNameExists);
  ServerGuild guild;
  guild.id = Format("guild-{0}-{1}", call.now.UnixMilliseconds(), call.player->id);
  guild.createdAt = call.now;
  guild.name = name;
  guild.logoId = call.Number("logoId");
  guild.leaderId = call.player->id;
  guild.isAutoAccept = call.Form("isAutoAccept") == "true";
  guild.description = call.Form("description");
  guild.notice = call.Form("notice");
  Join(call.data, guild, call.player->id);
  call.data.guilds.push_back(guild);
  return "";
}

std::string AskToJoin(ServerCall& call) {
  if (GuildOf(call.data, call.player->id)) throw ServerRefusal(kInOtherGuild);
  const std::string id = call.Form("guildId");
  for (ServerGuild& guild : call.data.guilds) {
    if (guild.id != id) continue;
    if (guild.members.size() >= kMostMembers) throw ServerRefusal(kIsFull);
    if (guild.isAutoAccept)
      Join(call.data, guild, call.player->id);
    else if (!Has(guild.pendingRequests, call.player->id))
      guild.pendingRequests.push_back({.id = call.player->id});
    return "";
  }
  throw ServerRefusal("no such guild", 404);
}

std::string AnswerWish(ServerCall& call) {
  ServerGuild& guild = LedGuild(call);
  const std::string id = call.Form("userId");
  if (GuildOf(call.data, id)) throw ServerRefusal(kInOtherGuild);
  if (!Has(guild.pendingRequests, id)) throw ServerRefusal("nobody asked");
  if (call.Form("accept") == "true")
    Join(call.data, guild, id);
  else
    Remove(guild.pendingRequests, id);
  return "";
}

std::string ChangeLeader(ServerCall& call) {
  ServerGuild& guild = LedGuild(call);
  if (!Has(guild.members, call.Form("leaderId"))) throw ServerRefusal("not a member");
  guild.leaderId = call.Form("leaderId");
  return "";
}

std::string Kick(ServerCall& call) {
  ServerGuild& guild = LedGuild(call);
  if (call.Form("userId") == guild.leaderId) throw ServerRefusal("leaders leave by themselves");
  Remove(guild.members, call.Form("userId"));
  return "";
}

std::string Disband(ServerCall& call) {
  const std::string id = LedGuild(call).id;
  std::erase_if(call.data.guilds, [&](const ServerGuild& guild) { return guild.id == id; });
  return "";
}

// ---- every day
std::string AddBossTokens(ServerCall& call) {
  ServerGuild& guild = OwnGuild(call);
  const int tokens = std::max(0, call.Number("token"));
  guild.dailyBossToken = Shown(guild, call).dailyBossToken + tokens;
  guild.lastBossToken = call.now;
  return "";
}

std::string CheckIn(ServerCall& call) {
  ServerGuild& guild = OwnGuild(call);
  const DateTime today = call.now.StartOfDay();
  std::erase_if(guild.checkIns, [&](const MemberCheckInData& one) { return one.createdAt < today.AddDays(-1); });
  for (const MemberCheckInData& one : guild.checkIns)
    if (one.id == call.player->id && one.createdAt >= today) throw ServerRefusal("checked in already");
  guild.checkIns.push_back({call.player->id, call.now});
  return "";
}

std::string ShowCheckIns(ServerCall& call) {
  const DateTime day = call.now.StartOfDay().AddDays(call.Query("date") == "yesterday" ? -1 : 0);
  Dictionary<std::vector<MemberCheckInData>> shown;
  std::vector<MemberCheckInData>& users = shown["users"];
  for (const MemberCheckInData& one : OwnGuild(call).checkIns)
    if (one.createdAt.StartOfDay() == day) users.push_back(one);
  return ToText(shown);
}

std::string KeepLog(ServerCall& call) {
  OwnGuild(call).log = ToText(FromText<std::vector<GuildLog>>(call.Form("log"), "log"));
  return "";
}
std::string ShowLog(ServerCall& call) {
  const std::string& log = OwnGuild(call).log;
  return R"({"log":)" + (log.empty() ? "[]" : log) + "}";
}

template <std::string GuildInfo::* kText>
std::string Rewrite(ServerCall& call, const char* name) {
  LedGuild(call).*kText = call.Form(name);
  return "";
}
}  // namespace

void LeaveGuilds(ServerData& data, const std::string& playerId) {
  for (ServerGuild& guild : data.guilds) {
    Remove(guild.members, playerId);
    Remove(guild.pendingRequests, playerId);
    if (guild.leaderId == playerId && !guild.members.empty()) guild.leaderId = guild.members[0].id;
  }
  std::erase_if(data.guilds, [](const ServerGuild& guild) { return guild.members.empty(); });
}

std::vector<ServerRoute> GuildRoutes() {
  return {
      {"GET", "/guilds", ShowGuild},
      {"GET", "/guilds/search", Search},
      {"GET", "/guilds/random", Recommend},
      {"GET", "/guilds/top", ShowTop},
      {"GET", "/guilds/log", ShowLog},
      {"GET", "/guilds/daily-boss-token",
       [](ServerCall& call) {
         return R"({"dailyBossToken":)" + std::to_string(Shown(OwnGuild(call), call).dailyBossToken) + "}";
       }},
      {"GET", "/guilds/checkin/users", ShowCheckIns},
      {"POST", "/guilds/create", Create},
      {"POST", "/guilds/request-join", AskToJoin},
      {"POST", "/guilds/response-join", AnswerWish},
      {"POST", "/guilds/decline-all-requests",
       [](ServerCall& call) { return LedGuild(call).pendingRequests.clear(), std::string(); }},
      {"POST", "/guilds/member/leader", ChangeLeader},
      {"POST", "/guilds/member/kick", Kick},
      {"POST", "/guilds/leave",
       [](ServerCall& call) { return OwnGuild(call), LeaveGuilds(call.data, call.player->id), std::string(); }},
      {"POST", "/guilds/disband", Disband},
      {"POST", "/guilds/update/logo",
       [](ServerCall& call) { return LedGuild(call).logoId = call.Number("logoId"), std::string(); }},
      {"POST", "/guilds/update/notice", [](ServerCall& call) { return Rewrite<&GuildInfo::notice>(call, "notice"); }},
      {"POST", "/guilds/update/description",
       [](ServerCall& call) { return Rewrite<&GuildInfo::description>(call, "description"); }},
      {"POST", "/guilds/update/auto-accept",
       [](ServerCall& call) {
         return LedGuild(call).isAutoAccept = call.Form("isAutoAccept") == "true", std::string();
       }},
      {"POST", "/guilds/update/log", KeepLog},
      {"POST", "/guilds/exp/increase",
       [](ServerCall& call) { return OwnGuild(call).exp += std::max(0, call.Number("exp")), std::string(); }},
      {"POST", "/guilds/daily-boss-token", AddBossTokens},
      {"POST", "/guilds/checkin", CheckIn},
  };
}
