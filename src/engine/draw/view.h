// What the screen shows of the world: always 7.2 units across, more or less of its height by the screen's shape. One
// world unit is 100 canvas units, so interface and world share their places.
#pragma once
#include "engine/base/vec2.h"

inline constexpr float kUnitsInWorldUnit = 100;

struct View {
  static constexpr float kHalfWidth = 3.6f;
  static constexpr float kUsualHeight = 1280;  // of a phone's screen, in canvas units
  static inline Vec2 pixels{720, 1280};        // of the game's picture
  static inline float across = 720;            // of them, which those units take: land may go on at both sides
  static inline float side = 0;                // pixels of the window that stay dark, left and right of it
  static inline Vec2 camera;                   // the world's point in the middle of the screen
  static inline Vec2 shake;                    // moves the world, never the interface

  static float PixelsInWorldUnit() { return across / (2 * kHalfWidth); }
  static float PixelsInUnit() { return PixelsInWorldUnit() / kUnitsInWorldUnit; }
  static float Height() { return pixels.y / PixelsInUnit(); }                  // in canvas units
  static Vec2 Half() { return {kHalfWidth, kHalfWidth * pixels.y / across}; }  // from the middle to the edges
  static float Left() { return camera.x - Half().x; }  // the edges, in the world; a shake does not move them
  static float Right() { return camera.x + Half().x; }
  static float Top() { return camera.y + Half().y; }
  static float Bottom() { return camera.y - Half().y; }
  static bool Holds(Vec2 world) {  // edges included
    return world.x >= Left() && world.x <= Right() && world.y >= Bottom() && world.y <= Top();
  }
  static Vec2 ToPixels(Vec2 world) {
    const Vec2 away = (world - camera) * PixelsInWorldUnit();
    return {pixels.x / 2 + away.x, pixels.y / 2 - away.y};
  }
  static Vec2 ToWorld(Vec2 pixel) {
    const Vec2 away = Vec2{pixel.x - pixels.x / 2, pixels.y / 2 - pixel.y} * (1 / PixelsInWorldUnit());
    return camera + away;
  }
};
