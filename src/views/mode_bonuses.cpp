#include "views/mode_bonuses.h"

COMPONENT(ModeBonuses)
