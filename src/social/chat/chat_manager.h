// Writes into the chat's three rooms and listens to them. What arrives is appended to the lists of ChatOfRun.
#pragma once
#include "core/singleton.h"
#include "core/this_run.h"
#include "data/modes/chat_message.h"
#include "startup/net/server_answer.h"
#include "startup/outside/chat_store.h"

enum class ChatChannel { WORLD, GUILD, RECRUITMENT };

struct ChatOfRun {
  std::vector<ChatMessage> worldChat, guildChat, recruitmentChat;
};

class ChatManager : public Singleton<ChatManager> {
public:
  // `done` hears whether the message was taken. It hears nothing of one that is dropped: while another is on its way,
  // or when its room needs a guild and the player has none.
  void SendChatWorld(const std::string& content, DoneCallback done);
  void SendChatGuild(const std::string& content, DoneCallback done);
  void SendGuildRecruitment(DoneCallback done);

  void ListenerNewMessage(ChatChannel channel, Action heard);  // the guild's room only in a guild, else it is left
  void RemoveListenerNewMessage(ChatChannel channel);          // and empties its list

  static std::vector<ChatMessage>& MessagesOf(ChatChannel channel);  // in the order of their arrival
  static int WindowOf(ChatChannel channel);                          // so many of the newest are fetched and shown

  FIELDS(nodeWorldChat, nodeGuildChat, nodeGuildRecruiment, nodeTime)

private:
  void SendChatMessage(const std::string& roomName, const std::string& content, DoneCallback done);
  std::string RoomName(ChatChannel channel) const;

  std::string nodeWorldChat, nodeGuildChat, nodeGuildRecruiment;  // the collections; {0} is the guild's name
  std::string nodeTime;
  ChatStore::Registration listeners[3];  // by channel
  bool isSendingMsg = false;
};
