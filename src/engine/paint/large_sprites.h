// Large sprites take up to 0.3 s to paint: no frame may wait for that.
#pragma once
#include <string>

// Begins to paint it in a thread of its own; true once it is there. A small one needs no such care.
bool AskForLargeSprite(const std::string& name);
