#include "home/lobby/feature_buttons.h"

#include <algorithm>
#include <set>

#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/ids/profile.h"
#include "core/master_info.h"
#include "core/shown_numbers.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/events/remote_config.h"
#include "data/records/package_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_guild_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "home/lobby/guild_door.h"
#include "startup/net/player_guild.h"
#include "startup/platform/player_account.h"
#include "startup/tutorial/tutorial_controller.h"
#include "views/shop_doors.h"

COMPONENT(GroupFeatureButtons)

namespace {
bool Always() { return true; }
bool IsServerKnown() { return MasterInfo::IsFetchedData() && RemoteConfig::isFetchedData; }

// What a button leads to, and when it shows and wears a dot. One without rules always shows and never wears one.
using Rule = std::function<bool()>;
struct Feature {
  std::string screen;
  Rule isActive = nullptr;
  Rule hasDot = nullptr;
  Rule isNewUntilOpened = nullptr;  // wears a dot until the player has opened it once since the game was started
  std::function<DateTime()> ends = nullptr;  // counted down below its name
  Action open = nullptr;                     // where more is to do than to open the screen
};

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
             return HasReached(CampaignUtils::STAGE_UNLOCK_CHAT) && IsServerKnown() &&
                    GameConfig::Instance()->isEnableChat && Service<PlayerAccount>().IsLoggedIn();
           },
       .open = [] { OpenUI(UIKey::CHAT, {.isPoolingWhenClose = true}); }},
      {.screen = UIKey::MORE_GAMES,
       .isActive = [] { return User().campaign.currentStageId > 200 && !GameConfig::Instance()->moreGameUrl.empty(); }},
      {.screen = UIKey::SHOP,
       .hasDot =
           [] {
             return IsAnythingFreeInShop() || User().items.GetQuantityHave(ItemType::KEY_DELUXE_CHEST) > 0 ||
                    User().items.GetQuantityHave(ItemType::KEY_ROYALE_GEMSTONE_CHEST) > 0;
           },
       .open =
           [] {
             const bool isLesson = TutorialController::CurTutorialType() == TutorialType::SUMMON_AND_EVOLVE_HERO;
             OpenShop(isLesson ? ShopTab::FRAGMENTS : ShopTab::EVENTS);
           }},
      // offers
      {.screen = UIKey::SHOP_OFFERS,
       .hasDot =
           [] {
             return ShopMemory::Instance().isNotifyLimited || IsNotifySpecialOffers() ||
                    User().purchases.GetNumberReadyFreePackages() > 0;
           },
       .open = [] { OpenShopOffers(); }},
      {.screen = UIKey::BATTLE_PASS_SEASON,
       .isActive = [] { return HasReached(CampaignUtils::STAGE_UNLOCK_BATTLE_PASS); },
       .hasDot = [] { return GameData::staticData.battlePass->IsNotifyReady(); },
       .open = [] { OpenUI(UIKey::BATTLE_PASS_SEASON, {.isPoolingWhenClose = true}); }},
      {.screen = UIKey::PACKAGE_CAMPAIGN_GEMS,
       .isActive = [] { return GameData::staticData.campaignGems->IsOffered(); },
       .hasDot = [] { return GameData::staticData.campaignGems->IsNotifyReady(); },
       .isNewUntilOpened = [] { return !User().purchases.isPurchasedPackageCampaignGems; }},
      {.screen = UIKey::BUNDLE_CAMPAIGN,
       .isActive = [] { return User().purchases.IsAnyCampaignBundleActivating(); },
       .isNewUntilOpened = Always,
       .ends = [] { return User().purchases.GetCampaignBundlesOnSale().at(0).end; }},
      {.screen = UIKey::BUNDLE_WEEKLY,
       .isNewUntilOpened = Always,
       .ends = [] { return MasterInfo::GetCurrentDateTime() + MasterInfo::GetWeekTimeLeft(); }},
      {.screen = UIKey::PACKAGE_THOR,
       .isActive = [] { return !User().purchases.IsCompletedPurchasePackage(OfferPackageID::LIMITED_BUNDLE_RAIZIN); },
       .isNewUntilOpened = Always},
      {.screen = UIKey::PACKAGE_GOKU,
       .isActive = [] { return !User().purchases.IsPurchasedAnyPackageGoku(); },
       .isNewUntilOpened = Always},
      {.screen = UIKey::PACKAGE_MONTHLY,
       .isActive =
           [] {
             const auto& window = RemoteConfig::response.data_package_monthly;
             return IsServerKnown() && window && window->IsActivateNow();
           },
       .isNewUntilOpened = Always,
       .ends = [] { return RemoteConfig::response.data_package_monthly->GetDateTimeEnd(); }},
      {.screen = UIKey::PACKAGE_STEP,
       .isActive = [] { return IsServerKnown() && User().purchases.IsActivePackageStep(); },
       .isNewUntilOpened = Always,
       .ends = [] { return RemoteConfig::response.data_package_step->GetDateTimeEnd(); }},
      {.screen = UIKey::PACKAGE_SUBSCRIPTION,
       .hasDot =
           [] {
             return User().purchases.IsSubscriptionReadyClaim(SubscriptionPackID::Basic) ||
                    User().purchases.IsSubscriptionReadyClaim(SubscriptionPackID::Premium);
           },
       .isNewUntilOpened = Always},
      {.screen = UIKey::PACKAGE_REMOVE_ADS, .isActive = [] { return !User().purchases.isRemovedAds; }},
  };
  return all;
}

std::set<std::string>& OpenedScreens() {  // since the game was started, by this player
  static auto& opened = *new std::map<int, std::set<std::string>>;
  return opened[UserData::countReplaced];
}
}  // namespace

// In layouts: { "name": "btDaily", "use": "cells/feature", "FeatureButton": { "screen": "ui_login_30_day" } }
class FeatureButton : public Component {
public:
  std::string screen;
  FIELDS(screen, time, notify, objWeekend)

  void OnCreate() override {
    object.Get<Button>().clicked.Connect(*this, [this] {
      OpenedScreens().insert(screen);
      Data().open ? Data().open() : OpenUI(screen);
      notify->SetShown(HasDot());
    });
  }

  bool IsActive() const { return !Data().isActive || Data().isActive(); }
  bool HasDot() const {
    return (Data().hasDot && Data().hasDot()) ||
           (Data().isNewUntilOpened && Data().isNewUntilOpened() && !OpenedScreens().contains(screen));
  }
  void Refresh() {
    notify->SetShown(HasDot());
    objWeekend->SetShown(screen == UIKey::BUNDLE_WEEKLY && MasterInfo::IsFetchedData() &&
                         MasterInfo::GetCurrentDateTime().IsWeekend());
    if (!Data().ends) return;
    time->text = GetFormattedTimerShort(Data().ends() - MasterInfo::GetCurrentDateTime());
  }

private:
  Ref<Text> time;
  Ref<Object> notify, objWeekend;
  const Feature& Data() const {
    for (const Feature& feature : Features())
      if (feature.screen == screen) return feature;
    throw std::runtime_error("no feature opens " + screen);
  }
};
COMPONENT(FeatureButton)

void GroupFeatureButtons::OnBuilt() {  // the home screen refreshes its columns before they are first shown
  for (FeatureButton* button : object.FindBelow<FeatureButton>()) buttons.push_back(button);
}

void GroupFeatureButtons::OnCreate() {
  arrowShow->clicked.Connect(*this, [this] { Fold(false); });
  arrowHide->clicked.Connect(*this, [this] { Fold(true); });
  Listen({EventID::BuyBundleCampaignSuccess, EventID::BuyOfferSuccess, EventID::BuyPackageGokuSuccess,
          EventID::BuyPackageMonthly, EventID::BuyPackageSale, EventID::BuyRemoveAdDone},
         *this, [this] { Refresh(); });
}

void GroupFeatureButtons::Fold(bool isFolding) {
  isFolded = isFolding;
  Refresh();
}

void GroupFeatureButtons::Refresh() {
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
