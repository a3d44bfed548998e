#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <regex>
#include <sstream>

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/missions.h"
#include "core/ids/offers.h"
#include "core/ids/profile.h"
#include "core/master_info.h"
#include "core/static_value.h"
#include "data/campaign/campaign_map.h"
#include "data/modes/dungeon_data.h"
#include "data/records/compare_saves.h"
#include "data/records/user_ability_data.h"
#include "data/records/user_artifact_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_castle_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_event_data.h"
#include "data/records/user_guild_data.h"
#include "data/records/user_hero.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_mission_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/records/user_setting_data.h"
#include "data/records/user_turret_data.h"
#include "data/records/whole_save.h"
#include "data/talents/talent_data.h"
#include "engine/base/device_clock.h"
#include "engine/base/json_values.h"
#include "engine/platform/store.h"
#include "player_fixture.h"
#include "save_values.h"

namespace fs = std::filesystem;

namespace {
class Save : public PlayerTest {
protected:
  std::map<std::string, std::string> Stored() const {
    std::map<std::string, std::string> texts;
    for (const std::string& key : PlayerStore().Keys("data_user_")) texts[key] = PlayerStore().Text(key);
    return texts;
  }

  void HaveSomeOfAll() {
    for (int id = 1; id <= 5; ++id) {
      user.heroes.ReceiveHero(HeroID(id), Quality::ELITE, 20);
      user.items.Receive(ItemType(20 + id), 7);
      user.items.ReceiveGemstone(GemstoneID(id), 3);
      user.profile.UnlockFrame(id);
      user.campaign.SetStars(100 + id, 2, false);
      user.artifacts.ReceiveNewArtifact(ArtifactID(10 + id), 2);
    }
    user.maze.GenerateNewMaze();
  }
};
}  // namespace

// What is stored keeps its names and its order for good: old saves, the server and other versions know them.
namespace {
struct AnyValue {};

struct StoredMembers {
  std::string record, names;
};
const StoredMembers kStored[] = {
    {"profile",
     "userName isChangedName exp avatarId frameId acquiredFrames lastDayLogin firstTimeLogin lastTimeBankUpToServer "
     "savedDataToday timeDeactiveLogin8Day claimed8DayLoginFree countClaimed8DayPaid loginRewardIndex "
     "loginRewardMonthIndex isClaimedLoginRewardToday lastPlayedTeam countWatchAdsSpin countWatchAdsOpenChestFreeGems "
     "countWatchAdsOpenNormalChest countWatchAdsExchangeGold countExchangeGold2 countExchangeGold3 "
     "isReceivePremiumGiftToday timeExpiredPremium vipPoints isReceiveVipGiftToday claimedVipRewards isRated "
     "isShowedRateToday countShowRate isOpenedTutorialChest completedTutorials isWatchedAdsCampaign "
     "countSkipAdsCampaign totalAdsWatched isTrackedDay3 isTrackedDay7 usedGiftcodes countUncopied "
     "celebratedVipLevel copyNumber copiesOnTheirWay isAhead paidSince nextCopy dayLoginBefore givenTutorials "
     "dayGifts "},
    {"campaign",
     "currentStageId isPassedCurrentStage currentStageIdHard isPassedCurrentStageHard dailyWin dailyPlayed "
     "canReceiveAfkRewards lastTimeGetAfkRewards highestLevelCampaignBoss passedBosses completedStars "
     "completedStarsHard incompletedStages incompletedStagesHard claimedChests claimedChestsHard isAfkTimeOfDevice "},
    {"items", "gold gem consumables gemstones "},
    {"heroes", "highestTeamPower acquiredHeroes fragments countViewAds heroWishlist acquiredOutfits "},
    {"turrets", "acquiredTurrets fragments countViewAds isDataNull "},
    {"castle", "level mpLevel regenMpLevel "},
    {"missions", "daily weekly "},
    {"achievements", "inventory isDataNull "},
    {"purchases",
     "isEverPurchased isRemovedAds isPurchasedPackageCampaignGems isActivePackageCampaignGems claimedMapRewards "
     "subProgressions todayClaimedSubs purchasedOffers offerExpiredDates activatedCampaignBundles "
     "purchasedCampaignBundles countBuyShopArena shopArenaHeroList shopArenaItemBuyCount shopArenaHeroBuyCount "
     "shopArenaGearBuyCount countBuyShopDungeon shopDungeonHeroList shopDungeonItemBuyCount shopDungeonHeroBuyCount "
     "shopMazeItemBuyCount shopGuildItemBuyCount isPurchasedBattlePass battlePassExp claimedBattlePassFree "
     "claimedBattlePassPay battlePassExpToday claimedLevel isPurchasedLevel timeBeginPackageMonthly "
     "isPurchasedPackageMonthly timeBeginPackageStep purchasedPackageStep paid owed "},
    {"challenges",
     "countPlayedGoldFarming countPlayedBossHunting countPlayedWorldBoss worldBossBestScore worldBossTeamData "
     "isCheckedLastSeason lastBossLeague currentBossLeague countPlayedArena countPlayedArenaSeason dailyArenaWins "
     "isPlayingArena isCheckedArenaRewardDaily isCheckedArenaRewardSeason timeCheckedArenaRewardSeason "
     "arenaLastLeague arenaCurrentLeague playingArenaSeason savedTeamTB arenaWins arenaHighestPoints "
     "countCompleteDungeon dungeonPower dungeonStageIndex isPassedCurDungeonStage dungeonBotTeams dungeonTeamHp "
     "dungeonTeamEnergy dungeonBlessings towerFloorPassed reports "},
    {"abilites",
     "talentPoints upgradedTalents isActiveTalentSystem idleTalentPoints lastTimeRecoverTalentPoints "
     "isRecoveringTalentPoints countViewAdsFastRecover "},
    {"settings", "isAutoFire isNotifyIdle isX2TurnBased "},
    {"events",
     "treasureHunt slotMachine legionWar poolParty bingo evolution isPurchasedBattlePass claimedFreePass "
     "claimedPaidPass ended "},
    {"gears", "unequipGears isDataNull "},
    {"guild", "guildName isCheckedIn countPlayedBoss claimedRewardBoss unpaidGuild "},
    {"artifacts", "inventory fragments universal totalSummons claimedGuarantee "},
    {"maze",
     "dateIndex power floorIndex isRewarded monsterKills items blocks relics teamHp teamEnergy usedPotions "
     "isPurchasedPass isPurchasedPassPremium claimedFree claimedPaid "},
    {"isDataReplaced", ""},
    {"isNewUser", ""},
    {"version", ""},
    {"lastFight", ""},
    {"copyOwner", ""}};
}  // namespace
template <>
struct TypeRules<AnyValue> {
  static void Read(const Json&, AnyValue&) {}
  static void Write(Json&, const AnyValue&) {}
};

TEST_F(Save, KeepsItsNamesAndTheirOrder) {
  const std::string whole = user.GetJsonUserData();
  const StoredMembers* expected = kStored;
  for (const auto& [record, value] : FromText<Dictionary<AnyValue>>(whole)) {
    ASSERT_LT(expected, std::end(kStored));
    EXPECT_EQ(record, expected->record);
    std::istringstream names(expected++->names);
    std::string next;
    if (!(names >> next)) continue;
    for (const auto& [name, any] : FromText<Dictionary<AnyValue>>(*JsonAt(whole, "/" + record)))
      if (name == next && !(names >> next)) next.clear();  // newer ones may stand between them
    EXPECT_EQ(next, "") << "is missing in " << record;
  }
  EXPECT_EQ(expected, std::end(kStored));
}

TEST_F(Save, ComesBackAsItWas) {
  EXPECT_TRUE(user.isNewUser);
  user.profile.userName = "Ada \"the\" \xE0\xB8\x81";
  user.profile.lastPlayedTeam.heroes[2] = HeroID::JUSTER;
  user.profile.completedTutorials = {1, 13};
  user.guild.claimedRewardBoss = {3, 1};
  user.Save(true);
  const auto before = Stored();
  EXPECT_EQ(before.size(), 17u);
  Restart();
  EXPECT_FALSE(user.isNewUser);
  user.Save(true);
  EXPECT_EQ(Stored(), before);
}

TEST_F(Save, WithoutAProfileIsANewPlayers) {
  user.settings.ToggleNotifyIdle(false);
  user.Save(true);
  PlayerStore().DeleteAll("data_user_profile");
  Crash();
  EXPECT_TRUE(user.isNewUser);
  EXPECT_FALSE(user.settings.isNotifyIdle) << "the other records stay";
}

TEST_F(Save, OfAnOlderVersionIsReadWhole) {
  PlayerStore().Set("data_user_profile", R"({"userName":null,"exp":"12","firstTimeLogin":"2020-07-07T00:00:00",)"
                                         R"("lastPlayedTeam":null,"completedTutorials":["z1","2"]})");
  Crash();  // an unread member would be logged as an error
  EXPECT_EQ(user.profile.exp, 12);
  EXPECT_TRUE(user.profile.IsCompletedTutorial(TutorialType::CONTROL_TURRET));
  GoTo(DateTime(2024, 5, 15));
  EXPECT_EQ(user.profile.firstTimeLogin, DateTime(2024, 5, 15));
}

TEST_F(Save, WritesWhatChangedOnceASecond) {
  const auto changeAndSave = [&](bool isForced) {
    user.guild.PlayGuildBoss();
    user.Save(isForced);
    return PlayerStore().Text("data_user_guild").find(Format("\"countPlayedBoss\":{0}", user.guild.countPlayedBoss)) !=
           std::string::npos;
  };
  Frames(Time::rate);
  EXPECT_TRUE(changeAndSave(false));
  Frames(Time::rate - 1);
  EXPECT_FALSE(changeAndSave(false));
  Frames(1);  // as many as the loop waits that saves
  EXPECT_TRUE(changeAndSave(false));
  EXPECT_FALSE(changeAndSave(false));
  EXPECT_TRUE(changeAndSave(true));
  UserData::isDisableSaveDataLocal = true;
  EXPECT_FALSE(changeAndSave(true));
}

TEST_F(Save, ADamagedRecordCostsNoOther) {
  user.guild.PlayGuildBoss();
  user.settings.ToggleNotifyIdle(false);
  user.Save(true);
  struct Case {
    std::string text;
    int bossesLeft;  // what can still be read of the guild
  };
  for (const auto& [text, bossesLeft] : {Case{R"({"guildName":"Moor","countPlay)", 0},
                                         {"", 0},
                                         {"[1,2]", 0},
                                         {R"({"guildName":7,"countPlayedBoss":5})", 5},
                                         {R"({"countPlayedBoss":6,"fromTheNextVersion":{"a":1}})", 6}}) {
    SCOPED_TRACE(text);
    PlayerStore().Set("data_user_guild", text);
    PlayerStore().DeleteAll("no key");  // nor is there a backup
    ExpectError("data_user_guild");
    Crash();
    EXPECT_FALSE(user.isNewUser);
    EXPECT_EQ(user.guild.countPlayedBoss, bossesLeft);
    EXPECT_FALSE(user.settings.isNotifyIdle);
    Restart();  // all is well again
    EXPECT_EQ(user.guild.countPlayedBoss, bossesLeft);
    const auto kept = PlayerStore().Keys("data_user_guild.unread");
    EXPECT_TRUE(text.empty() || PlayerStore().Text(kept.back()) == text);
  }
}

TEST_F(Save, ARecordThatIsNoJsonComesFromTheBackup) {
  user.guild.PlayGuildBoss();
  Restart();  // the backup is made
  PlayerStore().Set("data_user_guild", R"({"guildName":null,"isCheckedIn":fal)");
  OpenPlayerStore(folder);  // a start that ends before the save is read
  ExpectError("data_user_guild");
  Crash();
  EXPECT_EQ(user.guild.countPlayedBoss, 1);
}

TEST_F(Save, HoldsOnlyNumbersThatTheTablesHave) {
  const auto load = [&](const char* key, const char* text) {
    PlayerStore().Set(key, text);
    Crash();
  };
  for (const auto& [stored, index] : {std::pair(30, 29), {-1, 0}, {29, 29}}) {
    load("data_user_profile", Format(R"({"loginRewardIndex":{0},"lastDayLogin":"2024-05-15"})", stored).c_str());
    EXPECT_EQ(user.profile.loginRewardIndex, index);
  }
  for (const int stage : {0, -1, 400, 901, 2147483647}) {
    load("data_user_campaign", Format(R"({"currentStageId":{0},"currentStageIdHard":{0}})", stage).c_str());
    EXPECT_TRUE(GameData::staticData.campaign->GetStageData(user.campaign.currentStageId)) << stage;
    EXPECT_TRUE(GameData::staticData.campaign->GetStageData(user.campaign.currentStageIdHard)) << stage;
  }
  load("data_user_heroes",
       R"({"acquiredHeroes":{"z1":{"level":2147483647,"quality":9999},"z2":{"id":77,"level":-4}}})");
  const UserHero &first = user.heroes.acquired.at(1), &second = user.heroes.acquired.at(2);
  EXPECT_EQ((std::array<int, 4>{first.id, first.level, second.id, second.level}),
            (std::array{1, StaticValue::MAX_LEVEL_UPGRADE_TEAM, 2, 1}));
  EXPECT_EQ(int(first.quality), int(Quality::IMMORTAL_VI));
  load("data_user_purchases", R"({"claimedBattlePassFree":-1,"claimedBattlePassPay":-7})");
  EXPECT_EQ(user.purchases.claimedBattlePassFree + user.purchases.claimedBattlePassPay, 0);
  load("data_user_challenges", R"({"dungeonStageIndex":999,"arenaCurrentLeague":77})");
  EXPECT_EQ(user.challenges.arenaCurrentLeague, 15);
  EXPECT_EQ(user.challenges.dungeonStageIndex, DungeonData::TOTAL_STAGES - 1);
  load("data_user_abilities", R"({"upgradedTalents":{"z1":2147483647,"z2":-1}})");
  EXPECT_EQ(user.abilities.GetTalentLevel(TalentID(1)), GameData::staticData.talents->Find(TalentID(1))->GetMaxLevel());
  EXPECT_EQ(user.abilities.GetTalentLevel(TalentID(2)), 0);
  load("data_user_turrets", R"({"acquiredTurrets":{"z77":{"id":77}}})");
  EXPECT_FALSE(user.turrets.GetOwned().empty());
}

TEST_F(Save, OverflowsNowhereWithTheHighestAndTheLowestNumbers) {
  GoTo(DateTime(2024, 5, 15));
  HaveSomeOfAll();
  user.Save(true);
  const auto texts = Stored();
  SetLogListener(nullptr);  // what belongs to no row of a table is told
  for (const char* number : {"2147483647", "-2147483648"}) {
    for (const auto& [key, text] : texts)
      PlayerStore().Set(key, std::regex_replace(text, std::regex(R"((":|\[|,)-?\d+\b)"), std::string("$01") + number));
    Crash();
    GoTo(DateTime(2024, 6, 20));
    HaveSomeOfAll();
    user.heroes.CheckPowerTeamTB();
    user.GetOtherModifiers();
    Restart();
  }
}

TEST_F(Save, HoldsNoNegativeStocks) {
  const struct {
    std::string key, text;
  } cases[]{{"data_user_items", R"({"gold":-5,"gem":-5,"gemstones":{"z1":-5,"z2":77}})"},
            {"data_user_heroes", R"({"fragments":{"z1":-5,"z2":77}})"},
            {"data_user_turrets", R"({"fragments":{"z1":-5,"z2":77}})"},
            {"data_user_gears", R"({"unequipGears":{"z11":-5,"z12":77}})"},
            {"data_user_artifacts", R"({"inventory":[{"id":1,"sourceId":1,"exp":-5}],"fragments":{"1":-5,"2":77}})"}};
  for (const auto& [key, text] : cases) {
    PlayerStore().Set(key, text);
    Crash();
    Restart();
    EXPECT_EQ(PlayerStore().Text(key).find(":-5"), std::string::npos) << key;
    EXPECT_NE(PlayerStore().Text(key).find(":77"), std::string::npos) << key;
  }
}

TEST_F(Save, KeepsAnArtifactOfANewerVersionThatNobodyWearsHere) {
  PlayerStore().Set("data_user_heroes", R"({"acquiredHeroes":{"z1":{"id":1,"level":1}}})");
  PlayerStore().Set("data_user_artifacts", R"({"inventory":[{"id":1,"sourceId":987,"equippedHeroId":1}]})");
  Crash();  // a missing row would be logged as an error
  EXPECT_FALSE(user.heroes.acquired.at(1).GetBattleHeroData().artifact);
  user.Save(true);
  EXPECT_NE(PlayerStore().Text("data_user_artifacts").find("987"), std::string::npos);
}

TEST_F(Save, HoldsUnsetNamesAsNull) {
  for (const char* name : {"/profile/userName", "/guild/guildName", "/challenges/playingArenaSeason"})
    EXPECT_EQ(JsonAt(user.GetJsonUserData(), name), "null") << name;
}

TEST_F(Save, KeepsTheTextOfWhatItsRepairsTakeAway) {
  const struct {
    std::string key, text, dropped;
  } cases[]{{"data_user_items", R"({"consumables":{"z999":2}})", R"("z999":2)"},
            {"data_user_castle", R"({"level":250})", "250"},
            {"data_user_achievements", R"({"inventory":{"z100":{"type":100,"claimedTimes":77}}})", "77"}};
  for (const auto& [key, text, dropped] : cases) {
    SCOPED_TRACE(key);
    Restart();
    EXPECT_FALSE(PlayerStore().Has(key + ".unread1"));
    PlayerStore().Set(key, text);
    Crash();
    Restart();
    EXPECT_EQ(PlayerStore().Text(key).find(dropped), std::string::npos);
    EXPECT_NE(PlayerStore().Text(key + ".unread1").find(dropped), std::string::npos);
  }
}

TEST_F(Save, ADamagedProfileEndsNoPassOfThisMonth) {
  GoTo(DateTime(2024, 5, 15));
  user.purchases.isPurchasedBattlePass = true;
  user.Save(true);
  PlayerStore().Set("data_user_profile", "{");
  ExpectError("data_user_profile");
  Crash();
  EXPECT_TRUE(user.purchases.isPurchasedBattlePass);
}

// ---- damage
TEST_F(Save, LosesAtMostTheValueInWhichAByteIsWrong) {
  GoTo(DateTime(2024, 5, 15));
  HaveSomeOfAll();
  Restart();
  Restart();
  const auto texts = Stored();
  const SaveValues whole(PlayerStore());

  SetLogListener(nullptr);  // most of it is told
  constexpr std::size_t kSteps = 12;
  constexpr std::string_view kWrong = "#\"7 \xF0\x01,}";
  for (std::size_t step = 0; step < kSteps; ++step) {
    ClosePlayerStore();
    fs::remove(folder / "player.backup.db");
    {
      const SqlDatabase file(folder / "player.db", SqlUse::WRITE);
      SqlStatement damage(file, "UPDATE entries SET value = ?2 WHERE key = ?1");
      for (auto [key, text] : texts) {
        text[text.size() * step / kSteps] = kWrong[step % kWrong.size()];
        damage.Bind(1, key);
        damage.Bind(2, text);
        damage.Step();
        damage.Reset();
      }
    }
    Crash();
    const SaveValues found(PlayerStore());
    std::map<std::string, std::string> lost;  // by record
    for (const auto& [place, value] : whole)
      if (found.At(place) != value) lost[place.substr(0, place.find('/'))] += place + " ";
    for (const auto& [key, places] : lost) EXPECT_EQ(std::ranges::count(places, ' '), 1) << places;
  }
}

TEST_F(Save, GetsFromItsBackupWhatCanNotBeReadAnyMore) {
  user.guild.guildName = "Moor";
  user.guild.PlayGuildBoss();
  Restart();  // the backup is made
  for (const char* text : {R"({"guildNime":"Fen","countPlayedBoss":7})", R"({"guildName":5,"countPlayedBoss":7})"}) {
    PlayerStore().Set("data_user_guild", text);
    ExpectError("data_user_guild");
    Crash();
    EXPECT_EQ(user.guild.guildName, "Moor");
    EXPECT_EQ(user.guild.countPlayedBoss, 7);
  }
}

TEST_F(Save, OfANewerVersionGoesOnThereWhereItWas) {
  PlayerStore().Set("data_user_campaign", R"({"currentStageId":907,"currentStageIdHard":903})");
  Crash();
  EXPECT_EQ(user.campaign.currentStageId, 840) << "the last one here";
  EXPECT_TRUE(user.campaign.isPassedCurrentStage);
  Restart();
  for (const std::string& text :
       {PlayerStore().Text("data_user_campaign"), *JsonAt(user.GetJsonUserData(), "/campaign")}) {
    EXPECT_EQ(JsonAt(text, "/currentStageId"), "907");
    EXPECT_EQ(JsonAt(text, "/isPassedCurrentStage"), "false");
    EXPECT_EQ(JsonAt(text, "/currentStageIdHard"), "903");
  }
}

// ---- kills
namespace {
// Saves one number in several records, again and again, and tells each one that is saved.
[[noreturn]] void PlayUntilKilled(const fs::path& folder, int number, int saved) {
  UserData& user = User();
  OpenPlayerStore(folder);
  while (true) {
    user.profile.exp = user.campaign.currentStageId = user.guild.countPlayedBoss = ++number;
    user.profile.isDataChanged = user.campaign.isDataChanged = user.guild.isDataChanged = true;
    user.Save(true);
    if (write(saved, &number, sizeof number) < 0) _exit(1);
  }
}

// The number that all records have, or -1.
int NumberIn(const StoreValues& store) {
  const auto numberIn = [&](const char* key, const char* member) { return JsonAt(store.Text(key), member); };
  const auto exp = numberIn("data_user_profile", "/exp");
  const bool isOne = exp && numberIn("data_user_campaign", "/currentStageId") == exp &&
                     numberIn("data_user_guild", "/countPlayedBoss") == exp;
  return isOne ? std::stoi(*exp) : -1;
}

bool SurvivesKills(const fs::path& folder, int kills) {
  for (int lastSaved = 0; kills > 0; --kills) {
    int saved[2];
    if (pipe(saved) != 0) return false;
    const pid_t game = _Fork();
    if (game == 0) PlayUntilKilled(folder, lastSaved, saved[1]);
    close(saved[1]);
    if (read(saved[0], &lastSaved, sizeof lastSaved) <= 0) return false;
    usleep(useconds_t(kills * 100));
    kill(game, SIGKILL);
    waitpid(game, nullptr, 0);
    while (read(saved[0], &lastSaved, sizeof lastSaved) > 0) {
    }
    close(saved[0]);

    const int found = NumberIn(ReadStore(folder));
    if (found != lastSaved && found != lastSaved + 1) return false;
    lastSaved = found;
  }
  return true;
}
}  // namespace

class StoreOfSave : public Save {};
TEST_F(StoreOfSave, HoldsAllRecordsOfOneMomentAfterEachOf200Kills) {
  ClosePlayerStore();  // each game opens its own
  constexpr int kPlayers = 8;
  pid_t players[kPlayers];
  for (int i = 0; i < kPlayers; ++i) {
    players[i] = _Fork();
    if (players[i] == 0) _exit(SurvivesKills(folder / std::to_string(i), 200 / kPlayers) ? 0 : 1);
  }
  for (const pid_t player : players) {
    int status = -1;
    waitpid(player, &status, 0);
    EXPECT_EQ(status, 0);
  }
}

// ---- another save in its place
TEST(TwoSaves, AskForNoChoiceOnlyWhereOneHasAllOfTheOther) {
  const std::string save =
      R"({"profile":{"exp":5,"avatarId":1,"loginRewardIndex":4,"usedGiftcodes":["a"],"lastDayLogin":"2024-05-01",
      "givenTutorials":[10]},
      "items":{"gold":10,"consumables":{"z25":3}},"maze":{"teamHp":{}},
      "campaign":{"currentStageId":120,"isPassedCurrentStage":true,"incompletedStages":{"z119":2}},
      "heroes":{"acquiredHeroes":{"z1":{"id":1,"level":7,"gears":[5]}}},
      "missions":{"daily":[{"type":1,"progress":0}],"weekly":[{"type":1,"progress":3}]},
      "purchases":{"isRemovedAds":true,"battlePassExp":12,"claimedBattlePassFree":1},
      "challenges":{"towerFloorPassed":7},"castle":{"mpLevel":3},"events":{"bingo":{"lastPlayedTime":"2024-04-29"}}})";
  struct Case {
    const char* changes;  // of the other one
    bool hasAll;
  };
  for (const auto& [changes, hasAll] : {
           Case{R"({"profile":{"exp":6,"loginRewardIndex":3,"usedGiftcodes":["a","b"]}})", true},
           {R"({"items":{"gold":11,"consumables":{"z25":3,"z26":1}},"campaign":{"currentStageId":201}})", true},
           {R"({"heroes":{"acquiredHeroes":{"z1":{"level":8},"z2":{"id":2}}}})", true},
           {R"({"missions":{"daily":[{"type":1,"progress":2}]}})", true},
           {R"({"missions":{"daily":[]}})", false},
           {R"({"profile":{"lastDayLogin":"2024-05-02"},"missions":{"daily":[]}})", true},  // a new day
           {R"({"profile":{"lastDayLogin":"2024-05-02"},"missions":{"weekly":[]}})", false},
           {R"({"profile":{"lastDayLogin":"2024-05-06"},"missions":{"weekly":[]}})", true},  // a new week
           {R"({"profile":{"lastDayLogin":"2024-05-06"},"purchases":{"battlePassExp":0}})", false},
           {R"({"profile":{"lastDayLogin":"2024-06-01"},"purchases":{"battlePassExp":0}})", true},  // a new month
           {R"({"profile":{"givenTutorials":null}})", true},  // by a game that didn't note it yet
           {R"({"profile":{"usedGiftcodes":["b","a"]}})", false},
           {R"({"items":{"gold":9,"consumables":{"z25":30}}})", false},
           {R"({"items":{"consumables":null}})", false},
           // On the next map, with one star for a stage that only this one has won.
           {R"({"campaign":{"currentStageId":202,"isPassedCurrentStage":false,"incompletedStages":{"z201":1}}})", true},
           {R"({"campaign":{"incompletedStages":{"z119":null}}})", true},  // three stars
           {R"({"campaign":{"incompletedStages":{"z119":1}}})", false},
           {R"({"campaign":{"currentStageId":201,"incompletedStages":{"z118":2}}})", false},
           {R"({"items":{"gold":11},"campaign":{"isPassedCurrentStage":false}})", false},
           {R"({"purchases":{"battlePassExp":14,"claimedBattlePassFree":2}})", true},
           {R"({"profile":{"lastDayLogin":"2024-04-30"},"purchases":{"battlePassExp":99}})", false},  // of last month
           {R"({"items":{"gold":11},"maze":{"teamHp":{"z1":0}}})", false},    // a hero has fallen
           {R"({"heroes":{"acquiredHeroes":{"z1":{"gears":[6]}}}})", false},  // another one
           {R"({"purchases":{"isRemovedAds":false}})", false},
           {R"({"challenges":{"towerFloorPassed":8},"castle":{"mpLevel":4}})", true},
           {R"({"profile":{"lastDayLogin":"2024-05-02"},"events":{"bingo":{"lastPlayedTime":"2024-04-01"}}})", false},
       })
    EXPECT_EQ(HasAllOfSave(MergeJson(save, changes), save), hasAll) << changes;

  const auto withMazePassPoints = [](const char* day, int points) {
    return Format(R"({"profile":{"lastDayLogin":"{0}"},"items":{"consumables":{"z66":{1}}}})", day, points);
  };
  EXPECT_FALSE(HasAllOfSave(withMazePassPoints("2024-04-30", 99), withMazePassPoints("2024-05-01", 5)));
}

// Else he would be asked which one to keep, though nothing of the old one could go on.
TEST_F(Save, HasAllOfTheOneBeforeOnceWhatThatHadCountedIsOver) {
  const auto play = [this] {
    user.purchases.PurchasePackage(OfferPackageID::DAILY_1);
    for (UserEventBase* event : user.events.All()) event->PurchaseShopItem(0);
  };
  const auto playLonger = [&] {
    play();
    user.challenges.WinDungeonStage();
    user.items.Receive(ItemType::DUNGEON_STONE, 5);
    user.maze.GenerateNewMaze();
  };
  const auto playForWeeks = [&] {
    playLonger();
    user.items.Receive(ItemType::MAZE_BATTLE_PASS_POINT, 5);
    user.challenges.SaveLocalWorldBossHighScore(1000, {});
    user.challenges.PlayArena();
  };
  DateTime day(2024, 5, 15);
  GoTo(day);
  for (const auto& [days, deeds] : {std::pair<int, Action>(1, play), {2, playLonger}, {30, playForWeeks}}) {
    deeds();
    user.Save(true);
    const std::string before = user.GetJsonUserData();
    GoTo(day = day.AddDays(days));
    const std::string after = user.GetJsonUserData();
    EXPECT_TRUE(HasAllOfSave(after, before)) << days;
    EXPECT_TRUE(HasAllOfSave(before, after)) << days << ": nothing was won since";
  }
}

// The server pays a season's reward in the league in which he has fought.
TEST_F(Save, LacksARewardThatWaitsInAnotherLeague) {
  constexpr int kPowerOfNextLeague = 60'000;
  const auto fightBoss = [this] { user.challenges.SaveLocalWorldBossHighScore(1000, {}); };
  const auto enterArena = [this] { user.challenges.CheckArenaLeague(), user.challenges.PlayArena(); };
  DateTime day(2024, 5, 14);
  for (const Action& fight : {Action(fightBoss), Action(enterArena)}) {
    user.challenges = {};
    user.challenges.worldBossHighestScore = 1000;
    user.heroes.highestTeamPower = kPowerOfNextLeague - 1;
    GoTo(day = day.AddDays(14));
    user.challenges.CheckArenaLeague();
    user.heroes.highestTeamPower = kPowerOfNextLeague;
    const std::string phone = user.GetJsonUserData();
    GoTo(day = day.AddDays(14));
    fight();
    const std::string tablet = user.GetJsonUserData();

    MasterInfo::Forget();
    user.ReplaceWithNewData(phone);
    Restart();
    GoTo(day = day.AddDays(14));
    EXPECT_FALSE(HasAllOfSave(user.GetJsonUserData(), tablet));
  }
}

TEST_F(Save, TellsWhenItsPlayerHasLastWonSomething) {
  const DateTime noon = DateTime(2024, 5, 15) + TimeSpan::OfHours(12);
  user.items.Receive(ItemType::GOLD, 10);  // the device's clock is half a day slow, and the server's time comes later
  user.Save(true);
  GoTo(noon);
  PassDeviceTime(TimeSpan::OfDays(1));
  user.CheckNewDay();  // that comes by itself
  Restart();
  EXPECT_EQ(ToIsoText(LastPlayedIn(user.GetJsonUserData())), ToIsoText(noon));

  user.items.Receive(ItemType::GOLD, 10);
  user.Save(true);
  const DateTime now = MasterInfo::GetCurrentDateTime();
  SetDeviceClock(now);  // it is put right
  EXPECT_LT(now - LastPlayedIn(user.GetJsonUserData()), TimeSpan::OfMinutes(1));
}

TEST_F(Save, IsReplacedByAnother) {
  user.profile.userName = "Ada";
  user.guild.PlayGuildBoss();
  user.isNewUser = false;  // tells of the last start only
  const std::string copy = user.GetJsonUserData();
  user.profile.userName = "Bo";
  EXPECT_FALSE(user.ReplaceWithNewData(""));
  EXPECT_FALSE(user.ReplaceWithNewData(R"({"error":"no such player"})"));
  EXPECT_EQ(user.profile.userName, "Bo");

  PlayerStore().Set(UserData::KEY_UNLOCK_MODE_DUNGEON, 1);
  EXPECT_TRUE(user.ReplaceWithNewData(copy));
  EXPECT_FALSE(PlayerStore().Has(UserData::KEY_UNLOCK_MODE_DUNGEON)) << "the next player hears of it himself";
  Restart();  // the old one is not stored again
  EXPECT_EQ(user.profile.userName, "Ada");
  EXPECT_EQ(user.guild.countPlayedBoss, 1);
  EXPECT_EQ(user.GetJsonUserData(), copy);
}

TEST_F(Save, FromAnotherPhoneTellsOnlyOfModesThatAreNewToThePlayer) {
  user.campaign.currentStageId = 330;
  EXPECT_TRUE(user.ReplaceWithNewData(user.GetJsonUserData()));
  EXPECT_EQ(PlayerStore().Int(UserData::KEY_UNLOCK_MODE_DUNGEON), 1);
  EXPECT_EQ(PlayerStore().Int(UserData::KEY_UNLOCK_CAMPAIGN_HARD), 0);
}

TEST_F(Save, ThatLacksRecordsGetsNewOnes) {
  EXPECT_TRUE(user.ReplaceWithNewData(R"({"profile":{"userName":"Ada"},"guild":null})"));
  user.Load();
  EXPECT_EQ(user.campaign.currentStageId, 101);
  EXPECT_EQ(user.profile.userName, "Ada");
  EXPECT_EQ(PlayerStore().Keys("data_user_").size(), 17u);
}

// ---- new days
namespace {
// The events that tell of the new day, week, month and year between two moments.
std::string EventsBetween(DateTime last, DateTime now) {
  UserData& user = User();
  Component& listener = Object::Create("listener").Add<Tracer>();
  std::string told;
  for (const Event<> event : {EventID::NewDay, EventID::NewWeek, EventID::NewMonth, EventID::NewYear})
    Listen(event, listener, [&told, event] { told += event.name + std::string(" "); });
  MasterInfo::Forget();
  MasterInfo::SetServerTime(now);
  user.profile.lastDayLogin = last;
  user.events.ended = {};  // no other date was before
  user.CheckNewDay();
  listener.object.Destroy();
  return told;
}
}  // namespace

TEST_F(Save, BeginsDaysWeeksMonthsAndYears) {
  struct Case {
    DateTime last, now;
    std::string events;
  };
  const DateTime wednesday(2024, 5, 15), monday(2024, 5, 20), newYear(2025, 1, 1);
  const TimeSpan second = TimeSpan::OfSeconds(1);
  for (const auto& [last, now, events] :
       {Case{wednesday, wednesday + TimeSpan::OfHours(23), ""},
        {wednesday, wednesday - second, ""},  // a clock that was wrong
        {wednesday, wednesday.AddDays(1), "NewDay "},
        {monday.AddDays(-1), monday, "NewWeek NewDay "},
        {monday.AddDays(-1), monday - second, ""},
        {DateTime(2024, 2, 29), DateTime(2024, 3, 1), "NewMonth NewDay "},
        {DateTime(2024, 12, 31), newYear, "NewYear NewMonth NewDay "},  // one week has both
        {DateTime(2023, 12, 31), DateTime(2024, 1, 1), "NewYear NewMonth NewWeek NewDay "},
        {wednesday, wednesday.AddDays(9), "NewWeek NewDay "},
        {wednesday, DateTime(2025, 5, 15), "NewYear NewMonth NewWeek NewDay "}})
    EXPECT_EQ(EventsBetween(last, now), events) << ToIsoText(last) << " to " << ToIsoText(now);
}
