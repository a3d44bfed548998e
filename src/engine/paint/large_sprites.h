// Large sprites take up to 0.3 s to paint: no frame may wait for that.
#pragma once
#include <string>

// Begins to paint it in a thread of its own, and says when it is there. A small one needs no such care.
bool IsLargeSpriteThere(const std::string& name);
