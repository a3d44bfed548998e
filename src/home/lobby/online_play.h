// Some challenges need the server's clock and settings, and a game of today.
#pragma once

bool CheckOnlinePlay();  // false: the player was told what is missing
