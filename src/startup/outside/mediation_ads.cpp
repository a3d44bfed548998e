#include "startup/outside/mediation_ads.h"

#include "core/audio_manager.h"
#include "core/debug_custom.h"
#include "core/game_config.h"
#include "core/scenes.h"
#include "core/services/analytics.h"
#include "core/ui/ui_manager.h"
#include "data/profile/vip_data.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_profile_data.h"
#include "data/records/user_purchase_data.h"
#include "data/user_data.h"
#include "engine/draw/view.h"
#include "engine/objects/model.h"
#include "startup/shown_in_run.h"
#include "startup/tutorial/tutorial_controller.h"

COMPONENT(MediationAds)

namespace {
constexpr int kLongestPause = 6;  // as a power of two, in seconds
constexpr int kStageOfRecommendation = 200;
constexpr int kAdsUntilRecommendation = 2;

void Tell(const MediationAds::Callback& done, ShowResult result) {
  if (done) done(result);
}

void Report(const std::string& name, const AnalyticsValues& values = {}) {
  Guarded("ad report", [&] { Service<Analytics>().ReportEvent(name); });
  Analytics::LogEventRevenue(name, values);
}
}  // namespace

// ---- start
void MediationAds::OnStart() { Service<AdConsent>().AskIfRequired(InitSdk()); }

void MediationAds::ShowConsentFormBeforeAction() {
  Service<AdConsent>().Ask(InitSdk());
  Service<AdConsent>().AskIfRequired([] {});
}

Action MediationAds::InitSdk() {
  return [self = Ref(this)] {
    if (!self) return;
    self->isConsentAsked = true;
    self->Init();
  };
}

void MediationAds::Init() {
  if (!isConsentAsked || std::exchange(isInit, true)) return;
  const auto hear = [self = Ref(this)](const AdEvent& event) {
    if (self) self->OnEvent(event);
  };
  Service<AdNetwork>().Begin(maxSdkKey, hear, [self = Ref(this)] {
    if (!self) return;
    self->Load(AdFormat::INTERSTITIAL);
    self->Load(AdFormat::REWARDED);
  });
}

const std::string& MediationAds::Unit(AdFormat format) const {
  return format == AdFormat::REWARDED ? rewardedAdUnitId : interstitialAdUnitId;
}
void MediationAds::Load(AdFormat format) { Service<AdNetwork>().Load(format, Unit(format)); }
void MediationAds::LoadLater(AdFormat format) {
  const int failed = ++Of(format).failedLoads;
  AfterReal(float(1 << std::min(kLongestPause, failed)), [this, format, failed] {
    if (Of(format).failedLoads == failed) Load(format);  // else a player who asked for one has made it try earlier
  });
}

// ---- showing
void MediationAds::ShowInterstitialAd(const std::string& placement, Callback done) {
  if (VipUtils::IsUnlockFastAds()) return Tell(done, ShowResult::Finished);  // also while the network hasn't begun
  if (!isInit) {
    Init();
    return Tell(done, ShowResult::Failed);
  }
  if (!Service<AdNetwork>().IsReady(AdFormat::INTERSTITIAL)) {
    Load(AdFormat::INTERSTITIAL);
    Analytics::LogEventRevenue("Monetize_no_interstitial");
    return Tell(done, ShowResult::Failed);
  }
  Show(AdFormat::INTERSTITIAL, placement, std::move(done));
  Report("Monetize_interstitial_success");
}

void MediationAds::ShowRewardedVideoAd(const std::string& placement, Callback done) {
  DebugCustom::Log("Request open ads " + placement);
  if (VipUtils::IsUnlockFastAds()) return Tell(done, ShowResult::Finished);
  if (!isInit) {
    Init();
    return Tell(done, ShowResult::Failed);
  }
  if (!Service<AdNetwork>().IsReady(AdFormat::REWARDED)) {
    Load(AdFormat::REWARDED);  // the last one may never have told its end
    Report("Monetize_no_reward");
    return ShowInterstitialAd("interstitial_backup_" + placement, std::move(done));
  }
  isRewarded = false;
  Show(AdFormat::REWARDED, placement, std::move(done));
  if (!placement.empty()) Analytics::LogEventRevenue(placement);
  Report("Monetize_reward_success");
}

void MediationAds::Show(AdFormat format, const std::string& placement, Callback done) {
  End(format, ShowResult::Failed);  // an earlier one that never told its end
  Of(format).caller = std::move(done);
  Service<AdNetwork>().Show(format, placement);
  const std::string name = format == AdFormat::REWARDED ? "rewarded_video_show" : "interstitial_show";
  const std::int64_t level = User().profile.GetAccountLevel();
  Report(name, {{"level", level}, {"placement", placement}});
}

void MediationAds::End(AdFormat format, ShowResult result) { Tell(std::exchange(Of(format).caller, nullptr), result); }

void MediationAds::OnEvent(const AdEvent& event) {
  switch (event.kind) {
    case AdEvent::LOADED: Of(event.format).failedLoads = 0; break;
    case AdEvent::LOAD_FAILED: LoadLater(event.format); break;
    case AdEvent::REWARD_EARNED: isRewarded = true; break;
    case AdEvent::HIDDEN: OnHidden(event.format); break;
    case AdEvent::REVENUE_PAID: ReportRevenue(event); break;
    case AdEvent::DISPLAY_FAILED:
      Load(event.format);
      Report(event.format == AdFormat::REWARDED ? "Monetize_reward_failed" : "Monetize_interstitial_failed");
      End(event.format, ShowResult::Failed);
      break;
  }
}

void MediationAds::OnHidden(AdFormat format) {
  Load(format);
  if (format == AdFormat::INTERSTITIAL) return End(format, ShowResult::Finished);
  const bool isFinished = std::exchange(isRewarded, false);
  End(format, isFinished ? ShowResult::Finished : ShowResult::Skipped);
  if (!isFinished) return;
  User().profile.TrackWatchAds();
  RecommendRemoveAds();
}

void MediationAds::ReportRevenue(const AdEvent& event) const {
  const bool isRewarded = event.format == AdFormat::REWARDED;
  const AnalyticsValues values{{"ad_platform", "mediation"},
                               {"ad_source", event.network},
                               {"ad_unit_name", Unit(event.format)},
                               {"ad_format", isRewarded ? "REWARDED" : "INTERSTITIAL"},
                               {"value", event.dollars},
                               {"currency", "USD"}};
  for (const char* name : {"ad_impression_quillon", "ad_impression_mediation", "ad_impression"})
    Analytics::LogEventRevenue(name, values);
  DebugCustom::LogFormat("[Ads] Revenue to analytics={0} USD", event.dollars);
  Guarded("ad revenue", [&] { Service<Analytics>().ReportAdRevenue(event.network, event.dollars); });
  DebugCustom::LogFormat("[Ads] Revenue to attribution={0} USD", event.dollars);
}

// Once a run, to who watches many.
void MediationAds::RecommendRemoveAds() {
  const UserData& user = User();
  ShownInRun& shown = ThisRun<ShownInRun>();
  if (user.purchases.isRemovedAds || user.campaign.currentStageId <= kStageOfRecommendation) return;
  if (shown.recommendedScreens.contains(UIKey::PACKAGE_REMOVE_ADS) || ++shown.showedAds < kAdsUntilRecommendation)
    return;
  shown.recommendedScreens.insert(UIKey::PACKAGE_REMOVE_ADS);
  Start(OfferToRemoveAds());
}

// At home, once he has seen what the video has brought and nothing else is open.
Routine MediationAds::OfferToRemoveAds() {
  do co_await RealSeconds(1);
  while (SceneName() != "Home" || UIManager::Instance()->IsBusy() || TutorialController::IsActivating());
  if (User().purchases.isRemovedAds) co_return;  // he has bought it meanwhile
  OpenUI(UIKey::PACKAGE_REMOVE_ADS, {.isUnasked = true});
  AudioManager::Instance()->PlaySfx(AudioTag::SFX_NOTIFICATION);
}

// ---- the banner
bool MediationAds::IsActiveBannerAds() {
  constexpr float kTallScreen = 2;
  constexpr int kLastStageWithout = 105;
  const float ratio = View::pixels.y / View::pixels.x;
  DebugCustom::Log(::Format("ScreenRatio={0}", ratio));
  return GameConfig::Instance()->isEnableBanner && ratio >= kTallScreen &&
         User().campaign.currentStageId > kLastStageWithout && !User().purchases.isEverPurchased;
}

void MediationAds::LoadBannerAd(Callback done) {
  Service<AdNetwork>().LoadBanner(
      [done](bool isLoaded) { Tell(done, isLoaded ? ShowResult::Finished : ShowResult::Failed); });
}
