// The login calendar: today's reward is claimed here, once, or twice as much for a video.
#include "core/feature.h"
#include "core/localize_manager.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/profile/login_days.h"
#include "data/records/item_utils.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "startup/net/server_copy.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/cells/cell_reward.h"
#include "views/refresh_time.h"
#include "views/rewarded_ad.h"

namespace {
UserProfileData& Profile() { return User().profile; }

ENUM(LoginRewardStatus, CLAIMED, READY, LOCKED)

LoginRewardStatus StatusOf(int dayIndex) {
  const int today = Profile().loginRewardIndex;
  if (dayIndex > today) return LoginRewardStatus::LOCKED;
  return dayIndex < today || Profile().isClaimedLoginRewardToday ? LoginRewardStatus::CLAIMED
                                                                 : LoginRewardStatus::READY;
}

class ElementLogin30Day : public Component {
public:
  FIELDS(objHighlight, txDay, cellReward, objCompleted)

  void Load(const Login30DayData& day, int cycle) {
    const LoginRewardStatus status = StatusOf(day.dayIndex);
    txDay->text = Localize("Day {0}", day.dayIndex + 1);
    cellReward->Load(day.GetLoginRewardData(cycle).rewardData);
    objHighlight->SetShown(status == LoginRewardStatus::READY);
    objCompleted->SetShown(status == LoginRewardStatus::CLAIMED);
  }

private:
  Ref<Object> objHighlight, objCompleted;
  Ref<Text> txDay;
  Ref<CellReward> cellReward;
};
COMPONENT(ElementLogin30Day)

class LLogin30Day : public BaseUI {
public:
  FIELDS_OF(BaseUI, elements, txTimeRefresh, btClaim, btViewAds)

  void OnCreate() override {
    btClaim->clicked.Connect(*this, [this] { Claim(1); });
    btViewAds->clicked.Connect(*this, [this] { WatchAdForBonus(*this, "rewarded_daily_login", [this] { Claim(2); }); });
  }

  void OnEnable() override {
    EveryDay(*this, [this] { Refresh(); });
    ShowTimeToNewDay(*txTimeRefresh);
  }

private:
  Ref<Cells> elements;
  Ref<Text> txTimeRefresh;
  Ref<Button> btClaim, btViewAds;

  void Refresh() {
    elements->Show<ElementLogin30Day>(*GameData::staticData.login30Days,
                                      [](ElementLogin30Day& element, const Login30DayData& day) {
                                        element.Load(day, Profile().loginRewardMonthIndex);
                                      });
    const bool isClaimed = Profile().isClaimedLoginRewardToday;
    btClaim->object.SetShown(!isClaimed);
    btViewAds->object.SetShown(!isClaimed && Today().isX2);
    txTimeRefresh->object.SetShown(isClaimed);
  }

  static const Login30DayRewardData& Today() {
    const Login30DayData& day = *GameData::staticData.login30Days->GetData(Profile().loginRewardIndex);
    return day.GetLoginRewardData(Profile().loginRewardMonthIndex);
  }

  void Claim(int times) {
    if (Profile().isClaimedLoginRewardToday) return;
    RewardData reward = Today().rewardData;
    reward.quantity *= times;
    Profile().ClaimLoginReward();
    ItemUtils::Receive({reward}, "login_30_day", {.showPopup = !TutorialController::IsActivating()});
    SaveForOtherPhones();
    Close();
    TutorialController::Next();
  }
};
COMPONENT(LLogin30Day)

const Feature kLogin30Day(UIKey::LOGIN_30_DAY, {.hasDot = [] { return !User().profile.isClaimedLoginRewardToday; }});
}  // namespace
