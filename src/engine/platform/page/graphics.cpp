#include "engine/platform/graphics.h"

float LargeSprite() { return 2'000; }  // phones paint several times slower

void PrepareMemoryForPictures() {}
bool MayHaveCard() { return true; }

// Even one that is computed: a canvas that once had WebGL shows nothing else any more.
bool IsCard(SDL_Renderer*) { return true; }
