#include "home/lobby/feature_buttons.h"

#include <algorithm>
#include <set>

#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/dynamic_value.h"
#include "data/events/remote_config.h"
#include "data/goods/level_investment.h"
#include "data/goods/offer_data.h"
#include "data/user_data.h"
#include "home/lobby/guild_door.h"
#include "home/lobby/home_doors.h"
#include "startup/net/player_guild.h"
#include "startup/platform/player_account.h"

COMPONENT(FeatureColumn)

namespace {
bool IsServerKnown() { return MasterInfo::IsFetchedData() && RemoteConfig::isFetchedData; }

// What a button leads to, and when it shows and wears a dot. One without rules always shows and never wears one.
using Rule = std::function<bool()>;
struct Feature {
  std::string screen;
  Rule isActive = nullptr;
  Rule hasDot = nullptr;
  bool isNewUntilOpened = false;  // wears a dot until the player has opened it once since the game was started
  std::function<DateTime()> ends = nullptr;  // counted down below its name
  int unlockStage = 0;                       // before it a tap tells when it opens
  Action open = nullptr;                     // where more is to do than to open the screen
};

DateTime EndOfFirstBundle() {
  DateTime first = MasterInfo::GetCurrentDateTime() + TimeSpan::OfDays(100);
  for (const auto& [map, since] : User().purchases.activatedCampaignBundles) {
    const BundleCampaignData* bundle = GameData::staticData.campaignBundles->Find(map);
    if (!bundle || User().purchases.IsPurchasedCampaignBundle(map)) continue;
    const DateTime end = since + TimeSpan::OfHours(bundle->timeOutByHours);
    if (end > MasterInfo::GetCurrentDateTime()) first = std::min(first, end);
  }
  return first;
}

// The guild waits for its members: to check in, to fight its boss, and for its leader to let others in.
bool IsGuildWaiting() {
  return PlayerGuild::Get() &&
         (!User().guild.isCheckedIn || PlayerGuild::HasApplicants() || PlayerGuild::HasFreeBossBattle());
}

const std::vector<Feature>& Features() {
  static const std::vector<Feature> all{
      {.screen = UIKey::LOGIN_30_DAY, .hasDot = [] { return !User().profile.isClaimedLoginRewardToday; }},
      {.screen = UIKey::LOGIN_8_DAY,
       .isActive = [] { return User().profile.Is8DayLoginAvailable(); },
       .hasDot = [] { return User().profile.IsNotify8DayLoginFree(); }},
      {.screen = UIKey::SPIN_NORMAL,
       .hasDot =
           [] {
             return User().profile.countWatchAdsSpin < StaticValue::DAILY_LIMIT_WATCH_ADS_SPIN ||
                    User().items.GetQuantityHave(ItemType::TICKET_SPIN) > 0;
           }},
      {.screen = UIKey::GUILD,
       .isActive = [] { return GameConfig::Instance()->isEnableGuild; },
       .hasDot = IsGuildWaiting,
       .open = EnterGuild},
      {.screen = UIKey::CHAT,
       .isActive =
           [] {
             return User().campaign.currentStageId >= CampaignUtils::STAGE_UNLOCK_CHAT && IsServerKnown() &&
                    GameConfig::Instance()->isEnableChat && Service<PlayerAccount>().IsLoggedIn();
           }},
      {.screen = UIKey::MORE_GAMES,
       .isActive = [] { return User().campaign.currentStageId > 200 && !GameConfig::Instance()->moreGameUrl.empty(); }},
      // offers
      {.screen = UIKey::SHOP_OFFERS,
       .hasDot =
           [] {
             return User().purchases.GetNumberReadyFreePackages() > 0 ||
                    GameData::staticData.levelInvestment->IsNotifyReady();
           }},
      {.screen = UIKey::BUNDLE_CAMPAIGN,
       .isActive = [] { return User().purchases.IsAnyCampaignBundleActivating(); },
       .isNewUntilOpened = true,
       .ends = EndOfFirstBundle},
      {.screen = UIKey::BUNDLE_WEEKLY,
       .isNewUntilOpened = true,
       .ends = [] { return MasterInfo::GetCurrentDateTime() + MasterInfo::GetWeekTimeLeft(); }},
      {.screen = UIKey::PACKAGE_THOR,
       .isActive = [] { return !User().purchases.IsCompletedPurchasePackage(OfferPackageID::LIMITED_BUNDLE_RAIZIN); },
       .isNewUntilOpened = true},
      {.screen = UIKey::PACKAGE_GOKU,
       .isActive = [] { return !User().purchases.IsPurchasedAnyPackageGoku(); },
       .isNewUntilOpened = true},
      {.screen = UIKey::PACKAGE_MONTHLY,
       .isActive =
           [] {
             const auto& window = RemoteConfig::response.data_package_monthly;
             return IsServerKnown() && window && window->IsActivateNow();
           },
       .isNewUntilOpened = true,
       .ends = [] { return RemoteConfig::response.data_package_monthly->GetDateTimeEnd(); }},
      {.screen = UIKey::PACKAGE_STEP,
       .isActive = [] { return IsServerKnown() && User().purchases.IsActivePackageStep(); },
       .isNewUntilOpened = true,
       .ends = [] { return RemoteConfig::response.data_package_step->GetDateTimeEnd(); }},
      {.screen = UIKey::PACKAGE_SUBSCRIPTION,
       .hasDot =
           [] {
             return User().purchases.IsSubscriptionReadyClaim(SubscriptionPackID::Basic) ||
                    User().purchases.IsSubscriptionReadyClaim(SubscriptionPackID::Premium);
           },
       .isNewUntilOpened = true},
      {.screen = UIKey::PACKAGE_REMOVE_ADS, .isActive = [] { return !User().purchases.isRemovedAds; }},
  };
  return all;
}

std::set<std::string>& OpenedScreens() {  // since the game was started
  static auto& opened = *new std::set<std::string>;
  return opened;
}
}  // namespace

// In layouts: { "name": "btDaily", "use": "cells/feature", "FeatureButton": { "screen": "ui_login_30_day" } }
class FeatureButton : public Component {
public:
  std::string screen;
  FIELDS(screen, time, notify)

  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      OpenedScreens().insert(screen);
      Data().open ? Data().open() : OpenDoor({.screen = screen, .unlockStage = Data().unlockStage});
      notify->SetShown(HasDot());
    });
  }

  bool IsActive() const { return HasContent("ui/" + screen) && (!Data().isActive || Data().isActive()); }
  bool HasDot() const {
    return (Data().hasDot && Data().hasDot()) || (Data().isNewUntilOpened && !OpenedScreens().contains(screen));
  }
  void Refresh() {
    notify->SetShown(HasDot());
    if (!Data().ends) return;
    const TimeSpan left = Data().ends() - MasterInfo::GetCurrentDateTime();
    time->text = left < TimeSpan::OfDays(1) ? GetFormattedTimerShort(left) : ToStringTimerTwo(left);
  }

private:
  Ref<Text> time;
  Ref<Object> notify;
  const Feature& Data() const {
    for (const Feature& feature : Features())
      if (feature.screen == screen) return feature;
    throw std::runtime_error("no feature opens " + screen);
  }
};
COMPONENT(FeatureButton)

void FeatureColumn::OnCreate() {
  for (FeatureButton* button : object.FindBelow<FeatureButton>()) buttons.push_back(button);
  arrowShow->clicked.Connect(*this, [this] { Fold(false); });
  arrowHide->clicked.Connect(*this, [this] { Fold(true); });
  for (const EventID bought :
       {EventID::BuyBundleCampaignSuccess, EventID::BuyOfferSuccess, EventID::BuyPackageGokuSuccess,
        EventID::BuyPackageMonthly, EventID::BuyPackageSale, EventID::BuyRemoveAdDone})
    Listen(bought, *this, [this] { Refresh(); });
}

void FeatureColumn::Fold(bool isFolding) {
  isFolded = isFolding;
  Refresh();
}

void FeatureColumn::Refresh() {
  int active = 0, dots = 0;
  for (const Ref<FeatureButton>& button : buttons) {
    const bool isActive = button->IsActive();
    active += isActive;
    button->object.SetShown(isActive && (!isFolded || active == 1));
    if (!isActive) continue;
    button->Refresh();
    dots += button->HasDot();
  }
  arrowShow->object.SetShown(isFolded && active > 1);
  arrowHide->object.SetShown(!isFolded && active > 1);
  notifyShow->SetShown(dots > 1);
}
