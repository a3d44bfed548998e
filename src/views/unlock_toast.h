#pragma once

void ShowToastMessageUnlock(int stageId);  // tells that what opens at this stage is still locked
bool CheckUnlocked(int stageId);           // ... unless the player has reached it
