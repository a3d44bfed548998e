/*
 * Plays one campaign stage from its first wave to the payout. StartGame looks the stage up, fixes
 * isReplay and fills the spawner; from then on OnPhysicsStep drives the spawner, which hands each
 * group to SpawnEnemy. Deaths arrive as events in OnEnemyDie, which can stop the spawner early
 * once the bosses have fallen. The battle is won when the spawner is done and the field is empty.
 * Finish then pays first and records progress afterwards, and isReplay decides how much is paid
 * and whether anything new opens.
 */
#include "battle_realtime/controller/mode_campaign.h"

#include "battle_realtime/controller/game_controller.h"
#include "battle_realtime/hud/ui_game_play.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/home_arrival.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "core/static_value.h"
#include "core/ui/ui_key.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/goods/offer_data.h"
#include "data/modes/dynamic_value.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_purchase_data.h"
#include "data/rules/event_earnings.h"
#include "data/user_data.h"
#include "engine/objects/model.h"
#include "engine/paint/sprites.h"
#include "engine/ui/image.h"
#include "startup/shown_in_run.h"
#include "startup/tutorial/tutorial_controller.h"

COMPONENT(ModeCampaign)

namespace {
constexpr float kDelayFirstWave = .5f;  // seconds
constexpr float kDelaySkillTutorial = 8;
constexpr float kGoldOfLostReplay = .05f;
constexpr float kLeastGoldOfLoss = 100, kMostGoldOfLoss = 1000;

const DynamicValue& Battle() { return DynamicValue::Instance(); }

// On the way through a map a day passes every five stages, so that no battle looks like the one before it.
Color LightOf(int stageId) {
  static constexpr Color kNoon, kAfternoon{1, .96f, .87f}, kEvening{1, .88f, .78f}, kDusk{.88f, .81f, .94f},
      kNight{.72f, .77f, 1};
  static constexpr Color kLights[] = {kNoon, kAfternoon, kEvening, kDusk, kNight};
  // The remainder starts the day again after the fifth light: a stage index of 7 gives 7 % 5 = 2,
  // the evening.
  return kLights[std::size_t(CampaignUtils::GetStageIndex(stageId)) % std::size(kLights)];
}

void OfferBundles(int stageId) {
  UserPurchaseData& purchases = User().purchases;
  // This doesn't depend on the stage just won, so it is asked again after every first win in
  // normal mode.
  if (CampaignUtils::IsCompletedMap(0, false)) purchases.ActivePackageCampaignGem();
  const int map = CampaignUtils::GetMapIndex(stageId);
  if (!CampaignUtils::IsLastStageInMap(stageId) || !GameData::staticData.campaignBundles->IsMapHasBundle(map)) return;
  purchases.ActiveCampaignBundle(map);
  ThisRun<ShownInRun>().recommendedScreens.erase(UIKey::BUNDLE_CAMPAIGN);
}
}  // namespace

void ModeCampaign::OnCreate() {
  Listen(EventID::EnemyDie, *this, [this](const Ref<BaseUnit>& enemy) { OnEnemyDie(*enemy); });
}

Color ModeCampaign::Light() const {
  return Battle().isPlayingCampaignHard ? colorBgModeHard : LightOf(Battle().lastPlayedCampaignStage);
}

std::string ModeCampaign::Road() const {
  const int id = Battle().lastPlayedCampaignStage;
  // seaMap counts from 1 and the map index from 0, hence the + 1. The list that is chosen must not
  // be empty, because the stage index is taken modulo its size: with three roads, index 7 takes
  // the one at 1.
  const std::vector<std::string>& all = CampaignUtils::GetMapIndex(id) + 1 == seaMap ? roadsBySea : roads;
  return "models/maps/road_" + all[std::size_t(CampaignUtils::GetStageIndex(id)) % all.size()];
}

void ModeCampaign::SetLayoutMap() {
  const int number = CampaignUtils::GetMapIndex(Battle().lastPlayedCampaignStage) + 1;
  Object& map = LayGround(Format("lane_{0}", number));
  Object &road = Object::Instantiate(Road(), &map), &land = map.Part("land");
  // The later call wins the first place, so the land ends up before the road and the road before
  // the rest of the map.
  road.SetFirst();
  land.SetFirst();
  const bool isHard = Battle().isPlayingCampaignHard;  // then only what they walk on is in another light
  // The road already hangs below the map here, so lighting the map reaches it too. Each part must
  // be reached by one entry of the list only: the light is multiplied into its own tint, and a
  // second pass would darken it twice.
  for (const Object* lit : isHard ? std::vector{&land, &road} : std::vector{&map})
    for (Visual* part : lit->FindBelow<Visual>()) part->tint = part->tint * Light();
}

// ---- the waves
void ModeCampaign::StartGame() {
  BaseMode::StartGame();
  const int id = Battle().lastPlayedCampaignStage;
  stage = GameData::staticData.campaign->GetStageData(id);
  if (!stage) throw std::runtime_error(Format("there is no stage {0}", id));
  // Settled now, because SaveProgress will give the stage stars and a first win would then look
  // like a replay. Stars are asked for per difficulty, so a stage won in normal mode can still be
  // new in hard mode.
  isReplay = Battle().isPlayingCompletedStage || User().campaign.GetStageStars(id, Battle().isPlayingCampaignHard) > 0;
  spawner = WaveSpawner(stage->waves);
  Start(PaintWhatComes());
  totalEnemies = stage->GetTotalEnemy();
  DebugCustom::LogFormat("StageID={0}, IsPlayingCompletedStage={1}, ModeHard={2}", id, isReplay,
                         Battle().isPlayingCampaignHard);
  DebugCustom::LogFormat("TotalEnemies={0}", totalEnemies);

  if (id == 101) TutorialController::Begin(TutorialType::CONTROL_TURRET);
  if (id == 102 && !heroes.empty())
    After(kDelaySkillTutorial, [] { TutorialController::Begin(TutorialType::USE_DALTON_GRENADE_AND_RECHARGE_MANA); });
}

// Else a slow phone would stutter whenever another kind of enemies comes, and at the first throw of a skill.
Routine ModeCampaign::PaintWhatComes() {
  constexpr float kInFrame = 1;  // milliseconds
  std::vector<std::string> models{"cells/skill_aim"};
  for (const CampaignSpawnWaveData& wave : stage->waves)
    for (const GroupSpawnData& group : wave.GetAllGroups()) models.push_back(BaseEnemy::ModelOf(group.id));
  for (const std::string& model : models) {
    co_await NextFrame();  // a boss takes some milliseconds to read, too
    // The list lives on in the routine while it waits, so each frame goes on with the same sprites
    // until PaintAhead reports that they are done.
    const std::vector<std::string> sprites = SpritesOf(ModelTemplate(model));
    while (!PaintAhead(sprites, kInFrame)) co_await NextFrame();
  }
}

void ModeCampaign::OnPhysicsStep() {
  if (!stage || isPauseSpawn || isEndMode || !Time::Reached(Time::now, timeBeginBattle + kDelayFirstWave)) return;
  const CampaignSpawnWaveData* wave = spawner.Wave();
  // The exchange stands first so that the wave is remembered on every step, boss or not. The
  // warning therefore comes once per boss wave, on the step that first sees it.
  if (wave != std::exchange(announcedWave, wave) && wave && wave->isBoss) bossComes();
  spawner.Step(Time::step, [this](const GroupSpawnData& group) { SpawnEnemy(group); });
  // Both conditions are needed: the field may be empty between two waves, and the last enemies may
  // outlive the spawner's work.
  if (spawner.IsDone() && !GameController::Instance()->IsAnyEnemyAlive()) EndGame(true);
}

// What can't be made throws here, is logged and not waited for: only those who are there count.
void ModeCampaign::SpawnEnemy(const GroupSpawnData& group) {
  // Counted before the enemy is made, so one that fails still moves the bar. A boss's companions
  // are counted here but not in totalEnemies, which is why the share is capped: 43 of 40 would be
  // 1.075 and shows as 1.
  const float spawned = float(++countSpawned) / float(totalEnemies);
  if (const Ref<UIGamePlay> hud = UIGamePlay::Instance()) hud->SetProgressSpawn(std::min(1.f, spawned));
  // Noted when the boss appears, not when it falls, so a lost battle counts as well.
  if (IsBossID(group.id)) User().campaign.PassCampaignBoss(group.id, group.level);
  const Ref<GameController> battle = GameController::Instance();
  const Vec2 place = group.lineSpawn == LineSpawn::NONE ? battle->GetRandomSpawnPosition()
                                                        : battle->GetSpawnPosition(int(group.lineSpawn));
  BaseEnemy& enemy = BaseEnemy::Spawn(group.id, object, {.place = place, .level = group.level, .type = group.type});
  enemy.bounty = stage->GetAverageBounty();
  if (group.type == EnemyType::ELITE) bossComes();  // the line-up and the map call him so
}

void ModeCampaign::OnEnemyDie(const BaseUnit& enemy) {
  // The increment stands last in the condition, so only bosses who die during a boss wave are
  // counted. With quantityBoss 2 the first death gives 1 and changes nothing; the second stops the
  // spawner, and OnPhysicsStep ends the battle once the others are gone.
  const CampaignSpawnWaveData* wave = spawner.Wave();
  if (wave && wave->isBoss && enemy.object.Get<BaseEnemy>().type == EnemyType::BOSS &&
      ++countBossDie >= wave->quantityBoss)
    spawner.Stop();

  ++countEnemyDie;
  if (stage->id != 101 || TutorialController::IsActivating()) return;
  // At least, not exactly, two: another tutorial may be running at the second death, and then a
  // later one has to start this.
  if (countEnemyDie >= 2 && !Battle().isAutoFire) TutorialController::Begin(TutorialType::SWITCH_AUTO_MODE);
  // Asked again because the line above may just have begun a tutorial. The skill then waits for a
  // later death.
  if (countEnemyDie >= 5 && !TutorialController::IsActivating() && UIGamePlay::Instance()->IsTurretSkillReady())
    TutorialController::Begin(TutorialType::USE_SKILL_TURRET);
}

// After a defeat the way leads over the home screen, where the team can change. From the pause, and in hard mode, the
// stage begins again at once.
void ModeCampaign::Replay() {
  if (!isEndMode || Battle().isPlayingCampaignHard) return BaseMode::Replay();
  ThisRun<HomeArrival>().homeNavigation = HomeNavigation::REPLAY_CAMPAIGN;
  BackToHome();
}

// ---- its end
const char* ModeCampaign::ResultScreen(bool isWin) const {
  return isWin ? UIKey::GAME_RESULT_WIN : UIKey::GAME_RESULT_LOSE;
}

void ModeCampaign::Finish(bool isWin) {
  // Must come before SaveProgress: GetWinRewards compares the stage with currentStageId, and
  // WinStage records new progress.
  rewards = ItemUtils::Receive(isWin ? WithEventEarnings(GetWinRewards(), EventSource::CAMPAIGN) : GetLoseRewards(),
                               "mode_campaign");
  if (isWin) SaveProgress();
  User().Save(true);  // rewards and progress, together
}

std::vector<RewardData> ModeCampaign::GetWinRewards() const {
  std::vector<RewardData> won;
  if (isReplay) {
    won.emplace_back(ItemType::GOLD, stage->GetIdleGold(1));
  } else {
    won = stage->GetCompleteRewards(Battle().isPlayingCampaignHard);
    const int collected = int(std::nearbyint(GameController::Instance()->goldCollected));
    const auto gold =
        std::find_if(won.begin(), won.end(), [](const RewardData& reward) { return reward.type == ItemType::GOLD; });
    // What was picked up replaces the stage's own sum. If it rounds to 0, the stage's sum stays.
    if (gold != won.end() && collected > 0) gold->quantity = collected;
  }
  const int reached = User().campaign.currentStageId;
  if (IsBattlePassExpLeft() && CampaignUtils::GetMapIndex(stage->id) == CampaignUtils::GetMapIndex(reached))
    won.emplace_back(ItemType::BATTLE_PASS_EXP, 1);
  return Shorten(won);
}

// A stage that was won before pays a fixed sum. The counter climbs to that, not to what its enemies would drop.
float ModeCampaign::PaidFor(float collectedGold) const {
  if (!isReplay) return collectedGold;
  const auto paid = float(stage->GetIdleGold(1));
  // Keeps the counter in proportion: if a replay pays 200 and the stage holds 1000 gold, 250
  // collected shows 50, and it never passes 200.
  return std::min(paid, paid * collectedGold / float(stage->gold));
}

std::vector<RewardData> ModeCampaign::GetLoseRewards() const {
  // A first attempt with 640 gold keeps 640. On a replay that is 32, which the lower bound lifts
  // to 100, as it does when nothing was collected.
  const float gold = GameController::Instance()->goldCollected * (isReplay ? kGoldOfLostReplay : 1);
  return {{ItemType::GOLD, int(std::nearbyint(std::clamp(gold, kLeastGoldOfLoss, kMostGoldOfLoss)))}};
}

void ModeCampaign::SaveProgress() {
  const float hp = castle->HpPercent();
  DebugCustom::LogFormat("Remaining Castle HP={0:f1}%", hp * 100);
  // Even the narrowest win gets one star, and a stage with stars counts as a replay from then on.
  stars = hp >= StaticValue::HP_REMAINING_STAR_3 ? 3 : hp >= StaticValue::HP_REMAINING_STAR_2 ? 2 : 1;

  UserCampaignData& campaign = User().campaign;
  const bool isHard = Battle().isPlayingCampaignHard;
  campaign.SetStars(stage->id, stars, isHard);
  campaign.SetDailyWinForEvents();
  // A replay has updated its stars and the daily win by now, but must not move the campaign on.
  if (isReplay) return;
  campaign.WinStage(isHard);
  if (!isHard) OfferBundles(stage->id);
}
