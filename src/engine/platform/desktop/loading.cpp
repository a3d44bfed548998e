#include "engine/platform/loading.h"

float LoadedBefore() { return 0; }
