#include "social/guild/guild_for_apply.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/player_names.h"
#include "social/guild/guild_common.h"

COMPONENT(PopupGuildForApply)

namespace {
constexpr double kSecondsApplied = 30;  // then he may ask that guild again

class ElementGuildMemberViewApply : public ElementGuildPlayer {
public:
  FIELDS_OF(ElementGuildPlayer, txRole, objCrown)
  void Load(const GuildInfo& guild, const GuildMemberInfo& member, int index) {
    ElementGuildPlayer::Load(member, index);
    const bool isLeader = member.id == guild.leaderId;
    txRole->text = isLeader ? Localize("Leader") : Localize("Member");
    objCrown->SetShown(isLeader);
  }

private:
  Ref<Text> txRole;
  Ref<Object> objCrown;
};
COMPONENT(ElementGuildMemberViewApply)
}  // namespace

void PopupGuildForApply::OnCreate() {
  btApply->clicked.Connect(*this, [this] { Apply(); });
}

void PopupGuildForApply::Open(const GuildInfo& guild, bool isShowButtonApply) {
  guildInfo = guild;
  guildInfo.SortMembers();
  object.Show();
  icLogo->sprite = GuildRules().GetGuildLogo(guild.logoId);
  txGuildName->text = guild.name;
  txLevel->text = LevelOf(guild);
  txMembers->text = MembersOf(guild);
  txDescription->text = InOwnLanguage(guild.description);
  elements->Show<ElementGuildMemberViewApply>(
      guildInfo.members, [this](ElementGuildMemberViewApply& row, const GuildMemberInfo& member, int index) {
        row.Load(guildInfo, member, index);
      });
  for (Scroll* list : object.FindBelow<Scroll>()) list->SetOffset(0);

  const bool isFull = int(guild.members.size()) >= GuildDatabase::MAX_MEMBERS;
  const bool mayApply = isShowButtonApply && !isFull && !PlayerGuild::Get();
  const bool hasApplied = appliedGuilds.contains(guild.id) && Time::real - appliedGuilds[guild.id] < kSecondsApplied;
  btApply->object.SetShown(mayApply && !hasApplied);
  objApplied->SetShown(mayApply && hasApplied);
  objFull->SetShown(isFull);
}

void PopupGuildForApply::Apply() {
  const auto answered = [self = Ref(*this), guild = guildInfo](bool isSuccess, const std::string& message) {
    const bool isIn = PlayerGuild::GetId() == guild.id;  // perhaps since an earlier try, whose answer was too late
    if (!isSuccess && !isIn)
      return TellGuildRefusal(message, GuildDatabase::ERROR_MESSAGE_GUILD_FULL, Localize("Guild is full"));
    UIManager::Instance()->ShowToastMessage(
        isIn || guild.isAutoAccept
            ? Localize("Your request to join <color=yellow>{0}</color> has been approved", WithoutTags(guild.name))
            : Localize("Your request to join Guild has been sent"),
        false);
    PostEvent(isIn ? EventID::JoinGuild : EventID::RequestJoinGuild);
    if (!self) return;
    self->appliedGuilds[guild.id] = Time::real;
    self->Close();
  };
  GuildServer().RequestJoinGuild(guildInfo.id, BehindWait(answered));
}
