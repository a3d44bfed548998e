#include "battle_turnbased/controller/base_mode_tb.h"
#include "battle_turnbased/relics/acting_relic.h"
#include "core/debug_custom.h"
#include "data/game_data.h"

void RelicController::Initialize(std::optional<RelicBattleData> relics) {
  data = std::move(relics);
  targets.clear();
  isActivedTorrentOfEnergy = false;
  acting = data.value_or(RelicBattleData{}).GetHighestLevelRelics();
  if (data) DebugCustom::Log("[Relic] Initialize");
  for (const RelicModelData& relic : acting)
    DebugCustom::LogFormat("id={0} | name={1} | level={2}", relic.id, relic.GetStaticData()->name, relic.level);
}

void RelicController::OnBeginBattle() {
  if (!data) return;
  const auto markBest = [&](RelicID relic, float Stats::* stat) {
    for (const Ref<BaseUnitTB>& best : Highest(mode.unitTeamA, 1, stat))
      if (best->stats.*stat > 0) targets.emplace(relic, best->battleId);
  };
  markBest(RelicID::SacrificeStrike, &Stats::attackTB);
  markBest(RelicID::AbsoluteDefense, &Stats::defenseTB);
  if (const RelicData* elite = GameData::staticData.relics->Find(RelicID::EliteForce))
    for (const Ref<BaseUnitTB>& unit : mode.unitTeamA)
      if (unit->hp >= unit->stats.maxHpTB * elite->hpPercent) targets.emplace(elite->id, unit->battleId);
  Tell({RelicMoment::BEGIN_BATTLE}, "OnBeginBattle");
  ReloadTeamStats();
}

bool RelicController::IsTarget(RelicID relic, const BaseUnitTB& unit) const {
  return std::ranges::count(targets, std::pair<const RelicID, int>(relic, unit.battleId)) > 0;
}

void RelicController::Tell(const RelicEvent& event, const char* logged) {
  if (data && logged) DebugCustom::LogFormat("[Relic] {0}", logged);
  for (const RelicModelData& relic : acting)
    Guarded("a relic", [&] { ActingRelic{*this, *relic.GetStaticData(), relic.level}.React(event); });
}

StatsModifiers RelicController::GetModifiers(const BaseUnitTB& unit) const {
  StatsModifiers modifiers;
  if (!unit.isTeamA) return modifiers;
  for (const RelicModelData& relic : acting)
    Guarded("a relic",
            [&] { modifiers += ActingRelic{mode.relic, *relic.GetStaticData(), relic.level}.GetModifiers(unit); });
  return modifiers;
}

void RelicController::ReloadTeamStats() {
  if (!data) return;
  for (const Ref<BaseUnitTB>& unit : mode.unitTeamA) unit->ReloadStats();
}

int RelicController::GetRelicAboveRarity(int pool) const {
  if (!data) return 0;
  return int(std::ranges::count_if(data->GetAllPicks(), [pool](const RelicModelData& pick) {
    return pick.GetStaticData() && pick.GetStaticData()->pool >= pool;
  }));
}
