// The made-up players in the arena and against the world boss.
#include <algorithm>
#include <cmath>

#include "data/modes/world_boss_data.h"
#include "made_up_deeds.h"
#include "made_up_players.h"

namespace {
bool HaveEntered(const Ranking& ranking) { return ranking.Find(MadeUpPlayer::Of(ranking.league)[0].id).has_value(); }

int PointsAtStake(std::int64_t winner, std::int64_t loser) {  // as games reckon them
  return int(std::nearbyint(32 / (1 + std::pow(10., double(winner - loser) / 400))));
}

int PowerOf(const Ranking::Entry& entry) { return FromText<PlayerArenaData>(entry.profile).GetTotalCombatPower(); }

void Attack(const ArenaRanking& arena, const std::string& playerId, const MadeUpRhythm::Beat& beat) {
  constexpr int kPlacesAround = 3;
  constexpr float kWinnersPower = .9f;  // of his, at least: nobody loses to a much weaker team
  const Ranking::Entry own = arena.Find(playerId).value();
  Random random = ChanceOfText(Format("{0} in {1}", playerId, arena.season), beat.number);
  const std::vector<int>& points = MadeUpTable::Get().points;
  const int place = int((points.at(1) - own.score) * (MadeUpPlayer::kInLeague - 1) / (points.at(1) - points.at(0)));
  const std::span<const MadeUpPlayer> rivals = MadeUpPlayer::Of(arena.league);
  const auto near = rivals.begin() + std::clamp(place, kPlacesAround, MadeUpPlayer::kInLeague - 1 - kPlacesAround) +
                    random.Whole(-kPlacesAround, kPlacesAround);
  const auto strong = std::find_if(std::make_reverse_iterator(near + 1), rivals.rend(), [&](const MadeUpPlayer& rival) {
    return float(PowerOf(arena.Find(rival.id).value())) >= kWinnersPower * float(PowerOf(own));
  });
  // The first attack succeeds, so that there is a revenge to take: a better one comes where those near are too weak.
  // Nobody beats who is too strong for all.
  const bool canWin = (beat.number == 0 || random.Roll(0.5f)) && strong != rivals.rend();
  const std::string& attacker = canWin ? strong->id : near->id;
  const std::int64_t his = arena.Find(attacker).value().score;
  const bool isLost = canWin && own.score > PointsAtStake(his, own.score);  // none takes his last point
  const int stake = isLost ? PointsAtStake(his, own.score) : PointsAtStake(own.score, his);
  arena.Record({isLost ? attacker : playerId, isLost ? playerId : attacker, stake, stake, beat.time});
}
}  // namespace

void CatchUpWithArena(const ArenaRanking& arena) {
  if (!HaveEntered(arena))
    for (const MadeUpPlayer& player : MadeUpPlayer::Of(arena.league)) arena.KeepPlayer(player.InArena(arena.season));
  if (!arena.IsRunning()) return;
  const DateTime entered = arena.Find(MadeUpPlayer::Of(arena.league)[0].id).value().entered;
  const MadeUpRhythm days{Format("league {0}", arena.league), "points", entered.StartOfDay().AddDays(1),
                          TimeSpan::OfDays(1), arenaSeasons.days};
  const auto due = days.TakeDue(arena.call.db, arena.call.now);
  if (due.empty()) return;
  for (const MadeUpPlayer& player : MadeUpPlayer::Of(arena.league)) {
    int points = 0;
    for (const auto& day : due) points += player.ChanceOf("points", day.time.UnixMilliseconds()).Whole(-16, 16);
    arena.AddPoints(player.id, points);
  }
}

void CatchUpWithAttacks(const ArenaRanking& arena, const std::string& playerId) {
  const auto own = arena.Find(playerId);
  if (!own || !arena.IsRunning()) return;
  const MadeUpRhythm attacks{playerId, Format("attacks in {0}", arena.league), own->entered + TimeSpan::OfMinutes(10),
                             TimeSpan::OfMinutes(677), 4};  // no round number, so that they come at all hours
  for (const auto& beat : attacks.TakeDue(arena.call.db, arena.call.now)) Attack(arena, playerId, beat);
}

void CatchUpWithWorldBoss(const Ranking& ranking) {
  constexpr std::size_t kRivals = 50, kHeroesOnLane = 4;
  if (HaveEntered(ranking)) return;
  double place = 0;
  for (const MadeUpPlayer& player : MadeUpPlayer::Of(ranking.league).first(kRivals)) {
    const std::vector<TurnBasedHeroData> team = player.InArena(ranking.season).heroes;
    WorldBossTeamData allies{.turret = {.id = 1, .level = team[0].level, .quality = int(team[0].quality)}};
    for (const TurnBasedHeroData& hero : std::span(team).first(kHeroesOnLane))
      allies.heroes.push_back({.id = int(hero.id), .level = hero.level, .quality = int(hero.quality)});
    const std::vector<std::int64_t>& most = player.League().bossScore;  // the same factor lies between all places
    const double down = (place++ + double(player.ChanceOf("boss", ranking.season).Range(0, .8f))) / double(kRivals);
    const auto score = std::int64_t(double(most.at(1)) * std::pow(double(most.at(0)) / double(most.at(1)), down));
    ranking.Keep(player.id, score,
                 ToText(PlayerWorldBossData{.id = player.id,
                                            .avatarId = player.avatarId,
                                            .nickName = player.name,
                                            .level = player.level,
                                            .vipPoints = player.vipPoints,
                                            .score = score,
                                            .teamData = allies}));
  }
}
