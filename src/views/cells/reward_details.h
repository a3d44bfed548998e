// What a cell tells of a reward that is more than a line of text.
#pragma once
#include "data/reward.h"

bool HasRewardInfo(const RewardData& reward);  // outfits and artifacts
void OpenRewardInfo(const RewardData& reward);

bool IsChoiceCard(ItemType type);  // of heroes or stones; for chests of emblems their text says enough
void PreviewChoiceCard(ItemType type);
