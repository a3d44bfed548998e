// The chat's rooms, as the server numbers them. A guild's room has the guild's number, and so goes with it.
#pragma once
#include "data/modes/chat_message.h"
#include "server_database.h"

inline constexpr std::int64_t kWorldRoom = -1, kRecruitmentRoom = -2;

void AddMessage(ServerDatabase& db, std::int64_t room, const ChatMessage& message);  // a room keeps its newest
