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

// Heads are busts: people glyphs without their shoulders, the lower corners rounded.
void CutBust(Picture& glyph, const RecipeLayer& layer) {
  const float width = float(glyph.Width()), height = float(glyph.Height());
  const float bottom = layer.cut * height, radius = layer.round * height, straight = layer.half * width - radius;
  const int first = layer.beside < .5f ? 0 : int(bottom - radius);  // above that nothing is cut
  for (int y = first; y < glyph.Height(); ++y)
    for (int x = 0; x < glyph.Width(); ++x) {
      const float away = std::fabs(float(x) + .5f - width * layer.middle);
      const float beside = std::max(0.f, away - straight), below = float(y) + .5f - bottom + radius;
      const float toCorner = below > 0 ? radius - std::hypot(beside, below) : radius;
      const float inside = std::min(toCorner, layer.beside * width - away);
      glyph.At(x, y) = glyph.At(x, y) * std::clamp(inside + .5f, 0.f, 1.f);
    }
}

// Glyphs paint all mouths in the colour of the hair, so that a woman's looks like a moustache.
void PaintLips(Picture& glyph, const RecipeLayer& layer) {
  const auto lightness = [](Pixel pixel) { return .3f * pixel.r + .59f * pixel.g + .11f * pixel.b; };
  const int middle = int(layer.middle * float(glyph.Width())), reach = glyph.Width() / 7, high = glyph.Height() / 16;
  const int mouth = int(layer.mouth * float(glyph.Height()));
  const Pixel dark = glyph.At(middle, mouth), lips = Pixel::Of(layer.lips) * (1 / layer.lips.a);
  const float skin = lightness(glyph.At(middle, mouth + high)), depth = std::max(skin - lightness(dark), .01f);
  for (int y = mouth - high; y <= mouth + high; ++y)
    for (int x = middle - reach; x <= middle + reach; ++x) {
      if (std::hypot(float(x - middle) / float(reach), float(y - mouth) / float(high)) > 1) continue;
      Pixel& pixel = glyph.At(x, y);
      const float share = std::clamp((skin - lightness(pixel)) / depth, 0.f, 1.f) * layer.lips.a;
      pixel = pixel + (lips + dark * -1) * share;
    }
}

Vec2 PixelsOf(const Recipe& recipe, float density) {
  const auto pixels = [&](float side) {  // at least one, however small the window is
    const float units = side + 2 * recipe.padding;
    return units > 0 ? std::max(units * density, 1.f) : 0;
  };
  return {pixels(recipe.size.x), pixels(recipe.size.y)};
}

FoundRecipe FindNested(const Recipe& recipe, float density, int depth) {
  if (depth > kDeepest) throw std::runtime_error("it contains itself");
  const Vec2 whole = PixelsOf(recipe, density);
  if (whole.x < 1 || whole.y < 1 || whole.x > 8192 || whole.y > 8192) throw std::runtime_error("its size is wrong");
  FoundRecipe found{recipe, {}};
  for (const RecipeLayer& layer : recipe.layers) {
    FoundRecipe::Layer part{.layer = layer};
    if (!layer.sprite.empty()) {
      part.inner.push_back(FindNested(ReadRecipe(layer.sprite), density, depth + 1));
    } else if (layer.glyph) {
      if (layer.glyph->empty()) continue;
      part.glyph = EmojiGlyph(*layer.glyph);
      if (part.glyph.Width() == 0) throw std::runtime_error("no font has \"" + *layer.glyph + "\" as one picture");
    } else if (!layer.text.empty()) {
      const PaintedText text = PaintText(layer.text, {.style = layer.style, .isPlain = true}, density);
      part.glyph = text.ToPicture();
      part.shift = Vec2{float(text.width), float(text.height)} * .5f - text.origin;
    }
    found.layers.push_back(std::move(part));
  }
  return found;
}

void StampGlyph(Picture& picture, const FoundRecipe::Layer& part, Vec2 size, Placement place, float density) {
  const RecipeLayer& layer = part.layer;
  const float width = layer.size.value.x > 0 ? layer.size.value.x : std::min(size.x, size.y * 1.06f);
  place.scale *= width * density / float(part.glyph.Width());
  const Recoloring colors{layer.hue, layer.saturation, layer.brightness, layer.tint, layer.skin};
  if (layer.cut >= 1 && layer.lips.a <= 0) return Stamp(picture, part.glyph, place, colors);
  Picture face = part.glyph;
  place.middle.x += (.5f - layer.middle) * float(face.Width()) * place.scale;
  if (layer.lips.a > 0) PaintLips(face, layer);
  if (layer.cut < 1) CutBust(face, layer);
  Stamp(picture, face, place, colors);
}

void PaintLayer(Picture& picture, const FoundRecipe::Layer& part, Vec2 size, float density) {
  const RecipeLayer& layer = part.layer;
  Placement place{
      {float(picture.Width()) / 2 + layer.at.x * density, float(picture.Height()) / 2 - layer.at.y * density},
      layer.scale,
      layer.turn,
      layer.flip};
  if (!part.inner.empty()) {
    Stamp(picture, PaintRecipe(part.inner.front(), density), place);
  } else if (layer.glyph) {
    StampGlyph(picture, part, size, place, density);
  } else if (!layer.text.empty()) {
    place.middle += part.shift * place.scale;
    Stamp(picture, part.glyph, place);
  } else {
    PaintShape(picture, layer, layer.size.value.x > 0 ? layer.size.value : size, density);
  }
}
}  // namespace

FoundRecipe FindParts(const Recipe& recipe, float density) { return FindNested(recipe, density, 0); }

Picture PaintRecipe(const FoundRecipe& found, float density) {
  const Recipe& recipe = found.recipe;
  const Vec2 whole = PixelsOf(recipe, density);
  Picture picture(int(whole.x), int(whole.y));
  for (const FoundRecipe::Layer& part : found.layers) PaintLayer(picture, part, recipe.size, density);
  if (recipe.outline.width > 0) picture.Outline(recipe.outline.width * density, recipe.outline.color);
  if (const auto [drop, softness, strength] = recipe.shadow; strength > 0)
    picture.Shadow(drop * density, softness * density, strength, Color::Named("ink"));
  return picture;
}
