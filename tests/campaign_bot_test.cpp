// Is the campaign worth playing on? Somebody plays it as a reasonable player would: he fights in the morning and in the
// evening until he is stuck, spends what he earns, and comes back with what has come in meanwhile. How he fares is
// printed day by day, and what he has seen map by map; the maps' recipes and all costs are tuned by it. The long runs:
//   build/release/unit_tests --gtest_also_run_disabled_tests --gtest_filter='CampaignPlayer.DISABLED*'
#include "battle_fixture.h"
#include "battle_realtime/hud/power_up.h"
#include "core/ids/items.h"
#include "data/campaign/campaign_map.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_turret_data.h"
#include "data/units/static_unit_data.h"
#include "lane_watch.h"
#include "spender.h"
#include "tools/lane_player.h"

namespace {
class CampaignPlayer : public BattleTest {
protected:
  static constexpr int kBattles = 15;          // at most, in one sitting
  static constexpr int kPatience = 3;          // defeats until he leaves the game for the day's other half
  static constexpr int kFirstFullStage = 105;  // those before it are lessons

  int wins = 0, losses = 0;
  LaneSight last;                   // of the last battle
  std::map<int, LaneSight> sights;  // by map: of the ordinary stages that he has won

  ~CampaignPlayer() override {
    DynamicValue& battle = DynamicValue::Instance();
    battle.curGameMode = GameMode::CAMPAIGN;
    battle.isPlayingCampaignHard = battle.isBossHard = false;
  }

  static float CastleLeft() { return GameController::Instance()->mode->castle->HpPercent(); }

  void PlayDay(int day) {
    wins = losses = 0;
    for (const int hour : {8, 20}) {
      GoTo(DateTime(2024, 5, 14) + TimeSpan::OfHours(24 * day + hour));
      if (user.campaign.canReceiveAfkRewards) Collect();
      OpenStarChests();
      FightUntilStuck();
    }
    PrintDay(day);
  }

  int Stage() const { return user.campaign.currentStageId; }
  bool HasWonAll() const { return Stage() == 840 && user.campaign.isPassedCurrentStage; }

  bool Fight() {
    const int stage = Stage();
    const Ref<BaseMode> mode = Begin(stage);
    if (mode->OffersPowerUp()) Play(2), FindShown<LPowerUp>()->Close();
    LaneWatch watch(*mode);
    for (int second = 0; second < 600 && !mode->isEndMode; ++second) {
      CastSkills();
      for (int look = 0; look < 4 && !mode->isEndMode; ++look) Play(.25), watch.Look();
    }
    last = watch.sight;
    if (mode->isWon && stage >= kFirstFullStage && !GameData::staticData.campaign->GetStageData(stage)->isStageBoss)
      sights[stage / 100] += last;
    EXPECT_TRUE(mode->isEndMode) << "a battle without end in stage " << stage;
    return mode->isWon;
  }

  bool FightWithTeamThatKeptUp(int stage) {
    user.campaign.currentStageId = stage;
    GrowTo(TeamThatKeptUp(stage));
    return Fight();
  }

  bool WinsMostly(int stage) {
    constexpr int kMost = 3;  // of five
    int won = 0, lost = 0;
    for (seed = 1; won < kMost && lost < kMost; ++seed) {
      user.campaign.currentStageId = stage;
      ++(Fight() ? won : lost);
    }
    return won == kMost;
  }

  void GrowToJustWin(int stage) {
    constexpr int kAtEndOfMap[] = {2, 9, 21, 36, 50, 74, 97, 120, 160};
    const int map = stage / 100, stages = map <= 2 ? 20 : 40;
    const int from = kAtEndOfMap[map - 1], to = kAtEndOfMap[map];
    const int level = int(std::lround(from + double(to - from) * (stage % 100) / stages));
    GrowTo({level, std::max(1, level * 17 / 20), std::max(1, level * (map == 1 ? 10 : 15) / 20)});
    int aheadOfGrade = 0;  // they don't evolve on the same day
    for (auto& [id, hero] : user.heroes.acquired)
      hero.quality = std::clamp((level + 5 * aheadOfGrade++ - 7) / 20, 0, 5);
  }

  // All but the rearguard's.
  static void SetLevels(const CampaignStageData& stage, int enemies, int boss) {
    for (CampaignSpawnWaveData& wave : const_cast<CampaignStageData&>(stage).waves) {
      if (wave.isUseLevelEnemyObj) wave.levelEnemyNormalInWave = enemies;
      for (GroupSpawnData& group : wave.groups)
        if (group.type == EnemyType::BOSS)
          group.level = boss;
        else if (stage.id < 200 || wave.isBoss || &group != &wave.groups.back() || !IsLastBeforeBoss(stage, wave))
          group.level = enemies;
    }
  }
  static bool IsLastBeforeBoss(const CampaignStageData& stage, const CampaignSpawnWaveData& wave) {
    return &wave == &stage.waves[stage.waves.size() - (stage.isStageBoss ? 2 : 1)];
  }

  void ExpectFullLanes() const {
    std::puts("map  battles  enemies  in view  fall low  in the top tenth  seconds");
    LaneSight all;
    for (const auto& [map, sight] : sights) {
      std::printf("%3d %8d %8.0f %8.1f %7.0f %% %15.0f %% %8.0f\n", map, sight.battles, sight.Enemies(), sight.InView(),
                  sight.ShareLow() * 100, sight.ShareOnTop() * 100, sight.Seconds());
      SCOPED_TRACE(Format("map {0}", map));
      EXPECT_GE(sight.InView(), map <= 2 ? 3 : map <= 4 ? 5 : 8);
      EXPECT_GE(sight.ShareLow(), .5);
      EXPECT_GE(sight.Seconds(), 30);
      EXPECT_LE(sight.Seconds(), 90);
      all += sight;
    }
    EXPECT_LE(all.ShareOnTop(), .05);
  }

private:
  void ReceiveGiftOfLesson() {
    constexpr int kSecondHero = 103, kGold = 15'000;
    if (Stage() == kSecondHero)
      ItemUtils::Receive(ItemType::GOLD, kGold - ItemUtils::GetQuantityHave(ItemType::GOLD), "bot");
  }

  void Collect() {
    user.campaign.LookAtIdleRewards();
    user.campaign.ClaimIdleRewards(1);
  }

  void FightUntilStuck() {
    for (int battle = 0, defeats = 0; battle < kBattles && defeats < kPatience && !HasWonAll(); ++battle) {
      if (user.campaign.isPassedCurrentStage) user.campaign.NextMap();
      OpenHeroChests();
      Upgrade();
      LineUp();
      if (Fight())
        ++wins, ReceiveGiftOfLesson();
      else
        ++losses, ++defeats;
    }
  }

  // Chests are not drawn here: they bring two plain heroes, and from the third map on the copies to evolve all, some
  // time before they must.
  void OpenHeroChests() {
    constexpr int kChestLesson = 111, kThirdMap = 301;
    for (const auto& [stage, hero] : {std::pair(kChestLesson, HeroID::ALLERIA), std::pair(kThirdMap, HeroID::MAREK)})
      if (Stage() >= stage && !user.heroes.Find(hero)) user.heroes.ReceiveHero(hero, Quality::COMMON, 1);
    if (Stage() < kThirdMap) return;
    const auto evolve = [](auto& units) {
      constexpr int kLevelsAhead = 20;
      for (auto& [id, unit] : units.acquired)
        if (int(LowestQuality(unit.level + kLevelsAhead)) > unit.quality) unit.Evolve();
    };
    evolve(user.heroes), evolve(user.turrets);
  }

  // Only the four who fight: others, whom outfits bring along, would share their gold. They wear what idle time has
  // found.
  void Upgrade() {
    std::vector<UserHero*> heroes;
    for (const HeroID id : {HeroID::DALTON, HeroID::PAVEL, HeroID::ALLERIA, HeroID::MAREK})
      if (user.heroes.Find(id)) heroes.push_back(user.heroes.GetData(id));
    Spender(heroes).SpendAll();
    for (UserHero* hero : heroes) hero->AutoEquipGears(), hero->AutoEquipGemstones(false);
  }

  void PrintDay(int day) const {
    std::string team;
    for (const auto& [id, hero] : user.heroes.acquired)
      team += Format("{0} {1}, ", hero.GetHeroData()->heroName, int(hero.level));
    std::printf("day %2d  stage %-5s %2d won %2d lost  castle %d, turret %d, %s\n", day,
                CampaignUtils::GetStageNameId(Stage()).c_str(), wins, losses, int(user.castle.level),
                int(user.turrets.GetHighestLevelTurret()->level), team.c_str());
  }
};

TEST_F(CampaignPlayer, ReachesTheThirdMapWithoutBeingStuck) {
  constexpr int kSecondMap = 201, kThirdMap = 301, kDays = 7, kLongestStop = 2;
  int lastStage = 0, stop = 0;
  for (int day = 1; Stage() < kThirdMap; ++day) {
    ASSERT_LE(day, kDays);
    PlayDay(day);
    ASSERT_GE(Stage(), kSecondMap) << "from the first day on";
    stop = Stage() == lastStage ? stop + 1 : 0;
    ASSERT_LE(stop, kLongestStop) << "days at the same stage";
    lastStage = Stage();
  }
  ExpectFullLanes();
}

TEST_F(CampaignPlayer, IsBeatenWhereTheLessonAboutGrowingWaitsUnlessHeHasGrown) {
  constexpr TeamLevels kNew{1, 1, 2}, kGrown{5, 4, 3};
  const auto wins = [this](int stage, const TeamLevels& team) {
    GrowTo(team);
    user.campaign.currentStageId = stage;
    return Fight();
  };
  EXPECT_TRUE(wins(105, kNew));
  EXPECT_FALSE(wins(106, kNew) && wins(107, kNew));
  EXPECT_TRUE(wins(106, kGrown) && wins(107, kGrown));
}

TEST_F(CampaignPlayer, DISABLED_WinsTheCampaignInSomeMonths) {
  int day = 0;
  while (!HasWonAll() && day < 180) PlayDay(++day);
  EXPECT_TRUE(HasWonAll());
  EXPECT_GE(day, 70);
  ExpectFullLanes();
}

TEST_F(CampaignPlayer, MeetsMoreEnemiesFromMapToMap) {
  for (const CampaignMapData& map : *GameData::staticData.campaign)
    for (const CampaignStageData& stage : GameData::staticData.campaign->GetStages(map.mapIndex)) {
      int enemies = 0;
      for (const CampaignSpawnWaveData& wave : stage.waves)
        for (const GroupSpawnData& group : wave.GetAllGroups()) enemies += group.totalMonsters;
      if (stage.id < kFirstFullStage || stage.isStageBoss) continue;
      EXPECT_GE(enemies, stage.id < 300 ? 20 : stage.id < 500 ? 35 : 50) << stage.id;
    }
}

TEST_F(CampaignPlayer, WinsOnAFullLaneOnceHisTeamHasKeptUp) {
  for (const int stage : {312, 427, 506, 618, 709, 724, 811, 832, 839})
    EXPECT_TRUE(FightWithTeamThatKeptUp(stage)) << stage;
  ExpectFullLanes();
}

TEST_F(CampaignPlayer, DISABLED_WinsEveryLaterStageOnceHisTeamHasKeptUp) {
  for (int map = 3; map <= 8; ++map)
    for (int stage = map * 100 + 1; stage <= map * 100 + 40; ++stage) {
      EXPECT_TRUE(FightWithTeamThatKeptUp(stage)) << stage;
      std::printf("%d: %3.0f s, %4.1f in view, the castle keeps %3.0f %%\n", stage, last.Seconds(), last.InView(),
                  CastleLeft() * 100);
    }
  ExpectFullLanes();
}

// What a stage asks for lies on a line from map to map, whoever comes and however: else one kind of stage holds players
// up for days, and then five fall at once. Prints the levels of enemies that see to it, for the maps' recipes:
//   MAP=6 build/release/unit_tests --gtest_also_run_disabled_tests --gtest_filter='*FindsTheLevels*'
TEST_F(CampaignPlayer, DISABLED_FindsTheLevelsOfEnemiesThatAskForMoreFromStageToStage) {
  const int map = std::atoi(std::getenv("MAP"));
  std::vector<int> levels;
  for (const CampaignStageData& stage : GameData::staticData.campaign->GetStages(map - 1)) {
    GrowToJustWin(stage.id);
    int low = 1, high = 400;  // of the boss, where there is one
    while (low < high) {
      const int level = (low + high + 1) / 2;
      SetLevels(stage, stage.isStageBoss && !levels.empty() ? levels.back() : level, level);
      WinsMostly(stage.id) ? low = level : high = level - 1;
    }
    if (stage.isStageBoss) std::printf("boss %d %d\n", stage.id, low);
    levels.push_back(stage.isStageBoss ? levels.back() : low);
    std::printf("level %d %d\n", stage.id, levels.back());
    std::fflush(stdout);
  }
}

TEST_F(CampaignPlayer, BeatsEachBossOnceHisTeamHasKeptUpButSeesAllItsAttacks) {
  const std::pair<int, std::set<std::string>> bosses[] = {{120, {"bat", "charge"}},
                                                          {210, {"attack", "beam"}},
                                                          {220, {"throw", "heave", "pound"}},
                                                          {320, {"sling", "mow"}},
                                                          {340, {"spout", "call"}},
                                                          {420, {"launch", "small_gun"}},
                                                          {440, {"cannon", "machine_gun", "small_gun"}},
                                                          {520, {"ram"}},
                                                          {540, {"breathe", "dive"}},
                                                          {620, {"conjure", "meditate"}},
                                                          {640, {"hurl", "stamp"}},
                                                          {720, {"conjure", "vanish", "conjure, when weak"}},
                                                          {740, {"volley", "charge"}},
                                                          {820, {"ride", "thrust", "cleave", "throw_shield"}},
                                                          {840, {"draw", "stamp"}}};
  for (const auto& [stage, attacks] : bosses) {
    SCOPED_TRACE(CampaignUtils::GetStageNameId(stage));
    EXPECT_TRUE(FightWithTeamThatKeptUp(stage));
    EXPECT_TRUE(std::ranges::includes(last.clipsOfBoss, attacks)) << testing::PrintToString(last.clipsOfBoss);
    std::printf("%d: %3.0f s, the castle keeps %3.0f %%\n", stage, last.Seconds(), CastleLeft() * 100);
  }
}

// ---- beside the campaign

TEST_F(CampaignPlayer, WinsHisHuntsAndTheHardOnesCostHimPartOfTheCastle) {
  DynamicValue::Instance().curGameMode = GameMode::BOSS;
  user.campaign.PassCampaignBoss(EnemyID::BOSS_M3_KASSADIN, 1);
  for (const bool isHard : {false, true})
    for (const int stage : {335, 510, 625, 810}) {
      SCOPED_TRACE(Format("{0}, hard: {1}", stage, int(isHard)));
      DynamicValue::Instance().isBossHard = isHard;
      EXPECT_TRUE(FightWithTeamThatKeptUp(stage));
      if (isHard) EXPECT_LT(CastleLeft(), .75);
    }
}

TEST_F(CampaignPlayer, FarmsGoldForMinutesButNotToTheEnd) {
  DynamicValue::Instance().curGameMode = GameMode::FARM_GOLD;
  constexpr int kBattles = 3;  // a single one may be a minute longer than the next
  for (const int stage : {320, 510, 810}) {
    double seconds = 0;
    for (seed = 1; seed <= kBattles; ++seed) {
      FightWithTeamThatKeptUp(stage);
      EXPECT_LT(last.Seconds(), 300) << stage;
      seconds += last.Seconds();
    }
    EXPECT_GT(seconds / kBattles, 90) << stage;
  }
}

TEST_F(CampaignPlayer, EndsAMapInHardModeOnlyOnceHeIsWellPastIt) {
  DynamicValue::Instance().isPlayingCampaignHard = true;
  for (int lastStage = 340; lastStage <= 640; lastStage += 100) {
    SCOPED_TRACE(CampaignUtils::GetStageNameId(lastStage));
    EXPECT_FALSE(FightWithTeamThatKeptUp(lastStage));
    GrowTo(TeamThatKeptUp(lastStage + 100));
    EXPECT_TRUE(Fight());
  }
}
}  // namespace
