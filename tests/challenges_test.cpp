/*
 * Checks the rules of the challenge modes from a clock set to Wednesday, 15 May 2024: leagues,
 * daily limits, runs cut short, arena teams, the cycles of dungeon and maze, and the power of bot
 * teams. The tests write the user's records directly, move the day with GoTo, and use Restart and
 * Crash to see what a save carries into the next start. Those of the arena first log in and store
 * a player entry, then let time pass with PlayWithServer before they read the entry back.
 */
#include <array>
#include <cmath>

#include "core/game_config.h"
#include "core/ids/artifacts.h"
#include "core/ids/game_event.h"
#include "core/ids/gears.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "data/modes/arena_of_run.h"
#include "data/modes/dungeon_data.h"
#include "data/records/bot_team.h"
#include "data/records/team_carry.h"
#include "data/records/user_ability_data.h"
#include "data/records/user_achievement_data.h"
#include "data/records/user_artifact_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_event_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_mission_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_profile_data.h"
#include "data/rules/unfinished_run.h"
#include "server_fixture.h"
#include "startup/net/arena_exchanges.h"

namespace {
class Challenges : public ServerTest {
protected:
  Challenges() { GoTo(DateTime(2024, 5, 15)); }
  // Stores an empty entry for the player in the current season, so that there are points to lose
  // and a team to replace. The league is named twice, as 12 in the save and as league-12 for the
  // server, and the two belong together.
  void EnterArena() {
    LogIn("ada");
    challenges.arenaCurrentLeague = 12;
    const std::string season = DBArena::GetCurrentSeasonString(), league = "league-12";
    Told([&](DoneCallback done) { Server().dbArena.SaveLocalPlayerData({}, season, league, done); });
  }
  void Own(const std::vector<HeroID>& heroes, Quality quality, int level) {
    for (const HeroID hero : heroes) user.heroes.ReceiveHero(hero, quality, level);
  }
  UserChallengeData& challenges = user.challenges;
};
}  // namespace

TEST_F(Challenges, LeaguesAskForPowerAndForDays) {
  struct Case {
    int power;
    double days;
    int league;
  };
  // Power and days each allow a league, and the lower one counts. With 450,000 power, 80 days give
  // 15, but 79 days hold it at 14 and 59 days at 13; the other way round, 59,999 power stays at 10
  // even after 500 days.
  for (const auto& [power, days, league] : {Case{450'000, 80, 15},
                                            {450'000, 79, 14},
                                            {450'000, 59, 13},
                                            {99'999, 100, 11},
                                            {100'000, 19.9, 11},
                                            {60'000, 0, 11},
                                            {59'999, 500, 10}}) {
    SCOPED_TRACE(Format("{0} power, {1} days", power, days));
    user.heroes.highestTeamPower = power;
    user.profile.firstTimeLogin = DateTime(2024, 5, 15) - TimeSpan::OfDays(days);
    EXPECT_EQ(UserChallengeData::CalculateLeague(), league);
  }
}

TEST_F(Challenges, ASeasonIsPaidInTheLeagueInWhichItWasPlayed) {
  user.heroes.highestTeamPower = 60'000;
  GoTo(DateTime(2024, 5, 20));  // a Monday
  // 60,000 power is worth league 11 from this Monday on, while lastBossLeague stays at 10, where
  // the finished season was played.
  challenges.CheckArenaLeague();
  EXPECT_EQ(challenges.currentBossLeague, 11);
  EXPECT_EQ(challenges.lastBossLeague, 10);
  EXPECT_EQ(challenges.arenaCurrentLeague, 11);
  // Cleared so that the second look in the same season shows whether it writes anything.
  challenges.isDataChanged = false;
  challenges.CheckArenaLeague();
  EXPECT_FALSE(challenges.isDataChanged) << "who looks again has won nothing";
  // Once the old season's reward is dealt with, lastBossLeague catches up with the current 11.
  challenges.CheckRewardLastSeason();
  EXPECT_EQ(challenges.lastBossLeague, 11);

  // Who has claimed nothing meanwhile moves up again.
  user.heroes.highestTeamPower = 100'000;
  user.profile.firstTimeLogin = DateTime(2024, 4, 1);
  // The first step leads to 3 June, when the season just over was still played in 11 although
  // 100,000 power now allows 12. The second leads to 17 June, and only there does 12 appear as the
  // league played.
  for (const int played : {11, 12}) {
    GoTo(MasterInfo::GetCurrentDateTime().AddDays(14));
    challenges.CheckArenaLeague();
    EXPECT_EQ(challenges.lastBossLeague, played);
    EXPECT_EQ(challenges.arenaLastLeague, played);
  }
}

TEST_F(Challenges, DailyOnesStopAtTheirLimit) {
  for (int i = 0; i < 3; ++i) {
    challenges.isDataChanged = false;
    challenges.PlayChallenge(GameMode::BOSS);
    // Two boss hunts a day count; the third call must leave the record untouched.
    EXPECT_EQ(challenges.isDataChanged, i < 2);
  }
  EXPECT_EQ(challenges.countPlayedBossHunting, 2);

  // More fights with the world boss cost tickets, as long as there are any.
  user.items.SetQuantity(ItemType::TICKET_WORLD_BOSS, 1);
  // The first two fights are free and leave the ticket alone, the third spends it, and the fourth
  // goes through without one and must not push the number below 0.
  for (const int ticketsLeft : {1, 1, 0, 0}) {
    challenges.PlayChallenge(GameMode::WORLD_BOSS);
    EXPECT_EQ(user.items.GetQuantityHave(ItemType::TICKET_WORLD_BOSS), ticketsLeft);
  }
  EXPECT_EQ(challenges.countPlayedWorldBoss, 4);
  GoTo(DateTime(2024, 5, 16));
  EXPECT_EQ(challenges.countPlayedBossHunting + challenges.countPlayedWorldBoss, 0);
}

TEST_F(Challenges, ARunThatWasCutShortBeforeItEarnedAnythingHasNotTakenPlace) {
  const auto farmed = [&] { return user.missions.weekly.GetData(MissionType::BATTLE_GOLD_FARM)->progress; };
  const auto played = [&] {
    return std::array{challenges.countPlayedGoldFarming, challenges.countPlayedBossHunting,
                      challenges.countPlayedWorldBoss};
  };
  challenges.countPlayedWorldBoss = 2;  // the next one takes a ticket
  user.items.SetQuantity(ItemType::TICKET_WORLD_BOSS, 1);
  user.missions.Count(MissionType::BATTLE_GOLD_FARM, 1);  // another day's
  // Taken once for all rounds, so that a count which one mode failed to give back would show in
  // the next rounds too.
  const auto before = played();
  for (const GameMode mode : {GameMode::FARM_GOLD, GameMode::BOSS, GameMode::WORLD_BOSS}) {
    SCOPED_TRACE(NameOf(mode));
    challenges.PlayChallenge(mode);
    if (mode == GameMode::FARM_GOLD) user.missions.Count(MissionType::BATTLE_GOLD_FARM, 1);  // as at each beginning
    EXPECT_NE(played(), before);
    // The run is still open here, so the next start has to take back its count, its step in the
    // weekly mission and its ticket.
    Restart();
    // The size is compared with a bool: one entry for the world boss, whose run took a ticket, and
    // an empty list for the other two.
    EXPECT_EQ(SettleUnfinishedRun().size(), mode == GameMode::WORLD_BOSS);
    // What was settled must already be in the save when the crash comes, or the second call would
    // hand out the ticket again and leave 2.
    Crash();
    EXPECT_TRUE(SettleUnfinishedRun().empty()) << "once";
    EXPECT_EQ(played(), before);
    EXPECT_EQ(farmed(), 1);
    EXPECT_EQ(user.items.GetQuantityHave(ItemType::TICKET_WORLD_BOSS), 1);
  }

  challenges.PlayChallenge(GameMode::FARM_GOLD);
  // The run began on the 15th and is settled on a Monday. The new week has already set both counts
  // to 0, and taking one more away would leave them at -1.
  GoTo(DateTime(2024, 5, 20));  // a new week has nothing to take back
  SettleUnfinishedRun();
  EXPECT_EQ(challenges.countPlayedGoldFarming, 0);
  EXPECT_EQ(farmed(), 0);
}

TEST_F(Challenges, ARunThatWasCutShortPaysAndCountsAsItsEndWould) {
  user.campaign.currentStageId = 206;
  GameConfig::Instance()->SetTimeEventStart(GameEvent::LEGION_WAR, DateTime(2024, 5, 15));
  user.events.CheckDataTime();
  // The same run is opened once on the Sunday of its own week and once on the Monday after. It is
  // paid both times, but its 500 points are the week's best only on the Sunday; the highest score
  // of all keeps them in both cases.
  const struct {
    DateTime opened;
    std::int64_t bestOfWeek;
  } cases[] = {{DateTime(2024, 5, 19), 500}, {DateTime(2024, 5, 20), 0}};  // Sunday, Monday
  GoTo(DateTime(2024, 5, 19));
  for (const auto& [opened, bestOfWeek] : cases) {
    SCOPED_TRACE(ToIsoText(opened));
    challenges.reports.clear();
    challenges.PlayChallenge(GameMode::WORLD_BOSS);
    const WorldBossScore best{.score = 500, .week = user.events.ended.week, .report = ServerReport{.id = 7}};
    // NoteRun stores what the open run has earned so far, and the settlement after the restart has
    // nothing else to pay from. 500 chests go well past the ninth, on which the gemstone bag below
    // depends.
    challenges.NoteRun(GameMode::WORLD_BOSS, {{ItemType::CHEST_WORLD_BOSS, 500}}, best);
    Restart();
    // The clock moves between the restart and the settlement, so the week written in the note has
    // to decide where the score belongs, not the day on which the game is opened.
    GoTo(opened);
    const std::vector<RewardData> paid = SettleUnfinishedRun();
    const auto has = [&](ItemType type) { return std::ranges::count(paid, type, &RewardData::type); };
    EXPECT_TRUE(has(ItemType::GEM));
    EXPECT_TRUE(has(ItemType::GEMSTONE_BAG_LOW_GRADE)) << "which only the chests after the ninth hold";
    EXPECT_TRUE(has(ItemType::EVENT_LEGION_WAR_ITEM));
    EXPECT_TRUE(SettleUnfinishedRun().empty());
    EXPECT_EQ(challenges.worldBossBestScore, bestOfWeek);
    EXPECT_EQ(challenges.worldBossHighestScore, 500);
    ASSERT_EQ(challenges.reports.size(), 1U);
    EXPECT_EQ(challenges.reports[0].id, 7);
  }
}

TEST_F(Challenges, AnArenaMatchThatWasLeftCosts30PointsOnce) {
  EnterArena();
  // A match that was left costs 30 points but never leads below 0: 100 becomes 70, while 20 and 0
  // both end at 0.
  for (const auto& [before, after] : {std::pair{100, 70}, {20, 0}, {0, 0}}) {
    SetArenaPoints("player-1", before);
    challenges.PlayArena();
    Restart();
    CheckArena();
    PlayWithServer(0.1);
    EXPECT_EQ(ArenaEntryOf("player-1").point, after);
    // After the crash the flag is read from the save again; if it were still set, the next start
    // would take another 30 points.
    Crash();
    EXPECT_FALSE(challenges.isPlayingArena);
  }
  // With the server down the loss cannot be stored. The flag has to stay set, or leaving a match
  // while offline would cost nothing.
  standIn.isDown = true;
  challenges.PlayArena();
  Restart();
  CheckArena();
  PlayWithServer(0.1);
  EXPECT_TRUE(challenges.isPlayingArena);  // the next start asks again
}

TEST_F(Challenges, AMatchThatWasLeftCostsNothingToThePlayerOfAnotherSave) {
  EnterArena();
  SetArenaPoints("player-1", 100);
  challenges.PlayArena();
  CheckArena();
  // Counting this up while the request is on its way acts as if another save had been loaded. The
  // rest of the penalty must then be dropped, so the 100 points stay.
  ++UserData::countReplaced;
  PlayWithServer(0.1);
  EXPECT_EQ(ArenaEntryOf("player-1").point, 100);
}

TEST_F(Challenges, ArenaTeamsAreKeptForOthersToFight) {
  EnterArena();
  user.heroes.acquired.clear();
  Own({HeroID::DALTON, HeroID::MINA}, Quality::RARE, 30);
  Own({HeroID::PAVEL}, Quality::RARE, 40);
  user.artifacts.ReceiveNewArtifact(ArtifactID::EmberCrown, 1);
  user.artifacts.inventory[0].equippedHeroId = int(HeroID::MINA);
  user.heroes.GetData(HeroID::MINA)->gears = {GearID::RARE_1_HEAD};
  user.abilities.upgradedTalents[3] = 2;
  ThisRun<ArenaOfRun>().localPlayerArenaData = PlayerArenaData();

  SaveTeamArena({});  // none was chosen yet: the best
  PlayWithServer(0.1);
  const PlayerArenaData player = ArenaEntryOf("player-1");
  ASSERT_EQ(player.heroes.size(), 3u);
  // All three heroes fit in the team, and PAVEL leads because level 40 beats the 30 of the other
  // two at the same quality.
  EXPECT_EQ(player.heroes[0].id, HeroID::PAVEL);
  EXPECT_EQ(player.talents, user.abilities.upgradedTalents);

  SavedTeamTB team;
  team[4] = HeroID::MINA;
  team[0] = HeroID::NYX;  // not the player's
  SaveTeamArena(team);
  PlayWithServer(0.1);
  // NYX is not owned and drops out, so only MINA is left, with index 4 for her place in the team.
  // Comparing the whole text also catches a field that is added, renamed or lost.
  EXPECT_EQ(
      ToText(ArenaEntryOf("player-1").heroes),
      R"([{"id":11,"quality":2,"level":30,"index":4,"outfitId":0,"gemstones":{},"gears":["z301"],"artifactId":11,)"
      R"("artifactLevel":1,"signatureItemLevel":0}])");
}

TEST_F(Challenges, LineUpsLoseTheirDead) {
  SavedTeamTB team, sameTeam;
  team[0] = sameTeam[3] = HeroID::DALTON;
  team[3] = sameTeam[0] = HeroID::MINA;
  // The crossed assignments above entered the heroes the other way round; the swap puts DALTON
  // back at 0 and MINA at 3. Saving this must return false, because places count and not the order
  // of entry.
  std::swap(sameTeam[0], sameTeam[3]);  // other order, same places
  EXPECT_TRUE(challenges.SaveTeamTB(GameMode::DUNGEON, team));
  EXPECT_FALSE(challenges.SaveTeamTB(GameMode::DUNGEON, sameTeam));
  EXPECT_TRUE(challenges.SaveTeamTB(GameMode::MAZE, team));
  // Health below 0 counts as dead. MINA leaves the dungeon's team, both in what the getter returns
  // and in the stored record, while the maze keeps its own team of two.
  challenges.SetDungeonHeroHp(int(HeroID::MINA), -0.5f);
  EXPECT_EQ(challenges.GetSavedTeamTB(GameMode::DUNGEON).size(), 1u);
  EXPECT_EQ(challenges.savedTeamTB.at(GameMode::DUNGEON).size(), 1u);
  EXPECT_EQ(challenges.GetSavedTeamTB(GameMode::MAZE).size(), 2u);
}

TEST_F(Challenges, ANewRunBeginsWithTheTeamOfTheLastOnesFirstFights) {
  user.heroes.ReceiveHero(HeroID::DALTON, Quality::COMMON, 1);
  user.heroes.ReceiveHero(HeroID::MINA, Quality::COMMON, 30);
  SavedTeamTB chosen, reserve;
  chosen[4] = HeroID::MINA;
  reserve[2] = HeroID::DALTON;
  for (const GameMode mode : {GameMode::DUNGEON, GameMode::MAZE}) {
    challenges.SaveTeamTB(mode, reserve);
    // The team to remember is the last one saved before a hero falls: chosen replaces reserve
    // here, but the reserve saved after MINA's death does not replace chosen. The new run
    // therefore brings MINA back at place 4.
    challenges.SaveTeamTB(mode, chosen);
    TeamCarry::Of(mode)->SetHpPercent(HeroID::MINA, 0);
    challenges.SaveTeamTB(mode, reserve);
    EXPECT_EQ(ToText(challenges.GetSavedTeamTB(mode)), ToText(reserve));
    mode == GameMode::MAZE ? user.maze.BeginRun() : challenges.BeginDungeonRun();
    EXPECT_EQ(ToText(challenges.GetSavedTeamTB(mode)), ToText(chosen));
  }
  challenges.SaveTeamTB(GameMode::DUNGEON, reserve);
  challenges.firstTeamTB = {};  // as in older saves
  challenges.SetDungeonHeroHp(int(HeroID::MINA), 0);
  // With no first team remembered, the run picks one itself. MINA at level 30 comes before DALTON
  // at level 1, although she was dead a moment ago, since a new run heals her.
  challenges.BeginDungeonRun();
  EXPECT_EQ(challenges.GetSavedTeamTB(GameMode::DUNGEON).at(0), HeroID::MINA) << "his strongest";
}

TEST_F(Challenges, TheDungeonsGateOpensAfterEachFloor) {
  // Wins one fight from the given stage with the gate closed, and returns the stage and the gate
  // as they are afterwards.
  const auto win = [&](int from) {
    challenges.dungeonStageIndex = from;
    challenges.isPassedCurDungeonStage = false;
    challenges.WinDungeonStage();
    return std::pair(challenges.dungeonStageIndex, challenges.isPassedCurDungeonStage);
  };
  EXPECT_EQ(win(13), std::pair(14, false));
  challenges.GoToNextDungeonFloor();  // the gate is still closed
  // A win at 13 moves on to 14 at once, but 14 ends a floor: the index stays there and the gate
  // opens, until GoToNextDungeonFloor leads on to 15 and closes it again.
  EXPECT_EQ(win(challenges.dungeonStageIndex), std::pair(14, true));
  challenges.GoToNextDungeonFloor();
  challenges.GoToNextDungeonFloor();  // a second tap
  EXPECT_EQ(challenges.dungeonStageIndex, 15);
  // 44 is the last stage. Neither another win nor an open gate may lead beyond it, yet both wins
  // here count as a completed dungeon, which makes 2.
  EXPECT_EQ(win(44), std::pair(44, true));
  challenges.WinDungeonStage();
  challenges.GoToNextDungeonFloor();
  EXPECT_EQ(challenges.dungeonStageIndex, 44);
  EXPECT_EQ(challenges.countCompleteDungeon, 2);
}

TEST_F(Challenges, RunsBeginAnewWithTheirCycles) {
  struct Case {
    int day;  // of May 2024
    bool isNewDungeon, isNewMaze;
  };
  // The dungeon's rows fit runs of two days that begin on odd dates. GoTo jumps over the 19th and
  // the 21st, so the 20th and the 22nd are second days of runs he has not seen yet, and these must
  // begin anew all the same.
  for (const auto& [day, isNewDungeon, isNewMaze] : {Case{16, false, true},
                                                     {17, true, false},
                                                     {18, false, true},
                                                     {20, true, true},  // he missed the first day of both
                                                     {22, true, true},
                                                     {23, true, false}}) {
    SCOPED_TRACE(day);
    // Each round leaves traces in both runs, a blessing and 5 stones in the dungeon and floor 2 in
    // the maze. What is gone after the change of day tells which of them began anew.
    challenges.PurchaseBlessing(StatsModifierType::SPEED_TB, 3);
    user.items.SetQuantity(ItemType::DUNGEON_STONE, 5);
    user.maze.floorIndex = 2;
    GoTo(DateTime(2024, 5, day));
    EXPECT_EQ(challenges.GetDungeonBlessingModifiers().empty(), isNewDungeon);
    EXPECT_EQ(user.items.GetQuantityHave(ItemType::DUNGEON_STONE), isNewDungeon ? 0 : 5);
    EXPECT_EQ(user.maze.floorIndex, isNewMaze ? 0 : 2);
  }
}

TEST_F(Challenges, ASaveThatDoesNotKnowItsDungeonRunLosesNone) {
  GoTo(DateTime(2024, 5, 16));  // a run's second day
  challenges.dungeonStageIndex = 7;
  // With -1 the save does not say which run its stage belongs to. The check for a new day must
  // then take stage 7 as part of the current run; by the 18th the run is known and over, and the
  // stage returns to 0.
  challenges.dungeonDateIndex = -1;
  user.profile.lastDayLogin = DateTime(2024, 5, 15);
  user.CheckNewDay();
  EXPECT_EQ(challenges.dungeonStageIndex, 7);
  GoTo(DateTime(2024, 5, 18));
  EXPECT_EQ(challenges.dungeonStageIndex, 0);
}

TEST_F(Challenges, AScoreCountsForItsAchievementAfterItsWeek) {
  const UserAchievement& score = user.achievements.inventory.at(MissionType::WORLD_BOSS_POINT);
  challenges.SaveLocalWorldBossHighScore(2'000'000, {});
  GoTo(DateTime(2024, 5, 20));
  // In a new week even 5 points are the best so far, but the achievement keeps the larger
  // 2,000,000 of the week before.
  challenges.SaveLocalWorldBossHighScore(5, {});
  EXPECT_EQ(challenges.worldBossBestScore, 5);
  EXPECT_EQ(score.GetProgress(), 2'000'000);
}

TEST_F(Challenges, BotTeamsHaveTheWantedPower) {
  user.heroes.acquired.clear();
  Own({HeroID::DALTON, HeroID::MINA, HeroID::PAVEL, HeroID::NYX, HeroID::GINI, HeroID::JAKE}, Quality::MYTHIC, 200);
  const float own = user.heroes.GetMostPowerTeamDataTB().GetBattlePower();
  for (const float share : {0.0f, 0.3f, 1.0f, 1.6f, 4.0f}) {
    SCOPED_TRACE(share);
    // Both calls need the same seed, or they would draw different heroes and the weakest team
    // would say nothing about the other.
    chance.Seed(3);
    const float weakest = CreateRandomTeamTB(0, true, false).GetBattlePower();  // the same heroes, at their lowest
    chance.Seed(3);
    const TeamDataTB team = CreateRandomTeamTB(own * share, true, false);
    ASSERT_EQ(team.slots.size(), 6u);
    EXPECT_GE(team.GetBattlePower(), own * share);
    // The team may exceed the wish by a tenth of the player's own power: a share of 0.3 allows
    // from 0.3 up to 0.4 of it. Where even the weakest form of these heroes is stronger than that,
    // 1% above its power is the limit.
    EXPECT_LT(team.GetBattlePower(), std::max(own * (share + .1f), weakest * 1.01f));
  }
}
