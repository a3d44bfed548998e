// Does the game stay playable for months? It fails when the campaign goes too fast, too slowly, or leaves the player
// nothing to improve. Battles are estimated, not fought: all enemies' HP against what the team deals until they have
// broken the castle. So it can't tell for how long a single stage holds him up; tools/careers does, whose players
// really fight.
#include <cstdio>
#include <stdexcept>

#include "core/ids/heroes.h"
#include "core/ids/turrets.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/units/level_up_cost.h"
#include "data/units/static_unit_data.h"
#include "engine/base/program_help.h"
#include "tools/lane_player.h"

namespace {
constexpr char kHelp[] = R"(growth_table            how a player stands at the end of each map
growth_table --days     ... on every day
growth_table 3-7        the waves and rewards of that stage
Follows a player who fights for half an hour a day through the whole campaign. Run it after every change to maps, units,
costs or income. Battles are estimated, not fought: all enemies' HP against what the team deals until they have broken
the castle.
)";

constexpr int kSittingsADay = 2;  // in the morning and in the evening; each collects the idle rewards
constexpr int kBattlesASitting = 7;
constexpr int kIdleHoursADay = 20;
constexpr int kExtraHoursADay = 4;  // missions, gold farming, boss hunting and the like, in hours of idle income
constexpr float kSkills = 1.3f;     // what skills add to plain attacks
constexpr float kGears[] = {1,    1,     1.05f, 1.15f,
                            1.4f, 1.45f, 1.45f, 1.45f};  // ... and what he has found to wear, by map
constexpr float kAimed = 0.8f;  // share of the damage that is not dealt to somebody who falls anyway
constexpr float kLane = 10.5f;  // world units from the top to the castle
constexpr int kAttackers = 3;   // who hit the castle at the same time once it is reached

// Hours of idle gold for who takes all that the shop has for free: its gift, two videos, and 370 gems exchanged.
constexpr int kShopGoldHoursADay = 20;

constexpr int kEliteHp = 11;

const StaticUnitData& Units() { return *GameData::staticData.units; }

class Player {
public:
  void Receive(const CampaignStageData& stage, int hours) {
    gold += stage.GetIdleGold(hours * 60);
    tokens += stage.GetIdleTokens(hours * 60);
  }
  void ReceiveGold(const CampaignStageData& stage, int hours) { gold += stage.GetIdleGold(hours * 60); }
  void ReceiveVictory(const CampaignStageData& stage) {
    constexpr int kLesson = 102, kLessonGold = 15'000;  // for the second hero's place in the castle
    gold += stage.gold + (stage.id == kLesson ? kLessonGold : 0);
  }

  // Always the cheapest next level of a hero, the turret or the castle that he can pay.
  int LevelUp() {
    for (int count = 0;; ++count) {
      int* chosen = nullptr;
      int leastGold = 0, itsTokens = 0;
      const auto consider = [&](int& level, int goldPrice, int tokenPrice) {
        if (goldPrice > gold || tokenPrice > tokens || (chosen && goldPrice >= leastGold)) return;
        chosen = &level, leastGold = goldPrice, itsTokens = tokenPrice;
      };
      const auto considerUnit = [&](int& level, const TeamLevelUpCost& costs) {
        if (level < kHighestLevel) consider(level, costs.GetGoldToNextLevel(level), costs.GetTokenToNextLevel(level));
      };
      const StaticCastleLevelUpCostData& wallCosts = *GameData::staticData.castleLevelUpCost;
      consider(castle, wallCosts.GetGoldToNextLevel(castle), 0);
      if (mp < std::min(castle, CastleData::MAX_MP_LEVEL))
        consider(mp, wallCosts.GetGoldToNextMpLevel(mp, CastleData::MAX_MP_LEVEL), 0);
      considerUnit(turret, *GameData::staticData.turretLevelUpCost);
      for (int i = 0; i < heroCount; ++i) considerUnit(heroes[i], *GameData::staticData.heroLevelUpCost);
      if (!chosen) return count;
      gold -= leastGold;
      tokens -= itsTokens;
      ++*chosen;
    }
  }

  float Damage() const {  // a second
    const auto dealtBy = [](const Stats& stats) { return stats.DamagePerSecond() * (1 + stats.critRate); };
    float damage = dealtBy(Units().GetTurretData(TurretID::BALISTA)->CalculateBaseStats(LowestQuality(turret), turret));
    for (int i = 0; i < heroCount; ++i)
      damage += dealtBy(Units().GetHeroData(kLineUp[i])->CalculateBaseStats(LowestQuality(heroes[i]), heroes[i]));
    return damage * kSkills * kGears[mapIndex];
  }

  // How often the castle's full MP pay for the turret's skill.
  float Casts() const {
    const int skillLevel = SkillUtils::GetSkillLevel(0, turret);
    const BaseSkillData& skill = Units().GetTurretData(TurretID::BALISTA)->skills[0].At(skillLevel);
    return Units().castle.GetMaxMp(mp) / dynamic_cast<const BaseActiveSkillData&>(skill).GetMpConsume(turret);
  }

  bool CanWin(const CampaignStageData& stage) const;
  // As many as the first victories pay and the castle has room for.
  void TakeHeroes(int stageId) { heroCount = std::min(stageId - 101, Units().castle.GetHeroSlotAvailable(castle)); }

  static constexpr HeroID kLineUp[] = {HeroID::DALTON, HeroID::PAVEL, HeroID::ALLERIA, HeroID::MAREK};
  static constexpr int kHighestLevel = 320;
  int mapIndex = 0, heroCount = 0, heroes[4] = {1, 1, 1, 1}, turret = 1, castle = 1, mp = 1;
  std::int64_t gold = 1000, tokens = 20;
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
    for (const GroupSpawnData& group : wave.GetAllGroups()) {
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
  std::printf("%-16s %9s %-22s %5s %9s %9s %9s %7s %7s %8s %9s\n", "map", "days", "heroes, turret, castle", "casts",
              "damage/s", "enemies", "an enemy", "a boss", "gold/h", "hero +1", "is worth");
}

// How the player stands when he wins this stage.
void PrintRow(const std::string& name, int firstDay, int day, const Player& player, const CampaignStageData& stage) {
  const GroupSpawnData enemy = stage.waves.front().GetAllGroups().front(),
                       last = stage.waves.back().GetAllGroups().front();
  const int price = GameData::staticData.heroLevelUpCost->GetGoldToNextLevel(player.heroes[0]);
  std::printf("%-16s %4d-%-4d %d x %3d, %3d, %3d %4s %5.1f %9.0f %9d %7.1f s %5.0f s %7d %8d %5d min\n", name.c_str(),
              firstDay, day, player.heroCount, player.heroes[0], player.turret, player.castle, "", player.Casts(),
              player.Damage(), enemy.level, Toughness(enemy) / player.Damage(), Toughness(last) / player.Damage(),
              stage.GetIdleGold(60), price, price / std::max(stage.goldPerMinute, 1));
}

struct Course {
  std::vector<int> firstDays;  // of each map
  int days = 0, longestWait = 0, daysWithoutLevel = 0;
  float fewestCasts = 100;
  bool isWon = false;
};

class Career {
public:
  explicit Career(const StaticCampaignData& campaign) : campaign(campaign), stage(campaign.GetStageData(101)) {}

  bool isShopper = false;  // he is only compared, not printed

  Course Play(bool showsDays) {
    constexpr int kMostDays = 1000;
    while (!course.isWon && course.days < kMostDays) {
      const int day = ++course.days;
      int levels = 0;
      for (int sitting = 0; sitting < kSittingsADay; ++sitting) {
        levels += FightUntilStuck(day == 1 ? 2 * kBattlesASitting : kBattlesASitting);  // the first ones are short
        player.Receive(*stage, (kIdleHoursADay + kExtraHoursADay) / kSittingsADay);
        if (isShopper) player.ReceiveGold(*stage, kShopGoldHoursADay / kSittingsADay);
      }
      if (showsDays) PrintRow(CampaignUtils::GetStageNameId(stage->id), day, day, player, *stage);
      course.daysWithoutLevel += levels == 0;
      course.fewestCasts = std::min(course.fewestCasts, player.Casts());
    }
    return course;
  }

private:
  const StaticCampaignData& campaign;
  const CampaignStageData* stage;
  Course course;
  Player player;
  int lastVictory = 1;  // the day

  int FightUntilStuck(int battles) {  // returns the levels that he has gained
    int levels = 0;
    for (int battle = 0; battle < battles && !course.isWon; ++battle) {
      if (CampaignUtils::GetMapIndex(stage->id) == int(course.firstDays.size()))
        course.firstDays.push_back(course.days);
      player.mapIndex = CampaignUtils::GetMapIndex(stage->id);
      player.TakeHeroes(stage->id);
      levels += player.LevelUp();
      if (!player.CanWin(*stage)) break;
      Win();
    }
    return levels;
  }

  void Win() {
    player.ReceiveVictory(*stage);
    course.longestWait = std::max(course.longestWait, course.days - lastVictory);
    lastVictory = course.days;
    const CampaignStageData* next = campaign.GetStageData(stage->id + 1);
    if (!next) {
      const int mapIndex = CampaignUtils::GetMapIndex(stage->id);
      if (!isShopper)
        PrintRow(campaign[std::size_t(mapIndex)].mapName, course.firstDays.back(), course.days, player, *stage);
      next = campaign.GetStageData(CampaignUtils::GetStageId(mapIndex + 1, 0));
    }
    course.isWon = !next;
    if (next) stage = next;
  }
};

void Expect(bool isSo, const std::string& what) {
  if (!isSo) throw std::runtime_error("growth_table: " + what);
}

void Judge(const Course& course) {
  Expect(course.isWon, "the campaign can't be won");
  Expect(course.firstDays.at(1) == 1, "the second map should begin on the first day");
  Expect(course.firstDays.at(2) <= 7, "the third map should begin in the first week");
  Expect(course.firstDays.at(7) >= 60 && course.firstDays.at(7) <= 180, "the last map should begin after some months");
  Expect(course.fewestCasts >= 2, "the castle's MP don't pay for two casts");
  Expect(course.daysWithoutLevel == 0, "there are days without anything to improve");
}
}  // namespace

int main(int count, char** words) try {
  if (AsksForHelp(count, words, kHelp)) return 0;
  const StaticCampaignData& campaign = *GameData::staticData.campaign;
  const std::string word = count > 1 ? words[1] : "";
  if (!word.empty() && word != "--days") {
    const CampaignStageData* stage = campaign.GetStageData(CampaignUtils::GetStageId(word));
    Expect(stage, "there is no stage " + word);
    std::puts(ToText(*stage, true).c_str());
    return 0;
  }
  PrintHeader();
  const Course course = Career(campaign).Play(!word.empty());
  std::printf("won on day %d; at most %d days for one stage; %d days without a new level\n", course.days,
              course.longestWait, course.daysWithoutLevel);
  Judge(course);

  Career shopper(campaign);
  shopper.isShopper = true;
  const int shopperDays = shopper.Play(false).days;
  std::printf("with all that the shop has for free: won on day %d\n", shopperDays);
  Expect(2 * shopperDays >= course.days, "what the shop has for free more than halves the campaign");
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
