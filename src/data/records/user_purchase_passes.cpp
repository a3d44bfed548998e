// The battle pass, the level investment and the packages whose time the server sets.
#include <algorithm>

#include "core/debug_custom.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "core/master_info.h"
#include "data/events/remote_config.h"
#include "data/goods/offer_data.h"
#include "data/records/package_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"

int UserPurchaseData::GetBattlePassLevel() const {
  return std::clamp(battlePassExp / kBattlePassExpPerLevel, 0, kMaxBattlePassLevel);
}

void UserPurchaseData::ReceiveBattlePassExp(int exp) {
  if (exp <= 0) return;
  battlePassExp += exp;
  battlePassExpToday = std::min(battlePassExpToday + std::min(exp, kMaxBattlePassExpToday), kMaxBattlePassExpToday);
  TellBattlePassChange();
}

void UserPurchaseData::UnlockNextLevel() {
  battlePassExp += kBattlePassExpPerLevel;
  TellBattlePassChange();
}

void UserPurchaseData::PurchaseBattlePass() {
  isPurchasedBattlePass = true;
  TellBattlePassChange();
}

bool UserPurchaseData::ClaimBattlePassReward(bool isRewardPay) {
  int& claimed = isRewardPay ? claimedBattlePassPay : claimedBattlePassFree;
  if (claimed > GetBattlePassLevel() || (isRewardPay && !isPurchasedBattlePass)) return false;
  ++claimed;
  TellBattlePassChange();
  return true;
}

void UserPurchaseData::ClaimBattlePassAvailableRewards() {
  claimedBattlePassFree = GetBattlePassLevel() + 1;
  if (isPurchasedBattlePass) claimedBattlePassPay = claimedBattlePassFree;
  TellBattlePassChange();
}

std::vector<RewardData> UserPurchaseData::ClaimPaidSide() {
  std::vector<RewardData> rewards;
  for (; isPurchasedBattlePass && claimedBattlePassPay <= GetBattlePassLevel(); ++claimedBattlePassPay)
    std::ranges::copy(GameData::staticData.battlePass->levels.at(std::size_t(claimedBattlePassPay)).paid,
                      std::back_inserter(rewards));
  return rewards;
}

void UserPurchaseData::OweOfPass(const std::vector<RewardData>& rewards) {
  owedOfPasses.insert(owedOfPasses.end(), rewards.begin(), rewards.end());
  isDataChanged |= !rewards.empty();
}

void UserPurchaseData::TellBattlePassChange() {
  isDataChanged = true;
  PostEvent(EventID::BattlePassInfoChange);
}

void UserPurchaseData::PurchaseLevelInvestment() { isPurchasedLevel = isDataChanged = true; }

void UserPurchaseData::ClaimLevelInvestmentRewards(int level) {
  if (level <= claimedLevel) return;
  claimedLevel = level;
  isDataChanged = true;
}

// ---- packages with a time of their own
namespace {
// A package that is announced anew can be bought anew.
bool TakeNewWindow(const std::optional<EventTimeData>& window, double& timeBegin) {
  if (!window || (window->timeBegin != 0 && double(window->timeBegin) == timeBegin)) return false;
  timeBegin = double(window->timeBegin);
  return true;
}

std::string AsDate(double milliseconds) {
  return ToIsoText(DateTime::FromUnixMilliseconds(std::int64_t(milliseconds)));
}
}  // namespace

void UserPurchaseData::CheckDataTime() {
  if (!MasterInfo::IsFetchedData() || !RemoteConfig::isFetchedData) return;
  if (TakeNewWindow(RemoteConfig::response.data_package_step, timeBeginPackageStep)) ResetPackageStep();
  if (TakeNewWindow(RemoteConfig::response.data_package_monthly, timeBeginPackageMonthly)) ResetPackageMonthly();
}

void UserPurchaseData::ResetPackageStep() {
  DebugCustom::Log("[EVENT] Reset package step | Time=" + AsDate(timeBeginPackageStep));
  purchasedPackageStep.clear();
  isDataChanged = true;
}

void UserPurchaseData::ResetPackageMonthly() {
  DebugCustom::Log("[EVENT] Reset package monthly | Time=" + AsDate(timeBeginPackageMonthly));
  isPurchasedPackageMonthly = false;
  isDataChanged = true;
}

void UserPurchaseData::PurchasePackageMonthly() { isPurchasedPackageMonthly = isDataChanged = true; }

int UserPurchaseData::GetPackageSalePurchaseTimes(int id) const { return purchasedPackageStep.ValueOr(id, 0); }

void UserPurchaseData::PurchasePackageStep(int id) {
  ++purchasedPackageStep[id];
  isDataChanged = true;
}

bool UserPurchaseData::IsPurchasedAllPackageStep() const {
  for (const PackageSaleData& step : *GameData::staticData.packageSteps)
    if (GetPackageSalePurchaseTimes(step.id) < step.limit) return false;
  return true;
}

bool UserPurchaseData::IsActivePackageStep() const {
  return RemoteConfig::IsActivateNow(RemoteConfig::response.data_package_step) && !IsPurchasedAllPackageStep();
}
