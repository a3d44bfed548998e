#include "engine/platform/graphics.h"

#include <SDL.h>

float SmallSprite() { return 2'000; }
float QuickSprite() { return 2; }  // what is kept fills the page's memory

void PrepareMemoryForPictures() { SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0); }  // what comes later lies above
void GiveBackMemoryOfPictures() {}                                              // a page's memory never shrinks
bool MayHaveCard() { return true; }

// Even one that is computed: a canvas that once had WebGL shows nothing else any more.
bool IsCard(SDL_Renderer*) { return true; }
