// What a pen draws on: the picture of a frame, made by a graphics card or in memory. The game has a column of it, from
// whose upper left corner all pixels count.
#pragma once
#include <SDL_rect.h>

#include <functional>
#include <memory>
#include <span>

#include "engine/draw/place.h"
#include "engine/draw/ribbon.h"

struct SDL_Surface;
struct SDL_Texture;
struct SoftPicture;

struct Texture {  // a picture as its paper holds it: in one of two ways
  int width = 0, height = 0;
  bool isOpaque = false;
  std::shared_ptr<SDL_Texture> ofCard;
  SDL_Point corner{};  // where it lies there: small ones share a sheet, and have a border
  std::shared_ptr<const SoftPicture> inMemory;

  bool IsOnSheet() const { return corner.x > 0; }
};

// A box relative to a place: in canvas units, y up, from its corner at the lower left.
struct PlacedBox {
  const Place& place;
  Vec2 corner, size;

  bool IsUpright() const { return place.angle == 0 && place.scale.x > 0 && place.scale.y > 0; }
  bool Measures(int width, int height) const {  // in pixels
    return std::abs(size.x * std::abs(place.scale.x) - float(width)) < 1 &&
           std::abs(size.y * std::abs(place.scale.y) - float(height)) < 1;
  }
};

class Paper {
public:
  virtual ~Paper() = default;
  virtual SDL_Point Size() = 0;  // in pixels; a window changes it
  virtual void Begin(const SDL_Rect& column, Color behind) = 0;
  virtual void Finish() = 0;                           // now it shows
  virtual std::shared_ptr<SDL_Surface> Picture() = 0;  // of the column, until the next frame begins
  // Of the column, with what `draw` draws: to be drawn over later frames. None where that can't be done.
  virtual std::shared_ptr<Texture> PictureOf(const std::function<void()>& draw) = 0;
  virtual bool MayFade() const { return true; }  // has time to mix such a picture with a frame

  virtual std::shared_ptr<Texture> NewTexture(int width, int height, std::span<const std::uint32_t> pixels) = 0;
  virtual bool HasManySheets() const { return false; }  // so many that it is worth while to fill them anew
  virtual void SetWindow(const SDL_Rect* window) = 0;   // nothing is drawn outside; null: all of the column
  virtual void Copy(const Texture& texture, const PlacedBox& box, const SDL_Rect* part) = 0;  // null: all of it
  virtual void Fill(const SDL_FRect& box, Color color) = 0;
  virtual void Fill(const RibbonMesh& mesh, const Texture* texture) = 0;  // null: in the colours of its corners
};
