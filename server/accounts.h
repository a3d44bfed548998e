// Who the players are, for the rest of the server.
#pragma once
#include "data/modes/guild_info.h"
#include "server_database.h"

std::string PlayerOfToken(ServerDatabase& db, const std::string& authorization);  // "Bearer ..."; "" for nobody's
GuildMemberProfile ProfileOf(ServerDatabase& db, const std::string& playerId, DateTime now);  // made-up ones' too

// Older versions kept the ids by which players log in. Each becomes his code, and the file has only its lock.
void LockOldIds(ServerDatabase& db);

bool IsBlocked(ServerDatabase& db, const std::string& playerId);
void SetBlocked(ServerDatabase& db, const std::string& playerId, bool isBlocked);
void ForgetPlayer(ServerDatabase& db, const std::string& playerId);
