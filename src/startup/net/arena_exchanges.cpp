#include "startup/net/arena_exchanges.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/static_value.h"
#include "data/modes/arena_of_run.h"
#include "data/records/user_ability_data.h"
#include "data/records/user_challenge_data.h"
#include "startup/net/db_service.h"

std::string GetCurrentLeagueStringArena() { return User().challenges.GetCurrentLeagueStringArena(); }

void CheckArena() {  // without an answer the next login asks again
  if (User().challenges.isPlayingArena && DBService::IsLoginSuccess()) ChargeQuitPenalty([] {});
}

void ChargeQuitPenalty(const std::function<void()>& done) {
  DebugCustom::Log("Quit last arena match");
  const std::string season = DBArena::GetCurrentSeasonString(), league = GetCurrentLeagueStringArena();
  const auto charge = [=, save = UserData::countReplaced](ServerResult result, std::optional<int> point) {
    if (save != UserData::countReplaced) return;  // the points would be taken from whoever plays now
    if (result.IsAnswered() && User().challenges.isPlayingArena) {
      if (point.value_or(0) > 0)
        DBService::Instance()->dbArena.SavePoint(season, league,
                                                 std::max(*point - StaticValue::ARENA_POINT_DECREASE_ON_QUIT, 0));
      User().challenges.CompleteArenaMatch(false);
      User().Save(true);  // or a game that dies now is charged again
    }
    done();
  };
  // A battle that ended before it counts first.
  DBService::Instance()->SendReports(
      [=] { DBService::Instance()->dbArena.GetPoint(DBService::Instance()->UserId(), season, league, charge); });
}

std::string SeasonOfLastMatch() {
  const std::string& lastMatch = ThisRun<ArenaOfRun>().lastArenaMatchWeekRange;
  return lastMatch.empty() ? DBArena::GetCurrentSeasonString() : lastMatch;
}

void SaveTeamArena(const SavedTeamTB& team) {
  UserChallengeData& record = User().challenges;
  record.SaveTeamTB(GameMode::ARENA, team);
  if (!DBService::IsLoginSuccess()) return;
  DBArena& arena = DBService::Instance()->dbArena;
  const std::string league = GetCurrentLeagueStringArena(), season = SeasonOfLastMatch();
  arena.SaveTeam(season, league, record.GetLastPlayedArenaTeamData());

  const IdMap<int>& talents = User().abilities.upgradedTalents;
  if (ThisRun<ArenaOfRun>().localPlayerArenaData &&
      !HaveSameEntries(talents, ThisRun<ArenaOfRun>().localPlayerArenaData->talents))
    arena.SaveTalents(season, league, talents);
}

void GetArenaDataById(const std::string& id, std::function<void(const PlayerArenaData*)> answer) {
  DBService::Instance()->dbArena.GetDataInCurrentWeek(
      id, [=](ServerResult result, const std::optional<PlayerArenaData>& player) {
        if (result.IsAnswered() && !result) DebugCustom::LogError(Format("[RequestArenaData] id={0}, data=null", id));
        answer(player ? &*player : nullptr);
      });
}
