#include "progression/equipment/worn_exchange.h"

#include "data/game_data.h"
#include "data/goods/gear_data.h"
#include "data/goods/gemstone_data.h"
#include "data/records/owned_unit.h"
#include "engine/paint/text_painter.h"

namespace {
StatsModifiers BonusesOf(const std::vector<GearID>& gears, bool isTurnBased) {
  StatsModifiers bonuses;
  for (const GearID gear : gears) bonuses += GameData::staticData.gears->Find(gear)->GetModifiers(isTurnBased);
  return bonuses += GearUtils::GetModifierSetBonus(gears, isTurnBased);
}

float SumOf(const StatsModifiers& bonuses, StatsModifierType type) {
  float sum = 0;
  for (const StatsModifier& bonus : bonuses) sum += bonus.type == type ? bonus.value : 0;
  return sum;
}

// A way of 1 finds what grows, one of -1 what falls.
StatsModifiers Changes(const StatsModifiers& before, const StatsModifiers& after, float way) {
  StatsModifiers changes;
  for (const auto& [type, value] : way > 0 ? after : before) {
    const float more = SumOf(after, type) - SumOf(before, type);
    if (more * way > .0005f && std::ranges::count(changes, type, &StatsModifier::type) == 0)
      changes.push_back({type, more});
  }
  return changes;
}

bool IsOfAttack(const StatsModifier& bonus) {
  using enum StatsModifierType;
  return bonus.type == ATTACK || bonus.type == ATTACK_PERCENT || bonus.type == ATTACK_TB ||
         bonus.type == ATTACK_PERCENT_TB;
}

std::string Lines(const StatsModifiers& changes, bool inPairs) {
  constexpr float kLongest = 500;  // of a message's line: a name that goes on in the next one is hard to read
  std::string text, first;         // of a line that may have room for another
  for (const StatsModifier& change : changes) {
    const std::string next = StatsUtils::GetText(change);
    const bool fits = !first.empty() && MeasureText(first + ", " + next, {.style = "label", .size = 26}).x < kLongest;
    if (!text.empty()) text += fits ? ", " : "\n";
    text += next;
    first = fits || !inPairs ? "" : next;
  }
  return text;
}
}  // namespace

StatsModifiers BonusesOfWorn(const OwnedUnit& unit, bool isTurnBased) {
  StatsModifiers bonuses = BonusesOf(unit.GetEquippedGears(), isTurnBased);
  for (const auto& [slot, id] : unit.addedGemstones)
    if (const GemstoneData* stone = GameData::staticData.gemstones->Find(GemstoneID(id)))
      bonuses += stone->GetModifiers(isTurnBased);
  return bonuses;
}

WornExchange::WornExchange(const StatsModifiers& before, const StatsModifiers& after)
    : losses(Changes(before, after, -1)), gains(Changes(before, after, 1)) {}

WornExchange::WornExchange(const std::vector<GearID>& worn, const std::vector<GearID>& better, bool isTurnBased)
    : WornExchange(BonusesOf(worn, isTurnBased), BonusesOf(better, isTurnBased)) {}

void WornExchange::SumUpAttack(float more) {
  if (more == 0) return;  // less than a point: a message without words would come
  std::erase_if(losses, IsOfAttack);
  std::erase_if(gains, IsOfAttack);
  StatsModifiers& changes = more < 0 ? losses : gains;
  changes.insert(changes.begin(), {StatsModifierType::ATTACK, more});
}

std::string WornExchange::Text(bool inPairs) const {
  std::string text;
  if (!losses.empty()) text = Format("<color=ember>{0}</color>", Lines(losses, inPairs));
  if (!losses.empty() && !gains.empty()) text += "\n";
  if (!gains.empty()) text += Format("<color=green>{0}</color>", Lines(gains, inPairs));
  return text;
}
