#pragma once

struct Sprite;

// Whether nothing shows through it. That is known once it has been drawn; until then it says no.
bool IsOpaque(const Sprite& sprite);
