// What is decided when the game is built, and what the server may then change: GameConfig::Instance()->isEnableChat
// The values stand in content/config/game_config.json. Colours are the palette's (content/palette.json).
#pragma once
#include "core/ids.h"
#include "core/ids/units.h"
#include "core/singleton.h"
#include "engine/base/date_time.h"
#include "engine/base/ordered_map.h"

ENUM(BuildMode, Developer, Production)

template <class Id>
struct StartingUnit {
  Id id{};
  Quality quality = Quality::COMMON;
  int level = 1;
  FIELDS(id, quality, level)
};
struct StartingOutfit {
  HeroID heroId{};
  int outfitId = 0;
  FIELDS(heroId, outfitId)
};

class GameConfig : public Singleton<GameConfig> {
public:
  int version = 1;  // an older game leaves a newer one's save alone; the server's windows and notices ask for it, too
  BuildMode buildMode = BuildMode::Production;
  bool isEnableLog = true, isEnableTutorial = true, isEnableGiftcode = true, isEnableGuild = true, isEnableChat = true;
  bool isEnableTower = true, isEnableBanner = false;
  bool enableEventTheme = false;  // the home screen's event map
  bool isDisableBlock = false;    // a button that resets the maze
  int intervalAdBattle = 2;       // battles from one ad to the next
  int totalCampaignMaps = 8;

  std::vector<HeroID> lockedHeroes;  // not to be summoned yet
  std::vector<HeroID> eventLegionWarHeroes;
  std::vector<GameEvent> activeEvents;  // their banners always show, without a timer

  // what a new player has
  int gold = 0, gems = 0, tokens = 0;
  int castleLevel = 1, castleMp = 1, castleRegenMp = 1;
  int campaignStage = 101, campaignStageHard = 101;
  StartingUnit<TurretID> startingTurret;  // also stands in for one that a saved team has lost
  std::vector<StartingUnit<HeroID>> startingHeroes;
  std::vector<StartingOutfit> unlockOutfits;

  // pages outside the game
  std::string gameUrl, communityFacebookUrl, communityDiscordUrl, moreGameUrl;  // none: no button leads there

  FIELDS(version, buildMode, isEnableLog, isEnableTutorial, isEnableGiftcode, isEnableGuild, isEnableChat,
         isEnableTower, isEnableBanner, enableEventTheme, isDisableBlock, intervalAdBattle, totalCampaignMaps,
         lockedHeroes, eventLegionWarHeroes, activeEvents, gold, gems, tokens, castleLevel, castleMp, castleRegenMp,
         campaignStage, campaignStageHard, startingTurret, startingHeroes, unlockOutfits, gameUrl, communityFacebookUrl,
         communityDiscordUrl, moreGameUrl)

  bool IsLockedSummon(HeroID hero) const;

  // Timed events. The server tells when they start; until then that is 1970.
  void SetTimeEventStart(GameEvent event, DateTime start);
  DateTime GetTimeEventStart(GameEvent event) const;

  void OnCreate() override;

private:
  OrderedMap<GameEvent, DateTime> eventStarts;
};
