// Gift codes. Each pays a player once.
#include "core/event_dispatcher.h"
#include "core/game_config.h"
#include "core/ids/offers.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "data/events/game_event_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_event_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/records/whole_save.h"
#include "data/user_data.h"
#include "startup/net/behind_wait.h"
#include "startup/net/db_service.h"
#include "startup/net/server_copy.h"
#include "startup/new_save.h"

namespace {
// In the player's language; empty when he may use it.
std::string WhyNot(const GiftcodeData& gift) {
  const UserProfileData& profile = User().profile;
  if (profile.IsUsedGiftcode(gift.code)) return Localize("You have used this gift code already.");
  const bool isUsedUp = gift.limitUses > 0 && gift.totalUses >= gift.limitUses;
  if (isUsedUp || MasterInfo::GetCurrentDateTime() > gift.expiryDate) return Localize("This gift code has expired.");
  if (profile.GetAccountLevel() < gift.levelRequire)
    return Localize("This gift code needs account level {0}.", gift.levelRequire);
  const bool isOfNewerGame = gift.newData && IsOfNewerGame(gift.newData->text);
  if (isOfNewerGame || GameConfig::Instance()->version < gift.versionRequire)
    return Localize("Please update the lastest game version!");
  return "";
}

void Unlock(const GiftcodeData& gift) {
  UserPurchaseData& purchases = User().purchases;
  if (gift.isUnlockInvestmentCampaign) purchases.PurchasePackageCampaignGem();
  if (gift.isUnlockInvestmentLevel) purchases.PurchaseLevelInvestment();
  if (gift.isUnlockBattlePass) purchases.PurchaseBattlePass();
  if (gift.isUnlockBattlePassEvent)
    for (const BaseGameEventData& event : *GameData::staticData.events)
      if (event.IsOpen()) User().events.PurchaseBattlePass(event.id);
  if (gift.isUnlockSubscriptionBasic) purchases.BuySubscription(SubscriptionPackID::Basic);
  if (gift.isUnlockSubscriptionPremium) purchases.BuySubscription(SubscriptionPackID::Premium);
  if (gift.isRemoveAds) purchases.ActiveRemoveAds();
  if (gift.isEverPurchased) purchases.SetEverPurchase();
  UserModeMazeData& maze = User().maze;
  if (gift.isUnlockBattlePassMaze) maze.PurchaseBattlePass(false);
  if (gift.isUnlockBattlePassMazePremium) maze.PurchaseBattlePass(true);
}

// The server refuses the code as soon as it has heard of it.
void Use(const GiftcodeData& gift) {
  User().profile.UseGiftcode(gift.code);
  Unlock(gift);
  ItemUtils::Receive(gift.rewards, "giftcode", {.showPopup = true});
  DBService::Instance()->dbUtility.UseGiftcodeDone(gift.code);
  SaveHereAndOnServer();
}

// The account's copy first: it may be further than the new one, and he would be asked whether to go back to it.
void UseNewSave(const GiftcodeData& gift) {
  const std::string save = ServerCopy::AsNextCopy(gift.newData->text);
  const auto copied = [code = gift.code, save](bool isSaved) {
    if (!isSaved) return UIManager::Instance()->ShowToastMessageError(MessageErrorType::DEFAULT);
    DBService::Instance()->dbUtility.UseGiftcodeDone(code);
    // After that is on its way: with this save goes what it has to report.
    DBService::Instance()->AtEndOfFrame([save] { GoOnWith(save); });
  };
  DBService::Instance()->dbUser.SaveUserData(save, BehindWait(copied));
}

void AskToReplaceSave(const GiftcodeData& gift) {
  UIManager::Instance()->ShowNotice(
      {.content = WarningOfLoss(), .type = PopupNoticeType::YesNo, .isLocalizeContent = false, .yes = [gift] {
         UseNewSave(gift);
       }});
}

class LGiftcode : public BaseUI {
public:
  FIELDS_OF(BaseUI, input, btConfirm)

  void OnCreate() override {
    btConfirm->clicked.Connect(*this, [this] { Ask(); });
  }
  void OnEnable() override { input->Focus(); }

private:
  Ref<InputField> input;
  Ref<Button> btConfirm;

  void Ask() {
    const std::string code = input->Value();
    if (code.empty()) return UIManager::Instance()->Refuse("Please enter a gift code.");
    if (User().profile.IsUsedGiftcode(code))
      return UIManager::Instance()->Refuse("You have used this gift code already.");
    if (!DBService::IsLoginSuccess())
      return UIManager::Instance()->ShowToastMessageError(MessageErrorType::NETWORK_CONNECTION_FAILED);
    btConfirm->SetInteractable(false);
    const auto answered = [self = Ref(*this)](bool isSuccess, const std::optional<GiftcodeData>& gift) {
      if (self) self->btConfirm->SetInteractable(true);
      if (!isSuccess || !gift) return UIManager::Instance()->Refuse("This gift code is not valid.");
      if (const std::string reason = WhyNot(*gift); !reason.empty())
        return UIManager::Instance()->Refuse(reason, false);
      if (self) self->Close();
      const bool isWholeSave = gift->newData && UserData::IsSave(gift->newData->text);
      isWholeSave ? AskToReplaceSave(*gift) : Use(*gift);
    };
    DBService::Instance()->dbUtility.InputGiftcode(code, BehindWait(answered));
  }
};
COMPONENT(LGiftcode)
}  // namespace
