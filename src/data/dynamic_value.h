// What screens and battles tell each other across scenes: DynamicValue::Instance().curGameMode = GameMode::ARENA;
// It lasts until the game ends or another save takes the place of this one, and is never saved.
#pragma once
#include <set>

#include "core/ids/game_mode.h"
#include "core/ids/home.h"
#include "data/modes/chat_message.h"
#include "data/modes/guild_info.h"
#include "data/modes/player_arena_data.h"
#include "engine/objects/object.h"

class DynamicValue : public Component {
public:
  static DynamicValue& Instance();  // made at first use

  // the battle being prepared or played
  GameMode curGameMode = GameMode::CAMPAIGN;
  TeamData playerTeamData;  // real-time
  TeamDataTB teamA, teamB;  // turn-based: the player's and the other side's
  int lastPlayedCampaignStage = 101;
  bool isPlayingCompletedStage = false, isPlayingCampaignHard = false;
  bool isBossHard = false;
  bool isTrialHero = false;  // or turret
  bool isAutoFire = false;
  bool isPowerUpWatchAds = false;
  std::string userNameOpponent;     // of a turn-based battle
  int lastChallengeMazeIndex = -1;  // the maze tile whose monster is fought
  std::string lastArenaMatchWeekRange;
  std::optional<PlayerArenaData> localPlayerArenaData;  // the player's own, as the server has it
  PlayerArenaData opponentArenaData;
  long revengeBattleTime = 0;  // of the arena record that is being revenged

  // the player's guild, as the server told it last
  std::optional<GuildInfo> playerGuildInfo;
  bool isGettingUserGuild = false;                  // the server has said whether there is one
  std::vector<MemberCheckInData> checkedInMembers;  // today

  // what has arrived from the rooms that ChatManager listens to, in that order
  std::vector<ChatMessage> worldChat, guildChat, recruitmentChat;

  HomeNavigation homeNavigation = HomeNavigation::NONE;  // for the next arrival there

  // what the home screen's upgrade tab shows
  MenuUpgradeType upgradePage = MenuUpgradeType::HEROES;
  HeroID upgradeHero = HeroID::DALTON;
  TurretID upgradeTurret = TurretID::BALISTA;

  ChallengeType challengeFocus = ChallengeType::NONE;  // the banner that the challenge tab shows when it opens next
  bool entersChallenge = false;                        // ... and whose screen it opens

  // for the home screen
  bool isShowTutorialUpgrade = false;  // after a lost battle
  bool isShowModeHard = false;         // the campaign map opens on its hard side
  int lastVipLevel = 0;                // before the latest points

  // ads and recommendations of this run
  int countBattleShowAds = 0;                  // battles since the last ad between battles
  int showedAds = 0;                           // rewarded ones, which count towards the offer to remove ads
  double lastTimeShowRecommendPopups = -1000;  // real seconds since the start
  std::set<std::string> recommendedScreens;    // by key; each is recommended once
};
