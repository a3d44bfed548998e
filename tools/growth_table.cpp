// Does the game stay playable for months? Follows a player who fights for half an hour a day through the whole campaign
// and prints how he stands when he reaches each map. Run it after every change to maps, units, costs or income:
//   growth_table [--days]        with --days: every day
// It fails when the campaign goes too fast, too slowly, or lets the player stand still. Battles are estimated, not
// fought: all enemies' HP against what the team deals until they have broken the castle.
#include <cstdio>
#include <stdexcept>

#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/units/level_up_cost.h"
#include "data/units/static_unit_data.h"

namespace {
constexpr int kBattlesADay = 15;
constexpr int kIdleHoursADay = 20;  // collected in the morning and in the evening
constexpr int kExtraHoursADay = 4;  // missions, gold farming, boss hunting and the like, in hours of idle income
constexpr float kSkills = 1.3f;     // what skills add to plain attacks
constexpr float kAimed = 0.8f;      // share of the damage that is not dealt to somebody who falls anyway
constexpr float kLane = 10.5f;      // world units from the top to the castle
constexpr int kAttackers = 3;       // who hit the castle at the same time once it is reached
constexpr int kEliteHp = 11;

const StaticUnitData& Units() { return *GameData::staticData.units; }

Quality LowestQuality(int level) {
  int quality = 0;
  while (Units().GetQualityData(Quality(quality)).maxLevelUpgrade < level) ++quality;
  return Quality(quality);
}

class Player {
public:
  void Receive(const CampaignStageData& stage, int hours) {
    gold += stage.GetIdleGold(hours * 60);
    tokens += stage.GetIdleTokens(hours * 60);
  }
  void ReceiveVictory(const CampaignStageData& stage) {
    constexpr int kLesson = 102, kLessonGold = 15'000;  // for the second hero's place in the castle
    gold += stage.gold + (stage.id == kLesson ? kLessonGold : 0);
  }

  // Always the cheapest next level of a hero, the turret or the castle.
  int LevelUp() {
    int count = 0;
    for (;; ++count) {
      int* cheapest = &castle;
      Price least{GameData::staticData.castleLevelUpCost->GetGoldToNextLevel(castle), 0};
      const auto compare = [&](int& level, const TeamLevelUpCost& costs) {
        const Price price{costs.GetGoldToNextLevel(level), costs.GetTokenToNextLevel(level)};
        if (level < kHighestLevel && price.gold < least.gold) least = price, cheapest = &level;
      };
      compare(turret, *GameData::staticData.turretLevelUpCost);
      for (int i = 0; i < heroCount; ++i) compare(heroes[i], *GameData::staticData.heroLevelUpCost);
      if (gold < least.gold || tokens < least.tokens) return count;
      gold -= least.gold;
      tokens -= least.tokens;
      ++*cheapest;
    }
  }

  float Damage() const {  // a second
    const auto dealtBy = [](const Stats& stats) { return stats.DamagePerSecond() * (1 + stats.critRate); };
    float damage = dealtBy(Units().GetTurretData(TurretID::BALISTA)->CalculateBaseStats(LowestQuality(turret), turret));
    for (int i = 0; i < heroCount; ++i)
      damage += dealtBy(Units().GetHeroData(kLineUp[i])->CalculateBaseStats(LowestQuality(heroes[i]), heroes[i]));
    return damage * kSkills;
  }

  bool CanWin(const CampaignStageData& stage) const;
  // As many as the first victories pay and the castle has room for.
  void TakeHeroes(int stageId) { heroCount = std::min(stageId - 101, Units().castle.GetHeroSlotAvailable(castle)); }

  static constexpr HeroID kLineUp[] = {HeroID::DALTON, HeroID::PAVEL, HeroID::ALLERIA, HeroID::MAREK};
  static constexpr int kHighestLevel = 320;
  int heroCount = 0, heroes[4] = {1, 1, 1, 1}, turret = 1, castle = 1;
  long gold = 1000, tokens = 20;

private:
  struct Price {
    int gold, tokens;
  };
};

// What an enemy's HP are worth behind its defence.
float Toughness(const GroupSpawnData& group) {
  const Stats stats = Units().GetEnemyData(group.id)->CalculateBaseStats(group.level);
  return stats.maxHp * float(group.type == EnemyType::ELITE ? kEliteHp : 1) /
         (1 - StatsUtils::GetDamageReducedByDefense(stats.defense, group.level));
}

bool Player::CanWin(const CampaignStageData& stage) const {
  const Stats wall = Units().castle.CalculateBaseStats(castle);
  const float hit = 1 - StatsUtils::GetDamageReducedByDefense(wall.defense, castle);
  float toughness = 0, seconds = 0, slowest = 0, attack = 0;
  for (const CampaignSpawnWaveData& wave : stage.waves) {
    float waveSeconds = 0;
    for (const GroupSpawnData& group : wave.groups) {
      const Stats stats = Units().GetEnemyData(group.id)->CalculateBaseStats(group.level);
      toughness += Toughness(group) * float(group.totalMonsters);
      waveSeconds = std::max(waveSeconds, group.timeStart + group.intervalSpawn * float(group.totalMonsters - 1));
      slowest = std::max(slowest, kLane / stats.moveSpeed);
      attack = std::max(attack, stats.DamagePerSecond());
    }
    seconds += waveSeconds;
  }
  const float castleStands = wall.maxHp / (attack * hit * kAttackers);
  return toughness / (Damage() * kAimed) < seconds + slowest + castleStands;
}

void PrintHeader() {
  std::printf("%-16s %9s %-22s %9s %9s %9s %7s %7s %8s %9s\n", "map", "days", "heroes, turret, castle", "damage/s",
              "enemies", "an enemy", "a boss", "gold/h", "hero +1", "is worth");
}

// How the player stands when he wins this stage.
void PrintRow(const std::string& name, int firstDay, int day, const Player& player, const CampaignStageData& stage) {
  const GroupSpawnData &enemy = stage.waves.front().groups.front(), &last = stage.waves.back().groups.front();
  const int price = GameData::staticData.heroLevelUpCost->GetGoldToNextLevel(player.heroes[0]);
  std::printf("%-16s %4d-%-4d %d x %3d, %3d, %3d %4s %9.0f %9d %7.1f s %5.0f s %7d %8d %5d min\n", name.c_str(),
              firstDay, day, player.heroCount, player.heroes[0], player.turret, player.castle, "", player.Damage(),
              enemy.level, Toughness(enemy) / player.Damage(), Toughness(last) / player.Damage(), stage.GetIdleGold(60),
              price, price / std::max(stage.goldPerMinute, 1));
}

void Expect(bool isSo, const std::string& what) {
  if (!isSo) throw std::runtime_error("growth_table: " + what);
}
}  // namespace

int main(int count, char**) try {
  const StaticCampaignData& campaign = *GameData::staticData.campaign;
  const int lastStage = campaign.GetStages(int(campaign.size()) - 1).back().id;
  Player player;
  std::vector<int> daysOfMaps;
  int stageId = 101, idleDays = 0, longestWait = 0, lastVictory = 1, day = 1;
  PrintHeader();
  for (; stageId <= lastStage && day < 1000; ++day) {
    int levels = 0;
    for (int battle = 0; battle < kBattlesADay * (day == 1 ? 2 : 1) && stageId <= lastStage; ++battle) {
      const CampaignStageData& stage = *campaign.GetStageData(stageId);
      player.TakeHeroes(stageId);
      levels += player.LevelUp();
      const int mapIndex = CampaignUtils::GetMapIndex(stageId);
      if (mapIndex == int(daysOfMaps.size())) daysOfMaps.push_back(day);
      if (!player.CanWin(stage)) break;
      if (stage.id == campaign.GetStages(mapIndex).back().id)
        PrintRow(campaign[std::size_t(mapIndex)].mapName, daysOfMaps.back(), day, player, stage);
      player.ReceiveVictory(stage);
      longestWait = std::max(longestWait, day - lastVictory);
      lastVictory = day;
      stageId = campaign.GetStageData(stageId + 1) ? stageId + 1 : CampaignUtils::GetStageId(mapIndex + 1, 0);
    }
    const CampaignStageData& stage = *campaign.GetStageData(std::min(stageId, lastStage));
    if (count > 1) PrintRow(CampaignUtils::GetStageNameId(stage.id), day, day, player, stage);
    if (levels == 0) ++idleDays;
    player.Receive(stage, kIdleHoursADay + kExtraHoursADay);
  }
  std::printf("won on day %d; at most %d days for one stage; %d days without a new level\n", day - 1, longestWait,
              idleDays);

  Expect(daysOfMaps.size() == campaign.size() && stageId > lastStage, "the campaign can't be won");
  Expect(daysOfMaps[1] == 1, "the second map should begin on the first day");
  Expect(daysOfMaps[2] <= 7, "the third map should begin in the first week");
  Expect(daysOfMaps[7] >= 60 && daysOfMaps[7] <= 180, "the last map should begin after some months");
  Expect(longestWait <= 7, "a stage holds the player up for more than a week");
  Expect(idleDays == 0, "there are days without anything to improve");
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
