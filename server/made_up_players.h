// The players whom the server makes up, so that nobody plays alone: always the same, 60 in each league. They have no
// accounts. How strong they are and what they say stands in content/tables/made_up_players.json.
#pragma once
#include <span>

#include "data/modes/guild_info.h"
#include "data/modes/player_arena_data.h"
#include "engine/base/random.h"

struct MadeUpLeague {
  std::vector<int> power, level;        // of the last player's team and account, and of the first one's
  std::vector<std::int64_t> bossScore;  // of the last one against the world boss, and of the first one
  FIELDS(power, level, bossScore)
};

struct MadeUpGuild {
  std::string name, description, notice;
  int members = 0, exp = 0;
  bool isAutoAccept = true;
  FIELDS(name, description, notice, members, exp, isAutoAccept)
};

struct MadeUpTable {
  static const MadeUpTable& Get();

  std::vector<int> points;  // of the last player and of the first one, when a season begins
  std::vector<MadeUpLeague> leagues;
  std::vector<int> orbs;  // what one brings his guild on a day, at least and at most
  int damageOfOrb = 0;    // what the log tells of that
  std::vector<MadeUpGuild> guilds;
  std::vector<std::string> worldLines, guildLines;
  FIELDS(points, leagues, orbs, damageOfOrb, guilds, worldLines, guildLines)
};

struct MadeUpPlayer {
  static constexpr int kInLeague = 60;
  static const std::vector<MadeUpPlayer>& All();  // league by league, the best first
  static std::span<const MadeUpPlayer> Of(int league);
  static const MadeUpPlayer* Find(const std::string& id);

  Random ChanceOf(const std::string& what,
                  std::int64_t number) const;           // the same whenever and wherever it is asked for
  std::optional<DateTime> VisitOn(DateTime day) const;  // when he plays on that day, if he does
  GuildMemberProfile Profile(DateTime now) const;
  const MadeUpLeague& League() const;
  PlayerArenaData InArena(int season) const;  // when it begins

  std::string id, name;
  int league = 0;
  float standing = 0;  // 0 for the last of his league, 1 for the first
  int level = 0, avatarId = 0, vipPoints = 0;
  float diligence = 0;  // the share of days on which he plays
};

Random ChanceOfText(const std::string& text, std::int64_t number = 0);
