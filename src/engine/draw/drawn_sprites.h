// What drawing knows of the sprites.
#pragma once

struct Sprite;

// Whether nothing shows through it. That is known once it has been drawn; until then it says no.
bool IsOpaque(const Sprite& sprite);

// Large pictures that nobody has drawn for a while leave the memory. They are on disk, and come back in 10 to 20 ms.
void ForgetUnseenSprites();
