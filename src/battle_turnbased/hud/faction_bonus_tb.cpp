#include "battle_turnbased/hud/faction_bonus_tb.h"

#include "core/event_dispatcher.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "data/units/faction_bonus.h"
#include "data/units/factions.h"
#include "data/units/static_unit_data.h"

namespace {
class LFactionBonusTB : public BaseUI {
public:
  void Open(const TeamDataTB& team);

  FIELDS_OF(BaseUI, circle, txCurrentBonus, txSameBonus, txSpecificBonus)
  void OnEnable() override {
    Listen(EventID::EndGameTB, *this, [this] { Close(); });
  }

private:
  Ref<Cells> circle;
  Ref<Text> txCurrentBonus, txSameBonus, txSpecificBonus;
};
COMPONENT(LFactionBonusTB)

const FactionBonusDataTB& Bonus() { return *GameData::staticData.factionBonusTB; }

std::string SameFaction() {
  std::string text;
  for (std::size_t i = 0; i < Bonus().hpIncreaseSameFaction.size(); ++i) {
    const StatsModifiers gains{{StatsModifierType::MAX_HP_PERCENT_TB, Bonus().hpIncreaseSameFaction[i]},
                               {StatsModifierType::ATTACK_PERCENT_TB, Bonus().attackIncreaseSameFaction[i]}};
    if (gains.front().value <= 0) continue;
    text += (text.empty() ? "" : "\n") + Localize("{0} of one faction: {1}, {2}", i + 1, StatsUtils::GetText(gains[0]),
                                                  StatsUtils::GetText(gains[1]));
  }
  return text;
}

std::string EachHero() {
  std::string text;
  for (const auto& [type, gain] : Bonus().perHero)
    text += (text.empty() ? "" : "\n") + Localize(GameData::staticData.factions->GetData(type)->factionName) + ": " +
            StatsUtils::GetText(gain);
  return text;
}
}  // namespace

void LFactionBonusTB::Open(const TeamDataTB& team) {
  circle->Show<Image>(team.slots, [](Image& icon, const SlotDataTB& slot) {
    icon.sprite = GameData::staticData.units->GetHeroData(slot.heroData.id)->GetFactionData().Icon();
  });
  txCurrentBonus->text = StatsUtils::GetText(Bonus().GetModifiers(team));
  txSameBonus->text = SameFaction();
  txSpecificBonus->text = EachHero();
}

void ShowFactionBonusTB(const TeamDataTB& team) {
  OpenUI<LFactionBonusTB>(UIKey::FACTION_BONUS_TB, [team](LFactionBonusTB& screen) { screen.Open(team); });
}
