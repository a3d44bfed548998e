#include "data/relics/relic_data.h"

#include "core/localize_manager.h"
#include "core/named_numbers.h"

StaticRelicData::StaticRelicData()
    : StaticTable("tables/relics/collection", {.says = "Relic data null=", .isError = false, .namesKey = true}) {
  LeaveOut([](const RelicData& relic) { return relic.isLocked; });
}

// ---- levels
int RelicData::GetMinLevel() const {
  const auto first = std::ranges::find_if(values, [](float value) { return value > 0; });
  return first == values.end() ? 0 : int(first - values.begin()) + 1;
}

int RelicData::GetMaxLevel() const {
  int level = int(values.size());
  while (level > 0 && values[std::size_t(level - 1)] <= 0) --level;
  return level;
}

// ---- texts
std::string RelicData::GetName() const { return Localize(name); }

std::string RelicData::GetValueString(int level) const {
  if (level < 1 || level > int(values.size())) return "";
  const float value = values[std::size_t(level - 1)];
  return isFlatValue ? Format("{0}", value) : ToStringRate(value);
}

std::string RelicData::GetDescription(int level) const {
  const std::string value = GetValueString(level);
  if (value.empty()) return "";
  NamedNumbers numbers(level);
  numbers.AddMembers(*this);
  numbers.Add("mostValue", values[std::size_t(level - 1)] * float(maxCount));
  numbers.Add("mostHpPercent", hpPercent * float(maxCount));
  return numbers.PutInto(Localize(formatDescription, value));
}
