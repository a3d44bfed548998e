// Arena and world boss: who competes in a league, and who leads.
#include <algorithm>

#include "data/modes/season.h"
#include "server_call.h"

namespace {
// The players of the season and league that the path names first. Only what a player can still ask for is kept.
template <class Players>
Players& PlayersOf(ServerCall& call, Dictionary<Players>& all, const Season& seasons,
                   Players (*make)(const std::string& season, const std::string& league)) {
  const std::string &season = call.Part(0), &league = call.Part(1);
  const std::string place = season + "/" + league;
  if (Players* players = all.Find(place)) return *players;
  const std::string current = seasons.KeyAt(call.now), last = seasons.KeyBefore(call.now);
  if (season != current && season != last) throw ServerRefusal("no such season", 404);
  if (league < "league-10" || league > "league-15" || league.size() != 9) throw ServerRefusal("no such league", 404);
  Dictionary<Players> kept;
  for (auto& [key, players] : all)
    if (key.starts_with(current) || key.starts_with(last)) kept[key] = std::move(players);
  all = std::move(kept);
  return all[place] = make(season, league);
}
ServerArena& ArenaOf(ServerCall& call) { return PlayersOf(call, call.data.arenas, arenaSeasons, MakeArena); }
ServerBossRanking& BossRankingOf(ServerCall& call) {
  return PlayersOf(call, call.data.bossRankings, worldBossSeasons, MakeBossRanking);
}

template <class Player, class Score>
std::string Leaders(Dictionary<Player> players, Score score, const std::string& limit) {
  const auto isBetter = [&](const auto& one, const auto& other) { return one.second.*score > other.second.*score; };
  std::stable_sort(players.begin(), players.end(), isBetter);
  Dictionary<Player> leaders;
  for (const auto& [id, player] : players)
    if (int(leaders.size()) < std::atoi(limit.c_str())) leaders[id] = player;
  return ToText(leaders);
}

// ---- arena
ServerArenaPlayer& OwnEntry(ServerCall& call) {
  if (ServerArenaPlayer* own = ArenaOf(call).Find(call.player->id)) return *own;
  throw ServerRefusal("not in this arena", 404);
}

std::string ShowArenaPlayer(ServerCall& call) {
  const ServerArenaPlayer* player = ArenaOf(call).Find(call.Query("user_id"));
  return player ? ToText(*player) : "";
}

std::string ShowInAllLeagues(ServerCall& call) {
  std::vector<ServerArenaPlayer> found;
  for (const auto& [place, players] : call.data.arenas)
    if (place.starts_with(call.Query("week") + "/"))
      if (const ServerArenaPlayer* player = players.Find(call.Query("user"))) found.push_back(*player);
  return ToText(found);
}

std::string ShowPoint(ServerCall& call) {
  const ServerArenaPlayer* player = ArenaOf(call).Find(call.Part(2));
  return player ? std::to_string(player->point) : "";
}

std::string KeepArenaPlayer(ServerCall& call) {
  const auto profile = call.Body<PlayerArenaData>();
  ServerArenaPlayer& own = ArenaOf(call)[call.player->id];
  static_cast<PlayerArenaData&>(own) = profile;  // his battles stay
  own.id = call.player->id;
  return "";
}

std::string KeepPoint(ServerCall& call) {
  OwnEntry(call).point = std::max(0, call.Body<Dictionary<int>>().at("point"));
  return "";
}

std::string KeepTeam(ServerCall& call) {
  OwnEntry(call).heroes = call.Body<std::vector<TurnBasedHeroData>>();
  return "";
}

std::string KeepTalents(ServerCall& call) {
  OwnEntry(call).talents = call.Body<IdMap<int>>();
  return "";
}

std::string FindOpponents(ServerCall& call) {  // those whose points are nearest
  constexpr std::size_t kMost = 10;
  const ServerArena& arena = ArenaOf(call);
  const ServerArenaPlayer* own = arena.Find(call.player->id);
  const int point = own ? own->point : 1000;
  std::vector<PlayerArenaData> others;
  for (const auto& [id, player] : arena)
    if (id != call.player->id && !player.heroes.empty()) others.push_back(player);
  std::stable_sort(others.begin(), others.end(), [&](const PlayerArenaData& one, const PlayerArenaData& other) {
    return std::abs(one.point - point) < std::abs(other.point - point);
  });
  others.resize(std::min(others.size(), kMost));
  return ToText(others);
}

std::string ShowRecords(ServerCall& call) {
  const ServerArenaPlayer* own = ArenaOf(call).Find(call.player->id);
  return own ? ToText(own->records) : "{}";
}

void AddRecord(ServerArenaPlayer& player, const ArenaRecordData& record, int point) {
  constexpr std::size_t kMost = 5;
  player.point = std::max(0, point);
  player.records[std::to_string(record.time)] = record;
  if (player.records.size() > kMost) player.records.Remove(player.records.begin()->first);
}

// One battle makes two records, each telling its owner whom he met. The report's "opponent" is the one who sends it, as
// the other one sees him.
std::string KeepBattle(ServerCall& call) {
  const auto report = call.Body<ArenaRecordDataBDService>();
  ServerArena& arena = ArenaOf(call);
  ServerArenaPlayer& own = OwnEntry(call);
  ServerArenaPlayer* other = arena.Find(report.opponentId);
  if (!other || other == &own) throw ServerRefusal("no such opponent");
  AddRecord(own,
            {.id = other->id,
             .avatarId = other->avatarId,
             .frameId = other->frameId,
             .nickName = report.nickName,
             .level = report.level,
             .time = report.time,
             .isOpponentWin = report.isOpponentWin,
             .pointChanged = report.pointChanged},
            report.arenaPoint);
  AddRecord(*other,
            {.id = own.id,
             .avatarId = own.avatarId,
             .frameId = own.frameId,
             .nickName = report.opponentNickName,
             .level = report.opponentLevel,
             .time = report.time,
             .isOpponentWin = !report.isOpponentWin,
             .pointChanged = report.opponentPointChanged},
            report.opponentArenaPoint);
  return "";
}

std::string KeepRevenge(ServerCall& call) {
  const std::string time = call.Body<Dictionary<std::string>>().at("battleTime");
  if (ArenaRecordData* record = OwnEntry(call).records.Find(time)) record->isRevenge = true;
  return "";
}

// ---- world boss
std::string ShowBossScore(ServerCall& call) {
  const PlayerWorldBossData* own = BossRankingOf(call).Find(call.player->id);
  return own ? ToText(*own) : "";
}

std::string KeepBossScore(ServerCall& call) {
  const auto score = call.Body<PlayerWorldBossData>();
  PlayerWorldBossData& own = BossRankingOf(call)[call.player->id];
  own = score;
  own.id = call.player->id;
  return "";
}
}  // namespace

std::vector<ServerRoute> RankingRoutes() {
  return {
      {"GET", "/leaderboard/arenas/{}/{}",
       [](ServerCall& call) { return Leaders(ArenaOf(call), &ServerArenaPlayer::point, call.Query("limit")); }},
      {"GET", "/arenas", ShowInAllLeagues},
      {"GET", "/arenas/{}/{}", ShowArenaPlayer},
      {"GET", "/arenas/point/{}/{}/{}", ShowPoint},
      {"POST", "/v2/arenas/{}/{}", KeepArenaPlayer},
      {"PUT", "/arenas/{}/{}", KeepPoint},
      {"PUT", "/arenas/team/{}/{}", KeepTeam},
      {"POST", "/arenas/talents/{}/{}", KeepTalents},
      {"PUT", "/arenas/revenge/{}/{}", KeepRevenge},
      {"GET", "/v2/arenas/opponents/{}/{}", FindOpponents},
      {"GET", "/v2/arenas/record/{}/{}", ShowRecords},
      {"POST", "/v2/arenas/record/{}/{}", KeepBattle},
      {"GET", "/v2/leaderboard/worldboss/{}/{}",
       [](ServerCall& call) { return Leaders(BossRankingOf(call), &PlayerWorldBossData::score, call.Query("limit")); }},
      {"GET", "/v2/worldboss/{}/{}", ShowBossScore},
      {"POST", "/v2/worldboss/{}/{}", KeepBossScore},
  };
}
