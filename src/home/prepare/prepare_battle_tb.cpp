// The last stop before a turn-based battle: who waits there, and the six heroes that the player sends. The line-up is
// kept for each mode when the battle begins, not when he leaves.
#include "home/prepare/prepare_battle_tb.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "core/localize_manager.h"
#include "core/ui/tells_on_tap.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/modes/dynamic_value.h"
#include "data/modes/guild_database.h"
#include "data/profile/vip_data.h"
#include "data/records/team_carry.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/units/guild_boss_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/ui/costs.h"
#include "home/prepare/battle_button.h"
#include "home/prepare/hero_choice.h"
#include "home/prepare/hero_lobby.h"
#include "home/prepare/team_slots.h"
#include "views/faction_bonus_tb.h"
#include "views/tells_of_fighter.h"

namespace {
class LPrepareBattleTB : public BaseUI {
public:
  BattleStartTB start;
  void SetPrice(BattlePrice price);

  FIELDS_OF(BaseUI, backgrounds, bgMap, groupTeamB, guildBoss, txNamePlayerA, txNamePlayerB, heroChoice, teamSlots,
            rival, txPowerTeamA, txPowerTeamB, btBeginBattle, btHelp, btFactionA, btFactionB)
  void OnCreate() override;
  void OnEnable() override;

private:
  OrderedMap<GameMode, std::string> backgrounds;  // other modes keep the layout's
  Ref<Image> bgMap;
  Ref<Object> groupTeamB;
  Ref<Puppet> guildBoss;
  Ref<Text> txNamePlayerA, txNamePlayerB, txPowerTeamA, txPowerTeamB;
  Ref<HeroChoice> heroChoice;
  Ref<TeamSlots> teamSlots;
  std::vector<Ref<HeroLobby>> rival;  // by their places
  Ref<BattleButton> btBeginBattle;
  Ref<Button> btHelp;
  Ref<ButtonFactionBonus> btFactionA, btFactionB;

  static GameMode Mode() { return DynamicValue::Instance().curGameMode; }
  static bool HasTeamB() { return Mode() != GameMode::GUILD_BOSS; }
  static bool IsAgainstPlayer() { return Mode() == GameMode::ARENA || Mode() == GameMode::SPAR; }
  static bool ShowHpMode() { return TeamCarry::Of(Mode()).has_value(); }
  static float GetHeroHpRemaining(HeroID id);
  static void SetInfoHero(HeroLobby& model, HeroID id);

  TeamDataTB GetCurrentTeamData() const;
  void CreateTeamB();
  void HighlightTeamA();
  void ClickHeroCard(HeroID id);
  void ClickBtBeginBattle();
};
COMPONENT(LPrepareBattleTB)

std::string Power(const TeamDataTB& team) { return Format("{0:n0}", std::int64_t(team.GetBattlePower())); }
}  // namespace

void OpenPrepareBattleTB(GameMode mode, TeamDataTB teamB, BattleStartTB start, BattlePrice price) {
  DynamicValue::Instance().curGameMode = mode;
  DynamicValue::Instance().teamB = std::move(teamB);
  OpenUI<LPrepareBattleTB>(UIKey::PREPARE_BATTLE_TB,
                           [start = std::move(start), price = std::move(price)](LPrepareBattleTB& screen) {
                             screen.start = start;
                             if (price) screen.SetPrice(price);
                           });
}

void LPrepareBattleTB::SetPrice(BattlePrice price) {
  Costs::Mark(btBeginBattle->object);  // also a free one: it is one of today's few
  EveryDay(*this, [this, price = std::move(price)] { btBeginBattle->Ask(price()); });
}

void LPrepareBattleTB::OnCreate() {
  heroChoice->picked.Connect(*this, [this](HeroID id) { ClickHeroCard(id); });
  heroChoice->tell = TellOfHeroTB;
  teamSlots->changed.Connect(*this, [this] { HighlightTeamA(); });
  teamSlots->label = SetInfoHero;
  btHelp->clicked.Connect(*this, [] { OpenUI(UIKey::FACTION_ADVANTAGES); });
  btBeginBattle->object.Get<Button>().clicked.Connect(*this, [this] { ClickBtBeginBattle(); });
}

void LPrepareBattleTB::OnEnable() {
  bgMap->sprite = backgrounds.ValueOr(Mode(), bgMap->sprite);
  txNamePlayerA->text = IsAgainstPlayer() ? User().profile.userName : "";
  txNamePlayerB->text = IsAgainstPlayer() ? DynamicValue::Instance().userNameOpponent : "";
  heroChoice->ShowHp(ShowHpMode() ? GetHeroHpRemaining : nullptr);
  SavedTeamTB team = User().challenges.GetSavedTeamTB(Mode());
  if (team.empty() && Mode() == GameMode::SPAR) team = User().challenges.GetSavedTeamTB(GameMode::ARENA);
  teamSlots->Load(team, TeamDataTB::kPlaces);
  groupTeamB->SetShown(HasTeamB());
  btFactionB->object.SetShown(HasTeamB());
  guildBoss->object.SetShown(!HasTeamB());
  guildBoss->object.Get<TellsOnTap>().text = GameData::staticData.guildBoss->heroName;
  if (HasTeamB())
    CreateTeamB();
  else
    EveryDay(*this, [this] { guildBoss->puppet = GuildDatabase::GetTodayBossPuppet(); });
  EveryChange(*this, [this] { HighlightTeamA(); });
  heroChoice->ShowFirst();
}

float LPrepareBattleTB::GetHeroHpRemaining(HeroID id) {
  const std::optional<TeamCarry> carry = TeamCarry::Of(Mode());
  return carry ? carry->GetHpPercent(id) : TeamCarry::kFullHp;
}

void LPrepareBattleTB::SetInfoHero(HeroLobby& model, HeroID id) {
  const UserHero* hero = User().heroes.Find(id);
  if (!hero) return;
  model.SetInfo(hero->level, Quality(int(hero->quality)), GetHeroHpRemaining(id));
  model.SetHpShown(ShowHpMode());
}

void LPrepareBattleTB::CreateTeamB() {
  const TeamDataTB& team = DynamicValue::Instance().teamB;
  for (const Ref<HeroLobby>& hero : rival) hero->object.Hide();
  for (const auto& [slot, data] : team.slots) {
    if (slot < 0 || slot >= TeamDataTB::kPlaces || !UserHero::Table().Find(data.id)) continue;
    HeroLobby& hero = *rival.at(std::size_t(slot));
    hero.object.Show();
    hero.InitModel(data.id, {.outfit = data.outfitId, .isFacingRight = false});
    hero.SetInfo(data.level, data.quality, data.hpRemaining);
    hero.SetHpShown(ShowHpMode());
  }
  btFactionB->Load(team);
  txPowerTeamB->text = Power(team);
}

TeamDataTB LPrepareBattleTB::GetCurrentTeamData() const {
  const VipData* vip = IsAgainstPlayer() ? VipUtils::GetCurrentVipData() : nullptr;
  TeamDataTB team{.isTeamA = true, .otherModifiers = User().GetOtherModifiers()};
  for (int slot = 0; slot < TeamDataTB::kPlaces; ++slot) {
    const UserHero* hero = User().heroes.Find(teamSlots->heroes.ValueOr(slot, HeroID::NONE));
    if (!hero) continue;
    BattleHeroData data = hero->GetBattleHeroData();
    if (vip) {
      data.bonusAttackTB += vip->pvpAttackBonus;
      data.bonusHpTB += vip->pvpHpBonus;
    }
    team.slots.push_back({slot, std::move(data)});
  }
  return team;
}

void LPrepareBattleTB::HighlightTeamA() {
  heroChoice->Show(teamSlots->heroes);
  teamSlots->Invite(heroChoice->HasOthers());
  const TeamDataTB team = GetCurrentTeamData();
  btFactionA->Load(team);
  txPowerTeamA->text = Power(team);
}

void LPrepareBattleTB::ClickHeroCard(HeroID id) {
  if (GetHeroHpRemaining(id) <= 0) return UIManager::Instance()->Refuse("This hero has fallen.");
  if (teamSlots->Has(id))
    teamSlots->Remove(id);
  else if (teamSlots->IsFull())
    return UIManager::Instance()->Refuse(Localize("Team is full!") + HowToMakeRoom(), false);
  else
    teamSlots->Add(id);
  HighlightTeamA();
}

void LPrepareBattleTB::ClickBtBeginBattle() {
  DynamicValue& battle = DynamicValue::Instance();
  battle.teamA = GetCurrentTeamData();
  if (battle.teamA.slots.empty()) return UIManager::Instance()->Refuse("Your team needs at least one hero!");
  if (HasTeamB() && battle.teamB.slots.empty()) return UIManager::Instance()->Refuse("Invalid opponent!");
  User().heroes.CheckPowerTeamTB();
  for (SlotDataTB& slot : battle.teamA.slots) slot.heroData.hpRemaining = GetHeroHpRemaining(slot.heroData.id);

  const Action begin = [screen = Ref(*this), mode = Mode(), team = teamSlots->heroes] {
    User().challenges.SaveTeamTB(mode, team);
    UIManager::Instance()->FadeToLoadScene("GameTB", [screen] {
      if (screen) screen->Close();
      PostEvent(EventID::BeginBattleTB);
    });
  };
  start ? start(teamSlots->heroes, begin) : begin();
}
