// A save written today must load for good: these are records as they are stored. Whoever has to change one of these
// texts takes something away from players.
#include <gtest/gtest.h>

#include "data/records/user_artifact_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_event_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/user_data.h"
#include "engine/base/json_values.h"

namespace {
template <class Record>
std::string StoredAgain(const std::string& text) {
  std::vector<std::string> problems;
  const Record record = FromText<Record>(text, "save", Reading::SAVE, &problems);
  EXPECT_EQ(problems, std::vector<std::string>());
  return ToText(record);
}

template <class Record>
void ExpectStored(const std::string& text) {  // newer members may stand behind these
  const std::size_t members = text.size() - 1;
  EXPECT_EQ(StoredAgain<Record>(text).substr(0, members), text.substr(0, members));
}
}  // namespace

TEST(StoredRecords, Challenges) {
  ExpectStored<UserChallengeData>(
      R"({"countPlayedGoldFarming":1,"countPlayedBossHunting":2,"countPlayedWorldBoss":3,)"
      R"("worldBossBestScore":9000000000,"worldBossTeamData":{"turret":{"id":3,"level":50,"quality":4},)"
      R"("heroes":[{"id":11,"level":60,"quality":5}]},"isCheckedLastSeason":true,"lastBossLeague":12,)"
      R"("currentBossLeague":13,"countPlayedArena":4,"countPlayedArenaSeason":9,"dailyArenaWins":2,)"
      R"("isPlayingArena":true,"isCheckedArenaRewardDaily":true,"isCheckedArenaRewardSeason":false,)"
      R"("timeCheckedArenaRewardSeason":"2024-05-13T08:00:00Z","arenaLastLeague":11,"arenaCurrentLeague":-1,)"
      R"("playingArenaSeason":"82-130526052024","savedTeamTB":{"z20":{"z0":11,"z4":1},"z22":{}},"arenaWins":40,)"
      R"("arenaHighestPoints":1200,"countCompleteDungeon":6,"dungeonPower":80000,"dungeonStageIndex":14,)"
      R"("isPassedCurDungeonStage":true,"dungeonBotTeams":[{"id":38,"quality":5,"level":120,"index":2,)"
      R"("gears":[500,501],"artifact":null,"signatureItemLevel":3,"bonusAttackTB":0.2,"bonusHpTB":0.2,)"
      R"("hpRemaining":0.35}],"dungeonTeamHp":{"z11":0.5},"dungeonTeamEnergy":{"11":80},)"
      R"("dungeonBlessings":{"SPEED_TB":2},"towerFloorPassed":7,"reports":[{"id":1715731200000,)"
      R"("playerId":"player-1","method":"POST","path":"/guilds/exp/increase","headers":{"Content-Type":"text/plain"},)"
      R"("body":"exp=7"}]})");
}

TEST(StoredRecords, Maze) {
  ExpectStored<UserModeMazeData>(
      R"({"dateIndex":554,"power":81234.5,"floorIndex":2,"isRewarded":false,"monsterKills":5,"items":[15,18],)"
      R"("blocks":{"0":{"index":0,"type":10,"state":1,"monsters":{"index":0,"type":10,"blockOpened":1,)"
      R"("isFreeze":true,"shamanBuffs":2,"ghoulBuffs":1,"heroes":{"3":{"id":5,"quality":4,"level":90,"index":3,)"
      R"("gears":[],"artifact":{"id":11,"level":2},"signatureItemLevel":0,"bonusAttackTB":0.0,"bonusHpTB":0.0,)"
      R"("hpRemaining":1.0}}},"relics":[{"id":12,"level":1}],"isPickedRelic":true},"1":{"index":1,"type":1,)"
      R"("state":2,"monsters":null,"relics":null,"isPickedRelic":false}},"relics":{"acquiredRelics":{"12":)"
      R"([{"id":12,"level":1}]}},"teamHp":{"z5":0.25},"teamEnergy":{"5":100},"usedPotions":1,)"
      R"("isPurchasedPass":true,"isPurchasedPassPremium":false,"claimedFree":[1,2],"claimedPaid":[1]})");
}

TEST(StoredRecords, Events) {  // newer ones may stand beside these
  const std::string run =
      R"({"dailyAd":1,"lastPlayedTime":"2024-05-10T00:00:00Z","moneyPaid":4.99,"shopItems":{"3":2},"dailyEarned":{"4":1},)";
  const std::string members[]{
      R"("treasureHunt":)" + run +
          R"("items":4,"ultimateRewardIndex":3,"ultimateClaimed":{"3":1},"claimedRewards":{"z17":35},)"
          R"("fragmentHeroes":{"z17":11}})",
      R"("slotMachine":)" + run + R"("stars":12,"items":2,"claimedStarReward":["z0"]})",
      R"("legionWar":)" + run +
          R"("isBattling":true,"roundIndex":2,"horns":3,"totalAttacks":20,"milestoneClaimed":1,"angelLevel":3,)"
          R"("angelCurHp":7,"angelRewardIndex":4,"devilLevel":2,"devilCurHp":10,"devilRewardIndex":-1,)"
          R"("rewardClaimed":{"4":1}})",
      R"("poolParty":)" + run +
          R"("items":1,"totalDraws":15,"countMissLottery":2,"tickets":{"0":1,"2":6},"claimedTicketPrizes":{"8":1},)"
          R"("claimedLotteryPrizes":{"7":false},"claimedMissions":[10],"boardProgression":[{"type":3,"posX":0.5,)"
          R"("posY":-1.25,"rotZ":90.0}],"isBallOwed":true})",
      R"("bingo":)" + run +
          R"("items":6,"tokens":150,"lotteryFragments":9,"turns":3,"claimedBingoExtra":[0],)"
          R"("claimedTokenRewards":{"2":1},"claimedLotteryRewards":{"5":true},)"
          R"("blocks":{"24":{"index":24,"tokens":50,"isOpened":true}}})",
      R"("evolution":{"activatedData":{"11":{"heroId":11,"timeBegin":1715299200000,"dailyAd":1,)"
      R"("packageFreeClaimed":[0],"packagePaidClaimed":{"1":2},"shopClaimed":{"0":1},"totalSummons":30,)"
      R"("accumulateClaimed":[0,1]}}})",
      R"("isPurchasedBattlePass":{"10":true},"claimedFreePass":{"10":[0,1]},"claimedPaidPass":{"10":[0]})"};
  std::string text;
  for (const std::string& member : members) text += (text.empty() ? "{" : ",") + member;
  const std::string stored = StoredAgain<UserEventData>(text + "}");
  for (const std::string& member : members) EXPECT_NE(stored.find(member), std::string::npos) << member;
}

TEST(StoredRecords, Artifacts) {
  ExpectStored<UserArtifactData>(
      R"({"inventory":[{"id":1,"sourceId":21,"exp":250,"equippedHeroId":11}],"fragments":{"12":30},)"
      R"("universal":{"1001":5},"totalSummons":60,"claimedGuarantee":1})");
}
