// The last stop before a turn-based battle: who waits there, and the six heroes that the player sends. The line-up is
// kept for each mode when the battle begins, not when he leaves.
#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/ui/ui_manager.h"
#include "data/dynamic_value.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "home/prepare/hero_choice.h"
#include "home/prepare/hero_lobby.h"
#include "home/prepare/team_slots.h"
#include "views/faction_bonus_tb.h"

namespace {
constexpr int kTeamSize = 6;

class LPrepareBattleTB : public BaseUI {
public:
  FIELDS_OF(BaseUI, txOpponent, heroChoice, teamSlots, rival, txPowerTeamA, txPowerTeamB, btBeginBattle, btFactionA,
            btFactionB)
  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<Text> txOpponent, txPowerTeamA, txPowerTeamB;
  Ref<HeroChoice> heroChoice;
  Ref<TeamSlots> teamSlots;
  std::vector<Ref<HeroLobby>> rival;  // by their places
  Ref<Button> btBeginBattle;
  Ref<ButtonFactionBonus> btFactionA, btFactionB;

  TeamDataTB Team() const;
  void LoadRivals();
  void Refresh();
  void ClickHeroCard(HeroID id);
  void ClickBtBeginBattle();
};
COMPONENT(LPrepareBattleTB)

std::string Power(const TeamDataTB& team) { return Format("{0:n0}", long(team.GetBattlePower())); }

void Refuse(const char* why) {
  UIManager::Instance()->ShowToastMessage(why);
  PlayWidgetSound(AudioTag::SFX_ERROR);
}

// The one of the last time; before the first one, the strongest.
SavedTeamTB FirstTeam() {
  SavedTeamTB team = GameData::userData.challenges.GetSavedTeamTB(DynamicValue::Instance().curGameMode);
  if (team.empty())
    for (const UserHero* hero : GameData::userData.heroes.GetHighestLevelHeroes(kTeamSize))
      team[int(team.size())] = HeroID(hero->id);
  return team;
}
}  // namespace

void LPrepareBattleTB::OnCreate() {
  heroChoice->picked.Connect(*this, [this](HeroID id) { ClickHeroCard(id); });
  teamSlots->changed.Connect(*this, [this] { Refresh(); });
  btBeginBattle->clicked.Connect(*this, [this] { ClickBtBeginBattle(); });
}

void LPrepareBattleTB::OnEnable() {
  txOpponent->text = DynamicValue::Instance().userNameOpponent;
  teamSlots->Load(FirstTeam(), kTeamSize);
  LoadRivals();
  Refresh();
}

void LPrepareBattleTB::LoadRivals() {
  for (const Ref<HeroLobby>& hero : rival) hero->object.Hide();
  for (const SlotDataTB& slot : DynamicValue::Instance().teamB.slots) {
    HeroLobby& hero = *rival.at(std::size_t(slot.slotIndex));
    const BattleHeroData& data = slot.heroData;
    hero.object.Show();
    hero.InitModel(data.id, {.outfit = data.outfitId, .isFacingRight = false});
    hero.SetInfo(data.level, data.quality, data.hpRemaining);
    hero.SetHpShown(data.hpRemaining < 1);
  }
  btFactionB->Load(DynamicValue::Instance().teamB);
  txPowerTeamB->text = Power(DynamicValue::Instance().teamB);
}

TeamDataTB LPrepareBattleTB::Team() const {
  const UserData& user = GameData::userData;
  TeamDataTB team;
  team.isTeamA = true;
  team.otherModifiers = user.GetOtherModifiers();
  for (const auto& [slot, id] : teamSlots->heroes)
    if (const UserHero* hero = user.heroes.Find(id))
      team.slots.push_back({.slotIndex = slot, .heroData = hero->GetBattleHeroData()});
  return team;
}

void LPrepareBattleTB::Refresh() {
  heroChoice->Show(teamSlots->heroes);
  btFactionA->Load(Team());
  txPowerTeamA->text = Power(Team());
}

void LPrepareBattleTB::ClickHeroCard(HeroID id) {
  if (teamSlots->Has(id))
    teamSlots->Remove(id);
  else if (teamSlots->IsFull())
    return Refuse("Team is full!");
  else
    teamSlots->Add(id);
  Refresh();
}

void LPrepareBattleTB::ClickBtBeginBattle() {
  if (teamSlots->heroes.empty()) return Refuse("Your team needs at least one hero!");
  if (DynamicValue::Instance().teamB.slots.empty()) return Refuse("Invalid opponent!");
  UserData& user = GameData::userData;
  user.heroes.CheckPowerTeamTB();
  user.challenges.SaveTeamTB(DynamicValue::Instance().curGameMode, teamSlots->heroes);
  DynamicValue::Instance().teamA = Team();
  UIManager::Instance()->FadeToLoadScene("GameTB", [screen = Ref(*this)] {
    if (screen) screen->Close();
    PostEvent(EventID::BeginBattleTB);
  });
}
