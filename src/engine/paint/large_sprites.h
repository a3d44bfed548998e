// Large sprites take up to 0.3 s to paint: no frame may wait for that.
#pragma once
#include <string>

// True when it is there, or so small that a frame has time to paint it. Else it is painted beside the game, and so are
// small ones while there is room for them.
bool AskForSprite(const std::string& name);
