// Sets the game's clock (MasterInfo) by the game server's.
#pragma once

void FetchServerTime();  // unless it is known, or a question is on its way
