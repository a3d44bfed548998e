#include "home/lobby/home_footer.h"

#include <algorithm>

#include "core/audio_tag.h"
#include "core/ids/items.h"
#include "core/static_value.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/items/item_data.h"
#include "data/profile/vip_data.h"
#include "data/records/user_artifact_data.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "engine/ui/widget_sound.h"
#include "views/shop_doors.h"
#include "views/unlock_toast.h"

COMPONENT(ButtonFooterHome)
COMPONENT(HomeFooter)

void HomeFooter::OnCreate() {
  for (ButtonFooterHome* button : object.FindBelow<ButtonFooterHome>()) {
    Toggle& toggle = button->object.Get<Toggle>();
    toggle.changed.Connect(*this, [this, button = Ref(*button)](bool isOn) {
      if (isOn && button->type != raised) Choose(*button);
    });
    toggle.touchedAgain.Connect(*this, [this] { chosenAgain(); });
  }
}

void HomeFooter::Choose(const ButtonFooterHome& button) {
  if (button.type == HomeMenuType::SHOP) {
    if (!CheckUnlocked(CampaignUtils::STAGE_UNLOCK_SHOP)) return Raise(raised);
    ShopMemory::Instance().curShopType = ShopType::OFFER;
  }
  PlayWidgetSound(AudioTag::SFX_SELECT);
  if (button.isComingSoon) {
    UIManager::Instance()->ShowToastMessage("Coming soon");
    return Raise(raised);
  }
  chosen(button.type);
}

void HomeFooter::Raise(HomeMenuType menu) {
  raised = menu;
  for (ButtonFooterHome* button : object.FindBelow<ButtonFooterHome>())
    if (button->type == menu) button->object.Get<Toggle>().Set(true);
}

// ---- red dots
namespace {
// A mode counts from the stage that opens it.
bool IsChallengeLeft() {
  const UserChallengeData& today = User().challenges;
  if (!HasReached(CampaignUtils::STAGE_UNLOCK_MODE_GOLD_HUNTING)) return false;
  return today.countPlayedGoldFarming < VipUtils::GetDailyLimitGoldFarming() ||
         today.countPlayedBossHunting < VipUtils::GetDailyLimitBossHunting() ||
         (HasReached(CampaignUtils::STAGE_UNLOCK_MODE_WORLD_BOSS) && today.IsWorldBossFree()) ||
         (HasReached(CampaignUtils::STAGE_UNLOCK_MODE_ARENA) &&
          today.countPlayedArena < StaticValue::DAILY_FREE_ARENA_BATTLE);
}

bool IsItemToUse() {
  return std::ranges::any_of(User().items.consumables, [](const auto& held) {
    const ItemData* item = GameData::staticData.items->Find(ItemType(int(held.first)));
    return held.second > 0 && item && item->isUseable && item->isNotify;
  });
}

bool HasDot(HomeMenuType menu) {
  switch (menu) {
    case HomeMenuType::CAMPAIGN:
      return !User().profile.isClaimedLoginRewardToday || User().items.GetQuantityHave(ItemType::TICKET_SPIN) > 0;
    case HomeMenuType::CHALLENGE: return IsChallengeLeft();
    case HomeMenuType::INVENTORY: return IsItemToUse() || User().artifacts.IsNotifyExchangeFragment();
    case HomeMenuType::SHOP: return IsAnythingFreeInShop();
    case HomeMenuType::UPGRADE:
    case HomeMenuType::MISSIONS: break;  // what waits on their pages tells it
  }
  return false;
}
}  // namespace

void HomeFooter::CheckNotify() {
  const bool isShopOpen = HasReached(CampaignUtils::STAGE_UNLOCK_SHOP);
  for (ButtonFooterHome* button : object.FindBelow<ButtonFooterHome>()) {
    button->object.Part("lock").SetShown(button->type == HomeMenuType::SHOP && !isShopOpen);
    const Dot dot = std::max(waiting(button->type), DotIf(HasDot(button->type)));
    ShowDot(button->object.Part("notify"), button->object.Part("lock").Shown() ? std::min(dot, Dot::NEWS) : dot);
  }
}
