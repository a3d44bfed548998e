// How he fights: on the lane, turn by turn, and in the maze.
#include "battle_realtime/controller/base_mode.h"
#include "challenge/dungeon/dungeon_rules.h"
#include "core/ids/items.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/item_utils.h"
#include "data/records/team_carry.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/rules/maze_rules.h"
#include "month_player.h"
#include "spender.h"
#include "startup/outside/player_account.h"
#include "tools/lane_player.h"

bool MonthPlayer::Count(const std::string& mode, bool isWon) {
  ++(isWon ? tallies[mode].won : tallies[mode].lost);
  return isWon;
}

// ---- on the lane
// From the prepare screen, where there is one, to the result and home. It returns the result's screen.
std::string MonthPlayer::FightOnLane(const std::vector<std::string>& results) {
  if (Until({"ui_prepare_battle", "Game"}) == "ui_prepare_battle") Tap("ui_prepare_battle/btBattle");
  Until({"Game"});
  const std::string result = Until(results, 600, [this] {
    if (Shows("ui_power_up") || Shows("ui_rescue")) Back();
    CastSkills();
  });
  if (result == "ui_result_boss_hunt") Count("BOSS", GameController::Instance()->mode->isWon);
  Wait(3);
  Tap(result + "/btHome");
  Until({"Home"}, 40);
  Wait(1);
  return result;
}

void MonthPlayer::PlayCampaign() {
  constexpr int kPatience = 2;
  constexpr double kBattle = 60;  // seconds
  for (int battle = 0, defeats = 0;
       battle < habits.battlesASitting && defeats < kPatience && HasTime(kBattle) && !HasWonCampaign(); ++battle) {
    if (TryOpen("btNextMap")) Wait(3), GoHome();
    OpenStarChests();
    Grow();
    const int stage = Stage();
    Open("btBattle");
    const bool isWon = FightOnLane({"ui_win", "ui_lose"}) == "ui_win";
    CountStage(stage, isWon);
    defeats += !isWon;
  }
}

void MonthPlayer::CountStage(int stage, bool isWon) {
  constexpr int kFirstStage = 501;  // whose kind is watched
  if (!isWon && dayOfFirstDefeat == 0) dayOfFirstDefeat = day, victoriesBeforeIt = tallies["campaign"].won;
  Count("campaign", isWon);
  if (stage < kFirstStage) return;
  const StageRecipe& recipe = GameData::staticData.campaign->GetMapDataByStageId(stage)->stages;
  const bool hasBoss = GameData::staticData.campaign->GetStageData(stage)->isStageBoss;
  Tally& tally =
      kinds[hasBoss ? "boss" : recipe.plans[std::size_t(CampaignUtils::GetStageIndex(stage)) % recipe.plans.size()]];
  ++(isWon ? tally.won : tally.lost);
}

void MonthPlayer::HuntBosses() {
  constexpr double kHunt = 150;  // seconds
  for (int hunt = 0; hunt < 2 && HasTime(kHunt); ++hunt)
    if (Enter("bossHunting", CampaignUtils::STAGE_UNLOCK_MODE_BOSS_HUNTING)) FightOnLane({"ui_result_boss_hunt"});
}

void MonthPlayer::FarmGold() {
  if (!Enter("goldFarming", CampaignUtils::STAGE_UNLOCK_MODE_GOLD_HUNTING)) return;
  const double before = ItemUtils::GetQuantityHave(ItemType::GOLD);
  FightOnLane({"ui_result_gold_farm"});
  shareOfFullFarm = (ItemUtils::GetQuantityHave(ItemType::GOLD) - before) / CampaignUtils::GetIdleGold(12);
}

// ---- turn by turn
void MonthPlayer::LineUpLiving(GameMode mode) {
  const std::optional<TeamCarry> carry = TeamCarry::Of(mode);
  SavedTeamTB team;
  for (const UserHero* hero : user.heroes.GetHighestLevelHeroes(int(user.heroes.acquired.size())))
    if (const int slot = int(team.size()); slot < kTeamSize && (!carry || carry->IsAlive(hero->id)))
      team[slot] = HeroID(hero->id);
  user.challenges.SaveTeamTB(mode, team);
}

// From the button that leads to the prepare screen to the lobby again. False when he has lost, or nobody is left.
bool MonthPlayer::Duel(GameMode mode, const std::string& button, const std::string& won, const std::string& lost) {
  LineUpLiving(mode);
  if (user.challenges.GetSavedTeamTB(mode).empty()) return false;
  const int floor = mode == GameMode::MAZE ? user.maze.floorIndex : user.challenges.towerFloorPassed + 1;
  Tap(button);
  Tap("btBeginBattle");
  const std::string result = Until({won, lost}, 900);
  Wait(3);
  Tap(result + (result == "ui_win_arena" ? "/btHome" : "/btConfirm"));
  Until({"Home"}, 40);
  Wait(3);
  if (mode == GameMode::MAZE || mode == GameMode::TOWER)
    ++(result == won ? floors[{NameOf(mode), floor}].won : floors[{NameOf(mode), floor}].lost);
  return Count(NameOf(mode), result == won);
}

// ---- the challenges
bool MonthPlayer::Enter(const std::string& banner, int unlockStage) {
  if (!HasReached(unlockStage)) return false;
  Open("tabChallenge");
  Tap(banner + "/btPlay");
  return true;
}

void MonthPlayer::PlayChallenges() {
  HuntBosses();
  FarmGold();
  if (HasReached(CampaignUtils::STAGE_UNLOCK_MODE_WORLD_BOSS) && !Service<PlayerAccount>().IsLoggedIn()) LinkAccount();
  if (Enter("worldBoss", CampaignUtils::STAGE_UNLOCK_MODE_WORLD_BOSS))
    Tap("ui_world_boss/btBattle"), FightOnLane({"ui_result_world_boss"});
  if (Enter("arena", CampaignUtils::STAGE_UNLOCK_MODE_ARENA)) PlayArena();
  if (Enter("dungeon", CampaignUtils::STAGE_UNLOCK_MODE_DUNGEON)) PlayDungeon();
  if (Enter("tower", CampaignUtils::STAGE_UNLOCK_MODE_TOWER))
    for (bool isWon = true; isWon;) isWon = Duel(GameMode::TOWER, "ui_tower/btBattle");
  if (Enter("maze", CampaignUtils::STAGE_UNLOCK_MODE_MAZE)) PlayMaze();
}

void MonthPlayer::LinkAccount() {
  Enter("worldBoss", 0);
  Tap("btLinkAccount"), Tap("btLink");
  Until({"ui_world_boss"});  // he is led back there
}

// He takes the first opponent who is offered, the second and the third in turn.
void MonthPlayer::PlayArena() {
  for (int battle = 0; battle < 6; ++battle) {
    Tap("ui_arena/btBattle");
    Duel(GameMode::ARENA, Format("opponent#{0}/btChallenge", battle % 3 + 1), "ui_win_arena", "ui_lose_arena");
  }
}

// As far as those who live can get.
void MonthPlayer::PlayDungeon() {
  constexpr int kStages = 15, kPatience = 2;
  for (int defeats = 0; defeats < kPatience;) {
    if (user.challenges.isPassedCurDungeonStage) {
      if (!TryTap("btGate")) return;
      Wait(3);
    }
    if (DungeonRules::InjuredHeroes().size() >= 4) DungeonRules::Heal();
    Tap(Format("stage#{0}/btStage", user.challenges.dungeonStageIndex % kStages + 1));
    if (Shows("popupCards"))
      Tap("popupCards/card#1"), Wait(2), Tap("popupCards/btOk"), Wait(2);
    else if (!Duel(GameMode::DUNGEON, "popupStageBotInfo/btBattle"))
      ++defeats;
  }
}

// ---- the maze
namespace {
template <class Fits>
const MazeBlockData* FindTile(Fits fits) {
  for (const auto& [index, tile] : User().maze.blocks)
    if (fits(tile)) return &tile;
  return nullptr;
}
const MazeBlockData* FindOpen(MazeBlockType type) {
  return FindTile(
      [type](const MazeBlockData& tile) { return tile.type == type && tile.state == MazeBlockState::Revealed; });
}
}  // namespace

// He opens every tile, heals the hurt, and fights whom he meets once he has thrown at them what he has found.
void MonthPlayer::PlayMaze() {
  constexpr int kPatience = 2;
  Tap("ui_maze/btBattlePass"), TryTap("ui_battle_pass_maze/btClaimAll"), Tap("ui_battle_pass_maze/btBack");
  for (int defeats = 0; defeats < kPatience;) {
    if (TakeFinds() || HealInMaze()) continue;
    if (const MazeBlockData* monster = FindTile(
            [](const MazeBlockData& tile) { return tile.IsRevealedMonster() && User().maze.HasPathTo(tile.index); })) {
      if (ThrowItemAt(*monster)) continue;
      TapTile(*monster);
      if (!Duel(GameMode::MAZE, "popupMonsterInfo/btBattle")) ++defeats;
    } else if (!TapTile(FindTile([](const MazeBlockData& tile) { return MazeRules::CanOpen(tile.index); }))) {
      if (!TapTile(FindOpen(MazeBlockType::Gate)) || !TryTap("btnYes")) return;
      Wait(3);
    }
  }
}

void MonthPlayer::TapTile(const MazeBlockData& tile) { Tap(Format("ui_maze/block#{0}", tile.index + 1)); }
bool MonthPlayer::TapTile(const MazeBlockData* tile) { return tile && (TapTile(*tile), true); }

bool MonthPlayer::TakeFinds() {
  if (TapTile(FindTile([](const MazeBlockData& tile) { return tile.OffersRelic(); })))
    return Tap("ui_relic_choose/card#1"), Tap("ui_relic_choose/btConfirm"), true;
  if (TapTile(FindOpen(MazeBlockType::BagRewards))) return Tap("btClaimX1"), true;
  return !user.maze.isRewarded && TryTap("chestFloor") && (Tap("btClaimX1"), true);
}

// Springs and temples once his best have lost a good part of their HP, the potion once somebody has fallen and nothing
// else helps.
bool MonthPlayer::HealInMaze() {
  int fallen = 0;
  float left = 0;  // of those who stand
  for (const UserHero* hero : user.heroes.GetHighestLevelHeroes(kTeamSize)) {
    const float hp = user.maze.GetHeroHpPercent(hero->id);
    left += hp, fallen += hp <= 0;
  }
  const bool isHurt = left < .7f * float(kTeamSize - fallen);
  if (isHurt && TapTile(FindOpen(MazeBlockType::Heal))) return true;
  if ((isHurt || fallen > 0) && TapTile(FindOpen(MazeBlockType::Temple)))
    return Tap(fallen > 0 ? "popupTemple/blessing#1" : "popupTemple/blessing#2"), true;
  if (fallen < 2 || MazeRules::CountPotions() == 0) return false;
  return Tap("btResurrect"), Tap("popupResurrect/btUse"), true;
}

bool MonthPlayer::ThrowItemAt(const MazeBlockData& monster) {
  for (const MazeBlockType item : {MazeBlockType::Bomb, MazeBlockType::Boomerang, MazeBlockType::FrostBolt})
    if (TapTile(FindOpen(item))) return Tap("popupItemInfo/btUse"), TapTile(monster), Wait(3), true;
  return false;
}
