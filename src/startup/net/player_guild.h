// The guild of the player himself, as the server told it last. Any answer may replace or end it: keep no pointer.
#pragma once
#include "core/this_run.h"
#include "data/modes/guild_info.h"

struct GuildOfRun {
  std::optional<GuildInfo> playerGuildInfo;
  bool isGettingUserGuild = false;                  // the server has said whether there is one
  std::vector<MemberCheckInData> checkedInMembers;  // today
};

struct PlayerGuild {
  static GuildInfo* Get();     // none: he is in none
  static std::string GetId();  // "": the same
  static bool IsLocalPlayer(const std::string& memberId);
  static bool IsLocalPlayerLeader();
  static bool IsMemberCheckedInToday(const std::string& memberId);

  // For red dots.
  static bool HasApplicants();  // and he is the one to answer them
  static bool HasFreeBossBattle();

  // Reads the server's log and writes it back with this on top. The entry is lost when another one is on its way, or
  // when the log can't be read.
  static void UpdateLog(const std::string& userName, GuildLogAction action, int value = 0);
};
