// What a cell tells of a reward that is more than a line of text.
#pragma once
#include "data/reward.h"

bool HasRewardInfo(const RewardData& reward);  // outfits and artifacts
void OpenRewardInfo(const RewardData& reward);

// What a choice card gives: the player takes one of its rewards for each card that he uses. A preview only shows them.
bool IsChoiceCard(ItemType type);
void OpenCardChoice(ItemType card, int most, bool isPreview);
