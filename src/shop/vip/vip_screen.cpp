// The book of VIP levels: a page for each, with what it gives once and what for good.
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/localize_manager.h"
#include "core/shown_numbers.h"
#include "core/ui/ui_manager.h"
#include "data/campaign/campaign_utils.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_profile_data.h"
#include "data/user_data.h"
#include "shop/vip/vip_description.h"
#include "views/cells/cell_reward.h"
#include "views/shop_doors.h"
#include "views/unlock_toast.h"

namespace {
class LVip : public BaseUI {
public:
  FIELDS_OF(BaseUI, AS(txCurVipLevel, "title"), btNext, notifyNext, btPrev, notifyPrev, txPointToNextLevel,
            txVipRewards, cellRewards, btClaim, objClaimed, txLabelBenefits, benefits, btGoShop)

  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<Button> btNext, btPrev, btClaim, btGoShop;
  Ref<Object> notifyNext, notifyPrev, objClaimed;
  Ref<Text> txCurVipLevel;  // the page's
  Ref<Text> txPointToNextLevel, txVipRewards, txLabelBenefits;
  Ref<Cells> cellRewards, benefits;
  int showingVipId = 1;

  void Turn(int pages) {
    showingVipId += pages;
    ReloadInfo();
  }
  void ReloadInfo();
  void Claim();
};
COMPONENT(LVip)
}  // namespace

void LVip::OnCreate() {
  btNext->clicked.Connect(*this, [this] { Turn(1); });
  btPrev->clicked.Connect(*this, [this] { Turn(-1); });
  btClaim->clicked.Connect(*this, [this] { Claim(); });
  btGoShop->clicked.Connect(*this, [this] {
    Close();
    OpenShop(ShopTab::GEMS);
  });
  btGoShop->refused.Connect(*this, [] { ShowToastMessageUnlock(CampaignUtils::STAGE_UNLOCK_SHOP); });
  Listen({EventID::ReceiveVipPoint, EventID::ClaimVipRewards}, *this, [this] { ReloadInfo(); });
}

void LVip::OnEnable() {
  showingVipId = std::max(1, VipUtils::GetCurrentVipLevel());
  btGoShop->object.SetShown(!UIManager::Instance() || !UIManager::Instance()->IsOpen(UIKey::SHOP));
  const bool isShopOpen = HasReached(CampaignUtils::STAGE_UNLOCK_SHOP);
  btGoShop->SetInteractable(isShopOpen);
  btGoShop->object.Part("lock").SetShown(!isShopOpen);
  ReloadInfo();
}

void LVip::ReloadInfo() {
  const VipData* next = GameData::staticData.vip->Find(VipUtils::GetCurrentVipLevel() + 1);
  txPointToNextLevel->object.SetShown(next);
  if (next)
    txPointToNextLevel->text =
        Localize("Acquire <color=yellow>{0}</color> VIP Points to reach <color=yellow>VIP {1}</color>",
                 ToShortString(next->point - int(User().profile.vipPoints)), next->id);

  txCurVipLevel->text = Localize("VIP {0}", showingVipId);
  txVipRewards->text = Localize("VIP {0} Rewards", showingVipId);
  txLabelBenefits->text = Localize("VIP {0} Benefits", showingVipId);
  ShowVipBenefits(*benefits, showingVipId, showingVipId - 1);
  cellRewards->Show<CellReward>(GameData::staticData.vip->GetData(showingVipId)->rewards);
  const UserProfileData& profile = User().profile;
  btClaim->object.SetShown(profile.HasVipRewards(showingVipId, showingVipId));
  objClaimed->SetShown(std::ranges::count(profile.claimedVipRewards, showingVipId) > 0);
  btPrev->object.SetShown(showingVipId > 1);
  btNext->object.SetShown(showingVipId < VipUtils::GetMaxVipLevel());
  notifyPrev->SetShown(profile.HasVipRewards(1, showingVipId - 1));
  notifyNext->SetShown(profile.HasVipRewards(showingVipId + 1, VipUtils::GetMaxVipLevel()));
}

void LVip::Claim() {
  if (!User().profile.HasVipRewards(showingVipId, showingVipId)) return;
  User().profile.ClaimVipRewards(showingVipId);
  ItemUtils::Receive(GameData::staticData.vip->GetData(showingVipId)->rewards, "vip_rewards", {.showPopup = true});
  User().Save(true);
  PostEvent(EventID::ClaimVipRewards);
}
