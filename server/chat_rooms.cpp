// Stands in for the chat's document store: src/startup/outside/chat_store_stand_in.cpp asks here.
#include "chat_rooms.h"

#include <algorithm>
#include <limits>

#include "engine/base/utf8.h"
#include "made_up_deeds.h"
#include "server_call.h"
#include "server_guild.h"

namespace {
constexpr int kMostMessages = 100;

std::int64_t RoomInPath(ServerCall& call) {
  const std::string& name = call.Part(0);
  if (name == "world") return kWorldRoom;
  if (name == "recruitment") return kRecruitmentRoom;
  const std::optional<ServerGuild> guild = ServerGuild::Of(call.db, call.player);
  Require(guild && name == "guild-" + guild->Head().name, "not a room of his", 404);
  return guild->number;
}

// The newest of all after a number, and the number to ask with next time. A sender's `time` would not do: a message
// may arrive after a younger one.
std::string ShowNews(ServerCall& call) {
  const std::int64_t room = RoomInPath(call);
  CatchUpWithRoom(call, room);
  std::int64_t last = call.QueryNumber("after", 0, std::numeric_limits<std::int64_t>::max());
  std::vector<std::string> messages;
  for (auto& [number, text] : call.db.All<std::tuple<std::int64_t, std::string>>(
           "SELECT number, text FROM messages WHERE room = ?1 AND number > ?2 ORDER BY number DESC LIMIT ?3", room,
           last, call.QueryNumber("limit", 1, kMostMessages))) {
    last = std::max(last, number);
    messages.push_back(std::move(text));
  }
  return JsonObjectOf({{"last", std::to_string(last)}, {"messages", JsonListOf(messages)}});
}

void MakeCard(ServerCall& call, ChatMessage& message) {
  const std::optional<ServerGuild> guild = ServerGuild::Of(call.db, call.player);
  Require(guild && guild->LeaderId() == call.player, "only a guild's leader may do this");
  message.content.clear();
  message.guildRecruitment = GuildRecruitmentData::Of(guild->Head());
}

// Each room allows twice what the game lets a player send.
void KeepMessage(ServerCall& call) {
  const std::int64_t room = RoomInPath(call);
  auto message = call.Body<ChatMessage>();
  RequireFace(message.senderName, message.level, message.avatarId, message.frameId);
  RequireWithin("vip", message.vip, 0, 100);
  RequireText("a message", message.content, ChatMessage::kMostLetters);
  if (room == kRecruitmentRoom) {
    MakeCard(call, message);
    call.Count("cards", 2, TimeSpan::OfMinutes(5));
  } else {
    Require(!ShowsNothing(message.content) && !message.guildRecruitment, "a message is a text");
    call.Count(room == kWorldRoom ? "messages" : "guild messages", room == kWorldRoom ? 12 : 24,
               TimeSpan::OfMinutes(1));
  }
  message.senderId = call.player;
  const std::int64_t now = call.now.UnixMilliseconds();
  message.time = std::clamp(message.time, now - TimeSpan::OfMinutes(1).TotalMilliseconds(), now);
  AddMessage(call.db, room, message);
}

const ServerRoutes kChatRoutes({{"GET", "/chat/{}", ShowNews}, {"POST", "/chat/{}", KeepMessage}});
}  // namespace

void AddMessage(ServerDatabase& db, std::int64_t room, const ChatMessage& message) {
  db.Run("INSERT INTO messages VALUES (NULL, ?1, ?2, ?3)", room, message.senderId, ToText(message));
  db.Run(
      "DELETE FROM messages WHERE room = ?1 AND number <= "
      "(SELECT number FROM messages WHERE room = ?1 ORDER BY number DESC LIMIT 1 OFFSET ?2)",
      room, kMostMessages);
}
