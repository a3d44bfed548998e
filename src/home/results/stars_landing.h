// While it shows, a victory's stars land, and what else there is to celebrate waits: content/ui/ui_win.json.
#pragma once
#include "engine/engine.h"

class StarsLanding : public Component {};
