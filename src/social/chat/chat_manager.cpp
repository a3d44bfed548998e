#include "social/chat/chat_manager.h"

#include "core/debug_custom.h"
#include "core/master_info.h"
#include "data/profile/vip_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/objects/model.h"
#include "startup/net/player_guild.h"
#include "startup/outside/player_account.h"

COMPONENT(ChatManager)

namespace {
constexpr int MAX_CHAT_WORLD = 50, MAX_CHAT_GUILD = 100;
constexpr const char* kRoomsInLog[] = {"WorldMsg", "GuildMsg", "Recruitment"};

ChatMessage PlayersMessage(const std::string& content) {
  const UserProfileData& profile = User().profile;
  return {.time = MasterInfo::GetCurrentDateTime().UnixMilliseconds(),
          .senderId = Service<PlayerAccount>().GetID(),
          .senderName = profile.userName,
          .content = content,
          .level = profile.GetAccountLevel(),
          .vip = VipUtils::GetCurrentVipLevel(),
          .avatarId = profile.avatarId,
          .frameId = profile.frameId};
}
}  // namespace

std::vector<ChatMessage>& ChatManager::MessagesOf(ChatChannel channel) {
  ChatOfRun& rooms = ThisRun<ChatOfRun>();
  if (channel == ChatChannel::WORLD) return rooms.worldChat;
  return channel == ChatChannel::GUILD ? rooms.guildChat : rooms.recruitmentChat;
}

int ChatManager::WindowOf(ChatChannel channel) {
  return channel == ChatChannel::WORLD ? MAX_CHAT_WORLD : MAX_CHAT_GUILD;
}

std::string ChatManager::RoomName(ChatChannel channel) const {
  if (channel == ChatChannel::WORLD) return nodeWorldChat;
  return channel == ChatChannel::GUILD ? Format(nodeGuildChat, PlayerGuild::Get()->name) : nodeGuildRecruiment;
}

// ---- writing
void ChatManager::SendChatWorld(const std::string& content, DoneCallback done) {
  SendChatMessage(nodeWorldChat, content, std::move(done));
}

void ChatManager::SendChatGuild(const std::string& content, DoneCallback done) {
  if (PlayerGuild::Get()) SendChatMessage(RoomName(ChatChannel::GUILD), content, std::move(done));
}

void ChatManager::SendGuildRecruitment(DoneCallback done) {
  if (PlayerGuild::Get()) SendChatMessage(nodeGuildRecruiment, "", std::move(done));
}

void ChatManager::SendChatMessage(const std::string& roomName, const std::string& content, DoneCallback done) {
  if (std::exchange(isSendingMsg, true)) return;
  const auto ended = [self = Ref(*this), done = std::move(done)](bool isKept) {
    if (self) self->isSendingMsg = false;
    done(isKept);
  };
  const bool hasBegun = Guarded("a chat message", [&] {
    ChatMessage message = PlayersMessage(content);
    if (roomName == nodeGuildRecruiment) message.guildRecruitment = GuildRecruitmentData::Of(*PlayerGuild::Get());
    DebugCustom::LogFormat("[SendMsg] Room={0}, Data={1}", roomName, ToText(message));
    Service<ChatStore>().Add(roomName, message, ended);
  });
  if (!hasBegun) ended(false);
}

// ---- listening
void ChatManager::ListenerNewMessage(ChatChannel channel, Action heard) {
  if (channel == ChatChannel::GUILD && !PlayerGuild::Get()) return RemoveListenerNewMessage(channel);
  MessagesOf(channel).clear();  // the first snapshot tells all again
  const auto append = [channel, heard = std::move(heard)](const std::vector<ChatMessage>& added) {
    for (const ChatMessage& message : added) {
      MessagesOf(channel).push_back(message);
      DebugCustom::LogFormat("[{0}-Added] Total={1}", kRoomsInLog[int(channel)], MessagesOf(channel).size());
    }
    heard();
  };
  listeners[int(channel)] = Service<ChatStore>().Listen({RoomName(channel), nodeTime, WindowOf(channel)}, append);
}

// Also the room of a guild that the player has lost meanwhile, or it would be asked for ever.
void ChatManager::RemoveListenerNewMessage(ChatChannel channel) {
  if (channel == ChatChannel::WORLD) DebugCustom::Log("[RemoveListener-World]");
  if (channel == ChatChannel::GUILD && PlayerGuild::Get()) DebugCustom::Log("[RemoveListener-Guild]");
  MessagesOf(channel).clear();
  listeners[int(channel)] = nullptr;
}
