// The levels that a player has reached, of his account and as a VIP, are celebrated on the home screen.
#pragma once

bool IsCelebrationDue();  // soon, or now: nothing else opens by itself
