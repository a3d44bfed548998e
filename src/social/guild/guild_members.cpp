/*
 * Shows the members of the locally held guild and sends the leader's and members' requests to the
 * server. A tap first asks a yes/no question; after a yes, a successful promotion or kick is
 * applied to the local GuildInfo, and the rows are drawn again from it. ReloadGuild fetches the
 * guild itself, then the check-ins, and redraws when those are answered. Answers may come after a
 * view has gone, so the callbacks hold Refs and test them before use.
 */
#include "social/guild/guild_members.h"

#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/master_info.h"
#include "core/player_names.h"
#include "core/ui/while_open.h"
#include "social/guild/guild_common.h"
#include "social/guild/guild_screen.h"
#include "startup/net/player_guild.h"

COMPONENT(ViewGuildMemberList)

namespace {
void AskMember(const std::string& question, Action yes) {
  UIManager::Instance()->ShowNotice(
      {.content = question, .type = PopupNoticeType::YesNo, .isLocalizeContent = false, .yes = std::move(yes)});
}

// Leaving and disbanding differ only in the DBGuild method passed in. Success does nothing here:
// LGuild::OnFrame changes the layout once the guild's id is another.
void AskToEndMembership(const std::string& question, void (DBGuild::*request)(DoneCallback)) {
  AskMember(question, [request] {
    (GuildServer().*request)(BehindWait([](bool isSuccess) {
      if (!isSuccess) TellGuildError();
    }));
  });
}

class ElementGuildMember : public ElementGuildPlayer {
public:
  FIELDS_OF(ElementGuildPlayer, txRole, icLeader, groupButtonLeader, btPromote, btKick, txOnline, objCheckedIn,
            objHighlightUser)

  void OnCreate() override {
    ElementGuildPlayer::OnCreate();
    btPromote->clicked.Connect(*this, [this] {
      Ask(Localize("Change the Guild Leader to <color=yellow>{0}</color>?", Name()), &DBGuild::ChangeLeader,
          &GuildInfo::ChangeLeader, GuildLogAction::Promote);
    });
    btKick->clicked.Connect(*this, [this] {
      Ask(Localize("Kick <color=yellow>{0}</color> from our Guild?", Name()), &DBGuild::KickMember,
          &GuildInfo::RemoveMember, GuildLogAction::Kick);
    });
  }

  void Load(const GuildInfo& guild, const GuildMemberInfo& member, int index) {
    ElementGuildPlayer::Load(member, index);
    const bool isLeader = member.id == guild.leaderId, isOwn = PlayerGuild::IsLocalPlayer(member.id);
    // The leader's tools appear on the other members' rows only, so he can neither kick nor
    // promote himself.
    const bool hasTools = PlayerGuild::IsLocalPlayerLeader() && !isLeader;
    objCheckedIn->SetShown(isOwn ? IsCheckedInToday() : PlayerGuild::IsMemberCheckedInToday(member.id));
    objHighlightUser->SetShown(isOwn);
    // Counted back from the start of today, and the cast drops the fraction. A login today at 9:00
    // gives -0.375, thus 0 and no text; one at 18:00 three days ago gives 2.25, thus "2d".
    const int daysAway = int((MasterInfo::GetCurrentDateTime().StartOfDay() - member.profile.lastDayLogin).TotalDays());
    txOnline->text = daysAway >= 2 ? Localize("Online {0}d ago", daysAway) : "";
    groupButtonLeader->SetShown(hasTools);
    txRole->text = isLeader ? Localize("Leader") : hasTools ? "" : Localize("Member");
    icLeader->SetShown(isLeader);
  }

protected:
  std::string LevelText(int level) const override { return Format("{0}", level); }  // in a badge

private:
  Ref<Text> txRole, txOnline;
  Ref<Object> icLeader, groupButtonLeader, objCheckedIn, objHighlightUser;
  Ref<Button> btPromote, btKick;

  // The questions put the name between color tags of their own, which tags inside a name would
  // upset.
  std::string Name() const { return WithoutTags(memberInfo.profile.userName); }

  void Ask(const std::string& question, void (DBGuild::*request)(const std::string&, DoneCallback),
           void (GuildInfo::*change)(const std::string&), GuildLogAction action) {
    // The member is copied, because by the time of the answer this row may be gone or show
    // somebody else. The list is found now, while the row surely exists, and tested again later.
    const auto answered = [=, member = memberInfo,
                           list = Ref(object.FindAbove<ViewGuildMemberList>())](bool isSuccess) {
      if (!isSuccess) return TellGuildError();
      const GuildLog entry{.userName = member.profile.userName, .actionId = int(action)};
      UIManager::Instance()->ShowToastMessage(entry.GetActionText(), false);
      // Looked up anew, since the player may have lost his guild while the request was under way.
      if (GuildInfo* guild = PlayerGuild::Get()) (guild->*change)(member.id);
      if (list) list->ReloadElements();
      PlayerGuild::UpdateLog(entry.userName, action);
    };
    AskMember(question, [=, id = memberInfo.id] { (GuildServer().*request)(id, BehindWait(answered)); });
  }
};
COMPONENT(ElementGuildMember)
}  // namespace

void ViewGuildMemberList::OnCreate() {
  btReloadGuild->clicked.Connect(*this, [this] {
    ReloadGuild([](bool isSuccess) {
      if (!isSuccess) TellGuildError();
    });
  });
  btRequestList->clicked.Connect(*this, [this] { LGuild::Of(*this).popupPendingRequests->object.Show(); });
  btLeaveGuild->clicked.Connect(
      *this, [] { AskToEndMembership(Localize("Are you sure you want to leave Guild?"), &DBGuild::LeaveGuild); });
  btDisband->clicked.Connect(
      *this, [] { AskToEndMembership(Localize("Are you sure you want to disband Guild?"), &DBGuild::DisbandGuild); });
}

// With the day end its check-ins.
void ViewGuildMemberList::OnEnable() {
  EveryDay(*this, [this] { ReloadElements(); });
}

void ViewGuildMemberList::ReloadElements() {
  GuildInfo* guild = PlayerGuild::Get();
  if (!guild) return;
  // Sorted in place before the rows are made, as they take their order and index from this same
  // vector.
  guild->SortMembers();
  elements->Show<ElementGuildMember>(guild->members, [guild](ElementGuildMember& row, const GuildMemberInfo& member,
                                                             int i) { row.Load(*guild, member, i); });
  const bool isLeader = PlayerGuild::IsLocalPlayerLeader();
  // A leader can't leave, only disband or first hand over the lead; other members can only leave.
  btLeaveGuild->object.SetShown(!isLeader);
  btDisband->object.SetShown(isLeader);
  btRequestList->object.SetShown(isLeader);
  CheckPendingRequestNotify();
}

void ViewGuildMemberList::CheckPendingRequestNotify() { notifyRequests->SetShown(PlayerGuild::HasApplicants()); }

void ViewGuildMemberList::ReloadGuild(DoneCallback done) {
  GuildServer().GetUserGuild(BehindWait([self = Ref(*this), done = std::move(done)](bool isSuccess) {
    // When the view has gone, done isn't called either, so a caller can't count on an answer.
    if (!self) return;
    // The check-ins need a second request. Its result is not looked at: the rows are redrawn in
    // either case, as the guild itself is new.
    if (isSuccess && PlayerGuild::Get())
      GuildServer().GetListMemberSignedIn(true, BehindWait([self](bool, const auto&) {
                                            if (self) self->ReloadElements();
                                          }));
    // The buttons rest after a failure, too, and without waiting for the check-ins.
    self->RestButtons();
    if (done) done(isSuccess);
  }));
}

// On the screen manager: this tab may be hidden meanwhile.
void ViewGuildMemberList::RestButtons() {
  constexpr float kRest = 10;  // seconds
  Button& btRefresh = LGuild::Of(*this).popupPendingRequests->object.Part("btRefresh").Get<Button>();
  // Both buttons lead to ReloadGuild, so both rest, whichever of them was tapped.
  for (const Ref<Button>& button : {btReloadGuild, Ref(btRefresh)}) {
    button->SetInteractable(false);
    UIManager::Instance()->After(kRest, [button] {
      if (button) button->SetInteractable(true);
    });
  }
}
