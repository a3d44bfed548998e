// Somebody who never pays lives through his first month in the real game, every morning and evening. He finds all by
// tapping; only growing, healing and lining up go by the rules alone. How he fares is printed day by day and mode by
// mode, and at the end who has paid him:
//   build/release/unit_tests --gtest_also_run_disabled_tests --gtest_filter='Month.DISABLED*' | grep '^|'
// MONTH_SEED=5 before it lets him meet other heroes, since chests and foes are drawn by lot.
#include "battle_realtime/controller/base_mode.h"
#include "challenge/dungeon/dungeon_rules.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "data/campaign/campaign_utils.h"
#include "data/missions/mission_data.h"
#include "data/records/item_utils.h"
#include "data/records/team_carry.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_mission_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_turret_data.h"
#include "data/rules/maze_rules.h"
#include "engine/base/device_clock.h"
#include "engine/base/random.h"
#include "engine/ui/input.h"
#include "progression/bag/bag.h"
#include "spender.h"
#include "startup/platform/player_account.h"
#include "tools/lane_player.h"
#include "whole_game_fixture.h"

namespace {
class Month : public WholeGameTest {
protected:
  struct Tally {
    int won = 0, lost = 0;
    double Share() const { return double(won) / (won + lost); }
  };
  std::map<std::string, Tally> tallies;                 // by mode
  std::map<std::pair<std::string, int>, Tally> floors;  // of tower and maze
  std::set<std::string> playedEvents;
  std::map<std::string, std::map<std::string, long>> income;  // by item, then by the place that paid it
  double shareOfFullFarm = 0;                                 // of the gold that today's farming could have brought
  int daysWithoutLastChest = 0;
  int battlesASitting = 15;  // of the campaign, at most

  Month() {
    SetLogListener([this](LogKind kind, const std::string& line) {
      if (kind == LogKind::ERROR) ADD_FAILURE() << line;
      if (line.starts_with("[Items] ")) NoteIncome(line);
    });
  }

  void BeginAt(DateTime day) {
    if (const char* seed = std::getenv("MONTH_SEED")) chance.Seed(std::uint64_t(std::stoi(seed)));
    firstDay = day;
    SetDeviceClock(day);
    Start();
  }

  void LiveDay(int day) {
    SCOPED_TRACE(Format("day {0}", day));
    SleepUntil(firstDay + TimeSpan::OfHours(24 * (day - 1) + 8));
    const bool areAllMissionsOpen = HasReached(CampaignUtils::STAGE_UNLOCK_MODE_BOSS_HUNTING);
    CollectIdleRewards();
    PlayCampaign();
    SleepUntil(firstDay + TimeSpan::OfHours(24 * (day - 1) + 20));
    CollectIdleRewards();
    if (HasReached(CampaignUtils::STAGE_UNLOCK_SHOP)) VisitHomeAndShop(), PlayEvents();
    PlayCampaign();
    PlayChallenges();
    if (HasReached(CampaignUtils::STAGE_UNLOCK_GUILD)) VisitGuild();
    ClaimMissionsAndPass();
    const int lastChest = int(user.missions.daily.Table().chestRewards.size()) - 1;
    daysWithoutLastChest += areAllMissionsOpen && !user.missions.daily.IsClaimedReward(lastChest);
    PrintDay(day);
  }

  // Who has paid how much so far, the best first.
  void PrintIncome() const {
    for (const char* item : {"GOLD", "GEM", "TOKEN_LEVEL_UP"}) {
      std::vector<std::pair<long, std::string>> places;
      for (const auto& [place, sum] : income.at(item)) places.emplace_back(sum, place);
      std::ranges::sort(places, std::greater());
      std::printf("| %s:", item);
      for (const auto& [sum, place] : places) std::printf(" %s%ld", place.c_str(), sum);
      std::puts("");
    }
  }

  void PrintFloors() const {
    for (const auto& [floor, tally] : floors)
      std::printf("| %s %d: won %d, lost %d\n", floor.first.c_str(), floor.second, tally.won, tally.lost);
  }

  int Stage() const { return user.campaign.currentStageId; }

private:
  static constexpr int kTeamSize = 6;
  DateTime firstDay;

  bool Count(const std::string& mode, bool isWon) {
    ++(isWon ? tallies[mode].won : tallies[mode].lost);
    return isWon;
  }
  void Open(const std::string& button) { GoHome(), Tap(button); }
  bool TryOpen(const std::string& button) { return GoHome(), TryTap(button); }
  void TapWhileThere(const std::string& widget, int most = 20) {
    while (most-- > 0 && TryTap(widget)) Wait(1);
  }

  // ---- growing
  // Those whose grade lets them go furthest.
  std::vector<UserHero*> BestHeroes() {
    const int aim = GetHeroesLevel() + 10;
    std::vector<UserHero*> heroes;
    for (auto& [id, hero] : user.heroes.acquired) heroes.push_back(&hero);
    std::ranges::stable_sort(heroes, std::greater(), [aim](const UserHero* hero) {
      const int most = GameData::staticData.units->GetQualityData(Quality(int(hero->quality))).maxLevelUpgrade;
      return std::pair(std::min(most, aim), int(hero->level));
    });
    return heroes;
  }

  void Grow() {
    for (const HeroData& hero : UserHero::Table())
      if (const Offer offer = UnitUpgrade<UserHero>::SummonOffer(hero.id);
          !user.heroes.Find(hero.id) && offer.WhyNot().empty())
        offer.price.Pay("bot"), UnitUpgrade<UserHero>::Join(hero.id);
    std::vector<UserHero*> team = BestHeroes();
    team.resize(std::min<std::size_t>(team.size(), HasReached(CampaignUtils::STAGE_UNLOCK_MODE_ARENA) ? kTeamSize : 4));
    Spender(team).SpendAll();
    for (UserHero* hero : team) hero->AutoEquipGears(), hero->AutoEquipGemstones(false);
    LineUp();
  }

  void UseWhatWaitsInTheBag() {
    for (const RewardData& thing : ItemsInBag())
      for (const BagAction& action : IsWaitingForUse(thing) ? ActionsFor(thing) : std::vector<BagAction>())
        if (action.offer().WhyNot().empty()) action.act(action.most), GoHome();
  }

  // ---- at home
  void CollectIdleRewards() {
    if (TryOpen("btnChestAfk")) Tap("ui_idle_rewards/btnConfirm");
  }

  void VisitHomeAndShop() {
    if (TryOpen("btDaily")) TryTap("ui_login_30_day/btClaim");
    if (TryOpen("btWelcome")) TryTap("ui_login_8_day/btClaim");
    Open("btSpin");
    Tap("ui_spin_normal/btSpinByAds");
    Wait(8);
    Open("btShop");
    Tap("ui_shop/tabGold"), Tap("some/btBuy"), TryTap("btnYes");
    Tap("ui_shop/tabGems"), TryTap("btClaimFreeGems");
    Tap("ui_shop/tabHeroes");
    do {
      Tap("btOpenX1");
      Until({"reward"}, 10, [this] { TryTap("ui_summon/card"); });
      Tap("ui_summon/btBack");
    } while (ItemUtils::GetQuantityHave(ItemType::KEY_DELUXE_CHEST) > 0 || user.items.gem > 1000);
    GoHome();
    UseWhatWaitsInTheBag();
    if (!HasReached(CampaignUtils::STAGE_UNLOCK_TALENT)) return;
    Open("tabHeroes"), Tap("tabTalents"), TryTap("viewTalents/btClaim"), TapWhileThere("btDraw", 3);
  }

  void ClaimMissionsAndPass() {
    Open("tabMissions");
    for (const char* tab : {"tabWeekly", "tabAchievement", "tabDaily"}) {
      Tap(tab);
      for (int claims = 0; claims < 40 && TryTap("menuMissions/mission#1/btClaim"); ++claims) Tap(tab);
      TapWhileThere("rewardCells/objNotify");
    }
    if (TryOpen("btBattlePass")) TryTap("ui_battle_pass_season/btClaimAll");
    GoHome();
  }

  // ---- on the lane
  // From the prepare screen, where there is one, to the result and home. It returns the result's screen.
  std::string FightOnLane(const std::vector<std::string>& results) {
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

  void PlayCampaign() {
    constexpr int kPatience = 2;
    for (int battle = 0, defeats = 0;
         battle < battlesASitting && defeats < kPatience && !CampaignUtils::IsCompletedAllMaps(false); ++battle) {
      if (TryOpen("btNextMap")) Wait(3), GoHome();
      OpenStarChests();
      Grow();
      Open("btBattle");
      if (!Count("campaign", FightOnLane({"ui_win", "ui_lose"}) == "ui_win")) ++defeats;
    }
  }

  // ---- turn by turn
  void LineUpLiving(GameMode mode) {
    const std::optional<TeamCarry> carry = TeamCarry::Of(mode);
    SavedTeamTB team;
    for (const UserHero* hero : user.heroes.GetHighestLevelHeroes(int(user.heroes.acquired.size())))
      if (const int slot = int(team.size()); slot < kTeamSize && (!carry || carry->IsAlive(hero->id)))
        team[slot] = HeroID(hero->id);
    user.challenges.SaveTeamTB(mode, team);
  }

  // From the button that leads to the prepare screen to the lobby again. False when he has lost, or nobody is left.
  bool Duel(GameMode mode, const std::string& button, const std::string& won = "ui_win_turn_based",
            const std::string& lost = "ui_lose_turn_based") {
    LineUpLiving(mode);
    if (user.challenges.GetSavedTeamTB(mode).empty()) return false;
    const int floor = mode == GameMode::MAZE ? user.maze.floorIndex : user.challenges.towerFloorPassed + 1;
    Tap(button);
    Tap("btBeginBattle");
    const std::string result = Until({won, lost}, 900);
    Wait(2);
    Tap(result + (result == "ui_win_arena" ? "/btHome" : "/btConfirm"));
    Until({"Home"}, 40);
    Wait(3);
    if (mode == GameMode::MAZE || mode == GameMode::TOWER)
      ++(result == won ? floors[{NameOf(mode), floor}].won : floors[{NameOf(mode), floor}].lost);
    return Count(NameOf(mode), result == won);
  }

  // ---- the challenges
  bool Enter(const std::string& banner, int unlockStage) {
    if (!HasReached(unlockStage)) return false;
    Open("tabChallenge");
    Tap(banner + "/btPlay");
    return true;
  }

  void PlayChallenges() {
    for (int hunt = 0; hunt < 2 && Enter("bossHunting", CampaignUtils::STAGE_UNLOCK_MODE_BOSS_HUNTING); ++hunt)
      FightOnLane({"ui_result_boss_hunt"});
    if (Enter("goldFarming", CampaignUtils::STAGE_UNLOCK_MODE_GOLD_HUNTING)) {
      const double before = ItemUtils::GetQuantityHave(ItemType::GOLD);
      FightOnLane({"ui_result_gold_farm"});
      shareOfFullFarm = (ItemUtils::GetQuantityHave(ItemType::GOLD) - before) / CampaignUtils::GetIdleGold(12);
    }
    if (HasReached(CampaignUtils::STAGE_UNLOCK_MODE_WORLD_BOSS) && !Service<PlayerAccount>().IsLoggedIn()) Link();
    if (Enter("worldBoss", CampaignUtils::STAGE_UNLOCK_MODE_WORLD_BOSS))
      Tap("ui_world_boss/btBattle"), FightOnLane({"ui_result_world_boss"});
    if (Enter("arena", CampaignUtils::STAGE_UNLOCK_MODE_ARENA)) PlayArena();
    if (Enter("dungeon", CampaignUtils::STAGE_UNLOCK_MODE_DUNGEON)) PlayDungeon();
    if (Enter("tower", CampaignUtils::STAGE_UNLOCK_MODE_TOWER))
      for (bool isWon = true; isWon;) isWon = Duel(GameMode::TOWER, "ui_tower/btBattle");
    if (Enter("maze", CampaignUtils::STAGE_UNLOCK_MODE_MAZE)) PlayMaze();
  }

  void Link() {
    Enter("worldBoss", 0);
    Tap("btLinkAccount"), Tap("btLink");
    Until({"groupLinked"});
  }

  // He takes the first opponent who is offered, the second and the third in turn.
  void PlayArena() {
    for (int battle = 0; battle < 6; ++battle) {
      Tap("ui_arena/btBattle");
      Duel(GameMode::ARENA, Format("opponent#{0}/btChallenge", battle % 3 + 1), "ui_win_arena", "ui_lose_arena");
    }
  }

  // As far as those who live can get.
  void PlayDungeon() {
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
  // He opens every tile, heals the hurt, and fights whom he meets once he has thrown at them what he has found.
  void PlayMaze() {
    constexpr int kPatience = 2;
    Tap("ui_maze/btBattlePass"), TryTap("ui_battle_pass_maze/btClaimAll"), Tap("ui_battle_pass_maze/btBack");
    for (int defeats = 0; defeats < kPatience;) {
      if (TakeFinds() || HealInMaze()) continue;
      if (const MazeBlockData* monster = FindTile([](const MazeBlockData& tile) {
            return tile.IsRevealedMonster() && User().maze.HasPathTo(tile.index);
          })) {
        if (ThrowItemAt(*monster)) continue;
        TapTile(*monster);
        if (!Duel(GameMode::MAZE, "popupMonsterInfo/btBattle")) ++defeats;
      } else if (!TapTile(FindTile([](const MazeBlockData& tile) { return MazeRules::CanOpen(tile.index); }))) {
        if (!TapTile(FindOpen(MazeBlockType::Gate)) || !TryTap("btnYes")) return;
        Wait(3);
      }
    }
  }

  template <class Fits>
  const MazeBlockData* FindTile(Fits fits) {
    for (const auto& [index, tile] : user.maze.blocks)
      if (fits(tile)) return &tile;
    return nullptr;
  }
  const MazeBlockData* FindOpen(MazeBlockType type) {
    return FindTile(
        [type](const MazeBlockData& tile) { return tile.type == type && tile.state == MazeBlockState::Revealed; });
  }
  void TapTile(const MazeBlockData& tile) { Tap(Format("ui_maze/block#{0}", tile.index + 1)); }
  bool TapTile(const MazeBlockData* tile) { return tile && (TapTile(*tile), true); }

  bool TakeFinds() {
    if (TapTile(FindTile([](const MazeBlockData& tile) { return tile.OffersRelic(); })))
      return Tap("ui_relic_choose/card#1"), Tap("ui_relic_choose/btConfirm"), true;
    if (TapTile(FindOpen(MazeBlockType::BagRewards))) return Tap("btClaimX1"), true;
    return !user.maze.isRewarded && TryTap("chestFloor") && (Tap("btClaimX1"), true);
  }

  // Springs and temples once his best have lost a good part of their HP, the potion once most of them have fallen.
  bool HealInMaze() {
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
    if (fallen <= kTeamSize / 2 || MazeRules::CountPotions() == 0) return false;
    return Tap("btResurrect"), Tap("popupResurrect/btUse"), true;
  }

  bool ThrowItemAt(const MazeBlockData& monster) {
    for (const MazeBlockType item : {MazeBlockType::Bomb, MazeBlockType::Boomerang, MazeBlockType::FrostBolt})
      if (TapTile(FindOpen(item))) return Tap("popupItemInfo/btUse"), TapTile(monster), Wait(3), true;
    return false;
  }

  // ---- among others
  void VisitGuild() {
    Open("btGuild");
    if (Until({"objInGuild", "objNotInGuild"}) == "objNotInGuild") {
      Tap("tabSearch"), Tap("inputField"), TypeText("Oakenwatch"), Tap("btSearch"), Tap("btViewGuild"), Tap("btApply");
    }
    Tap("objInGuild/btCheckIn");
    for (int battle = 0; battle < 2; ++battle) {
      Tap("tabActivities"), Tap("btGuildBoss");
      Duel(GameMode::GUILD_BOSS, "popupGuildBoss/btBattle", "ui_result_guild_boss");
    }
    Tap("tabActivities"), Tap("btGuildBoss");
    for (int bag = 1; Shows(Format("bag#{0}", bag)); ++bag) TryTap(Format("bag#{0}/icBag", bag));
  }

  // He checks in, and plays a few times with what his days have given him.
  void PlayEvents() {
    const std::pair<const char*, std::vector<const char*>> events[] = {
        {"btSlotMachine", {"ui_event_slot_machine/btSpin"}},
        {"btBingo", {"card#1", "card#7", "card#13", "card#19", "card#25"}},
        {"btTreasureHunt", {"btBegin", "square#1", "square#2", "square#3"}},
        {"btPoolParty", {"btFillPool", "ui_event_pool_party/btPlay"}},
        {"btLegionWar",
         {"angel/btSelectReward", "legion_prize#1", "btConfirm", "devil/btSelectReward", "legion_prize#2", "btConfirm",
          "btAttack", "btnYes"}}};
    for (const auto& [banner, moves] : events) {
      if (!TryOpen(banner)) continue;
      playedEvents.insert(banner);
      Tap("btCheckIn"), TryTap("btClaimAll");
      for (const char* move : moves)
        if (TryTap(move)) Wait(7);
    }
  }

  // "[Items] lucky_spin +5000 GOLD"; some places have no name.
  void NoteIncome(const std::string& line) {
    const std::size_t place = line.find(' ') + 1, plus = line.find('+'), item = line.rfind(' ') + 1;
    if (plus != std::string::npos)
      income[line.substr(item)][line.substr(place, plus - place)] += std::atol(line.c_str() + plus);
  }

  void PrintDay(int day) {
    std::string team;
    for (const UserHero* hero : user.heroes.GetHighestLevelHeroes(kTeamSize))
      team += Format(" {0}*{1}", int(hero->level), int(hero->quality));
    std::string fights;
    for (const auto& [mode, tally] : tallies) fights += Format(" {0} {1}:{2}", mode, tally.won, tally.lost);
    std::puts(Format("| day {0} at {1}, castle {2}, turret {3}, {4} heroes:{5}; dungeon {6}, maze {7}, tower {8}, farm "
                     "{9:0.00};{10}",
                     day, CampaignUtils::GetStageNameId(Stage()), int(user.castle.level),
                     int(user.turrets.GetHighestLevelTurret()->level), user.heroes.acquired.size(), team,
                     user.challenges.dungeonStageIndex, user.maze.floorIndex, user.challenges.towerFloorPassed,
                     shareOfFullFarm, fights)
                  .c_str());
    std::fflush(stdout);
  }
};

TEST_F(Month, ADayOnTheFourthMapLeadsThroughEveryModeToTheLastChest) {
  constexpr int kStage = 425;
  user.campaign.currentStageId = kStage;
  user.campaign.canReceiveAfkRewards = true;
  user.items.gem = 1000;
  GrowTo(TeamThatKeptUp(kStage));
  for (const HeroID hero : {HeroID::KAIN, HeroID::LYNN})
    user.heroes.ReceiveHero(hero, Quality::COMMON, TeamThatKeptUp(kStage).heroes);
  battlesASitting = 2;
  BeginAt(DateTime(2024, 7, 3));
  LiveDay(1);
  EXPECT_EQ(daysWithoutLastChest, 0);
  EXPECT_FALSE(playedEvents.empty());
  for (const char* mode : {"campaign", "ARENA", "DUNGEON", "TOWER", "MAZE", "GUILD_BOSS"})
    EXPECT_GT(tallies[mode].won, 0) << mode;
}

TEST_F(Month, DISABLED_OfANewPlayerHasNoWallAndNoGift) {
  constexpr int kDays = 30;
  BeginAt(DateTime(2024, 7, 1));
  for (int day = 1; day <= kDays; ++day) LiveDay(day);
  PrintIncome();
  PrintFloors();
  EXPECT_EQ(daysWithoutLastChest, 0);
  EXPECT_EQ(playedEvents.size(), 5u);
  EXPECT_NEAR(tallies["ARENA"].Share(), .5, .2);
  for (const char* mode : {"campaign", "DUNGEON", "TOWER", "MAZE"}) {
    EXPECT_GE(tallies[mode].won, 10) << mode;
    EXPECT_GE(tallies[mode].lost, 3) << mode;
  }
}

TEST_F(Month, DISABLED_IsFollowedByAnotherBeforeTheCampaignIsWon) {
  int day = 0, lastStage = 0, stop = 0, longestStop = 0;  // days at the same stage
  BeginAt(DateTime(2024, 7, 1));
  for (; day < 100 && !CampaignUtils::IsCompletedAllMaps(false); lastStage = Stage()) {
    LiveDay(++day);
    longestStop = std::max(longestStop, stop = Stage() == lastStage ? stop + 1 : 0);
  }
  PrintIncome();
  PrintFloors();
  EXPECT_TRUE(CampaignUtils::IsCompletedAllMaps(false));
  EXPECT_GE(day, 50);
  EXPECT_LE(longestStop, 4);
}
}  // namespace
