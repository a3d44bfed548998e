#include "startup/net/player_guild.h"

#include <algorithm>

#include "core/master_info.h"
#include "data/modes/guild_database.h"
#include "data/records/user_guild_data.h"
#include "data/user_data.h"
#include "startup/net/db_service.h"
#include "startup/outside/player_account.h"

GuildInfo* PlayerGuild::Get() {
  std::optional<GuildInfo>& guild = ThisRun<GuildOfRun>().playerGuildInfo;
  return guild ? &*guild : nullptr;
}

std::string PlayerGuild::GetId() { return Get() ? Get()->id : ""; }

bool PlayerGuild::IsLocalPlayer(const std::string& memberId) { return memberId == Service<PlayerAccount>().GetID(); }
bool PlayerGuild::IsLocalPlayerLeader() { return Get() && IsLocalPlayer(Get()->leaderId); }

bool PlayerGuild::IsMemberCheckedInToday(const std::string& memberId) {
  const DateTime today = MasterInfo::GetCurrentDateTime().StartOfDay();  // the list may be yesterday's
  return std::ranges::any_of(ThisRun<GuildOfRun>().checkedInMembers, [&](const MemberCheckInData& member) {
    return member.id == memberId && member.createdAt >= today;
  });
}

bool PlayerGuild::HasApplicants() { return IsLocalPlayerLeader() && !Get()->pendingRequests.empty(); }
bool PlayerGuild::HasFreeBossBattle() { return User().guild.countPlayedBoss < GuildDatabase::DAILY_FREE_BOSS_ATTEMPTS; }

void PlayerGuild::UpdateLog(const std::string& userName, GuildLogAction action, int value) {
  if (!Get() || std::exchange(Get()->isUpdatingLog, true)) return;
  const GuildLog entry{MasterInfo::GetCurrentDateTime(), userName, int(action), value};
  DBService::Instance()->dbGuild.GetLog([entry, guild = Get()->id](bool isRead, std::vector<GuildLog> log) {
    if (!Get() || Get()->id != guild) return;  // another one's log
    Get()->isUpdatingLog = isRead;
    if (!isRead) return;
    log.insert(log.begin(), entry);
    log.resize(std::min(log.size(), GuildLog::kMostEntries));
    DBService::Instance()->dbGuild.UpdateLog(log, [text = ToText(log)](bool isWritten) {
      if (!Get()) return;
      Get()->isUpdatingLog = false;
      if (isWritten) Get()->log = text;
    });
  });
}
