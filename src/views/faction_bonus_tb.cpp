/*
 * Shows the factions of a team as icons and, on a tap, a screen with the bonuses they give. Load()
 * stores the team and arranges the icons; the tap passes that team to the screen, which loads a
 * ButtonFactionBonus of its own with it and lists the current bonuses. The general table of
 * bonuses doesn't depend on the team, so the screen fills it once when it is created.
 */
#include "views/faction_bonus_tb.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/units/faction_bonus.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"

COMPONENT(ButtonFactionBonus)

namespace {
std::string TextOfBonus(const StatsModifier& bonus) {
  const std::string rate = ToStringRate(bonus.value, ColorText::GREEN);
  // A type that isn't listed here gives an empty text, so its line on the screen stays blank.
  switch (bonus.type) {
    case StatsModifierType::ATTACK_PERCENT_TB: return Localize("Attack {0}", rate);
    case StatsModifierType::MAX_HP_PERCENT_TB: return Localize("HP {0}", rate);
    case StatsModifierType::CRIT_RATE_TB: return Localize("Crit {0}", rate);
    case StatsModifierType::BLOCK_TB: return Localize("Block {0}", rate);
    case StatsModifierType::DEF_BREAK_TB: return Localize("Def Pierce {0}", rate);
    case StatsModifierType::CC_RESISTANCE_TB: return Localize("Control Resistance {0}", rate);
    default: return "";
  }
}

class LFactionBonusTB : public BaseUI {
public:
  void Open(const TeamDataTB& team) {
    circle->Load(team);
    const StatsModifiers bonuses = GameData::staticData.factionBonusTB->GetModifiers(team);
    // Goes by the lines of the layout: with four lines and two bonuses the last two are emptied,
    // which also clears what an earlier team left. Bonuses beyond the last line aren't shown.
    for (std::size_t i = 0; i < txCurrentBonus.size(); ++i)
      txCurrentBonus[i]->text = i < bonuses.size() ? TextOfBonus(bonuses[i]) : "";
  }

  FIELDS_OF(BaseUI, circle, txCurrentBonus, txDescriptionSameBonus, txDescriptionSpecificBonus, icFaction)
  void OnCreate() override { LoadStaticInfo(); }
  void OnEnable() override {
    Listen(EventID::EndGameTB, *this, [this] { Close(); });
  }

private:
  Ref<ButtonFactionBonus> circle;
  std::vector<Ref<Text>> txCurrentBonus, txDescriptionSameBonus, txDescriptionSpecificBonus;
  std::vector<Ref<Image>> icFaction;

  void LoadStaticInfo() {
    const FactionBonusDataTB& table = *GameData::staticData.factionBonusTB;
    for (std::size_t i = 0; i < txDescriptionSameBonus.size(); ++i) {
      // Entry i stands for i + 1 heroes, so the table needs an entry for each line of the layout.
      // A line is hidden when both its rates are 0.
      const bool givesAny = table.hpIncreaseSameFaction.at(i) > 0 || table.attackIncreaseSameFaction.at(i) > 0;
      txDescriptionSameBonus[i]->object.SetShown(givesAny);  // one alone gives nothing
      txDescriptionSameBonus[i]->text = Localize("{0} hero(es) from the same faction: HP {1} Attack {2}", i + 1,
                                                 ToStringRate(table.hpIncreaseSameFaction.at(i), ColorText::GREEN),
                                                 ToStringRate(table.attackIncreaseSameFaction.at(i), ColorText::GREEN));
    }
    for (std::size_t i = 0; i < txDescriptionSpecificBonus.size(); ++i) {
      // The lines follow the values of FactionType from 1 on, so the first line is faction 1 and
      // value 0 has none. The layout needs an icon for each of these lines, and the tables an
      // entry for each faction.
      const auto faction = FactionType(i + 1);
      icFaction.at(i)->sprite = GameData::staticData.factions->GetData(faction)->Icon();
      txDescriptionSpecificBonus[i]->text = TextOfBonus(table.perHero.at(faction));
    }
  }
};
COMPONENT(LFactionBonusTB)
}  // namespace

void ButtonFactionBonus::OnCreate() {
  object.Get<Button>().clicked.Connect(*this, [this] {
    // Takes the team as it is at the tap; a later Load() of this button doesn't change the open
    // screen.
    OpenUI<LFactionBonusTB>(UIKey::FACTION_BONUS_TB, [team = teamData](LFactionBonusTB& screen) { screen.Open(team); });
  });
}

// Heroes of one faction stand together, the factions in the order in which they first occur.
void ButtonFactionBonus::Load(const TeamDataTB& team) {
  teamData = team;
  OrderedMap<FactionType, int> counts;
  // Slots whose id finds no hero are passed over, so they add to no faction.
  for (const SlotDataTB& slot : team.slots)
    if (const HeroData* hero = GameData::staticData.units->heroes.Find(slot.heroData.id)) ++counts[hero->factionType];
  std::vector<std::string> icons;
  // Each faction's icon is repeated by its count: heroes of factions A, B, A, C, A give 3, 1 and
  // 1, and the icons A, A, A, B, C.
  for (const auto& [faction, count] : counts)
    icons.insert(icons.end(), std::size_t(count), GameData::staticData.factions->GetData(faction)->Icon());
  // Brings the list to exactly the number of images: three heroes on five images leave two slate
  // ones, and a surplus is cut off, which keeps the index below in range.
  icons.resize(factionIcons.size(), "ui/faction?color=slate&g=➖");
  for (std::size_t i = 0; i < icons.size(); ++i) factionIcons[i]->sprite = icons[i];
}
