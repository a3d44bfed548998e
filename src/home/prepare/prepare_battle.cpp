// The last stop before a real-time battle: who waits there, and the turret and heroes that the player sends. The
// line-up is kept when the battle begins, not when he leaves.
#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/controller/mode_campaign.h"
#include "core/debug_custom.h"
#include "core/home_arrival.h"
#include "core/home_screen.h"
#include "core/localize_manager.h"
#include "core/ui/faction_bonus.h"
#include "core/ui/tells_on_tap.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_stage.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/dynamic_value.h"
#include "data/modes/mode_name.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_turret.h"
#include "data/records/user_turret_data.h"
#include "data/units/factions.h"
#include "data/units/hero_data.h"
#include "data/units/static_unit_data.h"
#include "data/units/team_data.h"
#include "data/user_data.h"
#include "engine/ui/costs.h"
#include "home/prepare/battle_button.h"
#include "home/prepare/begin_battle.h"
#include "home/prepare/hero_choice.h"
#include "home/prepare/team_slots.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/card_unit.h"
#include "views/tells_of_fighter.h"

namespace {
class LPrepareBattle : public BaseUI {
public:
  FIELDS_OF(BaseUI, land, txStage, txWhoComes, enemies, enemiesBehind, turretCards, heroChoice, teamSlots, turret,
            txBattlePower, btFactionBonus, factions, txFactionBonus, btBattle)
  void OnCreate() override;
  void OnEnable() override;
  void Close() override;

private:
  Ref<Image> land;
  Ref<Text> txStage, txWhoComes;
  Ref<Cells> enemies, enemiesBehind, turretCards;
  Ref<HeroChoice> heroChoice;
  Ref<TeamSlots> teamSlots;
  Ref<Puppet> turret;
  Ref<Text> txBattlePower, txFactionBonus;
  Ref<Button> btFactionBonus;
  Ref<Cells> factions;  // of those units that bring the bonus, or of all
  Ref<BattleButton> btBattle;
  TurretID selectingTurretID = TurretID::BALISTA;
  bool isBattleChosen = false;

  SaveTeamData Team() const { return {selectingTurretID, teamSlots->heroes}; }
  void LoadEnemies();
  void ShowEnemies(const std::vector<EnemyID>& ahead);
  void LoadTurrets();
  void Refresh();
  void ShowFactionBonus(const TeamData& team);
  void ClickHeroCard(HeroID id);
  void ClickBtBattle();
  void Begin();
};
COMPONENT(LPrepareBattle)

// Of the enemies above the castle.
constexpr float kHeight = 190, kHeightBelowText = 150, kHeightInCrowd = 86, kWidthOfRow = 690;
constexpr std::size_t kMostInARow = 7;

DynamicValue& Battle() { return DynamicValue::Instance(); }

std::string WithDifficulty(const std::string& battle, bool isHard) {
  return Format("{0}  <color={1}>{2}</color>", battle, isHard ? "ember+35" : "gold",
                Localize(isHard ? "Hard" : "Normal"));
}

std::string BattleName() {
  if (Battle().curGameMode == GameMode::BOSS) return WithDifficulty(GetModeName(GameMode::BOSS), Battle().isBossHard);
  if (Battle().curGameMode != GameMode::CAMPAIGN) return GetModeName(Battle().curGameMode);
  const int stage = Battle().lastPlayedCampaignStage;
  const CampaignMapData* map = GameData::staticData.campaign->GetMapDataByStageId(stage);
  const std::string name = (map ? map->GetMapName() + "  " : "") + CampaignUtils::GetStageNameId(stage);
  return Battle().isPlayingCampaignHard ? WithDifficulty(name, true) : name;
}

// As many as there is room for; the latest are the most dangerous ones.
std::vector<EnemyID> Latest(const std::vector<EnemyID>& enemies, std::size_t most) {
  return {enemies.end() - std::ptrdiff_t(std::min(most, enemies.size())), enemies.end()};
}

// All who may come, for who it is shows only in the battle. One who is alone comes for certain, in hard mode twice.
std::vector<EnemyID> BossesAhead() {
  std::vector<EnemyID> bosses = CampaignUtils::GetBossesToHunt();
  if (bosses.size() == 1 && Battle().isBossHard) bosses.push_back(bosses.front());
  return bosses;
}

std::string WhoComes() {
  if (Battle().curGameMode != GameMode::BOSS || CampaignUtils::GetBossesToHunt().size() == 1) return "";
  return Battle().isBossHard ? Localize("Two of these bosses will come") : Localize("One of these bosses will come");
}

std::vector<EnemyID> EnemiesAhead() {
  switch (Battle().curGameMode) {
    case GameMode::FARM_GOLD: return Latest(CampaignUtils::GetListEnemyByCurrentMap(), 5);
    case GameMode::BOSS: return BossesAhead();
    case GameMode::WORLD_BOSS: return {EnemyID::WORLD_BOSS_ROBOT};
    default: break;
  }
  const CampaignStageData* stage = GameData::staticData.campaign->GetStageData(Battle().lastPlayedCampaignStage);
  if (!stage) return {};
  std::vector<EnemyID> ahead = Latest(stage->enemyIDs, stage->isStageBoss ? 2 : 5);
  for (const GroupSpawnData& group : stage->waves.back().groups)
    if (group.type == EnemyType::BOSS) ahead.insert(ahead.begin() + std::ssize(ahead) / 2, group.id);
  return ahead;
}

// The captain whom the map announces: one of the stage's enemies, but larger and much stronger.
bool IsCaptainAhead(EnemyID id) {
  if (Battle().curGameMode != GameMode::CAMPAIGN) return false;
  const CampaignStageData* stage = GameData::staticData.campaign->GetStageData(Battle().lastPlayedCampaignStage);
  return stage && std::ranges::any_of(stage->waves, [id](const auto& wave) {
           return std::ranges::any_of(wave.groups, [id](const GroupSpawnData& group) {
             return group.type == EnemyType::ELITE && group.id == id;
           });
         });
}

void ShowRowOfEnemies(Cells& row, const std::vector<EnemyID>& ids, float height) {
  float width = 0;
  row.Show<Puppet>(ids, [&](Puppet& enemy, EnemyID id) {
    enemy.puppet = Format("enemy/{0}", int(id));
    const bool isCaptain = IsCaptainAhead(id);
    auto& about = enemy.object.Get<TellsOnTap>();
    about.title = isCaptain ? "BOSS" : "";
    about.text = HowItFights(id);
    enemy.object.Get<Clips>().Play("idle");
    enemy.object.Resize(std::min(1.f, height / enemy.Size().y));
    Object& captain = enemy.object.Part("captain");
    captain.SetShown(isCaptain);
    captain.position = {enemy.Size().x * .3f, enemy.Size().y * .9f};
    width += enemy.Size().x * enemy.object.scale.x + row.object.Get<Row>().gap;
  });
  row.object.Resize(std::min(1.f, kWidthOfRow / std::max(width, 1.f)));
}

// The one behind the home screen.
void HoldIdleFight(bool isHeld) {
  const Ref<GameController> home = GameController::Instance();
  if (!home || !home->mode) return;
  isHeld ? home->mode->Pause() : home->mode->Resume();
}

void AskForMoreSlots(const std::string& more = "") {
  Notice notice{.content = Localize("You need upgrade your base to unlock more slot!") + more,
                .type = PopupNoticeType::YesNo,
                .isLocalizeContent = false};
  notice.labelYes = "Upgrade";
  notice.yes = [] { HomeScreen::Instance()->OpenUpgrade(MenuUpgradeType::CASTLE); };
  UIManager::Instance()->ShowNotice(notice);
}

void TellTeamIsFull() {
  if (!User().castle.IsUnlockAllHeroSlots()) return AskForMoreSlots(HowToMakeRoom());
  UIManager::Instance()->Refuse(Localize("Team is full!") + HowToMakeRoom(), false);
}

void TellOfTurret(TurretID id) {
  if (const UserTurret* turret = User().turrets.Find(id))
    TellOfFighter(turret->GetTurretData()->turretName, *turret->GetTurretData(), turret->level);
}

void TellOfHero(HeroID id) {
  if (const UserHero* hero = User().heroes.Find(id))
    TellOfFighter(hero->GetHeroData()->heroName, *hero->GetHeroData(), hero->level);
}

void OpenFactionBonus(const TeamData& team) {
  const std::vector<FactionType> factions = team.GetFactions();
  const FactionData& most = *GameData::staticData.factions->GetData(factions.at(0));
  const auto next = std::ranges::find_if(factions, [&](FactionType faction) { return faction != most.type; });
  const FactionData& other =
      next == factions.end() ? most.GetFactionWeakerThanMe() : *GameData::staticData.factions->GetData(*next);
  OpenUI<LFactionBonus>(UIKey::FACTION_BONUS, [type = team.GetFactionBonus(), most = most.Icon(), next = other.Icon()](
                                                  LFactionBonus& screen) { screen.Open(type, most, next); });
}
}  // namespace

void LPrepareBattle::OnCreate() {
  heroChoice->picked.Connect(*this, [this](HeroID id) { ClickHeroCard(id); });
  heroChoice->tell = TellOfHero;
  teamSlots->changed.Connect(*this, [this] { Refresh(); });
  turret->object.Get<Button>().clicked.Connect(*this, [this] { TellOfTurret(selectingTurretID); });
  teamSlots->lockTapped.Connect(*this, [] { AskForMoreSlots(); });
  btFactionBonus->clicked.Connect(*this, [this] { OpenFactionBonus(TeamData::Of(Team())); });
  btBattle->object.Get<Button>().clicked.Connect(*this, [this] { ClickBtBattle(); });
}

void LPrepareBattle::OnEnable() {
  if (Battle().curGameMode != GameMode::CAMPAIGN) Battle().isPlayingCompletedStage = false;
  const SaveTeamData last = User().profile.GetLastPlayedTeam();
  selectingTurretID = last.turretId;
  teamSlots->Load(last.heroes, User().castle.GetAvailableHeroSlots());
  LoadEnemies();
  EveryChange(*this, [this] {
    LoadTurrets();
    Refresh();
  });
  Costs::Mark(btBattle->object, Battle().curGameMode != GameMode::CAMPAIGN);  // a free one is one of today's few
  EveryDay(*this, [this] { btBattle->Ask(PriceOf(Battle().curGameMode)); });
  HoldIdleFight(true);
}

void LPrepareBattle::Close() {
  if (!isBattleChosen) {
    Battle().curGameMode = GameMode::IDLE;
    Battle().isPlayingCompletedStage = Battle().isPlayingCampaignHard = false;
  }
  HoldIdleFight(false);
  BaseUI::Close();
}

void LPrepareBattle::LoadEnemies() {
  txStage->text = BattleName();
  const bool isStage = Battle().curGameMode == GameMode::CAMPAIGN;  // others come where the player stands
  const int stage = isStage ? Battle().lastPlayedCampaignStage : int(User().campaign.currentStageId);
  const int map = CampaignUtils::GetMapIndex(stage) + 1;
  const bool isFarm = Battle().curGameMode == GameMode::FARM_GOLD;
  const std::string ground = isFarm ? "models/maps/lane_gold" : Format("models/maps/lane_{0}", map);
  if (HasContent(ground)) land->sprite = ModelTemplate(ground).Part("land").Get<Image>().sprite;
  if (isStage) {
    const auto& mode = ModelTemplate("models/battle/mode_campaign").Get<ModeCampaign>();
    land->tint = mode.Light();
    Start(PaintNext(mode.Road()));
  }
  txWhoComes->text = WhoComes();
  ShowEnemies(EnemiesAhead());
}

// Many stand in two rows.
void LPrepareBattle::ShowEnemies(const std::vector<EnemyID>& ahead) {
  const bool isCrowd = ahead.size() > kMostInARow;
  const auto front = ahead.begin() + (isCrowd ? std::ssize(ahead) / 2 : 0);
  const float height = isCrowd ? kHeightInCrowd : txWhoComes->text.empty() ? kHeight : kHeightBelowText;
  ShowRowOfEnemies(*enemiesBehind, {ahead.begin(), front}, height);
  ShowRowOfEnemies(*enemies, {front, ahead.end()}, height);
}

void LPrepareBattle::LoadTurrets() {
  std::vector<TurretID> owned;
  for (const UserTurret* turret : User().turrets.GetOwned()) owned.push_back(TurretID(turret->id));
  std::sort(owned.begin(), owned.end());
  turretCards->Show<CardTurret>(owned, [this](CardTurret& card, TurretID id) {
    card.Init(id, [this](TurretID chosen) {
      std::exchange(selectingTurretID, chosen) != chosen ? Refresh() : TellOfTurret(chosen);
    });
  });
}

void LPrepareBattle::Refresh() {
  turret->puppet = Format("turret/{0}", int(selectingTurretID));
  for (CardTurret* card : turretCards->object.FindBelow<CardTurret>())
    card->Highlight(card->turretId == selectingTurretID);
  heroChoice->Show(teamSlots->heroes);
  teamSlots->Invite(heroChoice->HasOthers());

  const TeamData team = TeamData::Of(Team());
  txBattlePower->text = Format("{0:n0}", std::int64_t(team.GetBattlePower()));
  ShowFactionBonus(team);
}

void LPrepareBattle::ShowFactionBonus(const TeamData& team) {
  constexpr float kLargest = .9f, kWidth = 130;
  struct Units {
    std::string name;
    std::size_t count;
  };
  static const std::map<FactionBonusType, Units> kUnits{{FactionBonusType::SAME_3, {"3", 3}},
                                                        {FactionBonusType::SAME_32, {"3+2", 5}},
                                                        {FactionBonusType::SAME_4, {"4", 4}},
                                                        {FactionBonusType::SAME_5, {"5", 5}}};
  std::vector<FactionType> shown = team.GetFactions();
  const auto bonus = kUnits.find(team.GetFactionBonus());
  txFactionBonus->text = bonus == kUnits.end() ? Localize("Factions") : Localize("Bonus {0}", bonus->second.name);
  if (bonus != kUnits.end()) shown.resize(bonus->second.count);
  factions->Show<Image>(shown, [](Image& icon, FactionType faction) {
    icon.sprite = GameData::staticData.factions->GetData(faction)->Icon();
  });
  auto& row = factions->object.Get<Row>();
  row.Arrange();
  factions->object.Resize(std::min(kLargest, kWidth / std::max(row.Size().x, 1.f)));
}

void LPrepareBattle::ClickHeroCard(HeroID id) {
  TutorialController::Next();
  if (teamSlots->Has(id))
    teamSlots->Remove(id);
  else if (teamSlots->IsFull())
    return TellTeamIsFull();
  else
    teamSlots->Add(id);
  Refresh();
}

void LPrepareBattle::ClickBtBattle() {
  if (!Team().heroes.empty() || !heroChoice->HasOthers()) return Begin();
  UIManager::Instance()->ShowNotice({.content = "No hero stands on your wall. Fight without them?",
                                     .type = PopupNoticeType::YesNo,
                                     .labelYes = "Battle",
                                     .yes = WhileOpen(*this, [this] { Begin(); })});
}

void LPrepareBattle::Begin() {
  constexpr float kSound = 0.3f;  // seconds; it is heard before the screen goes dark
  if (std::exchange(isBattleChosen, true)) return;
  UIManager::Instance()->ActiveShield(true);
  User().profile.SaveLastPlayedTeam(Team());
  ThisRun<HomeArrival>().upgradeTurret = TurretID::NONE;
  TutorialController::Next();
  CountBattle(Battle().curGameMode);
  DebugCustom::LogFormat("ID={0}, Completed={1}", Battle().lastPlayedCampaignStage,
                         Battle().isPlayingCompletedStage ? "True" : "False");
  UIManager::Instance()->AfterReal(kSound, [screen = Ref(*this)] {  // it counts: also when the screen closes meanwhile
    UIManager::Instance()->ActiveShield(false);
    UIManager::Instance()->FadeToLoadScene("Game", [screen] {
      if (screen) screen->Close();
    });
  });
}
