// A member checks in once a day. That gives the guild experience, and pays him for all who did so yesterday with him.
#include "social/guild/guild_check_in.h"

#include <limits>

#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/master_info.h"
#include "data/records/item_utils.h"
#include "data/records/user_guild_data.h"
#include "engine/ui/widget_sound.h"
#include "social/guild/guild_common.h"
#include "social/guild/guild_info_view.h"
#include "social/guild/guild_screen.h"
#include "startup/net/server_copy.h"
#include "views/cells/cell_reward.h"
#include "views/cells/reward_row.h"

COMPONENT(PopupCheckinRewards)

namespace {
std::string TellOfYesterday(int members) {
  return Localize("Members who checked in yesterday: <color=yellow>{0}</color>", members);
}
}  // namespace

void PopupCheckinRewards::OnCreate() {
  btConfirm->clicked.Connect(*this, [this] { Back(); });
}

void PopupCheckinRewards::Open(int members, const std::vector<RewardData>& received) {
  rewards = received;
  object.Show();
  txNote->text = TellOfYesterday(members);
  cellRewards->Show<CellReward>(rewards);
  PlayWidgetSound(AudioTag::SFX_NOTIFICATION);
}

void PopupCheckinRewards::Back() {
  if (!rewards.empty()) ShowRewards(std::exchange(rewards, {}));
  Close();
}

namespace {
class GuildCheckIn : public Component {
public:
  FIELDS(btCheckIn, objCheckedIn, notifyCheckin, txNote, rewards)

  void OnCreate() override {
    btCheckIn->clicked.Connect(*this, [this] { CheckIn(IsCheckedInToday()); });
    btCheckIn->refused.Connect(*this, [this] {
      if (User().guild.isCheckedIn)
        return UIManager::Instance()->ShowToastMessage(MessageTemplateType::COMEBACK_TOMORROW);
      AskServer(BehindWait([self = Ref(*this)](bool isSuccess) {  // it hadn't told yet
        if (!isSuccess) return TellGuildError();
        if (self && !IsCheckedInToday() && !User().guild.isCheckedIn) self->CheckIn(false);
      }));
    });
    Listen(EventID::NewDay, *this, [this] { Refresh(); });
  }
  void OnEnable() override {
    if (std::exchange(askedGuild, PlayerGuild::GetId()) != PlayerGuild::GetId()) Refresh();
  }

private:
  using Users = std::vector<MemberCheckInData>;
  Ref<Button> btCheckIn;
  Ref<Object> objCheckedIn, notifyCheckin;
  Ref<Text> txNote;
  Ref<RewardRow> rewards;
  std::string askedGuild;  // its id
  Users knownYesterday;

  void Show(bool isCheckedIn) {
    btCheckIn->SetInteractable(!isCheckedIn);
    notifyCheckin->SetShown(!isCheckedIn);
    objCheckedIn->SetShown(isCheckedIn);
  }

  void Refresh() {
    Show(true);
    objCheckedIn->SetShown(User().guild.isCheckedIn);
    AskServer();
  }

  // The game may have ended between a check-in and its answer: he is still to be paid.
  void AskServer(const DoneCallback& done = nullptr) {
    const DoneCallback told = [self = Ref(*this), done](bool isSuccess) {
      if (isSuccess && self) self->ShowToday();
      if (done) done(isSuccess);
    };
    GuildServer().GetListMemberSignedIn(false, [self = Ref(*this), told](bool isSuccess, const Users& yesterday) {
      if (!isSuccess || !self) return told(false);
      self->knownYesterday = yesterday;
      GuildServer().GetListMemberSignedIn(true, [told](bool isKnown, const auto&) { told(isKnown); });
    });
  }

  void ShowToday() {
    Show(User().guild.isCheckedIn);
    ShowReward();
    if (IsCheckedInToday() && !User().guild.isCheckedIn) CheckIn(true);
  }

  // For his next check-in. Tomorrow's can only grow until then.
  void ShowReward() {
    const int payingToday = User().guild.isCheckedIn ? 0 : CountPaying(knownYesterday);
    const GuildCheckinRewardData* row = GuildRules().GetCheckinRewardData(payingToday > 0 ? payingToday : CountToday());
    rewards->Show(row ? row->GetRewards() : std::vector<RewardData>());
    txNote->text = payingToday > 0 ? TellOfYesterday(payingToday)
                   : User().guild.isCheckedIn
                       ? Localize("Come back tomorrow for this. The more members check in today, the more you get.")
                       : Localize("Check in now and get this tomorrow. The more members check in, the more you get.");
  }

  // Yesterday's check-ins count for who was among them, without those who have left since.
  static int CountPaying(const Users& yesterday) {
    const GuildInfo* guild = PlayerGuild::Get();
    const auto isMember = [guild](const MemberCheckInData& user) { return guild && guild->HasMember(user.id); };
    return std::ranges::any_of(yesterday, PlayerGuild::IsLocalPlayer, &MemberCheckInData::id)
               ? int(std::ranges::count_if(yesterday, isMember))
               : 0;
  }

  // With his own, which he may still owe.
  static int CountToday() {
    const auto isThere = [](const GuildMemberInfo& member) {
      return PlayerGuild::IsLocalPlayer(member.id) || PlayerGuild::IsMemberCheckedInToday(member.id);
    };
    return PlayerGuild::Get() ? int(std::ranges::count_if(PlayerGuild::Get()->members, isThere)) : 0;
  }

  // What yesterday has earned is looked up first, because the server takes one check-in a day.
  void CheckIn(bool isCounted) {
    const auto finish = [self = Ref(*this), popup = LGuild::Of(*this).popupCheckinRewards,
                         day = MasterInfo::GetCurrentDateTime().StartOfDay()](const Users& yesterday) {
      Pay(yesterday, day, popup);
      if (!self) return;
      self->Show(User().guild.isCheckedIn);
      self->ShowReward();
      LGuild::Of(*self).ViewOf<ViewGuildInfo>().LoadInfo();
    };
    const auto looked = [=, self = Ref(*this)](ServerResult result, const Users& yesterday) {
      if (!result.IsAnswered()) return TellGuildError();
      if (isCounted) return finish(yesterday);
      GuildServer().SignInToday(BehindWait([=](bool isSuccess) {
        if (isSuccess) return finish(yesterday);
        TellGuildError();
        if (self) self->AskServer();
      }));
    };
    GuildServer().GetListMemberSignedIn(false, BehindWait(looked));
  }

  static void Pay(const Users& yesterday, DateTime day, const Ref<PopupCheckinRewards>& popup) {
    if (User().guild.isCheckedIn) return;  // two answers have led here
    GuildInfo* guild = PlayerGuild::Get();
    if (guild)
      guild->exp += std::min(GuildDatabase::EXP_CHECK_IN, std::numeric_limits<int>::max() - std::max(0, guild->exp));
    GuildServer().IncreaseGuildExp(GuildDatabase::EXP_CHECK_IN, day.UnixMilliseconds());
    const bool isToday = day == MasterInfo::GetCurrentDateTime().StartOfDay();
    if (isToday) User().guild.CheckInToday(guild ? guild->name : "");

    const int count = CountPaying(yesterday);
    const GuildCheckinRewardData* row = count > 0 ? GuildRules().GetCheckinRewardData(count) : nullptr;
    std::vector<RewardData> received;
    if (row) received = ItemUtils::Receive(row->GetRewards(), "guild_check_in_rewards");
    SaveHereAndOnServer();
    if (row && popup) return popup->Open(count, received);
    UIManager::Instance()->ShowToastMessage(
        Localize("You have checked in. The guild gains {0} experience.", GuildDatabase::EXP_CHECK_IN), false);
  }
};
COMPONENT(GuildCheckIn)
}  // namespace
