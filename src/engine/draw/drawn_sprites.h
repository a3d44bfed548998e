// What drawing knows of the sprites.
#pragma once

struct Sprite;

// Whether nothing shows through it. That is known once it has been drawn; until then it says no.
bool IsOpaque(const Sprite& sprite);

// Pictures that nobody has drawn for a while leave the memory. Large ones come back from disk in 10 to 20 ms,
// the others in a fifth of one.
void ForgetUnseenSprites();
void ForgetSmallSprites();  // all of them. Those that still show lie side by side then
