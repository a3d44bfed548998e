#include "data/modes/chat_message.h"

#include "data/game_data.h"
#include "data/modes/guild_database.h"
#include "data/modes/guild_info.h"

GuildRecruitmentData GuildRecruitmentData::Of(const GuildInfo& guild) {
  return {guild.id, guild.name, GameData::staticData.guildDatabase->GetGuildLevelByExp(guild.exp)};
}
