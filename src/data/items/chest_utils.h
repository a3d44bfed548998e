// What bags and special chests hold. Every call draws anew and gives nothing to the player: that is ItemUtils::Receive.
#pragma once
#include "data/reward.h"

struct ChestUtils {
  static std::vector<RewardData> GetRandomRewardChestDeluxe(int times);  // of heroes; during its lesson always the same
  static std::vector<RewardData> GetRewardLowGradeGemstoneBag(int times);
  static std::vector<RewardData> GetRewardMidGradeGemstoneBag(int times);
  static std::vector<RewardData> GetRewardHighGradeGemstoneBag(int times);
  static std::vector<RewardData> GetRandomRewardChestWorldBoss(bool isHighGradeChest, int times);
  static std::vector<RewardData> GetRandomRewardChestArenaSpecial(int times);
  static RewardData GetRewardBattlePassChest();
};
