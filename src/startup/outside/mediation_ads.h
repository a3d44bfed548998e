// Ads between battles, and videos that a player watches for a bonus.
//   MediationAds::Instance()->ShowRewardedVideoAd("rewarded_lucky_spin", [=](ShowResult result) { ... });
// Pay the bonus only for ShowResult::Finished. The callback runs once. Who has bought "remove ads" has always finished.
#pragma once
#include "core/ids/services.h"
#include "core/singleton.h"
#include "startup/outside/ad_network.h"

class MediationAds : public Singleton<MediationAds> {
public:
  using Callback = std::function<void(ShowResult)>;
  void ShowInterstitialAd(const std::string& placement, Callback done = nullptr);
  void ShowRewardedVideoAd(const std::string& placement, Callback done = nullptr);

  // A strip below the battle, on tall screens, for who has never paid.
  static bool IsActiveBannerAds();
  static void LoadBannerAd(Callback done);  // need not answer
  static void ShowBannerAd() { Service<AdNetwork>().ShowBanner(true); }
  static void HideBannerAd() { Service<AdNetwork>().ShowBanner(false); }

  void Init();                         // does nothing before the player was asked for his consent, nor a second time
  void ShowConsentFormBeforeAction();  // also to who has answered it; not used yet

  std::string maxSdkKey, interstitialAdUnitId, rewardedAdUnitId;  // what the ad network gave the game
  FIELDS(maxSdkKey, interstitialAdUnitId, rewardedAdUnitId)

  void OnStart() override;

private:
  struct Format {
    int failedLoads = 0;  // in a row
    Callback caller;      // of the ad that shows
  };
  Format interstitial, rewarded;
  bool isConsentAsked = false, isInit = false, isRewarded = false;
  Action InitSdk();  // once the player was asked

  Format& Of(AdFormat format) { return format == AdFormat::REWARDED ? rewarded : interstitial; }
  const std::string& Unit(AdFormat format) const;
  void Load(AdFormat format);
  void LoadLater(AdFormat format);
  void Show(AdFormat format, const std::string& placement, Callback done);
  void End(AdFormat format, ShowResult result);
  void OnEvent(const AdEvent& event);
  void OnHidden(AdFormat format);
  void ReportRevenue(const AdEvent& event) const;
  void RecommendRemoveAds();
  Routine OfferToRemoveAds();
};
