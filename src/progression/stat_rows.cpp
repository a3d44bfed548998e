#include "progression/stat_rows.h"

#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/widgets/ping_pong_scale.h"

COMPONENT(StatRow)

namespace {
float AsWritten(float value, StatForm form) {
  const float steps = form == StatForm::WHOLE ? 1 : 100;  // in 1
  return std::round(value * steps) / steps;
}
}  // namespace

std::string Written(float value, StatForm form) {
  const float shown = AsWritten(value, form);
  switch (form) {
    case StatForm::WHOLE: return ToShortString(std::lround(shown));
    case StatForm::DECIMAL: return Format("{0:f2}", shown);
    case StatForm::PERCENT: return Format("{0:p0}", shown);
  }
  return "";
}

namespace {
// What is too little to change the number itself, which would look as if the step brought nothing.
std::string WrittenTrifle(float gain, StatForm form) {
  switch (form) {
    case StatForm::WHOLE: return gain >= .05f ? Format("+{0:f1}", gain) : "";
    case StatForm::PERCENT: return gain >= .0005f ? Format("+{0:p1}", gain) : "";
    case StatForm::DECIMAL: break;
  }
  return "";
}
}  // namespace

ShownStat ShownGrowth(const char* name, float now, float next, StatForm form) {
  ShownStat stat{Localize(name), Written(now, form), Written(next, form), WrittenTrifle(next - now, form)};
  if (const float gain = AsWritten(next, form) - AsWritten(now, form); gain != 0) stat.gain = "+" + Written(gain, form);
  return stat;
}

std::vector<ShownStat> ShownStats(const Stats& now, const Stats& next) {
  return {
      ShownGrowth("Attack", now.attack, next.attack, StatForm::WHOLE),
      ShownGrowth("Crit Rate", now.critRate, next.critRate, StatForm::PERCENT),
      ShownGrowth("Fire Rate", now.attackPerSecond, next.attackPerSecond, StatForm::DECIMAL),
      ShownGrowth("Crit Damage", kCritTimes + now.critDamage, kCritTimes + next.critDamage, StatForm::PERCENT),
  };
}

std::vector<ShownStat> ShownStatsTB(const Stats& now, const Stats& next) {
  return {
      ShownGrowth("Attack", now.attackTB, next.attackTB, StatForm::WHOLE),
      ShownGrowth("Speed", now.speedTB, next.speedTB, StatForm::WHOLE),
      ShownGrowth("HP", now.maxHpTB, next.maxHpTB, StatForm::WHOLE),
      ShownGrowth("Defense", now.defenseTB, next.defenseTB, StatForm::WHOLE),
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
