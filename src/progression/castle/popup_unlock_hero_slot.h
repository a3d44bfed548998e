// Tells that the castle has room for one more hero.
#pragma once

void OpenPopupUnlockHeroSlot(int openedSlots);  // with the new one
