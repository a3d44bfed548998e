// For cards and chests whose owner chooses what they become.
#pragma once
#include "core/ids/items.h"

void OpenRewardChoice(ItemType card, int maxUse);  // so many of them at once, at most
