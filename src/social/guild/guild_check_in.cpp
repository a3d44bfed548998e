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

COMPONENT(PopupCheckinRewards)

void PopupCheckinRewards::OnCreate() {
  btConfirm->clicked.Connect(*this, [this] { Back(); });
}

void PopupCheckinRewards::Open(int members, const std::vector<RewardData>& received) {
  rewards = received;
  object.Show();
  txNote->text = Localize("Members who checked in yesterday: <color=yellow>{0}</color>", members);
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
  FIELDS(btCheckIn, objCheckedIn, notifyCheckin)

  void OnCreate() override {
    btCheckIn->clicked.Connect(*this, [this] { CheckIn(IsCheckedInToday()); });
    btCheckIn->refused.Connect(*this, [] {  // also until the server has told
      if (User().guild.isCheckedIn) UIManager::Instance()->ShowToastMessage(MessageTemplateType::COMEBACK_TOMORROW);
    });
    Listen(EventID::NewDay, *this, [this] { Refresh(); });
    Refresh();
  }

private:
  using Users = std::vector<MemberCheckInData>;
  Ref<Button> btCheckIn;
  Ref<Object> objCheckedIn, notifyCheckin;

  void Show(bool isCheckedIn) {
    btCheckIn->SetInteractable(!isCheckedIn);
    notifyCheckin->SetShown(!isCheckedIn);
    objCheckedIn->SetShown(isCheckedIn);
  }

  void Refresh() {
    Show(true);
    if (User().guild.isCheckedIn) return;
    objCheckedIn->Hide();
    AskServer();
  }

  // The game may have ended between a check-in and its answer: he is still to be paid.
  void AskServer() {
    GuildServer().GetListMemberSignedIn(true, [self = Ref(*this)](bool isSuccess, const auto&) {
      if (!isSuccess || !self) return;
      self->Show(User().guild.isCheckedIn);
      if (IsCheckedInToday() && !User().guild.isCheckedIn) self->CheckIn(true);
    });
  }

  // What yesterday has earned is looked up first, because the server takes one check-in a day.
  void CheckIn(bool isCounted) {
    const auto finish = [self = Ref(*this), popup = LGuild::Of(*this).popupCheckinRewards,
                         day = MasterInfo::GetCurrentDateTime().StartOfDay()](const Users& yesterday) {
      Pay(yesterday, day, popup);
      if (!self) return;
      self->Show(User().guild.isCheckedIn);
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

    const bool wasThere = std::ranges::any_of(yesterday, PlayerGuild::IsLocalPlayer, &MemberCheckInData::id);
    const auto isMember = [guild](const MemberCheckInData& user) { return guild && guild->HasMember(user.id); };
    const int count = wasThere ? int(std::ranges::count_if(yesterday, isMember)) : 0;
    const GuildCheckinRewardData* row = count > 0 ? GuildRules().GetCheckinRewardData(count) : nullptr;
    std::vector<RewardData> received;
    if (row) received = ItemUtils::Receive(row->GetRewards(), "guild_check_in_rewards");
    SaveHereAndOnServer();
    if (row && popup) popup->Open(count, received);
  }
};
COMPONENT(GuildCheckIn)
}  // namespace
