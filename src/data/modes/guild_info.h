// A guild, as the game server keeps and sends it.
#pragma once
#include "engine/base/date_time.h"
#include "engine/base/enums.h"

struct GuildMemberProfile {
  std::string userName;
  int avatarId = 0, frameId = 0;
  std::int64_t exp = 0;  // of the player's account
  DateTime lastDayLogin;
  int vipPoints = 0;
  FIELDS(userName, avatarId, frameId, exp, lastDayLogin, vipPoints)
  bool operator==(const GuildMemberProfile&) const = default;
};

struct GuildMemberInfo {
  std::string id;  // the player's
  GuildMemberProfile profile;
  FIELDS(id, profile)
  bool operator==(const GuildMemberInfo&) const = default;
};

struct GuildInfo {
  bool HasMember(const std::string& playerId) const;
  void ChangeLeader(const std::string& newLeaderId) { leaderId = newLeaderId; }
  void RemoveMember(const std::string& memberId);
  void RemovePendingRequest(const std::string& memberId);
  void RemoveAllPendingRequests() { pendingRequests.clear(); }
  void SortMembers();  // the leader, then the most experienced

  std::string id;  // longer than any name
  DateTime createdAt;
  std::string name;
  int logoId = 0;
  std::string leaderId;
  bool isAutoAccept = false;  // who asks to join is in at once
  std::string description;    // for those who look for a guild
  std::string notice;         // for members
  std::string log;            // a list of GuildLog as text, the newest first
  std::string buffs;          // not used
  int exp = 0;
  int dailyBossToken = 0;  // collected today
  std::vector<GuildMemberInfo> members, pendingRequests;
  FIELDS(id, createdAt, name, logoId, leaderId, isAutoAccept, description, notice, log, buffs, exp, dailyBossToken,
         members, pendingRequests)
  bool isUpdatingLog = false;
  bool operator==(const GuildInfo&) const = default;
};

ENUM(GuildLogAction, None, Join, Leave, Kick, Promote, DealDamageGuildBoss = 10)

struct GuildLog {
  static constexpr std::size_t kMostEntries = 21;  // of a guild's log

  std::string GetDescription() const;  // two lines: how long ago, and what
  std::string GetActionText() const;

  DateTime time;
  std::string userName;
  int actionId = 0;  // a GuildLogAction, perhaps of a later version
  int value = 0;     // the damage to the boss
  FIELDS(time, userName, actionId, value)
  bool operator==(const GuildLog&) const = default;
};

struct MemberCheckInData {
  std::string id;  // the player's
  DateTime createdAt;
  FIELDS(id, createdAt)
  bool operator==(const MemberCheckInData&) const = default;
};
