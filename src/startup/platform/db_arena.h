// The arena on the game server, with its seasons of two weeks.
//   Service<DBArena>().SavePoint(id, DBArena::GetCurrentSeasonString(), league, 970);
#pragma once
#include <functional>

#include "data/modes/player_arena_data.h"
#include "startup/platform/service.h"

class DBArena {
public:
  static inline const DateCycle seasons{DateTime(2021, 3, 22), 14};
  static std::string GetSeasonString(DateTime date);  // as the server names it: "00-220304042021"
  static std::string GetCurrentSeasonString();

  virtual ~DBArena() = default;

  // Each request is answered once, also when it fails.
  // A list; the last is the latest.
  virtual void GetDataInCurrentWeek(const std::string& /*userId*/,
                                    std::function<void(bool isSuccess, const std::string& players)> answer) {
    answer(false, "");
  }
  using PointAnswer = std::function<void(bool isSuccess, const std::string& point)>;
  virtual void GetPoint(const std::string& /*userId*/, const std::string& /*season*/, const std::string& /*league*/,
                        PointAnswer answer) {
    answer(false, "");
  }
  virtual void SavePoint(const std::string& /*userId*/, const std::string& /*season*/, const std::string& /*league*/,
                         int /*point*/) {}
  virtual void SaveTeam(const std::string& /*userId*/, const std::string& /*season*/, const std::string& /*league*/,
                        const std::vector<TurnBasedHeroData>& /*heroes*/) {}
  virtual void SaveTalents(const std::string& /*userId*/, const std::string& /*season*/, const std::string& /*league*/,
                           const IdMap<int>& /*talents*/) {}
};
