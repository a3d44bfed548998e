// The server's clock may be a phone's, whose date its player corrects: what was done at a later date than today's must
// not wait for that day to come.
#pragma once
#include "server_database.h"

void FollowClock(ServerDatabase& db, DateTime now);  // before each answer; a glance, unless the clock was set back
