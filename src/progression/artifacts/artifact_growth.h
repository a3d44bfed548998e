// How the player comes by artifacts and raises them: what each step costs, and what it brings. Who takes a step has
// paid its price.
#pragma once
#include "data/records/user_artifact_data.h"
#include "progression/upgrade_button.h"

struct ArtifactGrowth {
  static constexpr int kVipForGuarantee = 3;

  static Requirement SummonRequirement(int times);
  static void Summon(int times);

  // Every so many summons bring a guaranteed reward. It waits for who is no VIP of that level yet.
  static int GetSummonsTowardsGuarantee();  // may be more than one needs
  static Requirement GuaranteeRequirement();
  static void ClaimGuarantee();

  static Requirement UnlockRequirement(ArtifactID fragmentId);
  static void Unlock(ArtifactID fragmentId);

  static Requirement LevelUpRequirement(const UserArtifact& artifact);
  static void LevelUp(const UserArtifact& artifact);

  // For lists, the best first; without what only a newer version has.
  static std::vector<UserArtifact> GetOwned();
  static std::vector<RewardData> GetFragmentsHeld();
};
