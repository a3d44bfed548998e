// Draws into the picture of this frame. Sizes are in canvas units and follow the place's scale.
#pragma once
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/draw/place.h"
#include "engine/draw/ribbon.h"
#include "engine/paint/sprites.h"
#include "engine/paint/text_painter.h"

class Paper;
struct PixelBox;
struct SDL_Rect;
struct Texture;

struct Flash {  // the sprite's outline filled with one colour, over it
  Color color;
  float strength = 0;  // 0 to 1
};

class Pen {
public:
  explicit Pen(Paper& paper) : paper(paper) {}

  // The middle lies at the place, or the sprite's pivot when it has one. A size of 0 is the sprite's own; a sprite with
  // a slice keeps its corners at any size.
  void DrawSprite(const Sprite& sprite, const Place& place, Vec2 size = {}, Flash flash = {});

  // Only a part of the sprite, each from 0 to 1: {.x = 0, .y = 0} is its lower left corner.
  void DrawSpritePart(const Sprite& sprite, const Place& place, Vec2 size, Vec2 from, Vec2 to);

  void DrawText(const PaintedText& text, std::shared_ptr<Texture>& texture, const Place& place);
  void FillBox(const Place& place, Vec2 size);  // in the place's tint

  // The sprite repeated over an upright box, moved by `shift`. Its size should be whole pixels, or seams may show.
  void DrawTiles(const Sprite& sprite, const Place& place, Vec2 size, Vec2 shift);

  void DrawRibbon(std::span<const RibbonPoint> path, float soft);  // `soft`: over how many pixels its edges fade
  // Filled with the sprite, which runs along it from left to right: every `length` pixels anew, moved by `shift`.
  void DrawRibbon(std::span<const RibbonPoint> path, const Sprite& sprite, float length, float shift);

  void SetWindow(const PixelBox* window);  // null: all of the picture

private:
  Paper& paper;
  const PixelBox* window = nullptr;
  const Texture& TextureOf(const Sprite& sprite, bool isGrey);
  const Texture& OutlineOf(const Sprite& sprite);
  const Texture& MadeFrom(const Sprite& sprite, std::shared_ptr<Texture>& texture,
                          std::uint32_t (*change)(std::uint32_t));
  void DrawSliced(const Sprite& sprite, const Place& place, Vec2 size);
};
