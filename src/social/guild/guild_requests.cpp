// The leader answers those who have applied.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "social/guild/guild_common.h"
#include "social/guild/guild_members.h"
#include "social/guild/guild_screen.h"

namespace {
// The leader's list of applicants. Each row sends its own answer, then hides and calls
// CheckButtons. An accepted applicant only sets isMemberListChanged through an event, so that
// several in a row cost one reload of the guild, at closing.
class PopupGuildPendingRequest : public BaseUI {
public:
  void CheckButtons() {
    objNoRequests->SetShown(!PlayerGuild::HasApplicants());
    btDeclineAll->object.SetShown(PlayerGuild::HasApplicants());
  }

  FIELDS_OF(BaseUI, elements, btRefresh, btDeclineAll, objNoRequests)
  void OnCreate() override {
    Listen(EventID::AcceptMemberJoinGuild, *this, [this] { isMemberListChanged = true; });
    btDeclineAll->clicked.Connect(*this, [this] { DeclineAll(); });
    btRefresh->clicked.Connect(*this, [this] {
      // The rows come from the local guild, so they are loaded only after the server has renewed
      // it.
      MemberList().ReloadGuild([self = Ref(*this)](bool isSuccess) {
        if (isSuccess && self) self->LoadRows();
      });
    });
  }
  void OnEnable() override {
    isMemberListChanged = false;
    LoadRows();
  }
  void Close() override {
    BaseUI::Close();
    // The flag is cleared as it is read, so closing twice doesn't reload twice. Without a new
    // member, only the dot for waiting applicants may need a change.
    if (std::exchange(isMemberListChanged, false)) return MemberList().ReloadGuild();
    MemberList().CheckPendingRequestNotify();
  }

private:
  Ref<Cells> elements;
  Ref<Button> btRefresh, btDeclineAll;
  Ref<Object> objNoRequests;
  bool isMemberListChanged = false;

  ViewGuildMemberList& MemberList() const { return LGuild::Of(*this).ViewOf<ViewGuildMemberList>(); }
  // Defined below ElementGuildPendingRequest, because Show needs that type complete.
  void LoadRows();

  void DeclineAll() {
    GuildServer().DeclineAllRequests(BehindWait([self = Ref(*this)](bool isSuccess) {
      // The local requests are removed even if the popup has gone meanwhile; only what follows
      // needs it.
      if (isSuccess && PlayerGuild::Get()) PlayerGuild::Get()->RemoveAllPendingRequests();
      if (!self) return;
      self->elements->HideFrom(0);
      if (isSuccess) self->Close();
    }));
  }
};
COMPONENT(PopupGuildPendingRequest)

class ElementGuildPendingRequest : public ElementGuildPlayer {
public:
  FIELDS_OF(ElementGuildPlayer, btAccept, btDecline)
  void OnCreate() override {
    ElementGuildPlayer::OnCreate();
    btAccept->clicked.Connect(*this, [this] { Accept(); });
    btDecline->clicked.Connect(*this, [this] { Decline(); });
  }

private:
  Ref<Button> btAccept, btDecline;

  void Accept() {
    const GuildInfo* guild = PlayerGuild::Get();
    if (!guild) return;
    // Checked locally before anything is sent. A guild with exactly MAX_MEMBERS is full already.
    if (int(guild->members.size()) >= GuildDatabase::MAX_MEMBERS)
      return UIManager::Instance()->ShowToastMessage("Guild is full");
    if (guild->HasMember(memberInfo.id))
      return UIManager::Instance()->ShowToastMessage("user already exists in other guild");
    // The applicant is copied, for the row may be gone or reloaded with another before the answer
    // comes.
    const auto answered = [self = Ref(*this), applicant = memberInfo](bool isSuccess, const std::string& message) {
      if (!isSuccess)
        return TellGuildRefusal(message, GuildDatabase::ERROR_MESSAGE_USER_IN_OTHER_GUILD,
                                Localize("User already exists in other guild"));
      // The new member isn't added to the local guild here. The popup hears this event and fetches
      // the guild when it closes.
      PostEvent(EventID::AcceptMemberJoinGuild, applicant.id);
      const GuildLog entry{.userName = applicant.profile.userName, .actionId = int(GuildLogAction::Join)};
      UIManager::Instance()->ShowToastMessage(entry.GetActionText(), false);
      PlayerGuild::UpdateLog(entry.userName, GuildLogAction::Join);
      if (PlayerGuild::Get()) PlayerGuild::Get()->RemovePendingRequest(applicant.id);
      // Comes last: Leave calls CheckButtons, which should find the request already removed when
      // it asks for applicants.
      if (self) self->Leave();
    };
    GuildServer().ResponseJoinGuild(memberInfo.id, true, BehindWait(answered));
  }

  void Decline() {
    // The id is enough here, since declining writes no log entry and shows no toast.
    const auto answered = [self = Ref(*this), id = memberInfo.id](bool isSuccess, const std::string&) {
      if (isSuccess && PlayerGuild::Get()) PlayerGuild::Get()->RemovePendingRequest(id);
      if (self) self->Leave();
    };
    GuildServer().ResponseJoinGuild(memberInfo.id, false, BehindWait(answered));
  }

  void Leave() {
    object.Hide();
    // After the last row has gone, this brings up the note that there are no requests and hides
    // the button to decline all.
    object.FindAbove<PopupGuildPendingRequest>()->CheckButtons();
  }
};
COMPONENT(ElementGuildPendingRequest)

void PopupGuildPendingRequest::LoadRows() {
  // Without a guild the rows and buttons stay as they were.
  if (!PlayerGuild::Get()) return;
  elements->Show<ElementGuildPendingRequest>(
      PlayerGuild::Get()->pendingRequests,
      [](ElementGuildPendingRequest& row, const GuildMemberInfo& applicant, int index) { row.Load(applicant, index); });
  CheckButtons();
}
}  // namespace
