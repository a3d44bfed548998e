#include "progression/units/unit_upgrade.h"

#include "core/home_arrival.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/static_value.h"
#include "data/items/item_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_turret_data.h"
#include "data/units/factions.h"
#include "data/units/level_up_cost.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"

namespace {
// ---- what differs between heroes and turrets
UserHeroData& CollectionOf(const UserHero*) { return User().heroes; }
UserTurretData& CollectionOf(const UserTurret*) { return User().turrets; }
const TeamLevelUpCost& CostsOf(const UserHero*) { return *GameData::staticData.heroLevelUpCost; }
const TeamLevelUpCost& CostsOf(const UserTurret*) { return *GameData::staticData.turretLevelUpCost; }

void Receive(HeroID id) { User().heroes.ReceiveHero(id, Quality::COMMON, 1); }
void Receive(TurretID id) { User().turrets.ReceiveTurret(id, Quality::COMMON, 1); }

Stats StatsOf(const BattleHeroData& hero, const StatsModifiers& modifiers, bool isTurnBased) {
  return hero.GetStats(modifiers, isTurnBased);
}
Stats StatsOf(const BattleTurretData& turret, const StatsModifiers& modifiers, bool) {
  return turret.GetStats(modifiers);
}
BattleHeroData InBattle(const UserHero& hero) { return hero.GetBattleHeroData(); }
BattleTurretData InBattle(const UserTurret& turret) { return turret.GetBattleTurretData(); }

const std::string& NameIn(const HeroData& hero) { return hero.heroName; }
const std::string& NameIn(const TurretData& turret) { return turret.turretName; }

bool IsInTeam(HeroID id) {
  const SaveTeamData team = User().profile.GetLastPlayedTeam();
  return team.heroes.empty() ||
         std::any_of(team.heroes.begin(), team.heroes.end(), [id](const auto& slot) { return slot.second == id; });
}
bool IsInTeam(TurretID id) { return User().profile.GetLastPlayedTeam().turretId == id; }

template <class Unit>
auto& Owned() {
  return CollectionOf(static_cast<const Unit*>(nullptr));
}
template <class Unit>
const TeamLevelUpCost& Costs() {
  return CostsOf(static_cast<const Unit*>(nullptr));
}
template <class Unit>
const auto& DataOf(typename Unit::ID id) {
  return *Unit::Table().GetData(id);
}

std::string AlreadyJoined() { return Localize("You can't buy this any more."); }  // since the screen opened
int ReturnedShare(int spent) { return int(float(spent) * StaticValue::PERCENT_RESOURCES_RETURN_WHEN_RESET); }
}  // namespace

int GetHeroesLevel() {
  constexpr int kTeam = 4;
  const std::vector<const UserHero*> best = User().heroes.GetHighestLevelHeroes(kTeam);
  return best.empty() ? 1 : int(best.back()->level);
}

TurretID& ShownTurret() {
  TurretID& shown = ThisRun<HomeArrival>().upgradeTurret;
  if (shown == TurretID::NONE) shown = User().profile.GetLastPlayedTeam().turretId;
  return shown;
}

int GetTeamLevel() {
  const UserTurret* turret = User().turrets.GetHighestLevelTurret();
  return std::min(GetHeroesLevel(), turret ? int(turret->level) : 1);
}

// ---- levels and grades
template <class Unit>
Requirement UnitUpgrade<Unit>::LevelUpRequirement(const Unit& unit) {
  const int level = unit.level;
  const int teamLevel = TeamLevelUpCost::GetTeamLevelRequire(level);
  if (level >= StaticValue::MAX_LEVEL_UPGRADE_TEAM) return Grown();
  if (!unit.CanLevelUp())
    return {.obstacle = Localize("Evolve to get beyond level {0}", level), .first = {"ui/star", Localize("Evolve")}};
  if (GetTeamLevel() < teamLevel)
    return {.obstacle = Localize("Your turret and your best four heroes must reach level {0}", teamLevel),
            .first = {"icon/hero", Localize("Lv. {0}", teamLevel)}};
  return {.price = {{ItemType::GOLD, Costs<Unit>().GetGoldToNextLevel(level)},
                    {ItemType::TOKEN_LEVEL_UP, Costs<Unit>().GetTokenToNextLevel(level)}}};
}

template <class Unit>
Requirement UnitUpgrade<Unit>::EvolveRequirement(const Unit& unit) {
  if (!unit.CanEvolve()) return Grown("Highest grade reached");
  return {.price = UnitCollection<Unit>::GetEvolveCosts(unit)};
}

template <class Unit>
Requirement UnitUpgrade<Unit>::ResetRequirement(const Unit& unit) {
  if (unit.level < 2) return {.obstacle = Localize("There is nothing to reset yet")};
  return {.price = {
              {ItemType::GEM, StaticValue::COST_GEM_RESET_LEVEL + StaticValue::COST_GEM_RESET_LEVEL_INCREASE_PER_STONE *
                                                                      unit.GetEvolutionStoneUsed()}}};
}

template <class Unit>
std::vector<RewardData> UnitUpgrade<Unit>::ResetRefund(const Unit& unit) {
  const auto id = ID(unit.id);
  return Price{{ItemType::GOLD, ReturnedShare(unit.GetGoldUsed())},
               {ItemType::TOKEN_LEVEL_UP, ReturnedShare(unit.GetTokenUsed())},
               UnitCollection<Unit>::EvolutionStones(id, unit.GetEvolutionStoneUsed()),
               UnitCollection<Unit>::Fragments(id, unit.GetFragmentExtraUsed())}
      .Costs();
}

// ---- joining
template <class Unit>
Requirement UnitUpgrade<Unit>::SummonRequirement(ID id) {
  if (Owned<Unit>().IsAcquired(id)) return {.obstacle = AlreadyJoined()};
  const int videos = DataOf<Unit>(id).countViewAdsToGet;
  if (videos > 0 && Owned<Unit>().GetCountViewAds(id) >= videos) return {};
  return {.price = {UnitCollection<Unit>::Fragments(id, StaticValue::FRAGMENTS_UNLOCK_SUMMON)}};
}
template <class Unit>
Requirement UnitUpgrade<Unit>::GemsRequirement(ID id) {
  if (Owned<Unit>().IsAcquired(id)) return {.obstacle = AlreadyJoined()};
  const int gems = DataOf<Unit>(id).priceGems;
  if (gems <= 0) return {.obstacle = Localize("Not for sale")};
  return {.price = {{ItemType::GEM, gems}}};
}
template <class Unit>
void UnitUpgrade<Unit>::Join(ID id) {
  Receive(id);
}

// ---- what players see
template <class Unit>
Stats UnitUpgrade<Unit>::GetStats(const Unit& unit, Quality quality, int level, bool isTurnBased) {
  auto fighter = InBattle(unit);
  fighter.quality = quality;
  fighter.level = level;
  return StatsOf(fighter, User().GetOtherModifiers(), isTurnBased);
}

template <class Unit>
Unit UnitUpgrade<Unit>::OwnedOrNew(ID id) {
  const Unit* owned = Owned<Unit>().Find(id);
  return owned ? *owned : Unit(id, Quality::COMMON, 1);
}

template <class Unit>
Dot UnitUpgrade<Unit>::Waiting(ID id) {
  if (Owned<Unit>().IsReadyEvolve(id) || Owned<Unit>().IsReadySummon(id)) return Dot::READY;
  const Unit* unit = Owned<Unit>().Find(id);
  return DotIf(unit && IsInTeam(id) && LevelUpRequirement(*unit).WhyNot().empty(), Dot::GROWTH);
}

template <class Unit>
std::string UnitUpgrade<Unit>::GetName(ID id) {
  return Localize(NameIn(DataOf<Unit>(id)));
}

template struct UnitUpgrade<UserHero>;
template struct UnitUpgrade<UserTurret>;
