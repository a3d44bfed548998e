// What drawing asks of the machine.
#pragma once

struct SDL_Renderer;

// In pixels: a sprite with more of them takes longer to paint than a frame can wait.
float LargeSprite();

void PrepareMemoryForPictures();      // they come and go, some as large as the screen
void GiveBackMemoryOfPictures();      // what lay between others, too. That takes some milliseconds
bool MayHaveCard();                   // false: not even worth a question that costs memory
bool IsCard(SDL_Renderer* renderer);  // one that draws faster than we do
