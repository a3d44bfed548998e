// How a sprite is painted, as content/sprites/ says it. Measures are in canvas units, from the sprite's middle, y up.
#pragma once
#include <string>
#include <vector>

#include "engine/base/color.h"

struct Edge {  // in files [width, colour]
  float width = 0;
  Color color;
};
template <>
struct TypeRules<Edge> {
  static void Read(const Json& from, Edge& to);
  static void Write(Json& to, const Edge& from);
};

struct Ramp {  // colours from top to bottom; in files one colour or a list
  std::vector<Color> colors;
};
template <>
struct TypeRules<Ramp> {
  static void Read(const Json& from, Ramp& to);
  static void Write(Json& to, const Ramp& from);
};

struct Extent {  // in files [width, height], or one number for both
  Vec2 value;
};
template <>
struct TypeRules<Extent> {
  static void Read(const Json& from, Extent& to);
  static void Write(Json& to, const Extent& from);
};

// One thing painted over those before it: a glyph, a text, another sprite or else a shape.
struct RecipeLayer {
  std::optional<std::string> glyph;  // an emoji; with "" nothing is painted
  std::string text;
  std::string style = "label";  // of the text
  std::string sprite;           // a sprite's name; `scale` 0 leaves it out
  std::string shape = "round";  // round, border, oval, ring, pie, star, hills, lane

  Vec2 at;
  Extent size;  // the sprite's own unless given
  float turn = 0;
  float scale = 1;
  bool flip = false;

  // of a glyph
  float cut = 1;                     // keeps this share of its height ...
  float round = 0;                   // ... with lower corners rounded by this share of its height ...
  float half = .4f;                  // ... at this share of its width from the middle
  float middle = .5f, beside = .5f;  // of its width: where the face is, and how much is kept at each side of that
  float hue = 0;                     // degrees
  float saturation = 1, brightness = 1;
  Color tint;
  bool skin = false;              // faces keep their colour when the hue changes
  Color lips = Color{}.Faded(0);  // of a face; clear leaves them as dark as its hair
  float mouth = .8f;              // where they are, as a share of its height

  // of a shape
  Ramp fill;
  bool radial = false;  // the fill runs from the middle outwards
  Edge light, dark;     // inner edges, above and below
  Edge stroke;          // around it
  float soft = 0;       // a glow: fades over so many units
  int rays = 0;
  std::array<float, 2> spots{};        // size, cut: keeps only cloudy patches
  std::array<float, 2> bricks{};       // width, height
  float radius = 0;                    // rounds corners
  std::vector<Vec2> corners;           // of a polygon; it needs no `shape`
  int points = 5;                      // of a star
  float inner = .5f;                   // its inner radius, as a share of the outer one
  float band = 8;                      // width of a ring or border
  float value = .5f;                   // of a pie: the share that shows, clockwise from the top
  std::array<float, 2> wave{180, 30};  // length and height of hills and of a lane's edges
  int seed = 1;

  FIELDS(glyph, text, style, sprite, shape, at, size, turn, scale, flip, cut, round, half, middle, beside, hue,
         saturation, brightness, tint, skin, lips, mouth, fill, radial, light, dark, stroke, soft, rays, spots, bricks,
         radius, corners, points, inner, band, value, wave, seed)
};

struct Recipe {
  Vec2 size;
  float padding = 8;  // room around it for outline, glow and shadow
  float slice = 0;
  Vec2 pivot;
  float density = 0;      // pixels per unit, where the screen's are too many: wide soft grounds
  float sharp = 1;        // so many times the screen's pixels, for what is drawn larger. Also "hat/felt?sharp=2"
  bool isGround = false;  // fills the screen: see grounds.h
  bool across = false;    // reaches from side to side, as grounds do
  std::vector<RecipeLayer> layers;
  Edge outline;                   // around everything painted
  std::array<float, 3> shadow{};  // how far below, how soft, how strong
  bool ReachesSides() const { return isGround || across; }
  FIELDS(size, padding, slice, pivot, density, sharp, AS(isGround, "ground"), across, layers, outline, shadow)
};

// The recipe with all it takes filled in. Throws for a name that is unknown or wrong, with file, line and member.
Recipe ReadRecipe(const std::string& spriteName);

std::string ForWideScreen(const std::string& spriteName);  // what reaches from side to side is wider

std::vector<std::string> AllRecipes();
void ReloadRecipes();
