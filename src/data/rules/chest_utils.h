// What bags and chests hold. Every call draws anew and gives nothing to the player: that is ItemUtils::Receive.
#pragma once
#include "core/ids/chests.h"
#include "data/reward.h"

// Things of one worth that a chest may hold. Players read the same shares that are drawn from.
struct ChestLot {
  std::string name;                // in the player's language
  float share = 0;                 // of all chests
  std::vector<RewardData> prizes;  // one of them, each as likely as the others
};

bool IsHeroChest(ChestDetailType chest);
bool IsGemstoneChest(ChestDetailType chest);

struct ChestUtils {
  // The shop's chests, one after the other: nothing is added up.
  static std::vector<RewardData> GetRandomRewards(ChestDetailType chest, int times);
  static std::vector<RewardData> GetLessonRewards();            // during its lesson the hero chest is always the same
  static std::vector<ChestLot> GetLots(ChestDetailType chest);  // the best first; hero chests add gold and badges

  static std::vector<RewardData> GetRewardLowGradeGemstoneBag(int times);
  static std::vector<RewardData> GetRewardMidGradeGemstoneBag(int times);
  static std::vector<RewardData> GetRewardHighGradeGemstoneBag(int times);
  static std::vector<RewardData> GetRandomRewardChestWorldBoss(bool isHighGradeChest, int times);
  static std::vector<RewardData> OpenWorldBossChests(const std::vector<RewardData>& won);  // of one run; others stay
  static std::vector<RewardData> GetRandomRewardChestArenaSpecial(int times);
};
