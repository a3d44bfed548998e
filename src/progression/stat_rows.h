// What a unit can do, line by line, and what the next step would add.
//   stats->Show<StatRow>(ShownStats(now, next));
#pragma once
#include "data/stats.h"
#include "engine/engine.h"

struct ShownStat {
  std::string name, now, next, gain;  // no gain: it stays as it is
};

constexpr float kCritTimes = 2;  // the damage of a critical hit, before bonuses

enum class StatForm { WHOLE, DECIMAL, PERCENT };
std::string Written(float value, StatForm form);
// The gain is that of the numbers as they are written, so that they add up. One that changes neither has a decimal.
ShownStat ShownGrowth(const char* name, float now, float next, StatForm form);
std::vector<ShownStat> ShownStats(const Stats& now, const Stats& next);  // of real-time battles
std::vector<ShownStat> ShownStatsTB(const Stats& now, const Stats& next);

class StatRow : public Component {  // content/cells/stat.json
public:
  void Load(const ShownStat& stat);
  FIELDS(textName, textValue, textGain)

private:
  Ref<Text> textName, textValue, textGain;
};
