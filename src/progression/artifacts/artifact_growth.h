// How the player comes by artifacts and raises them: what each step costs, and what it brings. Who takes a step has
// paid its offer.
#pragma once
#include "data/records/user_artifact_data.h"
#include "progression/upgrade_button.h"

struct ArtifactGrowth {
  static constexpr int kVipForGuarantee = 3;

  static Offer SummonOffer(int times);
  static void Summon(int times);

  // Every so many summons bring a guaranteed reward. It waits for who is no VIP of that level yet.
  static int GetSummonsTowardsGuarantee();  // may be more than one needs
  static Offer GuaranteeOffer();
  static void ClaimGuarantee();

  static Offer UnlockOffer(ArtifactID fragmentId);
  static void Unlock(ArtifactID fragmentId);

  static Offer LevelUpOffer(const UserArtifact& artifact);
  static void LevelUp(const UserArtifact& artifact);

  // For lists, the best first; without what only a newer version has.
  static std::vector<UserArtifact> GetOwned();
  static std::vector<RewardData> GetFragmentsHeld();
};
