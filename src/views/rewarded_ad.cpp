#include "views/rewarded_ad.h"

#include "core/ui/ui_manager.h"
#include "core/ui/while_open.h"
#include "startup/outside/mediation_ads.h"

void WatchRewardedAd(const std::string& placement, Action finished) {
  UIManager::Instance()->ActiveShield(true);
  MediationAds::Instance()->ShowRewardedVideoAd(placement, [finished = std::move(finished)](ShowResult result) {
    UIManager::Instance()->ActiveShield(false);
    if (result == ShowResult::Failed) UIManager::Instance()->ShowToastMessageError(MessageErrorType::DEFAULT);
    if (result == ShowResult::Finished) finished();
  });
}

void WatchAdForBonus(BaseUI& screen, const std::string& placement, Action bonus) {
  WatchRewardedAd(placement, WhileOpen(screen, std::move(bonus)));
}
