// Where something stands that is claimed once, or as long as there is some.
#pragma once

enum class RewardState { CLAIMED, READY, LOCKED };

inline RewardState StateOfReward(bool isClaimed, bool isReady) {
  return isClaimed ? RewardState::CLAIMED : isReady ? RewardState::READY : RewardState::LOCKED;
}
