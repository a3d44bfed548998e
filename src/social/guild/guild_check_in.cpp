// A member checks in once a day. That gives the guild experience, and pays him for all who did so yesterday with him.
#include "social/guild/guild_check_in.h"

#include <limits>

#include "core/audio_tag.h"
#include "data/items/item_utils.h"
#include "engine/ui/widget_sound.h"
#include "social/guild/guild_common.h"
#include "social/guild/guild_info_view.h"
#include "social/guild/guild_screen.h"
#include "views/cells/cell_reward.h"

COMPONENT(PopupCheckinRewards)

void PopupCheckinRewards::OnCreate() {
  btConfirm->clicked.Connect(*this, [this] { Back(); });
}

void PopupCheckinRewards::Open(int members, const std::vector<RewardData>& received) {
  rewards = received;
  object.Show();
  txNote->text = Localize("Yesterday total members checked in") + ": " + Format("<color=yellow>{0}</color>", members);
  cellRewards->Show<CellReward>(rewards);
  PlayWidgetSound(AudioTag::SFX_NOTIFICATION);
}

void PopupCheckinRewards::Back() {
  if (!rewards.empty()) ShowRewards(std::exchange(rewards, {}));
  Close();
}

namespace {
// Paid with the answer: the game may end before he has seen it, and he can't check in again.
void PayYesterday(const std::vector<MemberCheckInData>& users, const Ref<PopupCheckinRewards>& popup) {
  const GuildInfo* guild = PlayerGuild::Get();
  if (!guild || std::ranges::none_of(users, PlayerGuild::IsLocalPlayer, &MemberCheckInData::id)) return;
  const int count = int(std::ranges::count_if(users, [&](const auto& user) { return guild->HasMember(user.id); }));
  const GuildCheckinRewardData* row = GuildRules().GetCheckinRewardData(count);
  if (!row) return;
  const std::vector<RewardData> received = ItemUtils::Receive(row->GetRewards(), "guild_check_in_rewards");
  User().Save(true);
  if (popup) popup->Open(count, received);
}

class GuildCheckIn : public Component {
public:
  FIELDS(btCheckIn, objCheckedIn, notifyCheckin)

  void OnCreate() override {
    btCheckIn->clicked.Connect(*this, [this] { CheckIn(); });
    GetListCheckedIn();
  }

private:
  Ref<Button> btCheckIn;
  Ref<Object> objCheckedIn, notifyCheckin;

  void Show(bool isCheckedIn) {
    btCheckIn->SetInteractable(!isCheckedIn);
    notifyCheckin->SetShown(!isCheckedIn);
    objCheckedIn->SetShown(isCheckedIn);
  }

  void GetListCheckedIn() {
    Show(true);
    if (User().guild.isCheckedIn) return;
    objCheckedIn->Hide();
    GuildServer().GetListMemberSignedIn(true, [self = Ref(*this)](bool isSuccess, const auto&) {
      if (isSuccess && self) self->Show(IsCheckedInToday());
    });
  }

  void CheckIn() {
    const Ref<PopupCheckinRewards> popup = LGuild::Of(*this).popupCheckinRewards;
    GuildServer().SignInToday(BehindWait([self = Ref(*this), popup](bool isSuccess) {
      if (!isSuccess) return TellGuildError();
      GuildInfo* guild = PlayerGuild::Get();
      if (guild)
        guild->exp += std::min(GuildDatabase::EXP_CHECK_IN, std::numeric_limits<int>::max() - std::max(0, guild->exp));
      GuildServer().IncreaseGuildExp(GuildDatabase::EXP_CHECK_IN);
      GuildServer().GetListMemberSignedIn(false,
                                          BehindWait([popup](bool, const auto& users) { PayYesterday(users, popup); }));
      User().guild.CheckInToday(guild ? guild->name : "");
      if (!self) return;
      self->Show(true);
      LGuild::Of(*self).ViewOf<ViewGuildInfo>().LoadInfo();
    }));
  }
};
COMPONENT(GuildCheckIn)
}  // namespace
