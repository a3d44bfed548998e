#include "home/lobby/home_footer.h"

#include <algorithm>

#include "data/campaign/campaign_utils.h"
#include "data/items/item_data.h"
#include "data/profile/vip_data.h"
#include "data/user_data.h"
#include "views/shop_doors.h"
#include "views/unlock_toast.h"

COMPONENT(HomeFooter)

Toggle& HomeFooter::Tab(HomeMenuType menu) const {
  switch (menu) {
    case HomeMenuType::CAMPAIGN: return *tabCampaign;
    case HomeMenuType::UPGRADE: return *tabHeroes;
    case HomeMenuType::MISSIONS: return *tabMissions;
    case HomeMenuType::CHALLENGE: return *tabChallenge;
    case HomeMenuType::INVENTORY: return *tabBag;
    case HomeMenuType::SHOP: return *tabShop;
  }
  throw std::runtime_error("no such tab");
}

void HomeFooter::OnCreate() {
  for (const auto& [index, name] : NamesOf(HomeMenuType()).All()) {
    const HomeMenuType menu{index};
    Tab(menu).changed.Connect(*this, [this, menu](bool isOn) {
      if (isOn && menu != raised) Choose(menu);
    });
  }
}

void HomeFooter::Choose(HomeMenuType menu) {
  if (menu == HomeMenuType::SHOP) {
    if (!CheckUnlocked(CampaignUtils::STAGE_UNLOCK_SHOP)) return Raise(raised);
    ShopMemory::Instance().curShopType = ShopType::OFFER;
  }
  chosen(menu);
}

void HomeFooter::Raise(HomeMenuType menu) {
  raised = menu;
  Tab(menu).Set(true);
}

// ---- red dots
namespace {
bool IsSomethingToRaise() {
  return User().heroes.IsNotifyReadyEvolve() || User().heroes.IsNotifyReadySummon() ||
         User().turrets.IsNotifyReadyEvolve() || User().turrets.IsNotifyReadySummon() ||
         User().abilities.IsNotifyTalent();
}

bool IsMissionReady() {
  return User().missions.daily.GetNumberReadyMission() > 0 || User().achievements.IsAnythingReady();
}

// A mode counts from the stage that opens it.
bool IsChallengeLeft() {
  constexpr int kArenaBattles = 10;
  const int stage = User().campaign.currentStageId;
  const UserChallengeData& today = User().challenges;
  if (stage < CampaignUtils::STAGE_UNLOCK_MODE_GOLD_HUNTING) return false;
  return today.countPlayedGoldFarming < VipUtils::GetDailyLimitGoldFarming() ||
         today.countPlayedBossHunting < VipUtils::GetDailyLimitBossHunting() ||
         (stage >= CampaignUtils::STAGE_UNLOCK_MODE_WORLD_BOSS &&
          today.countPlayedWorldBoss < VipUtils::GetDailyLimitWorldBoss()) ||
         (stage >= CampaignUtils::STAGE_UNLOCK_MODE_ARENA && today.countPlayedArena < kArenaBattles);
}

bool IsItemToUse() {
  return std::ranges::any_of(User().items.consumables, [](const auto& held) {
    const ItemData* item = GameData::staticData.items->Find(ItemType(int(held.first)));
    return held.second > 0 && item && item->isUseable && item->isNotify;
  });
}
}  // namespace

void HomeFooter::CheckNotify() {
  const bool isShopOpen = HasReached(CampaignUtils::STAGE_UNLOCK_SHOP);
  tabShop->object.Part("lock").SetShown(!isShopOpen);
  const auto Mark = [](Toggle& tab, bool isOn) { tab.object.Part("notify").SetShown(isOn); };
  Mark(*tabCampaign,
       !User().profile.isClaimedLoginRewardToday || User().items.GetQuantityHave(ItemType::TICKET_SPIN) > 0);
  Mark(*tabHeroes, IsSomethingToRaise());
  Mark(*tabMissions, IsMissionReady());
  Mark(*tabChallenge, IsChallengeLeft());
  Mark(*tabBag, IsItemToUse() || User().artifacts.IsNotifyExchangeFragment());
  Mark(*tabShop, isShopOpen && IsAnythingFreeInShop());
}
