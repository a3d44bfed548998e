#include "home/results/ad_bonus.h"

#include "core/ui/ui_manager.h"
#include "startup/platform/mediation_ads.h"

void WatchAdForBonus(BaseUI& screen, const std::string& placement, Action bonus) {
  UIManager::Instance()->ActiveShield(true);
  MediationAds::Instance()->ShowRewardedVideoAd(
      placement, [screen = Ref(screen), bonus = std::move(bonus)](ShowResult result) {
        UIManager::Instance()->ActiveShield(false);
        if (result == ShowResult::Failed) UIManager::Instance()->ShowToastMessageError(MessageErrorType::DEFAULT);
        if (result == ShowResult::Finished && screen && !screen->IsClosing()) bonus();
      });
}
