// The arena. Games fight the battles and reckon the points; the server holds both to what one battle can do.
#include <algorithm>
#include <limits>

#include "core/ids/heroes.h"
#include "core/static_value.h"
#include "made_up_deeds.h"
#include "made_up_players.h"
#include "ranking.h"

namespace {
// ---- what may be sent
void RequireTeam(const std::vector<TurnBasedHeroData>& heroes) {
  constexpr int kMostId = 1'000'000, kMostItemLevel = 1000;
  bool isTaken[TeamDataTB::kPlaces] = {};
  for (const TurnBasedHeroData& hero : heroes) {
    Require(hero.id != HeroID::NONE, "a slot needs a hero");
    RequireWithin("a slot", hero.index, 0, TeamDataTB::kPlaces - 1);
    Require(!std::exchange(isTaken[hero.index], true), "a slot holds one hero");
    RequireWithin("a hero's level", hero.level, 1, StaticValue::MAX_LEVEL_UPGRADE_TEAM);
    RequireWithin("a hero's gemstones", std::int64_t(hero.gemstones.size()), 0, 3);
    RequireWithin("a hero's gears", std::int64_t(hero.gears.size()), 0, 4);
    RequireWithin("outfitId", hero.outfitId, 0, kMostId);
    RequireWithin("artifactId", hero.artifactId, 0, kMostId);
    RequireWithin("artifactLevel", hero.artifactLevel, 0, kMostItemLevel);
    RequireWithin("signatureItemLevel", hero.signatureItemLevel, 0, kMostItemLevel);
  }
}

void RequireTalents(const IdMap<int>& talents) {
  RequireWithin("the number of talents", std::int64_t(talents.size()), 0, 200);
  for (const auto& [id, level] : talents)
    RequireWithin("a talent's level", level, 0, StaticValue::MAX_LEVEL_TALENT_TIER_R);
}

void RequireArenaPlayer(const PlayerArenaData& player) {
  RequireFace(player.nickName, player.level, player.avatarId, player.frameId);
  RequireWithin("vipPoints", player.vipPoints, 0, std::numeric_limits<int>::max());
  RequireWithin("ownedOutfits", player.ownedOutfits, 0, 1000);
  RequireWithin("the days of dailyPlayed", std::int64_t(player.dailyPlayed.size()), 0, arenaSeasons.days);
  for (const auto& [day, battles] : player.dailyPlayed)
    RequireWithin("a day's battles", battles, 0, StaticValue::DAILY_LIMIT_ARENA_BATTLES);
  RequireTeam(player.heroes);
  RequireTalents(player.talents);
}

// ---- looking
ArenaRanking ArenaInPath(ServerCall& call) {
  ArenaRanking arena(call);
  CatchUpWithArena(arena);
  return arena;
}

// Attacks on him arrive while he is in the lobby, never between a battle and its report.
ArenaRanking ArenaInLobby(ServerCall& call) {
  ArenaRanking arena = ArenaInPath(call);
  CatchUpWithAttacks(arena, call.player);
  return arena;
}

std::string RecordsOf(ServerCall& call, const Ranking::Entry& entry) {
  return JsonObjectOf(call.db.All<std::tuple<std::string, std::string>>(
      "SELECT time, record FROM battles WHERE entry = ?1", entry.number));
}

std::string ShowArenaPlayer(ServerCall& call) {
  const auto entry = ArenaInLobby(call).Find(call.Query("user_id"));
  if (!entry) return "";
  return *call.db.One<std::string>("SELECT json_set(?1, '$.records', json(?2))", entry->profile,
                                   RecordsOf(call, *entry));
}

std::string ShowInAllLeagues(ServerCall& call) {
  const std::string id = call.Query("user"), season = call.Query("week");
  if (const MadeUpPlayer* player = MadeUpPlayer::Find(id)) CatchUpWithArena({call, season, player->league});
  std::vector<std::string> profiles;
  for (int league = Ranking::kLowestLeague; league <= Ranking::kHighestLeague; ++league)
    if (const auto entry = ArenaRanking(call, season, league).Find(id)) profiles.push_back(entry->profile);
  return JsonListOf(profiles);
}

std::string ShowPoint(ServerCall& call) {
  const auto entry = ArenaInPath(call).Find(call.Part(2));
  return entry ? std::to_string(entry->score) : "";
}

std::string FindOpponents(ServerCall& call) {
  constexpr std::size_t kMostOpponents = 10;
  const ArenaRanking arena = ArenaInPath(call);
  const auto own = arena.Find(call.player);
  std::vector<std::string> others = arena.Neighbours(call.player, own ? own->score : StaticValue::DEFAULT_ARENA_POINT);
  Random(std::uint64_t(call.now.UnixMilliseconds())).Shuffle(others);
  others.resize(std::min(others.size(), kMostOpponents));
  return JsonListOf(others);
}

std::string ShowRecords(ServerCall& call) {
  const auto own = ArenaInLobby(call).Find(call.player);
  return own ? RecordsOf(call, *own) : "{}";
}

// ---- the player's own entry
Ranking::Entry OwnEntry(const ArenaRanking& arena) {
  const auto own = arena.Find(arena.call.player);
  Require(own.has_value(), "not in this arena", 404);
  return *own;
}

// He says with how many points he enters. From then on his game's number is older than the server's: he may have been
// attacked since.
void KeepArenaPlayer(ServerCall& call) {
  constexpr int kMostFirstPoints = 3000;
  const ArenaRanking arena = ArenaInPath(call);
  auto player = call.Body<PlayerArenaData>();
  RequireArenaPlayer(player);
  player.id = call.player;
  if (const auto own = arena.Find(call.player))
    player.point = int(own->score);
  else
    Require(arena.IsRunning() && player.point >= 0 && player.point <= kMostFirstPoints, "nobody enters like this");
  arena.KeepPlayer(player);
}

// For a battle that he left. What his game says that he has left is older than what is known here: he may have won
// since, or been attacked.
void LowerPoint(ServerCall& call) {
  const ArenaRanking arena(call);
  OwnEntry(arena);
  arena.AddPoints(call.player, -StaticValue::ARENA_POINT_DECREASE_ON_QUIT);
}

template <class Part>
void KeepPart(ServerCall& call, Part PlayerArenaData::* part) {
  const ArenaRanking arena(call);
  auto player = FromText<PlayerArenaData>(OwnEntry(arena).profile);
  player.*part = call.Body<Part>();
  RequireArenaPlayer(player);
  arena.KeepPlayer(player);
}

// ---- battles
// Of the report only the outcome and the two changes count: totals may have moved meanwhile, and names are known.
void KeepBattle(ServerCall& call) {
  constexpr int kMostChange = 32;  // a season's first wins count twice
  const ArenaRanking arena = ArenaInPath(call);
  const auto report = call.Body<ArenaRecordDataBDService>();
  RequireWithin("pointChanged", report.pointChanged, 0, report.isOpponentWin ? kMostChange : 2 * kMostChange);
  RequireWithin("opponentPointChanged", report.opponentPointChanged, 0, kMostChange);
  arena.RequireOpen();
  OwnEntry(arena);
  if (!call.IsFirst(Format("battle {0} {1}", report.time, report.opponentId))) return;
  call.Count("battles", StaticValue::DAILY_LIMIT_ARENA_BATTLES + 1);  // one may have begun yesterday

  const std::int64_t latest = (call.now + TimeSpan::OfMinutes(10)).UnixMilliseconds();  // clocks differ
  const DateTime time =
      DateTime::FromUnixMilliseconds(std::clamp(report.time, arena.Start().UnixMilliseconds(), latest));
  if (report.isOpponentWin)
    arena.Record({report.opponentId, call.player, report.opponentPointChanged, report.pointChanged, time});
  else
    arena.Record({call.player, report.opponentId, report.pointChanged, report.opponentPointChanged, time});
}

struct RevengeReport {
  std::string battleTime;
  FIELDS(battleTime)
};
void KeepRevenge(ServerCall& call) {  // the record may have made room for newer ones by now
  call.db.Run(
      "UPDATE battles SET record = json_set(record, '$.isRevenge', json('true')) WHERE entry = ?1 AND time = ?2",
      OwnEntry(ArenaRanking(call)).number, call.Body<RevengeReport>().battleTime);
}

const ServerRoutes kArenaRoutes({
    {"GET", "/leaderboard/arenas/{}/{}", [](ServerCall& call) { return ArenaInLobby(call).Leaders(); },
     CallerMust::NOTHING},
    {"GET", "/arenas", ShowInAllLeagues},
    {"GET", "/arenas/{}/{}", ShowArenaPlayer},
    {"GET", "/arenas/point/{}/{}/{}", ShowPoint},
    {"POST", "/v2/arenas/{}/{}", KeepArenaPlayer},
    {"PUT", "/arenas/{}/{}", LowerPoint},
    {"PUT", "/arenas/team/{}/{}", [](ServerCall& call) { KeepPart(call, &PlayerArenaData::heroes); }},
    {"POST", "/arenas/talents/{}/{}", [](ServerCall& call) { KeepPart(call, &PlayerArenaData::talents); }},
    {"PUT", "/arenas/revenge/{}/{}", KeepRevenge},
    {"GET", "/v2/arenas/opponents/{}/{}", FindOpponents},
    {"GET", "/v2/arenas/record/{}/{}", ShowRecords},
    {"POST", "/v2/arenas/record/{}/{}", KeepBattle},
});
}  // namespace
