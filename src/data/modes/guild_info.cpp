#include "data/modes/guild_info.h"

#include <algorithm>

#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/player_names.h"

namespace {
void RemoveFirst(std::vector<GuildMemberInfo>& players, const std::string& id) {
  if (const auto found = std::ranges::find(players, id, &GuildMemberInfo::id); found != players.end())
    players.erase(found);
}
}  // namespace

bool GuildInfo::HasMember(const std::string& playerId) const {
  return std::ranges::count(members, playerId, &GuildMemberInfo::id) > 0;
}
void GuildInfo::RemoveMember(const std::string& memberId) { RemoveFirst(members, memberId); }
void GuildInfo::RemovePendingRequest(const std::string& memberId) { RemoveFirst(pendingRequests, memberId); }

void GuildInfo::SortMembers() {
  std::ranges::stable_sort(members, std::ranges::greater(), [this](const GuildMemberInfo& member) {
    return std::pair(member.id == leaderId, member.profile.exp);
  });
}

// ---- the log
std::string GuildLog::GetDescription() const {
  if (actionId == int(GuildLogAction::None)) return "";
  const std::int64_t minutes = std::int64_t((MasterInfo::GetCurrentDateTime() - time).TotalMinutes());
  return (minutes >= 60 ? Localize("{0}h ago", minutes / 60)
                        : Localize("{0}m ago", std::max<std::int64_t>(1, minutes))) +
         "\n" + GetActionText();
}

std::string GuildLog::GetActionText() const {
  const std::string name = WithoutTags(userName);
  switch (GuildLogAction(actionId)) {
    case GuildLogAction::Join: return Localize("<color=yellow>{0}</color> joined our Guild", name);
    case GuildLogAction::Leave: return Localize("<color=yellow>{0}</color> left Guild", name);
    case GuildLogAction::Kick: return Localize("<color=yellow>{0}</color> was kicked from Guild", name);
    case GuildLogAction::Promote: return Localize("<color=yellow>{0}</color> is promoted to Guild Leader", name);
    case GuildLogAction::DealDamageGuildBoss:
      return Localize("<color=yellow>{0}</color> dealt <color=red>{1}</color> damage to Guild Boss", name,
                      Format("{0:n0}", value));
    default: return "";
  }
}
