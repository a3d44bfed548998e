// Answers of the game server and of ads.
#pragma once
#include "engine/base/enums.h"

ENUM(WebStatus, SUCCESS, ERROR, USER_BLOCKED)

// What the server thinks of this version of the game.
ENUM(AppStatus, NORMAL, SHOULD_UPDATE, FORCE_UPDATE)

// How an ad ended. Only a finished one pays its bonus.
ENUM(ShowResult, Failed, Skipped, Finished)
