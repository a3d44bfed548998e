// Who delivers ads, and who asks the player first whether his data may choose them. The game uses MediationAds.
#pragma once
#include <functional>
#include <string>

#include "core/services/service.h"

enum class AdFormat { INTERSTITIAL, REWARDED };

struct AdEvent {
  enum Kind { LOADED, LOAD_FAILED, DISPLAY_FAILED, REWARD_EARNED, HIDDEN, REVENUE_PAID } kind;
  AdFormat format;
  // of paid revenue
  std::string network;
  double dollars = 0;
};

class AdNetwork {
public:
  using Listener = std::function<void(const AdEvent&)>;

  virtual ~AdNetwork() = default;
  virtual void Begin(const std::string& /*key*/, Listener /*listener*/, std::function<void()> /*done*/) {}
  virtual void Load(AdFormat, const std::string& /*unit*/) {}
  virtual bool IsReady(AdFormat) const { return false; }
  virtual void Show(AdFormat, const std::string& /*placement*/) {}
  virtual void LoadBanner(std::function<void(bool isLoaded)> /*done*/) {}
  virtual void ShowBanner(bool /*isShown*/) {}
};

class AdConsent {
public:
  virtual ~AdConsent() = default;
  // Shows the form if the player's country requires it, or in any case. Done whatever he answered.
  virtual void AskIfRequired(std::function<void()> done) { done(); }
  virtual void Ask(std::function<void()> done) { done(); }
};
