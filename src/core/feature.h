// What a button of the home screen opens, and when it shows and wears a dot. It is said where the feature lives:
//   const Feature kCampaignGems(UIKey::PACKAGE_CAMPAIGN_GEMS, {.hasDot = [] { return IsGemReady(); }});
// The button's place and looks are in content/ui/menu_campaign.json. One without rules always shows, without a dot.
#pragma once
#include <functional>
#include <map>
#include <string>

#include "core/ui/ui_key.h"
#include "engine/base/date_time.h"

inline bool Always() { return true; }
struct FeatureRules {
  std::function<bool()> isActive = nullptr;
  std::function<bool()> hasDot = nullptr;            // red: something can be taken or done
  std::function<bool()> hasNews = nullptr;           // a small pale dot: there is something to see
  std::function<bool()> isNewUntilOpened = nullptr;  // that too, until the player opens it, in each run of the game
  std::function<DateTime()> ends = nullptr;          // counted down below its name
  std::function<void()> open = nullptr;              // where more is to do than to open the screen
  bool isBestAtWeekends = false;                     // which a ribbon then says
  int opensAt = 0;                                   // a stage: until then its button wears a padlock
};

struct Feature {
  Feature(const char* screen, FeatureRules rules) { All()[screen] = std::move(rules); }
  static const FeatureRules& RulesOf(const std::string& screen) { return All()[screen]; }

private:
  static std::map<std::string, FeatureRules>& All() {
    static std::map<std::string, FeatureRules> features;
    return features;
  }
};
