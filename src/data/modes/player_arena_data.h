// What the game server keeps of a player for the arena: others fight against this copy of his team.
#pragma once
#include "core/saved_id.h"
#include "data/units/team_data.h"
#include "engine/base/date_time.h"

struct TurnBasedHeroData {
  BattleHeroData GetBattleHeroData() const;

  HeroID id{};
  Quality quality = Quality::COMMON;
  int level = 0;
  int index = 0;  // the slot
  int outfitId = 0;
  IdMap<int> gemstones;  // by socket
  std::vector<SavedId> gears;
  int artifactId = 0, artifactLevel = 0;
  int signatureItemLevel = 0;
  FIELDS(id, quality, level, index, outfitId, gemstones, gears, artifactId, artifactLevel, signatureItemLevel)
  bool operator==(const TurnBasedHeroData&) const = default;
};

// A battle in a player's history, as the server tells it: who the other one was.
struct ArenaRecordData {
  std::string id;
  int avatarId = 0, frameId = 0;
  std::string nickName;
  int level = 0;
  std::int64_t time = 0;  // Unix milliseconds
  bool isOpponentWin = false;
  int pointChanged = 0;  // never negative
  bool isRevenge = false;
  FIELDS(id, avatarId, frameId, nickName, level, time, isOpponentWin, pointChanged, isRevenge)
  bool operator==(const ArenaRecordData&) const = default;
};

// The report of one battle. The server makes both players' records of it, so `opponent...` is the player himself, as
// his opponent will see him; only `opponentId` is the opponent's.
struct ArenaRecordDataBDService {
  std::string nickName;
  int level = 0;
  bool isOpponentWin = false;
  int pointChanged = 0, arenaPoint = 0;
  bool isRevenge = false;
  std::int64_t time = 0;  // Unix milliseconds
  std::string opponentNickName;
  int opponentLevel = 0, opponentPointChanged = 0, opponentArenaPoint = 0;
  std::string opponentId;
  FIELDS(nickName, level, isOpponentWin, pointChanged, arenaPoint, isRevenge, time, opponentNickName, opponentLevel,
         opponentPointChanged, opponentArenaPoint, opponentId)
};

struct PlayerArenaData {
  int GetDailyPlayed() const;   // today
  int GetTalentLevels() const;  // all together
  // With what his talents, outfits and VIP level add. Heroes that the game doesn't know or that have no place stay out.
  TeamDataTB GetTeam() const;
  int GetTotalCombatPower() const;

  std::string id;  // none: nobody
  int avatarId = 0, frameId = 0;
  std::string nickName;
  int level = 0, point = 0, vipPoints = 0;
  int ownedOutfits = 0;
  OrderedMap<DateTime, int> dailyPlayed;  // battles by day
  std::vector<TurnBasedHeroData> heroes;
  IdMap<int> talents;                   // levels by TalentID
  Dictionary<ArenaRecordData> records;  // his last battles: only the server writes them
  FIELDS(id, avatarId, frameId, nickName, level, point, vipPoints, ownedOutfits, dailyPlayed, heroes, talents)
  bool operator==(const PlayerArenaData&) const = default;
};
