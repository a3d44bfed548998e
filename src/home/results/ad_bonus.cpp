#include "home/results/ad_bonus.h"

#include "core/ui/ui_manager.h"
#include "startup/platform/mediation_ads.h"
#include "startup/tracker_controller.h"

void WatchRewardedAd(const std::string& placement, Action finished) {
  UIManager::Instance()->ActiveShield(true);
  MediationAds::Instance()->ShowRewardedVideoAd(placement, [finished = std::move(finished)](ShowResult result) {
    UIManager::Instance()->ActiveShield(false);
    if (result == ShowResult::Failed) UIManager::Instance()->ShowToastMessageError(MessageErrorType::DEFAULT);
    if (result == ShowResult::Finished) finished();
  });
}

void WatchAdForBonus(BaseUI& screen, const std::string& placement, Action bonus) {
  WatchRewardedAd(placement, [screen = Ref(screen), bonus = std::move(bonus)] {
    if (screen && !screen->IsClosing()) bonus();
  });
}

void ShowLevelUpOrAd() {
  constexpr float kReading = 1;  // seconds
  const Ref<TrackerController> tracker = TrackerController::Instance();
  if (!tracker || !tracker->ShowLevelUp(kReading)) TrackerController::ShowAdBattle();
}
