#include "battle_turnbased/modes/mode_arena.h"

#include <algorithm>

#include "battle_turnbased/modes/results_pvp.h"
#include "core/debug_custom.h"
#include "core/home_arrival.h"
#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "data/modes/arena_of_run.h"
#include "data/modes/dynamic_value.h"
#include "data/modes/server_report.h"
#include "data/records/item_utils.h"
#include "data/records/user_challenge_data.h"
#include "data/relics/relic_data.h"
#include "data/user_data.h"
#include "engine/base/random.h"
#include "startup/net/arena_exchanges.h"
#include "startup/net/db_service.h"

COMPONENT(ModeArena)

namespace {
PlayerArenaData LocalArenaPlayer() { return ThisRun<ArenaOfRun>().localPlayerArenaData.value_or(PlayerArenaData()); }

void LogPoints(const PlayerArenaData& player, PointChange point) {
  DebugCustom::LogFormat("name={0}, id={1}, beforePoint={2}, newPoint={3}", player.nickName, player.id, point.before,
                         point.after);
}
}  // namespace

void ModeArena::LoadTeams() {
  season = SeasonOfLastMatch();
  league = GetCurrentLeagueStringArena();
  countOfSeason = User().challenges.countPlayedArenaSeason;
  if (!isTestMode) return;
  DynamicValue::Instance().teamA = {.isTeamA = true, .slots = heroTeamA};
  DynamicValue::Instance().teamB = {.slots = heroTeamB};
}

std::optional<RelicBattleData> ModeArena::GetRelicBattleData() const {
  constexpr int kPicks = 3;
  if (!isTestMode || (relics.empty() && !isGetAllRelics)) return {};
  RelicBattleData held;
  for (const RelicData& kind : *GameData::staticData.relics)
    if (isGetAllRelics || std::ranges::count(relics, kind.id) > 0)
      for (int pick = 0; pick < kPicks; ++pick)
        held.AddRelic({int(kind.id), chance.Whole(kind.GetMinLevel(), kind.GetMaxLevel())});
  return held;
}

void ModeArena::BackToHome() {
  ThisRun<HomeArrival>().homeNavigation = isTestMode ? HomeNavigation::NONE : HomeNavigation::OPEN_ARENA;
  BaseModeTB::BackToHome();
}

// ---- the end
void ModeArena::SaveData(bool isTeamAWin) {
  constexpr float kPatience = 10;  // seconds; then the points that are known count
  if (isTestMode) return;
  After(kPatience, [this] { CalculatePointAndShowPopupResult(); });  // whatever fails below
  isWin = isTeamAWin;
  endTime = MasterInfo::GetCurrentDateTime().UnixMilliseconds();
  myPoint = LocalArenaPlayer().point;
  opponentPoint = ThisRun<ArenaOfRun>().opponentArenaData.point;
  User().challenges.CompleteArenaMatch(isWin);
  rewards = ItemUtils::Receive(ArenaMatch::GetWinRewards(), "mode_arena");
  Report(Match());
  for (ServerReport& report : User().challenges.reports)  // a login that is renewed now would send these points
    if (report.id == endTime) report.heldBy = *this;
  User().Save(true);  // a game that dies from now on has lost nothing: its next start sends what is known
  UIManager::Instance()->ShowWaiting(true);
  AskForPoint(LocalArenaPlayer().id, &ModeArena::myPoint, [this] {
    AskForPoint(ThisRun<ArenaOfRun>().opponentArenaData.id, &ModeArena::opponentPoint,
                [this] { CalculatePointAndShowPopupResult(); });
  });
}

void ModeArena::AskForPoint(const std::string& playerId, int ModeArena::* point, const Action& then) {
  DBService::Instance()->dbArena.GetPoint(playerId, season, league,
                                          [self = Ref(*this), point, then](bool, std::optional<int> told) {
                                            if (!self) return;
                                            if (told) (*self).*point = *told;
                                            then();
                                          });
}

ArenaMatch ModeArena::Match() const { return ArenaMatch::Of(myPoint, opponentPoint, isWin, countOfSeason); }

void ModeArena::CalculatePointAndShowPopupResult() {
  if (std::exchange(isReckoned, true)) return;
  UIManager::Instance()->ShowWaiting(false);
  UserChallengeData& record = User().challenges;
  ArenaOfRun& arena = ThisRun<ArenaOfRun>();
  const ArenaMatch match = Match();
  LogPoints(LocalArenaPlayer(), match.mine);
  LogPoints(arena.opponentArenaData, match.opponent);
  if (record.arenaHighestPoints < match.mine.after) {
    record.arenaHighestPoints = match.mine.after;
    record.isDataChanged = true;
  }
  if (arena.localPlayerArenaData) arena.localPlayerArenaData->point = match.mine.after;
  Report(match);
  User().Save(true);
  DBService::Instance()->SendReports();
  ShowArenaResult(match, rewards);
}

void ModeArena::Report(const ArenaMatch& match) const {
  const ArenaOfRun& arena = ThisRun<ArenaOfRun>();
  const PlayerArenaData own = LocalArenaPlayer();
  const PlayerArenaData& opponent = arena.opponentArenaData;
  DBArena& server = DBService::Instance()->dbArena;
  server.SaveRecord(season, league,
                    {.nickName = opponent.nickName,
                     .level = opponent.level,
                     .isOpponentWin = !match.isWin,
                     .pointChanged = std::abs(match.mine.Change()),
                     .arenaPoint = match.mine.after,
                     .time = endTime,
                     .opponentNickName = own.nickName,
                     .opponentLevel = own.level,
                     .opponentPointChanged = std::abs(match.opponent.Change()),
                     .opponentArenaPoint = match.opponent.after,
                     .opponentId = opponent.id});
  if (arena.revengeBattleTime > 0) server.RevengeDone(season, league, arena.revengeBattleTime);
}
