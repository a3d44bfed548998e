// Whether all that shows in words can be read. Playthroughs ask with each picture, so that nobody has to look at all of
// them in every language.
#pragma once
#include <string>
#include <vector>

// Letters that are too small, texts that lie over each other or run under a button: "btMap/label \"Map\" is 12 high".
// Empty when all is well, also on the lowest screen that the scene may get (wide_screen.h).
std::vector<std::string> FindUnreadable();
