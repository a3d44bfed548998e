/*
 * Gives callers one fixed answer on a desktop: FOR_GOOD.
 */
#include "engine/platform/keeping.h"

Keeping KeepingHere() { return Keeping::FOR_GOOD; }
