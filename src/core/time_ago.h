#pragma once
#include <string>

#include "engine/base/date_time.h"

std::string TimeAgo(TimeSpan passed);  // "3h ago", in the player's language; nothing before a second has passed
