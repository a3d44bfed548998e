// Offers: once only, of this day, of this week, and those that the buyer has a say in.
#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/feature.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/ui/base_ui.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/level_investment.h"
#include "data/records/user_purchase_data.h"
#include "data/rules/offer_lists.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "shop/offers/offer_card.h"
#include "views/refresh_time.h"
#include "views/shop_doors.h"

namespace {
bool IsNotifyLimited() {
  return ShopMemory::Instance().isNotifyLimited && !ListOffers(OfferPackageType::LIMITED).empty();
}

// The cards of one period. Each keeps its place when it is bought, so no other button slips under the finger.
class BaseViewOffer : public Component {
public:
  OfferPackageType period = OfferPackageType::LIMITED;
  FIELDS(period)

  void OnCreate() override {
    dataPackages = ListOffers(period);
    Listen({EventID::NewDay, EventID::MasterInfoReconnect}, *this, [this] {
      dataPackages = ListOffers(period);
      ShowCards();
    });
  }
  void OnEnable() override { ShowCards(); }

private:
  OfferList dataPackages;

  void ShowCards() { ShowOfferCards<ElementOffer>(object.Get<Cells>(), dataPackages); }
};
COMPONENT(BaseViewOffer)

class LShopOffers : public BaseUI {
public:
  FIELDS_OF(BaseUI, tabs, views, noteEmpty, txTimeNewDay, txTimeNewWeek)

  void OnCreate() override {
    for (std::size_t i = 0; i < tabs.size(); ++i)
      tabs[i]->changed.Connect(*this, [this, i](bool isOn) {
        if (!isOn) return;
        PlayWidgetSound(AudioTag::SFX_SELECT);
        ShowView(OfferPackageType(i));
      });
    Listen({EventID::BuyOfferSuccess, EventID::NewDay}, *this, [this] { CheckNotify(); });
    ShowTimeToNewDay(*txTimeNewDay);
    ShowTimeToNewWeek(*txTimeNewWeek);
  }
  void OnEnable() override {
    constexpr float kUntilHello = .25f;
    for (Scroll* list : object.FindBelow<Scroll>()) list->SetOffset(0);
    const OfferPackageType first = ShopMemory::Instance().curView;
    tabs.at(std::size_t(first))->Set(true);
    ShowView(first);  // kept from the last time, its tab may have been on
    After(kUntilHello, [] { PlayWidgetSound("sfx_hello"); });
  }
  void CheckNotify() override {
    const ShopMemory& memory = ShopMemory::Instance();
    const bool dots[]{IsNotifyLimited(), User().purchases.GetNumberReadyFreePackages() > 0, memory.isNotifyWeekly,
                      IsNotifySpecialOffers()};
    for (std::size_t i = 0; i < tabs.size(); ++i) tabs[i]->object.Part("notify").SetShown(dots[i]);
    const OfferPackageType once = OfferPackageType::LIMITED;  // the other tabs always have something
    tabs.at(std::size_t(once))->object.Part("lock").SetShown(GetStageOfFirstOffers(once) > 0);
  }

private:
  std::vector<Ref<Toggle>> tabs;  // by OfferPackageType, as the next
  std::vector<Ref<Object>> views;
  Ref<Text> noteEmpty, txTimeNewDay, txTimeNewWeek;

  void ShowView(OfferPackageType period) {
    ShopMemory& memory = ShopMemory::Instance();
    DebugCustom::LogFormat("ShopOfferView={0}", NameOf(period));
    memory.curView = period;
    if (period == OfferPackageType::LIMITED) memory.isNotifyLimited = false;
    if (period == OfferPackageType::WEEKLY) memory.isNotifyWeekly = false;
    for (std::size_t i = 0; i < views.size(); ++i) views[i]->SetShown(OfferPackageType(i) == period);
    noteEmpty->object.SetShown(period == OfferPackageType::LIMITED && ListOffers(period).empty());
    const int stage = GetStageOfFirstOffers(period);
    noteEmpty->text =
        stage > 0 ? CampaignUtils::GetMessageUnlockStage(stage) : Localize("Nothing is on sale here today.");
    CheckNotify();
  }
};
COMPONENT(LShopOffers)

bool IsAnyOfferFree() {
  return User().purchases.GetNumberReadyFreePackages() > 0 || GameData::staticData.levelInvestment->IsNotifyReady();
}
bool IsAnyOfferNews() { return IsNotifyLimited() || IsNotifySpecialOffers(); }
const Feature kShopOffers(UIKey::SHOP_OFFERS,
                          {.hasDot = IsAnyOfferFree, .hasNews = IsAnyOfferNews, .open = [] { OpenShopOffers(); }});
}  // namespace
