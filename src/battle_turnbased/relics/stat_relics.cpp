// Relics that change stats. They are asked anew whenever a hero's stats are, so after every hit.
#include <algorithm>

#include "battle_turnbased/controller/base_mode_tb.h"
#include "battle_turnbased/relics/acting_relic.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_mode_maze_data.h"
#include "data/user_data.h"

namespace {
// A relic and a hero: how many times does he get its value? None: he gets nothing.
struct RelicAndHero {
  using Times = std::optional<float>;
  const ActingRelic& relic;
  const BaseUnitTB& unit;

  static Times If(bool isMet) { return isMet ? Times(1) : std::nullopt; }
  static Times Counted(int count, int most) { return count > 0 ? Times(float(std::min(count, most))) : std::nullopt; }
  bool IsHurt() const { return unit.HpPercent() < relic.kind.hpPercent; }
  BaseModeTB& Mode() const { return relic.controller.mode; }

  Times Everyone() const { return 1; }
  Times Front() const { return If(unit.IsFrontline()); }
  Times Back() const { return If(unit.IsBackline()); }
  Times HurtInFront() const { return If(unit.IsFrontline() && IsHurt()); }
  Times HurtBehind() const { return If(unit.IsBackline() && IsHurt()); }
  Times CoveredFromFront() const { return If(unit.IsBackline() && !Mode().GetAliveFrontlineHeroes(true).empty()); }
  Times BackedUp() const { return If(unit.IsFrontline() && !Mode().GetAliveBacklineHeroes(true).empty()); }
  Times Marked() const { return If(relic.controller.IsTarget(relic.kind.id, unit)); }
  Times PerRareRelic() const { return Counted(relic.controller.GetRelicAboveRarity(2), relic.kind.maxCount); }
  Times PerLostHp() const {
    constexpr float kRounding = 1e-4f;  // who has 80 % left has lost two tenths, whatever floats make of it
    return Counted(int((1 - unit.HpPercent()) / relic.kind.hpPercent + kRounding), relic.kind.maxCount);
  }

  Times PerKill() const {
    const int kills = User().maze.monsterKills;
    if (DynamicValue::Instance().curGameMode != GameMode::MAZE || kills <= 0) return {};
    return std::min(float(kills), relic.AtLevel(relic.kind.maxStacks) / relic.Value());
  }
  template <AttributeType kAttribute>
  Times With() const {
    return If(unit.attributeType == kAttribute);
  }
  template <FactionType kFaction>
  Times Of() const {
    return If(unit.factionType == kFaction);
  }
  template <FactionType kFaction>
  Times Per() const {  // the dead count too
    return float(std::ranges::count(Mode().unitTeamA, kFaction, [](const auto& ally) { return ally->factionType; }));
  }
};

struct StatRelic {
  RelicID id;
  StatsModifierType stat;
  RelicAndHero::Times (RelicAndHero::*times)() const = &RelicAndHero::Everyone;

  // A second stat of the same heroes, with the values of a list of its own.
  StatsModifierType also = StatsModifierType::NONE;
  std::vector<float> RelicData::* alsoValues = nullptr;
  float alsoSign = 1;
};

const StatRelic* FindStatRelic(RelicID id) {
  using enum RelicID;
  using enum StatsModifierType;
  using Who = RelicAndHero;
  static constexpr StatRelic kRelics[] = {
      {NeverWater, DAMAGE_REDUCTION_TB, &Who::HurtInFront},
      {SharpWeapon, ATTACK_PERCENT_TB, &Who::PerKill},
      {ToughShield, DEF_PERCENT_TB, &Who::PerKill},
      {AllOutBlow, CRIT_RATE_TB},
      {HeavyStrike, CRIT_DAMAGE_TB},
      {TenaciousWill, CRIT_RESISTANCE_TB},
      {FullResistance, BLOCK_TB},
      {Wisdom, ACCURACY_TB},
      {SharpMind, ATTACK_PERCENT_TB, &Who::With<AttributeType::INTELLIGENCE>},
      {ToughBody, ATTACK_PERCENT_TB, &Who::With<AttributeType::STRENGTH>},
      {NimbleMove, ATTACK_PERCENT_TB, &Who::With<AttributeType::AGILITY>},
      {SunSigil, DAMAGE_REDUCTION_TB},
      {MoonSigil, ENERGY_GAIN_FROM_HIT},
      {EliteForce, ATTACK_PERCENT_TB, &Who::Marked},
      {SacrificeStrike, AMPLIFY_DAMAGE_DEALT_TB, &Who::Marked, DEF_PERCENT_TB, &RelicData::defReduces, -1},
      {FirmHeart, HEAL_RECEIVED_TB},
      {Encouragement, DEF_PERCENT_TB, &Who::PerRareRelic},
      {EnemyAhead, DAMAGE_REDUCTION_TB, &Who::CoveredFromFront},
      {Calmness, AMPLIFY_DAMAGE_DEALT_TB, &Who::HurtBehind},
      {AssaultBreacher, ATTACK_PERCENT_TB, &Who::Back, ENERGY_GAIN_FROM_HIT, &RelicData::energyGain},
      {WaterSpear, ACCURACY_TB, &Who::Of<FactionType::WATER>},
      {WaterShield, DEF_PERCENT_TB, &Who::Per<FactionType::WATER>},
      {FlameArmor, BLOCK_TB, &Who::Of<FactionType::FIRE>},
      {FlameSword, ATTACK_PERCENT_TB, &Who::Per<FactionType::FIRE>},
      {LightningDagger, CRIT_RATE_TB, &Who::Per<FactionType::THUNDER>},
      {LightningBow, CRIT_DAMAGE_TB, &Who::Of<FactionType::THUNDER>},
      {NatureBoots, BLOCK_TB, &Who::Per<FactionType::NATURE>},
      {NatureAmulet, CRIT_RESISTANCE_TB, &Who::Of<FactionType::NATURE>},
      {Unstoppable, AMPLIFY_DAMAGE_DEALT_TB, &Who::BackedUp},
      {StrongDefence, DEF_PERCENT_TB, &Who::Front, HEAL_RECEIVED_TB, &RelicData::values},
      {AbsoluteDefense, REDUCE_CRIT_DAMAGE_TAKEN_TB, &Who::Marked, ATTACK_PERCENT_TB, &RelicData::attackReduces, -1},
      {LastStand, AMPLIFY_DAMAGE_DEALT_TB, &Who::PerLostHp}};
  const auto found = std::ranges::find(kRelics, id, &StatRelic::id);
  return found == std::end(kRelics) ? nullptr : found;
}
}  // namespace

StatsModifiers ActingRelic::GetModifiers(const BaseUnitTB& unit) const {
  const StatRelic* rule = FindStatRelic(kind.id);
  if (!rule) return {};
  const std::optional<float> times = (RelicAndHero{*this, unit}.*rule->times)();
  if (!times) return {};
  StatsModifiers modifiers{{rule->stat, Value() * *times}};
  if (rule->alsoValues) modifiers.push_back({rule->also, rule->alsoSign * AtLevel(kind.*rule->alsoValues)});
  return modifiers;
}
