// Who plays and what he has, at the top of the main screens: cells/header. It follows the records by itself.
#include "core/event_dispatcher.h"
#include "core/home_arrival.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "core/widgets/text_value_change.h"
#include "data/campaign/campaign_utils.h"
#include "data/profile/account_level.h"
#include "data/profile/vip_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/ui/bar.h"
#include "home/lobby/celebrations.h"
#include "home/lobby/gold_gift.h"
#include "startup/tracker_controller.h"
#include "views/cells/cell_avatar.h"
#include "views/cells/obj_vip.h"
#include "views/shop_doors.h"

namespace {
bool IsVipLevelDue() { return User().profile.celebratedVipLevel < VipUtils::GetCurrentVipLevel(); }
}  // namespace

bool IsCelebrationDue() { return IsVipLevelDue() || TrackerController::IsLevelUpDue(); }

namespace {
constexpr float kCounting = 0.8f;  // seconds in which an amount reaches its new value

class Header : public Component {
public:
  FIELDS(btAvatar, userName, experience, level, objVip, gold, gem, btSettings)

  void OnCreate() override {
    Listen({EventID::AdjustGold, EventID::AdjustGem, EventID::ChangeLanguage}, *this, [this] { CountUp(); });
    Listen(EventID::SpinStart, *this, [this] { isWheelTurning = true; });
    Listen(EventID::SpinEnd, *this, [this] {
      isWheelTurning = false;
      CountUp();
    });
    Listen({EventID::ChangeAvatar, EventID::ChangeFrame, EventID::ChangeName, EventID::ReceiveAccountExp,
            EventID::ChangeLanguage},
           *this, [this] { ShowPlayer(); });
    Listen(EventID::ReceiveVipPoint, *this, [this] {
      ShowVip();
      CheckVipLevel();
    });
    Listen(EventID::ClaimVipRewards, *this, [this] { ShowVip(); });

    btAvatar->clicked.Connect(*this, [] { OpenUI(UIKey::PREFERENCES); });
    experience->object.Get<Button>().clicked.Connect(*this, [] { TellWayToNextLevel(); });
    objVip->object.Get<Button>().clicked.Connect(*this, [] { OpenUI(UIKey::VIP); });
    btSettings->clicked.Connect(*this, [] { OpenUI(UIKey::SETTINGS); });
    gold->clicked.Connect(*this, [] { OpenShop(ShopTab::GOLD); });
    gem->clicked.Connect(*this, [] { OpenShop(ShopTab::GEMS); });
  }

  void OnEnable() override {
    isCelebrating = false;
    ShowPlayer();
    ShowVip();
    CheckVipLevel();
    Amount(*gold).SetNumber(Gold());
    Amount(*gem).SetNumber(Gems());
    const bool isShopOpen = HasReached(CampaignUtils::STAGE_UNLOCK_SHOP);
    for (const Ref<Button>& purse : {gold, gem})
      purse->object.Part("plus").Get<Image>().sprite = isShopOpen ? "ui/plus" : "icon/glyph?g=🔒&w=30";
  }

private:
  Ref<Button> btAvatar, gold, gem, btSettings;
  Ref<Text> userName, level;
  Ref<ObjVip> objVip;
  Ref<Bar> experience;
  bool isWheelTurning = false;  // its prize is paid already, and the amounts would give it away
  bool isCelebrating = false;   // a VIP level, soon: those that come until then belong to it

  static double Gold() { return double(std::int64_t(User().items.gold) - GetGoldToCome()); }
  static double Gems() { return double(int(User().items.gem)); }
  static TextValueChange& Amount(Button& purse) { return purse.object.Part("label").Get<TextValueChange>(); }

  void ShowVip() {
    objVip->LoadCurrentVip();
    objVip->object.Part("notify").SetShown(User().profile.HasVipRewards(1, VipUtils::GetMaxVipLevel()));
  }

  void CountUp() {
    if (isWheelTurning) return;
    Amount(*gold).UpdateNumber(Gold(), kCounting);
    Amount(*gem).UpdateNumber(Gems(), kCounting);
  }

  // He may also have risen in an offer that came after a battle, and closed the game there.
  void CheckVipLevel() {
    if (IsVipLevelDue() && !std::exchange(isCelebrating, true)) Start(CelebrateVipLevel());
  }

  // After the player has seen what he bought, and the levels before. It counts as celebrated once it has paid.
  Routine CelebrateVipLevel() {
    constexpr float kDelay = 0.5f;
    const Ref<UIManager> screens = UIManager::Instance();
    screens->ActiveShield(true, kDelay);
    co_await Seconds(kDelay);
    // At once then: later it would come up under a finger that has gone on to something else.
    while (screens->IsOpen(UIKey::SUMMON_CARD) || screens->IsOpen(UIKey::OPEN_GEMSTONE) ||
           screens->IsOpen(UIKey::VIP_LEVEL_UP) || screens->IsOpen(UIKey::LEVEL_UP) || screens->IsShowingRewards())
      co_await NextFrame();
    if (!IsVipLevelDue()) {  // what came during the last celebration was part of it
      isCelebrating = false;
      co_return;
    }
    ThisRun<HomeArrival>().lastVipLevel = User().profile.celebratedVipLevel;  // more points may have come with it
    OpenUI<BaseUI>(UIKey::VIP_LEVEL_UP, [self = Ref(*this)](BaseUI&) {
      if (self) self->isCelebrating = false;
    });
  }

  static void TellWayToNextLevel() {
    const std::vector<int>& levels = GameData::staticData.accountLevels->expLevels;
    const int exp = User().profile.exp;
    const auto next = std::ranges::upper_bound(levels, exp);
    const std::string way = next == levels.begin() || next == levels.end()
                                ? Format("{0:n0}", exp)
                                : Format("{0:n0} / {1:n0}", exp - *(next - 1), *next - *(next - 1));
    UIManager::Instance()->ShowTooltips(Localize("Experience") + "\n" + way, TextAlign::CENTER);
  }

  void ShowPlayer() {
    const UserProfileData& profile = User().profile;
    btAvatar->object.Get<CellAvatar>().SetInfoLocalPlayer();
    userName->text = profile.userName;
    level->text = Localize("Lv. {0}", profile.GetAccountLevel());
    experience->value = profile.GetAccountLevelProgress();
  }
};
COMPONENT(Header)
}  // namespace
