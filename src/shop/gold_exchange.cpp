// Gold for gems or for a video, each a few times a day.
#include "core/audio_tag.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "data/campaign/campaign_utils.h"
#include "data/records/item_utils.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "views/price_tag.h"
#include "views/rewarded_ad.h"

namespace {
// Sells idle gold, one row for a video and the others for gems, each with a daily limit. Enabling
// fixes the amount of gold, and Refresh shows it with the price and the tries left. A tap goes to
// Ask, which refuses, plays the video or asks for consent; both ways of paying end in Exchange.
// That checks again, moves gems and gold, and posts the event on which the rows refresh.
class ElementBuyGold : public Component {
public:
  int index = 0;           // 0 is paid with a video
  float goldMultiply = 1;  // hours of idle gold
  int gemNeed = 0;
  FIELDS(index, goldMultiply, gemNeed, txQuantity, btBuy, txPrice, ad, gem, txLimit, notify, txNotify)

  void OnCreate() override {
    // Both signals lead to Ask, so that a refused tap gets an answer too.
    for (Signal<>* tap : {&btBuy->clicked, &btBuy->refused}) tap->Connect(*this, [this] { Ask(); });
    Listen({EventID::ExchangeGold, EventID::NewDay}, *this, [this] { Refresh(); });
  }
  void OnEnable() override {
    // Set here and not in Refresh, so the amount in the row, in the question and in the payout is
    // the same, even if the idle income grows meanwhile.
    goldExchange = CampaignUtils::GetIdleGold(goldMultiply);
    Refresh();
  }

private:
  Ref<Text> txQuantity, txPrice, txLimit, txNotify;
  Ref<Button> btBuy;
  Ref<Object> ad, gem, notify;
  int goldExchange = 0;  // what the row has shown is what it pays

  int Limit() const { return index == 0 ? StaticValue::DAILY_LIMIT_EXCHANGE_GOLD : 3; }
  int Left() const {
    const UserProfileData& profile = User().profile;
    const int used[] = {profile.countWatchAdsExchangeGold, profile.countExchangeGold2, profile.countExchangeGold3};
    // The index picks the counter, so it must be 0, 1 or 2. With a limit of 3 and one exchange
    // done, 2 are left.
    return Limit() - used[index];
  }

  void Refresh() {
    txQuantity->text = Format("{0:n0}", goldExchange);
    ShowPrice(*txPrice, ItemType::GEM, gemNeed, index == 0 ? "" : Format("{0:n0}", gemNeed));
    ad->SetShown(index == 0);
    gem->SetShown(index != 0);
    txLimit->object.SetShown(index != 0);
    txLimit->text = Localize("Limit: {0}/{1}", Left(), Limit());
    txNotify->text = ToText(Left());
    notify->SetShown(index == 0 && Left() > 0);
    // Rows for gems stay tappable when used up; Ask then tells the player to come back tomorrow.
    btBuy->SetInteractable(index != 0 || Left() > 0);
  }

  void Ask() {
    if (Left() <= 0) return UIManager::Instance()->ShowToastMessage(MessageTemplateType::COMEBACK_TOMORROW);
    if (index == 0)
      return WatchAdForBonus(*object.FindAbove<BaseUI>(), "rewarded_exchange_gold", [this] { Exchange(); });
    if (ItemUtils::GetQuantityHave(ItemType::GEM) < gemNeed)
      return UIManager::Instance()->ShowToastMessageError(MessageErrorType::NOT_ENOUGH_GEMS);
    // The content is put together and localized right here, so the notice is told not to localize
    // it again.
    UIManager::Instance()->ShowNotice(
        {.content = Localize("Exchange <color=cyan>{0:n0} gems</color> to <color=yellow>{1:n0} gold</color>?", gemNeed,
                             goldExchange),
         .type = PopupNoticeType::YesNo,
         .isLocalizeContent = false,
         .yes = WhileOpen(*this, [this] { Exchange(); })});
  }

  void Exchange() {
    // Checked once more, because time passes while the video plays or the question stands, and
    // tries or gems may be gone by then.
    if (Left() <= 0 || ItemUtils::GetQuantityHave(ItemType::GEM) < gemNeed) return;
    if (gemNeed > 0) ItemUtils::Consume(ItemType::GEM, gemNeed, "exchange_gem_to_gold");
    User().profile.ExchangeGold(index);
    const bool isGift = index == 0;  // shown like the other tabs' gifts
    ItemUtils::Receive({RewardData(ItemType::GOLD, goldExchange)}, "exchange_gem_to_gold", {.showPopup = isGift});
    // Posted after the profile, gems and gold have changed, since the listening rows read their
    // numbers from there.
    PostEvent(EventID::ExchangeGold);
    User().Save(true);
    // The gift has its popup already; the toast and the sound are for gems only.
    if (isGift) return;
    UIManager::Instance()->ShowToastMessage("Exchange successfully");
    PlayWidgetSound(AudioTag::SFX_PURCHASE_SUCCESS);
  }
};
COMPONENT(ElementBuyGold)
}  // namespace
