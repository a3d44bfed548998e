#include "engine/paint/sprite_painter.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/paint/fonts.h"
#include "engine/paint/shape_painter.h"
#include "engine/paint/stamp.h"
#include "engine/paint/text_painter.h"

namespace {
constexpr int kDeepest = 8;  // sprites in sprites

Picture PaintNested(const Recipe& recipe, float density, int depth);

// Heads are busts: people glyphs without their shoulders, the lower corners rounded.
void CutBust(Picture& glyph, const RecipeLayer& layer) {
  const float width = float(glyph.Width()), height = float(glyph.Height());
  const float bottom = layer.cut * height, radius = layer.round * height, straight = layer.half * width - radius;
  for (int y = int(bottom - radius); y < glyph.Height(); ++y)
    for (int x = 0; x < glyph.Width(); ++x) {
      const float beside = std::max(0.f, std::fabs(float(x) + .5f - width / 2) - straight);
      const float below = float(y) + .5f - bottom + radius;
      glyph.At(x, y) = glyph.At(x, y) * std::clamp(radius - std::hypot(beside, below) + .5f, 0.f, 1.f);
    }
}

void PaintGlyphLayer(Picture& picture, const RecipeLayer& layer, Vec2 size, Placement place, float density) {
  const Picture& whole = EmojiGlyph(*layer.glyph);
  if (whole.Width() == 0) throw std::runtime_error("no font has \"" + *layer.glyph + "\" as one picture");
  const float width = layer.size.value.x > 0 ? layer.size.value.x : std::min(size.x, size.y * 1.06f);
  place.scale *= width * density / float(whole.Width());
  const Recoloring colors{layer.hue, layer.saturation, layer.brightness, layer.tint, layer.skin};
  if (layer.cut >= 1) return Stamp(picture, whole, place, colors);
  Picture bust = whole;
  CutBust(bust, layer);
  Stamp(picture, bust, place, colors);
}

void PaintTextLayer(Picture& picture, const RecipeLayer& layer, Placement place, float density) {
  const PaintedText text = PaintText(layer.text, {.style = layer.style, .isPlain = true}, density);
  place.middle += (Vec2{float(text.width), float(text.height)} * .5f - text.origin) * place.scale;
  Stamp(picture, text.ToPicture(), place);
}

void PaintLayer(Picture& picture, const RecipeLayer& layer, Vec2 size, float density, int depth) {
  const Placement place{
      {float(picture.Width()) / 2 + layer.at.x * density, float(picture.Height()) / 2 - layer.at.y * density},
      layer.scale,
      layer.turn,
      layer.flip};
  if (!layer.sprite.empty()) {
    Stamp(picture, PaintNested(ReadRecipe(layer.sprite), density, depth + 1), place);
  } else if (layer.glyph) {
    if (!layer.glyph->empty()) PaintGlyphLayer(picture, layer, size, place, density);
  } else if (!layer.text.empty()) {
    PaintTextLayer(picture, layer, place, density);
  } else {
    PaintShape(picture, layer, layer.size.value.x > 0 ? layer.size.value : size, density);
  }
}

Picture PaintNested(const Recipe& recipe, float density, int depth) {
  if (depth > kDeepest) throw std::runtime_error("it contains itself");
  const Vec2 whole = (recipe.size + Vec2{recipe.padding, recipe.padding} * 2) * density;
  if (whole.x < 1 || whole.y < 1 || whole.x > 8192 || whole.y > 8192) throw std::runtime_error("its size is wrong");
  Picture picture(int(whole.x), int(whole.y));
  for (const RecipeLayer& layer : recipe.layers) PaintLayer(picture, layer, recipe.size, density, depth);
  if (recipe.outline.width > 0) picture.Outline(recipe.outline.width * density, recipe.outline.color);
  if (const auto [drop, softness, strength] = recipe.shadow; strength > 0)
    picture.Shadow(drop * density, softness * density, strength, Color::Named("ink"));
  return picture;
}
}  // namespace

Picture PaintRecipe(const Recipe& recipe, float density) { return PaintNested(recipe, density, 0); }
