// The arena's leaderboard while it scrolls over the home screen, drawn without a graphics card.
#include "../../server/made_up_players.h"
#include "bench.h"
#include "challenge/arena/arena_screen.h"
#include "engine/draw/screen.h"
#include "engine/objects/frame.h"
