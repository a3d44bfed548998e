// Pictures of the screen, for a player who shares one.
#pragma once
#include <string>

void SaveScreenshot(const std::string& file);        // PNG of what shows now; throws when it can't
std::string PictureAsJpeg(const std::string& file);  // empty when that is no picture
