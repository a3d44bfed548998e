#include "battle_realtime/controller/base_mode.h"

#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/hud/ui_game_play.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/dynamic_value.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/units/outfit_data.h"
#include "data/units/static_unit_data.h"
#include "data/user_data.h"
#include "engine/draw/view.h"
#include "startup/outside/mediation_ads.h"
#include "startup/tutorial/tutorial_controller.h"

namespace {
constexpr float kResultDelay = 2;  // seconds

int CurrentMapNumber() { return CampaignUtils::GetMapIndex(User().campaign.currentStageId) + 1; }

// None when the game has no such model: the battle goes on without that unit.
Ref<BaseUnit> CreateAlly(const std::string& model, int id, int level, Vec2 place) {
  if (!HasContent(model)) {
    DebugCustom::LogWarning("Nobody fights as " + model);
    return {};
  }
  BaseUnit& unit = Object::Instantiate(model).Get<BaseUnit>();
  unit.object.tag = GameController::TAG_ALLY;
  unit.Init(id);
  unit.level = level;
  unit.Active(place);
  return unit;
}

// Below the castle and its console, which make room.
void ShowBanner(Object& castle) {
  const Ref<UIGamePlay> hud = UIGamePlay::Instance();
  if (!hud) return;
  const float room = View::pixels.x <= 720 ? 60 : 160;
  hud->groupCastleInfo->position.y += room;
  castle.position.y += room / kUnitsInWorldUnit;
  MediationAds::LoadBannerAd([](ShowResult result) {
    if (result == ShowResult::Finished && SceneName() == "Game") MediationAds::ShowBannerAd();
  });
}
}  // namespace

// ---- the player's side
void BaseMode::Initialize() {
  LoadTeam();
  CreateCastle();
  SetLayoutMap();
  castlePlace = castle->object.World();
  CreateTurret();
  CreateHeroes();

  const std::vector<Ref<BaseUnit>> allies = Allies();
  const Ref<GameController> battle = GameController::Instance();
  battle->AddUnit(*castle);
  DebugCustom::LogFormat("Castle Level={0}", castle->level);
  for (const Ref<BaseUnit>& ally : allies) {
    battle->AddUnit(*ally);
    DebugCustom::LogFormat(ally == turret ? "TurretID={0}, Level={1}" : "HeroID={0}, Level={1}", ally->id, ally->level);
  }
  castle->OnInitModeDone(allies);
  if (const Ref<TutorialController> tutorials = TutorialController::Instance())
    tutorials->unitsPaused.Connect(*this, [this](bool isPaused) { HoldUnits(isPaused); });
  PostEvent(EventID::InitModeDone);
}

// The wall stays at the lower edge of a window that changes its shape, and takes along who stands on it.
void BaseMode::OnLateFrame() {
  if (!castle || castle->object.World() == castlePlace) return;
  const Vec2 way = castle->object.World() - castlePlace;
  castlePlace = castle->object.World();
  for (const Ref<BaseUnit>& ally : Allies()) ally->object.position += way;
}

std::optional<WorldBossScore> BaseMode::BestScore() const { return {}; }

std::vector<Ref<BaseUnit>> BaseMode::Allies() const {
  std::vector<Ref<BaseUnit>> allies = heroes;
  if (turret) allies.insert(allies.begin(), turret);
  return allies;
}

std::vector<Ref<BaseUnit>> BaseMode::GetUnitByFactions(FactionType faction) const {
  if (faction == FactionType::NONE) return {};
  std::vector<Ref<BaseUnit>> allies = Allies();
  const StaticUnitData& units = *GameData::staticData.units;
  std::erase_if(allies, [&](const Ref<BaseUnit>& ally) {
    return faction != (ally == turret ? units.GetTurretData(TurretID(ally->id))->factionType
                                      : units.GetHeroData(HeroID(ally->id))->factionType);
  });
  return allies;
}

Ref<BaseUnit> BaseMode::GetHeroBySlotIndex(int slot) const {
  const BattleHeroData* data = DynamicValue::Instance().playerTeamData.heroes.Find(slot);
  for (const Ref<BaseUnit>& hero : heroes)
    if (data && hero->id == int(data->id)) return hero;
  return {};
}

void BaseMode::LoadTeam() {
  DynamicValue::Instance().playerTeamData = TeamData::Of(User().profile.GetLastPlayedTeam());
}

void BaseMode::CreateCastle() {
  castle = Object::Instantiate("models/battle/castle", &object).Get<BaseCastle>();
  if (MediationAds::IsActiveBannerAds()) ShowBanner(castle->object);
  castle->battleData = DynamicValue::Instance().playerTeamData.castle;
  castle->Init(0);
  castle->Renew();
  castle->fallen.Connect(*this, [this] { EndGame(false); });
}

void BaseMode::CreateTurret() {
  const std::optional<BattleTurretData>& data = DynamicValue::Instance().playerTeamData.turret;
  if (!data) return;
  const int id = int(data->id);
  turret = CreateAlly(TurretModel(id), id, data->level, castle->TurretPosition());
}

std::string BaseMode::TurretModel(int id) const { return Format("models/battle/turrets/{0}", id); }
std::string BaseMode::HeroModel(const BattleHeroData& hero) const {
  return ModelInOutfit(Format("models/battle/heroes/{0}", int(hero.id)), hero.outfitId);
}

void BaseMode::CreateHeroes() {
  for (const auto& [slot, data] : DynamicValue::Instance().playerTeamData.heroes) {
    const int id = int(data.id);
    const Ref<BaseUnit> hero = CreateAlly(HeroModel(data), id, data.level, castle->HeroPosition(slot));
    if (!hero) continue;
    heroes.push_back(hero);
    DebugCustom::LogFormat("[LoadHeroDone] id={0}, outfit={1}, done={2}", id, data.outfitId, heroes.size());
  }
}

// ---- the field and who comes there
Object& BaseMode::LayGround(const std::string& map) {
  Object& ground = Object::Instantiate("models/maps/" + map, &object);
  ground.SetFirst();  // the castle stands on it
  return ground;
}

void BaseMode::LayGroundOfCurrentMap() { LayGround(Format("lane_{0}", CurrentMapNumber())); }
void BaseMode::LayGroundOfCampaign() { LayGround(Format("lane_{0}", looks.Whole(1, CurrentMapNumber()))); }

Ref<BaseEnemy> BaseMode::SpawnOneOf(const std::vector<EnemyID>& kinds, int level) {
  if (kinds.empty()) return {};
  const EnemyID kind = kinds[std::size_t(chance.Index(int(kinds.size())))];
  const Vec2 place = GameController::Instance()->GetRandomSpawnPosition();
  return BaseEnemy::Spawn(kind, object, {.place = place, .level = level});
}

bool BaseMode::IsBattlePassExpLeft() {
  return HasReached(CampaignUtils::STAGE_UNLOCK_BATTLE_PASS) &&
         User().purchases.battlePassExpToday < UserPurchaseData::kMaxBattlePassExpToday;
}

// ---- its course
void BaseMode::StartGame() {
  timeBeginBattle = Time::now;
  notes = Start(NoteEarnings());
}

// The phone may end the game any time, and the day's run is used up.
Routine BaseMode::NoteEarnings() {
  constexpr float kEvery = 2;  // seconds
  for (;;) {
    co_await Seconds(kEvery);
    const std::optional<std::vector<RewardData>> earned = LostByLeaving();
    if (!earned) co_return;
    User().challenges.NoteRun(DynamicValue::Instance().curGameMode, *earned, BestScore());
  }
}

// Also for what is left of this frame: some battles can't be held while he leaves.
void BaseMode::ForgetEarnings() {
  Stop(notes);
  User().challenges.EndRun();
}

// ---- its end
void BaseMode::EndGame(bool isWin) {
  if (std::exchange(isEndMode, true)) return;
  isWon = isWin;
  timeEndBattle = Time::now;
  playedTime = int(PlayedSeconds());
  castle->isEndMode = true;
  GameController::Instance()->SetActiveAllies(false);
  PostEvent(EventID::EndGame, isWin);
  ForgetEarnings();
  Finish(isWin);
  After(kResultDelay, [this, isWin] {
    ComeToRest();
    OpenUI(ResultScreen(isWin), {.isBackable = false});
  });
}

// Nothing goes on behind the result.
void BaseMode::ComeToRest() {
  castle->EndAll();
  for (const Ref<BaseUnit>& ally : Allies()) ally->EndAll();
  EffectController::Instance()->EndAll();
  for (Object* flying : GameController::Instance()->object.Children())
    if (flying != &object) flying->Hide();  // shots, and what skills have sent: it would still land
  if (!HoldsEnemiesBehindResult()) return;
  GameController::Instance()->SetActiveEnemies(false);
  for (const Ref<BaseUnit>& enemy : GameController::Instance()->GetEnemies()) enemy->EndAll();
}

// ---- pauses, and the ways out
void BaseMode::Pause() {
  if (!isEndMode) Time::scale = 0;
}

void BaseMode::Replay() {
  Time::scale = 1;
  LoadScene("Game");
}

void BaseMode::BackToHome() {
  ForgetEarnings();
  Time::scale = 1;
  LoadScene("Home");
}

void BaseMode::SetPause(bool isPaused) { isPause = castle->isPause = isPaused; }

void BaseMode::HoldUnits(bool isHeld) {
  if (isEndMode) return;
  PauseEnemyAndSpawn(isHeld);
  GameController::Instance()->SetActiveAllUnits(!isHeld);
}
