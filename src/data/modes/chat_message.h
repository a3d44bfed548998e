// What is said in the chat. The names of the fields are what all games of one chat store read and write.
#pragma once
#include "engine/base/type_rules.h"

struct GuildInfo;

struct GuildRecruitmentData {
  static GuildRecruitmentData Of(const GuildInfo& guild);

  std::string guildId, guildName;
  int guildLevel = 0;
  FIELDS(guildId, guildName, guildLevel)
};

struct ChatMessage {
  static constexpr const char* FORMAT_EMOJI = ":{0:00}";
  static constexpr int kMostLetters = 100;

  std::int64_t time = 0;  // Unix milliseconds, by the sender
  std::string senderId, senderName;
  std::string content;  // as it was typed
  int level = 0, vip = 0;
  int avatarId = 0, frameId = 0;
  std::optional<GuildRecruitmentData> guildRecruitment;  // only in the room where guilds look for members
  FIELDS(time, senderId, senderName, content, level, vip, avatarId, frameId, guildRecruitment)

  bool isTranslated = false;  // `content`, on this phone
};
