// The game's pictures. Each is painted from a recipe in content/sprites/ and named by it, with what the recipe takes:
//   FindSprite("hat/felt?color=peat&band=gold")      recipe "felt" of content/sprites/hat.json
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/vec2.h"
#include "engine/paint/pixels.h"
#include "engine/paint/sprite_name.h"

struct Sprite {  // measures are in canvas units
  std::string name;
  Vec2 size;          // without the padding
  float padding = 0;  // room on all sides for outline, glow and shadow
  float slice = 0;  // above 0: corners that keep their size when the sprite is stretched, measured without the padding
  Vec2 pivot;       // from the middle, y up: what a turned sprite turns about
  bool isGround = false;                  // fills the screen
  mutable std::shared_ptr<void> texture;  // the renderer's, made from PaintSprite(); emptied when it must be made anew
};

struct SpritePicture {
  int width = 0, height = 0;  // pixels, padding included
  TexturePixels pixels;       // straight alpha
};

// Measures only, nothing is painted. The sprite lives for the whole run. An unknown or wrong name logs one error and
// gives a plain red tile.
const Sprite& FindSprite(const std::string& name);

SpritePicture PaintSprite(const Sprite& sprite);  // from the disk cache if it is there

// Paints what a coming screen needs, for about so many milliseconds; call it every frame until it says true.
bool PaintAhead(const std::vector<std::string>& names, float milliseconds);
// All large ones that wait for a screen: from there they come back quickly, and need no memory until then.
void LeaveOnDisk();
void PaintAheadAtOnce();  // from now on, however long it takes: then no test depends on how busy the machine is

void SetSpriteDensity(float pixelsPerUnit);            // when the window's size changes: all textures are made anew
void ForgetSpriteTextures();                           // before the renderer closes
void SetSpriteCacheFolder(const std::string& folder);  // instead of the user's cache folder; empty: no cache on disk

// For tools and tests: all recipes, and reading them again after their files changed.
std::vector<std::string> AllSpriteNames();
void ReloadSprites();
