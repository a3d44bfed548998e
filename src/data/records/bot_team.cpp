#include "data/records/bot_team.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "core/debug_custom.h"
#include "core/unit_rules.h"
#include "data/goods/gear_data.h"
#include "data/records/user_hero_data.h"
#include "data/units/static_unit_data.h"
#include "data/unlock_stages.h"
#include "data/user_data.h"
#include "engine/base/json_values.h"
#include "engine/base/random.h"

namespace {

// Grades rise with the levels: the highest level of each grade below the last.
Quality QualityOfLevel(int level) {
  constexpr int kHighest[] = {60, 80, 100, 140, 180, 200, 220, 240, 260, 280, 300};
  return Quality(std::lower_bound(std::begin(kHighest), std::end(kHighest), level) - std::begin(kHighest));
}

struct GearRange {
  int first, last;  // GearSetID
};
constexpr GearRange kGearsOfQuality[] = {{10, 11}, {10, 21}, {10, 30}, {20, 40}, {30, 50}, {40, 53},
                                         {50, 60}, {50, 61}, {50, 62}, {50, 63}, {50, 64}, {50, 65}};

std::vector<HeroID> RandomHeroes(bool isSrHeroOnly) {
  std::vector<HeroID> heroes;
  for (const HeroData& hero : GameData::staticData.units->heroes) {
    if (isSrHeroOnly && hero.tier != Tier::SR) continue;
    heroes.insert(heroes.end(), hero.isUniqueInTeam ? 1 : 2, hero.id);
  }
  chance.Shuffle(heroes);
  heroes.resize(std::min(heroes.size(), std::size_t(TeamDataTB::kPlaces)));
  return heroes;
}

// Raises a team in small steps, hero by hero, and stops at the first one that reaches the wanted power.
class BotTeamSearch {
public:
  BotTeamSearch(TeamDataTB& team, float wanted) : team(team), wanted(wanted), power(team.GetBattlePower()) {}

  void Run(int level, int levelOfBonus, Quality lowestQuality) {
    if (HasReached()) return;
    chance.Shuffle(team.slots);
    for (const SlotDataTB& slot : team.slots) powers.push_back(slot.GetCombatPower(ofTeam));
    while (true) {
      const float before = power;
      level += 2;
      const Quality quality = std::max(QualityOfLevel(level), lowestQuality);
      if (RaiseLevels(level, quality) || ChangeGears(quality)) return;
      if (level < levelOfBonus) continue;
      if (AddBonus()) return;
      // A grade may begin a little below the end of the last one, but only heroes without stats stay as they are.
      if (power == before) return DebugCustom::LogError("Bots get no stronger");
    }
  }

  float GetPower() const { return power; }
  int GetCounts() const { return counts; }

private:
  bool HasReached() const { return power >= wanted; }

  template <class Change>
  bool EachHero(Change change) {
    for (std::size_t i = 0; i < team.slots.size(); ++i) {
      change(team.slots[i].heroData);
      powers[i] = team.slots[i].GetCombatPower(ofTeam);
      power = std::nearbyint(std::accumulate(powers.begin(), powers.end(), 0.0f));
      ++counts;
      if (HasReached()) return true;
    }
    return false;
  }

  bool RaiseLevels(int level, Quality quality) {
    return EachHero([&](BattleHeroData& hero) {
      hero.quality = quality;
      hero.level = level;
      hero.signatureItemLevel = CreateSignatureItem(level);
    });
  }
  bool ChangeGears(Quality quality) {
    const GearRange range = kGearsOfQuality[int(quality)];
    for (const GearSetData& set : GameData::staticData.gears->sets)
      if (int(set.id) >= range.first && int(set.id) <= range.last)
        if (EachHero([&](BattleHeroData& hero) { hero.gears = set.GetListGearInSet(); })) return true;
    return false;
  }
  bool AddBonus() {
    DebugCustom::Log("Scale-Stats");
    for (int tenths = 2; tenths <= 9; ++tenths)
      if (EachHero([&](BattleHeroData& hero) { hero.bonusAttackTB = hero.bonusHpTB = float(tenths) / 10; }))
        return true;
    return false;
  }

  TeamDataTB& team;
  const StatsModifiers ofTeam = team.GetModifiers();  // depends on who they are, not on how strong
  std::vector<float> powers;                          // by slot: only one hero changes at a time
  float wanted, power;
  int counts = 0;
};
}  // namespace

TeamDataTB GetTeamDataTB(const std::vector<TurnBasedHeroData>& heroes) {
  TeamDataTB team;
  for (const TurnBasedHeroData& hero : heroes) team.slots.push_back({hero.index, hero.GetBattleHeroData()});
  return team;
}

TeamDataTB CreateRandomTeamTB(float power, bool decreaseMinQuantity, bool isSrHeroOnly) {
  constexpr int kLevelsAround = 41;
  const std::vector<SlotDataTB> best = User().heroes.GetMostPowerTeamDataTB().slots;
  const int topLevel = best.at(0).heroData.level, lowLevel = best.back().heroData.level;
  int quality = int(Quality::MYTHIC);
  for (const SlotDataTB& slot : best) quality = std::min(quality, int(slot.heroData.quality));
  if (decreaseMinQuantity) quality = std::max(quality - 1, 0);

  const int level = std::max(lowLevel - kLevelsAround, 21);
  std::vector<TurnBasedHeroData> heroes;
  for (const HeroID id : RandomHeroes(isSrHeroOnly))
    heroes.push_back({.id = id, .quality = Quality(quality), .level = level, .index = int(heroes.size())});
  TeamDataTB team = GetTeamDataTB(heroes);

  BotTeamSearch search(team, power);
  search.Run(level, topLevel + kLevelsAround, Quality(quality));
  DebugCustom::Log(
      Format("Power={0}, Counts={1}, RandomTeam={2}", search.GetPower(), search.GetCounts(), ToText(team)));
  return team;
}
