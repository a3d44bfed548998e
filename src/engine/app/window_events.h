#pragma once

bool TakeWindowEvents();  // hands them on as input; false when the player closes the window
bool IsAppAway();         // in the background, or its window is minimised
void SetAppAway(bool away);
bool WaitForReturn();  // sleeps until it is back; false when the player closes the window
