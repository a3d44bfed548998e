// The month's battle pass: battles bring its levels, and each level a reward for everybody and one for its buyers.
#include "core/event_dispatcher.h"
#include "core/feature.h"
#include "core/ids/event_id.h"
#include "core/ids/items.h"
#include "core/localize_manager.h"
#include "core/master_info.h"
#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "core/widgets/countdown.h"
#include "data/campaign/campaign_utils.h"
#include "data/profile/vip_data.h"
#include "data/records/item_utils.h"
#include "data/records/package_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "engine/ui/bar.h"
#include "purchases/catalogue.h"
#include "purchases/in_app_purchase_controller.h"
#include "purchases/store_button.h"
#include "views/pass_row.h"
#include "views/price_tag.h"

namespace {
const BattlePassData& SeasonPass() { return *GameData::staticData.battlePass; }

class LBattlePassSeason : public BaseUI {
public:
  FIELDS_OF(BaseUI, txTimeLeft, txLevel, imgProgress, txProgress, txToday, btBuyLevel, txLevelPrice, rows, btBuy,
            btClaimAll)

  void OnCreate() override;
  void OnEnable() override;

private:
  Ref<Text> txTimeLeft, txLevel, txProgress, txToday, txLevelPrice;
  Ref<Bar> imgProgress;
  Ref<Button> btBuyLevel, btClaimAll;
  Ref<StoreButton> btBuy;
  Ref<Cells> rows;
  UserPurchaseData& purchases = User().purchases;

  bool IsAtTop() const { return purchases.GetBattlePassLevel() == UserPurchaseData::kMaxBattlePassLevel; }
  static bool CanPayLevel() { return ItemUtils::GetQuantityHave(ItemType::GEM) >= SeasonPass().gemsForLevel; }
  bool IsNextFree(int level) const { return level == purchases.claimedBattlePassFree; }
  bool IsNextPaid(int level) const {
    return level == purchases.claimedBattlePassPay && purchases.isPurchasedBattlePass;
  }
  void Refresh();
  PassStep StepOf(int level);
  void Claim(int level);
  void ClaimAll();
  void AskForLevel();
  void BuyLevel();
};
COMPONENT(LBattlePassSeason)

void ReceiveFromSeasonPass(const std::vector<RewardData>& rewards) {
  if (rewards.empty()) return;
  ItemUtils::Receive(rewards, "battle_pass", {.showPopup = true});
  User().Save(true);
}

const ProductKind kBattlePass([](Catalogue& catalogue) {
  catalogue.Add(SeasonPass().product, SeasonPass().priceUSD,
                [](const Purchase&) {
                  User().purchases.PurchaseBattlePass();
                  ItemUtils::Receive(WithVipPoints({}, SeasonPass().priceUSD), "battle_pass", {.showPopup = true});
                },
                {.isUsedUp = [](const Purchase&) { return User().purchases.isPurchasedBattlePass; },
                 .isTooEarly = IsDateUnknown,
                 .isHadOnce = true});
});

const Feature kBattlePassSeason(UIKey::BATTLE_PASS_SEASON,
                                {.isActive = [] { return HasReached(CampaignUtils::STAGE_UNLOCK_BATTLE_PASS); },
                                 .hasDot = [] { return GameData::staticData.battlePass->IsNotifyReady(); },
                                 .open = [] { OpenUI(UIKey::BATTLE_PASS_SEASON, {.isPoolingWhenClose = true}); }});
}  // namespace

void LBattlePassSeason::OnCreate() {
  btBuy->Sell(SeasonPass().product);
  ShowPrice(*txLevelPrice, ItemType::GEM, SeasonPass().gemsForLevel);
  btBuyLevel->clicked.Connect(*this, [this] { AskForLevel(); });
  btClaimAll->clicked.Connect(*this, [this] { ClaimAll(); });
  Listen({EventID::BattlePassInfoChange, EventID::NewDay}, *this, [this] { Refresh(); });
  Listen(EventID::NewMonth, *this, [this] { Close(); });
}

void LBattlePassSeason::OnEnable() {
  Refresh();
  Countdown::Show(*txTimeLeft,
                  [] { return Localize("Ends in: {0}", GetFormattedTimerLong(MasterInfo::GetMonthTimeLeft())); });
  const int next = purchases.isPurchasedBattlePass ? purchases.claimedBattlePassPay : purchases.claimedBattlePassFree;
  AtEndOfFrame([this, next] { ScrollToStep(*rows, next); });
}

void LBattlePassSeason::Refresh() {
  constexpr int kPerLevel = UserPurchaseData::kBattlePassExpPerLevel;
  const int exp = IsAtTop() ? kPerLevel : purchases.battlePassExp % kPerLevel;
  txLevel->text = ToText(purchases.GetBattlePassLevel());
  imgProgress->value = float(exp) / kPerLevel;
  txProgress->text = Format("{0}/{1}", exp, kPerLevel);
  txToday->text = Localize("Points from today's battles: {0}/{1}", int(purchases.battlePassExpToday),
                           UserPurchaseData::kMaxBattlePassExpToday);
  btBuyLevel->object.SetShown(purchases.isPurchasedBattlePass && !IsAtTop());  // the free side isn't worth its gems
  btBuy->object.SetShown(!purchases.isPurchasedBattlePass);
  btClaimAll->SetInteractable(SeasonPass().IsNotifyReady());
  rows->Show<PassRow>(SeasonPass().levels,
                      [this](PassRow& row, const BattlePassLevelData&, int level) { row.Show(StepOf(level)); });
}

// Each side is claimed in its order.
PassStep LBattlePassSeason::StepOf(int level) {
  const BattlePassLevelData& data = SeasonPass().levels.at(std::size_t(level));
  const bool isReached = level <= purchases.GetBattlePassLevel(), isNext = IsNextFree(level) || IsNextPaid(level);
  return {.number = level,
          .free = data.free,
          .paid = data.paid,
          .isReached = isReached && isNext,
          .isBought = purchases.isPurchasedBattlePass,
          .isFreeClaimed = level < purchases.claimedBattlePassFree,
          .isPaidClaimed = level < purchases.claimedBattlePassPay,
          .waitsForOthers = isReached && !isNext,
          .claim = [this, level] { Claim(level); },
          .buyPass = [this] { InAppPurchaseController::BuyProductID(SeasonPass().product, *this); }};
}

void LBattlePassSeason::Claim(int level) {
  const BattlePassLevelData& data = SeasonPass().levels.at(std::size_t(level));
  std::vector<RewardData> rewards;
  if (IsNextFree(level) && purchases.ClaimBattlePassReward(false)) rewards = data.free;
  if (IsNextPaid(level) && purchases.ClaimBattlePassReward(true))
    rewards.insert(rewards.end(), data.paid.begin(), data.paid.end());
  ReceiveFromSeasonPass(rewards);
}

void LBattlePassSeason::ClaimAll() {
  const std::vector<RewardData> rewards = SeasonPass().GetAvailableRewards();
  purchases.ClaimBattlePassAvailableRewards();
  ReceiveFromSeasonPass(rewards);
}

void LBattlePassSeason::AskForLevel() {
  if (!MasterInfo::IsFetchedData())  // it may be the last month's pass
    return UIManager::Instance()->ShowToastMessageError(MessageErrorType::NETWORK_CONNECTION_FAILED);
  if (!CanPayLevel()) return UIManager::Instance()->ShowToastMessageError(MessageErrorType::NOT_ENOUGH_GEMS);
  UIManager::Instance()->ShowNotice(
      {.content = Localize("Unlock the next level for <color=tarn>{0:n0} gems</color>?", SeasonPass().gemsForLevel),
       .type = PopupNoticeType::YesNo,
       .isLocalizeContent = false,
       .yes = WhileOpen(*this, [this] { BuyLevel(); })});
}

void LBattlePassSeason::BuyLevel() {
  User().CheckNewDay();  // a month that has just begun ends the pass, and closes this screen
  if (IsAtTop() || !CanPayLevel() || !IsStillOpen(*this)) return;
  ItemUtils::Consume(ItemType::GEM, SeasonPass().gemsForLevel, "battle_pass_level");
  purchases.UnlockNextLevel();
  User().Save(true);
}
