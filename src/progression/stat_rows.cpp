#include "progression/stat_rows.h"

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/widgets/ping_pong_scale.h"

COMPONENT(StatRow)

namespace {
using Write = std::string (*)(float value);
std::string Whole(float value) { return ToShortString(std::lround(value)); }
std::string Hundredths(float value) { return Format("{0:f2}", value); }
std::string Percent(float value) { return Format("{0:p0}", value); }

ShownStat Shown(const char* name, float now, float next, Write write) {
  ShownStat stat{Localize(name), write(now), write(next), ""};
  if (stat.next != stat.now) stat.gain = "+" + write(next - now);
  return stat;
}
}  // namespace

std::vector<ShownStat> ShownStats(const Stats& now, const Stats& next) {
  constexpr float kCritTimes = 2;  // the damage of a critical hit, before bonuses
  return {
      Shown("Attack", now.attack, next.attack, Whole),
      Shown("Crit Rate", now.critRate, next.critRate, Percent),
      Shown("Fire Rate", now.attackPerSecond, next.attackPerSecond, Hundredths),
      Shown("Crit Damage", kCritTimes + now.critDamage, kCritTimes + next.critDamage, Percent),
  };
}

void StatRow::Load(const ShownStat& stat) {
  const bool hasChanged = textName->text == stat.name && textValue->text != stat.now;
  textName->text = stat.name;
  textValue->text = stat.now;
  if (hasChanged) textValue->object.Get<PingPongScale>().PlayAnimation();
  textGain->text = stat.gain;

  constexpr float kAir = 14;  // the name takes the rest of the room
  textName->most = textValue->object.position.x - textValue->Size().x - kAir - textName->object.position.x;
}
