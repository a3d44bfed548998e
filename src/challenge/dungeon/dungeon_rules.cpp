#include "challenge/dungeon/dungeon_rules.h"

#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "data/records/bot_team.h"
#include "data/records/item_utils.h"
#include "data/records/team_carry.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/user_data.h"

namespace {
// All stages of a run are measured by the power that the player had at its first fight.
float PowerOfTheRun() {
  UserChallengeData& run = User().challenges;
  if (run.dungeonPower >= 1) return float(run.dungeonPower);
  const UserHeroData& heroes = User().heroes;
  const float power = std::max(heroes.GetMostPowerTeamDataTB().GetBattlePower(), float(heroes.highestTeamPower));
  run.SaveDungeonPower(int(std::nearbyint(power)));
  return power;
}

std::vector<HeroID> HeroesWith(bool (*fits)(float hp)) {
  std::vector<HeroID> heroes = DungeonRules::AllHeroes();
  std::erase_if(heroes, [fits](HeroID hero) { return !fits(DungeonRules::HpOf(hero)); });
  return heroes;
}

bool SpendStones(int count, const std::string& purpose) {
  if (DungeonRules::Stones() < count) return false;
  ItemUtils::Consume(ItemType::DUNGEON_STONE, count, purpose);
  return true;
}
}  // namespace

const std::vector<DungeonBotData>& DungeonRules::GetEnemies() {
  UserChallengeData& run = User().challenges;
  if (!run.dungeonBotTeams.empty()) return run.dungeonBotTeams;
  const float power = PowerOfTheRun();
  DebugCustom::LogFormat("highestPower={0}", power);
  const float scaled = power * DungeonData::GetPowerScale(run.dungeonStageIndex);
  DebugCustom::LogFormat("scaledPower={0}", scaled);
  const TeamDataTB team = CreateRandomTeamTB(scaled, true, false);
  run.SetDungeonBotTeam(std::vector<DungeonBotData>(team.slots.begin(), team.slots.end()));
  return run.dungeonBotTeams;
}

TeamDataTB DungeonRules::LivingEnemies() {
  TeamDataTB team;
  for (const DungeonBotData& bot : GetEnemies())
    if (BattleHeroData hero = bot.GetBattleHeroData(); hero.hpRemaining > 0)
      team.slots.push_back({.slotIndex = bot.index, .heroData = std::move(hero)});
  return team;
}

std::vector<RewardData> DungeonRules::TakeCard(int stageIndex, const RewardData& reward) {
  UserChallengeData& run = User().challenges;
  std::vector<RewardData> received = ItemUtils::Receive({reward}, "");
  if (run.dungeonStageIndex == stageIndex) run.WinDungeonStage();  // else a new run has begun meanwhile
  User().Save(true);
  return received;
}

// ---- his heroes
std::vector<HeroID> DungeonRules::AllHeroes() {
  std::vector<HeroID> heroes;
  for (const UserHero* hero : User().heroes.GetOwnedInOrder()) heroes.push_back(HeroID(hero->id));
  return heroes;
}

std::vector<HeroID> DungeonRules::InjuredHeroes() {
  return HeroesWith([](float hp) { return hp > 0 && hp < 1; });
}
std::vector<HeroID> DungeonRules::DeadHeroes() {
  return HeroesWith([](float hp) { return hp <= 0; });
}
bool DungeonRules::HasLivingHero() {
  return !HeroesWith([](float hp) { return hp > 0; }).empty();
}
float DungeonRules::HpOf(HeroID hero) { return User().challenges.GetDungeonHeroHpPercent(int(hero)); }

// ---- for stones
int DungeonRules::Stones() { return ItemUtils::GetQuantityHave(ItemType::DUNGEON_STONE); }

bool DungeonRules::Heal() {
  const std::vector<HeroID> injured = InjuredHeroes();
  if (injured.empty() || !SpendStones(DungeonData::STONE_CONSUME_HEAL, "dungeon_heal")) return false;
  for (const HeroID hero : injured)
    User().challenges.SetDungeonHeroHp(int(hero), HpOf(hero) + DungeonData::PERCENT_HP_HEAL);
  return true;
}

bool DungeonRules::Revive(HeroID hero) {
  if (HpOf(hero) > 0 || !SpendStones(DungeonData::STONE_CONSUME_REVIVE, "dungeon_revive")) return false;
  User().challenges.SetDungeonHeroHp(int(hero), TeamCarry::kFullHp);
  User().challenges.SetDungeonHeroEnergy(int(hero), TeamCarry::kFirstEnergy);
  return true;
}

bool DungeonRules::Bless(const OrderedMap<StatsModifierType, int>& counts) {
  int stones = 0;
  for (const auto& [stat, count] : counts) stones += count;
  if (!SpendStones(stones, "dungeon_blessing")) return false;
  for (const auto& [stat, count] : counts) User().challenges.PurchaseBlessing(stat, count);
  return true;
}
