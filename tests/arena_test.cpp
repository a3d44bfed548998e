// The arena's ranks, points and rewards, and the team of a stored profile.
#include "battle_turnbased/modes/mode_arena.h"
#include "challenge/arena/arena_popups.h"
#include "challenge/arena/arena_rules.h"
#include "challenge/arena/arena_screen.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "data/modes/arena_of_run.h"
#include "data/modes/arena_season_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/rules/arena_match.h"
#include "data/talents/talent_data.h"
#include "data/units/outfit_data.h"
#include "data/units/static_unit_data.h"
#include "duel_fixture.h"
#include "engine/platform/store.h"
#include "engine/play/sight.h"
#include "server_fixture.h"
#include "startup/outside/stand_ins.h"

namespace {
class InTheArena : public PlayerTest {
protected:
  const ArenaSeasonData& table = *GameData::staticData.arenaSeason;

  static std::vector<int> SlotsOf(const std::vector<std::pair<HeroID, int>>& stored) {
    PlayerArenaData player;
    for (const auto& [id, index] : stored) player.heroes.push_back({.id = id, .level = 1, .index = index});
    std::vector<int> slots;
    for (const SlotDataTB& slot : player.GetTeam().slots) slots.push_back(slot.slotIndex);
    return slots;
  }
};
class ArenaTestMode : public DuelTest {};

class ArenaLobby : public ServerTest {
protected:
  ArenaLobby() {
    GoTo(DateTime(2024, 5, 15));
    UseStandIns(folder / "outside", "ada");
    Object::Instantiate("config/outside_services").Keep();
    Object::Instantiate("ui/ui_manager").Keep();
    PlayerStore().Set("FbUserInfo", "{}");  // this save is linked to his account
  }
  ~ArenaLobby() override { EndStandIns(); }

  void EnterSeason(int points) {
    LogIn("ada");
    user.challenges.CheckArenaLeague();
    EXPECT_TRUE(Told([&](DoneCallback done) {
      Server().dbArena.SaveLocalPlayerData(ArenaRules::GetLocalPlayerArenaData(), DBArena::GetCurrentSeasonString(),
                                           user.challenges.GetCurrentLeagueStringArena(), done);
    }));
    SetArenaPoints("player-1", points);
  }
};
}  // namespace

TEST_F(InTheArena, PointsMoveByWhatWasToBeExpected) {
  const struct {
    int mine, his;
    bool isWin;
    int battle, myNew, hisNew;
  } cases[] = {{1000, 1000, true, 10, 1032, 984},  {1000, 1000, true, 11, 1016, 984}, {1000, 1000, false, 1, 984, 1016},
               {1000, 1400, true, 11, 1029, 1371}, {10, 0, false, 1, 0, 16},          {0, 0, true, 11, 16, 0}};
  for (const auto& battle : cases) {
    const ArenaMatch match = ArenaMatch::Of(battle.mine, battle.his, battle.isWin, battle.battle);
    EXPECT_EQ(std::pair(match.mine.after, match.opponent.after), std::pair(battle.myNew, battle.hisNew));
  }
  EXPECT_EQ(ArenaMatch::Of(1000, 2'000'000'000, true, 11).mine.after, 1032);
}

TEST_F(InTheArena, FromTheEleventhWinOfADayOnlyGoldIsPaid) {
  user.campaign.currentStageId = 311;
  user.challenges.dailyArenaWins = 10;
  EXPECT_EQ(ArenaMatch::GetWinRewards().at(1).type, ItemType::BATTLE_PASS_EXP);
  user.purchases.battlePassExpToday = 8;
  EXPECT_EQ(ArenaMatch::GetWinRewards().size(), 1u);
  user.purchases.battlePassExpToday = 0;
  user.challenges.dailyArenaWins = 11;
  EXPECT_EQ(ToText(ArenaMatch::GetWinRewards()), ToText(std::vector{RewardData(ItemType::GOLD, 5000)}));
}

TEST_F(InTheArena, RanksRiseAndLeadToEachOther) {
  ASSERT_EQ(table.rankDatas.size(), 26u);
  for (std::size_t i = 0; i < table.rankDatas.size(); ++i) {
    const ArenaRankData& rank = table.rankDatas[i];
    EXPECT_EQ(table.GetRankByPoint(rank.minPoint), &rank);
    EXPECT_EQ(table.GetRankByPoint(rank.minPoint - 1), &table.rankDatas[i == 0 ? 0 : i - 1]);
    if (rank.rankId == ArenaRankID::DIAMOND_1) ExpectError("Rank data not found=50");
    EXPECT_EQ(table.GetNextRank(rank), i < 24 ? &table.rankDatas[i + 1] : nullptr);
    EXPECT_EQ(ArenaRules::CalculateNewSeasonPoint(rank.minPoint), rank.returnPoint);
  }
  EXPECT_EQ(table.GetRankDataById(ArenaRankID::BRONZE_5)->GetRankName(), "Bronze V");
  EXPECT_EQ(table.GetRankDataById(ArenaRankID::SILVER_1)->GetRankName(), "Silver I");
  EXPECT_EQ(table.rankDatas.back().GetRankName(), "Challenger");
}

TEST_F(InTheArena, LowerLeaguesGetFewerGemsButAtLeastFive) {
  for (const auto& [league, gems, paid] :
       {std::tuple{10, 20, 6}, {10, 10, 5}, {11, 25, 10}, {12, 25, 12}, {13, 25, 15}, {14, 25, 20}, {15, 3, 5}}) {
    const ArenaRankData rank{.dailyRewards = {{ItemType::GEM, gems}, {ItemType::TOKEN_ARENA, 100}}};
    EXPECT_EQ(rank.GetDailyRewards(league).at(0).quantity, paid) << league;
    EXPECT_EQ(rank.GetDailyRewards(league).at(1).quantity, 100);
  }
}

TEST_F(InTheArena, OnlyChallengersOfTheTwoHighestLeaguesGetTheFrameAndOnlyOnce) {
  const int challenger = table.rankDatas.back().minPoint;
  const auto hasFrame = [&](int point, int league) {
    return table.GetSeasonRewards(point, league).back().type == ItemType::AVATAR_FRAME;
  };
  EXPECT_TRUE(hasFrame(challenger, 14));
  EXPECT_FALSE(hasFrame(challenger, 13));
  EXPECT_FALSE(hasFrame(challenger - 1, 15));
  ItemUtils::Receive(table.GetSeasonRewards(challenger, 14), "test");
  EXPECT_FALSE(hasFrame(challenger, 15));
  EXPECT_TRUE(table.GetSeasonRewards(0, 15).empty());
}

TEST_F(InTheArena, TenBattlesOfADayAreFreeAndThirtyAreAll) {
  using enum ArenaRules::Entry;
  const DateTime today = MasterInfo::GetCurrentDateTime().StartOfDay();
  const auto after = [](DateTime day, int played) {
    ThisRun<ArenaOfRun>().localPlayerArenaData.emplace().dailyPlayed[day] = played;
    return ArenaRules::NextEntry();
  };
  EXPECT_EQ(after(today.AddDays(-1), 30), FREE);
  EXPECT_EQ(after(today, 9), FREE);
  EXPECT_EQ(after(today, 10), TICKET_MISSING);
  ItemUtils::Receive(ItemType::TICKET_ARENA, 1, "test");
  EXPECT_EQ(after(today, 29), TICKET);
  EXPECT_EQ(after(today, 30), NO_MORE_TODAY);
}

TEST_F(InTheArena, AStoredTeamIsFoughtWithoutThoseWhoCannotStand) {
  using enum HeroID;
  EXPECT_EQ(SlotsOf({{DALTON, 5}, {MAREK, 2}}), (std::vector{5, 2}));
  EXPECT_EQ(SlotsOf({{DALTON, 5}, {MAREK, 3}, {PAVEL, 3}}), (std::vector{0, 1, 2}));
  EXPECT_EQ(SlotsOf({{DALTON, 6}, {MAREK, -1}, {NONE, 1}, {PAVEL, 4}}), (std::vector{4}));
  EXPECT_EQ(SlotsOf(std::vector(9, std::pair{DALTON, 0})).size(), 6u);
}

TEST_F(InTheArena, TalentsOutfitsAndVipLevelEachStrengthenAStoredTeam) {
  PlayerArenaData player = FromText<PlayerArenaData>(R"({"heroes":[{"id":1,"level":100,"quality":3}]})");
  int power = player.GetTotalCombatPower();
  const auto expectStronger = [&] {
    EXPECT_GT(player.GetTotalCombatPower(), power);
    power = player.GetTotalCombatPower();
  };
  player.ownedOutfits = 6;
  expectStronger();
  player.vipPoints = 1'000'000;
  expectStronger();
  for (const TalentData& talent : *GameData::staticData.talents) player.talents[talent.id] = 2;
  expectStronger();
  EXPECT_EQ(player.GetTalentLevels(), 2 * int(GameData::staticData.talents->size()));
}

TEST_F(InTheArena, RecordsTellTheirAgeInTheLargestWholeUnit) {
  for (const auto& [seconds, text] :
       {std::pair{-5, ""}, {59, "59s ago"}, {60, "1m ago"}, {5400, "1h ago"}, {200'000, "2d ago"}})
    EXPECT_EQ(TimeAgo(TimeSpan::OfSeconds(seconds)), text);
}

TEST_F(ArenaTestMode, MayBeLeftAndCountsForNothing) {
  ModeArena::isTestMode = true;
  user.challenges.isPlayingArena = true;
  BaseModeTB& mode = Begin({}, {}, GameMode::ARENA);
  EXPECT_TRUE(mode.MayLeave());
  Fight(mode);
  EXPECT_TRUE(user.challenges.isPlayingArena);
  ModeArena::isTestMode = false;
}

TEST_F(ArenaLobby, PaysEachSeasonWhenItIsOver) {
  GoTo(DateParts{2024, 5, 26, 23, 59});
  LogIn("ada");
  user.challenges.CheckArenaLeague();
  standIn.delay = 2;
  ArenaRules::CheckSeasonRewards();
  GoTo(DateTime(2024, 5, 27));
  PlayWithServer(3);
  EXPECT_FALSE(user.challenges.isCheckedArenaRewardSeason) << "the late answer was about the one before";
  ArenaRules::CheckSeasonRewards();
  PlayWithServer(3);
  EXPECT_TRUE(user.challenges.isCheckedArenaRewardSeason);
}

// He is logged in while he is asked which save he wants, and the lobby is open behind the question.
TEST_F(ArenaLobby, TakesNothingFromAnAccountThatIsNotLinkedYet) {
  user.profile.userName = "Wrenna";
  EnterSeason(500);

  PlayerStore().Delete("FbUserInfo");
  user.profile.userName = "Beginner";
  user.challenges.isPlayingArena = true;  // he has left a battle
  Object::Instantiate("ui/ui_arena");
  PlayWithServer(3);
  EXPECT_FALSE(user.challenges.isCheckedArenaRewardSeason);
  EXPECT_EQ(ArenaEntryOf("player-1").nickName, "Wrenna");
  EXPECT_EQ(ArenaEntryOf("player-1").point, 500);
  Server().LogOut();  // nor is he told of a network that fails
  FindWidget("btRecord").object->Get<Button>().clicked();
  PlayWithServer(1);
  EXPECT_EQ(FindWidget("txNoRecord").object->Get<Text>().text, "No battles yet this season.");
}

TEST_F(ArenaLobby, RanksHimByTheLatestPointsWhenTheListIsOlder) {
  user.profile.userName = "Ada";
  EnterSeason(500);
  standIn.Add({.method = "GET",
               .path = "/leaderboard/arenas/*",
               .body = R"({"a":{"id":"a","point":900},"b":{"id":"b","point":800},"c":{"id":"c","point":700},)"
                       R"("player-1":{"id":"player-1","point":650},"d":{"id":"d","point":600}})"});
  Object::Instantiate("ui/ui_arena");
  PlayWithServer(2);
  EXPECT_EQ(FindWidget("localPlayerInfo/txRank").object->Get<Text>().text, "5");
}

TEST_F(ArenaLobby, WhatHeBuysInTheShopAboveItStrengthensHisTeamAtOnce) {
  user.profile.userName = "Ada";
  user.heroes.ReceiveHero(HeroID::DALTON, Quality::COMMON, 50);
  LogIn("ada");
  Object::Instantiate("ui/ui_arena");
  PlayWithServer(2);
  std::vector<RewardData> bought;
  for (const HeroData& hero : GameData::staticData.units->heroes)
    for (const OutfitData& outfit : hero.outfits) bought.emplace_back(RewardOutfitDetail{hero.id, outfit.id}, 1);
  bought.push_back({ItemType::VIP_POINT, 1'000'000});
  ItemUtils::Receive(bought, "test");
  Frames(2);
  EXPECT_EQ(FindWidget("localPlayerInfo/txPower").object->Get<Text>().text,
            Format("{0:n0}", ArenaRules::GetLocalPlayerArenaData().GetTotalCombatPower()));
}

TEST_F(ArenaLobby, ShowsTheBestOfAnyLeague) {
  LArena& lobby = Object::Instantiate("ui/ui_arena").Get<LArena>();
  PlayWithServer(1);
  const auto seen = [](const char* widget) { return FindWidget(widget).object->Get<Text>().text; };
  const std::string best = seen("leader#1/txNickName");
  lobby.GetLeaderboardByLeague(15);
  PlayWithServer(1);
  EXPECT_EQ(seen("txLadder"), "League VI");
  EXPECT_NE(seen("leader#1/txNickName"), best);
}
