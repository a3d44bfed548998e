// All that the hero of the upgrade tab can do, in both kinds of battle. What he has nothing of is left out.
#include "core/home_arrival.h"
#include "core/localize_manager.h"
#include "core/ui/while_open.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "progression/stat_rows.h"
#include "progression/units/unit_upgrade.h"

namespace {
struct Line {
  const char* name;  // English
  float Stats::* value;
  StatForm form = StatForm::PERCENT;
  float base = 0;  // what everybody has
};
constexpr Line kCampaign[] = {
    {"Attack", &Stats::attack, StatForm::WHOLE},
    {"Fire Rate", &Stats::attackPerSecond, StatForm::DECIMAL},
    {"Range [how far he shoots]", &Stats::attackRange, StatForm::DECIMAL},
    {"Crit Rate", &Stats::critRate},
    {"Crit Damage", &Stats::critDamage, StatForm::PERCENT, kCritTimes},
    {"Pure Damage", &Stats::pureDamage},
    {"Def Pierce", &Stats::defensePierce},
    {"Damage to bosses", &Stats::extraDamageToBoss},
    {"Decrease Skill Cooldown", &Stats::decreaseCooldown},
    {"Decrease MP Cost", &Stats::decreaseMpCost},
    {"Base's Max HP [of the castle]", &Stats::buffCastleHp},
    {"Base's Defense [of the castle]", &Stats::buffCastleDef},
    {"Base's Max MP [of the castle]", &Stats::buffCastleMp},
};
constexpr Line kArena[] = {
    {"Attack", &Stats::attackTB, StatForm::WHOLE},
    {"HP", &Stats::maxHpTB, StatForm::WHOLE},
    {"Defense", &Stats::defenseTB, StatForm::WHOLE},
    {"Speed", &Stats::speedTB, StatForm::WHOLE},
    {"Crit Rate", &Stats::critRateTB},
    {"Crit Damage", &Stats::critDamageTB, StatForm::PERCENT, kCritTimes},
    {"Skill Damage", &Stats::skillDamageTB},
    {"Accuracy", &Stats::accuracyTB},
    {"Block", &Stats::blockTB},
    {"Def Pierce", &Stats::defensePierceTB},
    {"Pure Damage", &Stats::pureDamageTB},
    {"Control Resistance", &Stats::ccResistanceTB},
    {"Damage Reduction", &Stats::reduceDamageTakenTB},
};

class LInfoStats : public BaseUI {
public:
  FIELDS_OF(BaseUI, textTitle, campaign, arena)

  void OnEnable() override {
    EveryChange(*this, [this] { Refresh(); });
  }

private:
  Ref<Text> textTitle;
  Ref<Cells> campaign, arena;

  void Refresh() {
    const HeroID id = ThisRun<HomeArrival>().upgradeHero;
    const BattleHeroData hero = UnitUpgrade<UserHero>::OwnedOrNew(id).GetBattleHeroData();
    const StatsModifiers others = User().GetOtherModifiers();
    textTitle->text = UnitUpgrade<UserHero>::GetName(id);
    Show(*campaign, kCampaign, hero.GetStats(others, false));
    Show(*arena, kArena, hero.GetStats(others, true));
  }

  static void Show(Cells& list, std::span<const Line> lines, const Stats& stats) {
    std::vector<ShownStat> shown;
    for (const Line& line : lines)
      if (const float value = line.base + stats.*line.value; value > 0)
        shown.push_back({Localize(line.name), Written(value, line.form), "", ""});
    list.Show<StatRow>(shown);
  }
};
COMPONENT(LInfoStats)
}  // namespace
