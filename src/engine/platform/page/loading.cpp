#include "engine/platform/loading.h"

extern "C" double ShareOfBar();  // library.js

float LoadedBefore() { return float(ShareOfBar()); }
