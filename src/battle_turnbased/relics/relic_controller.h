// The relics' side of one turn-based battle: its mode tells it what happens. They help the player's team only, and in a
// battle without any, nothing here does anything. What each does: stat_relics.cpp and battle_relics.cpp.
#pragma once
#include <map>

#include "battle_turnbased/combat/base_unit_tb.h"
#include "data/relics/relic_battle_data.h"

enum class RelicMoment { BEGIN_BATTLE, BEGIN_ROUND, END_ROUND, END_BATTLE, ULTIMATE, DAMAGE, DEATH };

struct RelicEvent {
  RelicMoment moment;
  int roundIndex = 0;                          // that ends, or that has ended when the next begins
  BaseUnitTB* unit = nullptr;                  // who casts or has died, of either team
  const ProcessedAttackDataTB* hit = nullptr;  // whose HP are gone
};

class RelicController {
public:
  explicit RelicController(BaseModeTB& mode) : mode(mode) {}
  void Initialize(std::optional<RelicBattleData> relics);

  void OnBeginBattle();
  void OnBeginRound(int roundIndex) { Tell({RelicMoment::BEGIN_ROUND, roundIndex}, "OnBeginRound"); }
  void OnEndRound(int roundIndex) { Tell({RelicMoment::END_ROUND, roundIndex}, "OnEndRound"); }
  void OnEndBattle() { Tell({RelicMoment::END_BATTLE}, "OnEndBattle"); }
  void OnACastUltimate(BaseUnitTB& unit) { Tell({.moment = RelicMoment::ULTIMATE, .unit = &unit}, "OnACastUltimate"); }
  void OnAHeroDie(BaseUnitTB& unit) { Tell({.moment = RelicMoment::DEATH, .unit = &unit}, "OnAHeroDie"); }
  void OnAHeroTakeDamage(const ProcessedAttackDataTB& hit) { Tell({.moment = RelicMoment::DAMAGE, .hit = &hit}); }

  StatsModifiers GetModifiers(const BaseUnitTB& unit) const;
  void ReloadTeamStats();                   // some relics ask for HP, or for who still stands
  int GetRelicAboveRarity(int pool) const;  // picks of this pool and rarer ones

  // Whom a relic has singled out when the battle began.
  bool IsTarget(RelicID relic, const BaseUnitTB& unit) const;
  bool isActivedTorrentOfEnergy = false;

  BaseModeTB& mode;  // whose member this is

private:
  std::optional<RelicBattleData> data;
  std::vector<RelicModelData> acting;
  std::multimap<RelicID, int> targets;  // battle ids

  void Tell(const RelicEvent& event, const char* logged = nullptr);
};
