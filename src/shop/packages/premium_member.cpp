// Premium membership: what it brings, how long it still lasts, and more days of it.
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/base_ui.h"
#include "core/widgets/countdown.h"
#include "data/profile/premium.h"
#include "data/profile/vip_data.h"
#include "data/records/package_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "purchases/catalogue.h"
#include "purchases/store_button.h"
#include "views/cells/reward_row.h"

namespace {
class ElementPremiumPlan : public Component {
public:
  FIELDS(txDays, txVipPoints, btBuy)

  void Load(const PremiumPlanData& plan) {
    txDays->text = Localize("{0} days", plan.days);
    txVipPoints->text = ToShortString(VipUtils::GetVipPointByPrice(plan.priceUSD));
    btBuy->Sell(plan.product);
  }

private:
  Ref<Text> txDays, txVipPoints;
  Ref<StoreButton> btBuy;
};
COMPONENT(ElementPremiumPlan)

class LPremiumMember : public BaseUI {
public:
  FIELDS_OF(BaseUI, txTimeLeft, gifts, benefits, fasterIdle, cheaperChests, plans)

  void OnEnable() override {
    gifts->Show({{ItemType::GOLD, PremiumUtils::GOLD_PER_DAY}, {ItemType::GEM, PremiumUtils::GEMS_PER_DAY}});
    // What his VIP level has brought him for good isn't promised again.
    fasterIdle->SetShown(!VipUtils::IsUnlockX2IdleSpeed());
    cheaperChests->SetShown(VipUtils::GetCurrentVipData()->discountPriceChest <
                            PremiumUtils::PERCENT_DISCOUNT_GEMS_OPEN_CHEST);
    if (!fasterIdle->Shown() || !cheaperChests->Shown()) benefits->gap = kGapOfFew;
    plans->Show<ElementPremiumPlan>(*GameData::staticData.premiumPlans);
    Countdown::Show(*txTimeLeft, [] {
      if (!PremiumUtils::IsPremium()) return Localize("You are not a member yet");
      return Localize("Ends in: {0}", GetFormattedTimerLong(User().profile.GetPremiumTimeLeft()));
    });
  }

private:
  static constexpr float kGapOfFew = 40;  // those that are left share the room
  Ref<Text> txTimeLeft;
  Ref<RewardRow> gifts;
  Ref<Column> benefits;
  Ref<Object> fasterIdle, cheaperChests;
  Ref<Cells> plans;
};
COMPONENT(LPremiumMember)

const ProductKind kPremiumPlans([](Catalogue& catalogue) {
  for (const PremiumPlanData& plan : *GameData::staticData.premiumPlans)
    catalogue.Add(plan.product, plan.priceUSD,
                  [&plan](const Purchase&) {
                    User().profile.PurchasePremiumMember(plan.days);
                    User().profile.ReceivePremiumDailyGifts(true);
                    ToastPurchaseSuccess();
                  },
                  {.isTooEarly = IsDateUnknown});
});
}  // namespace
