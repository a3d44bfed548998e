// For cards and chests whose owner chooses what they become.
#pragma once
#include "core/ids.h"

// He may use up to `maxUse` of them at once; a preview only shows what there is to choose from.
void ShowCardChoice(ItemType card, int maxUse, bool isPreview = false);

bool IsChoiceCard(ItemType type);  // of heroes or stones; for chests of emblems their text says enough
