// What drawing asks of the machine.
#pragma once

struct SDL_Renderer;

// In pixels: a sprite with more of them takes longer to paint than a frame can wait.
inline constexpr float kLargeSprite = 15'000;
float SmallSprite();  // ... and one with less is painted sooner than somebody else is told to do it
float QuickSprite();  // milliseconds: what is painted in less isn't kept, for it would come back no faster

void PrepareMemoryForPictures();      // they come and go, some as large as the screen
void GiveBackMemoryOfPictures();      // what lay between others, too. That takes some milliseconds
bool MayHaveCard();                   // false: not even worth a question that costs memory
bool IsCard(SDL_Renderer* renderer);  // one that draws faster than we do
