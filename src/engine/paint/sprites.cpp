#include "engine/paint/sprites.h"

#include <chrono>
#include <map>

#include "engine/base/content_files.h"
#include "engine/base/log.h"
#include "engine/paint/photo.h"
#include "engine/paint/recipe.h"
#include "engine/paint/sprite_cache.h"
#include "engine/paint/sprite_painter.h"

namespace {
constexpr char kPainterVersion[] = "2";  // raise it when the same recipe gives another picture than before

struct Known {
  bool isMeasured = false;
  Sprite sprite;
  Recipe recipe;
  SpritePicture ahead;  // painted, but not yet asked for
  SpritePicture photo;  // instead of a recipe
};
std::map<std::string, Known>& AllKnown() {
  static auto& known = *new std::map<std::string, Known>;
  return known;
}
float screenDensity = 1;
std::string recipesFingerprint;

Recipe RedTile() {  // shows where a picture is missing
  RecipeLayer tile;
  tile.fill.colors = {Color{.9f, .1f, .2f}};
  return {.size = {64, 64}, .padding = 0, .layers = {tile}};
}

void Measure(Known& known, const std::string& name) {
  try {
    known.recipe = ReadRecipe(name);
  } catch (const std::exception& error) {
    LogError("sprite " + name + ": " + error.what());
    known.recipe = RedTile();
  }
  const Recipe& recipe = known.recipe;
  known.isMeasured = true;
  known.sprite = {name, recipe.size, recipe.padding, recipe.slice, recipe.pivot, known.sprite.texture};
}

Known& Find(const std::string& name) {
  Known& known = AllKnown()[name];
  if (!known.isMeasured) Measure(known, name);
  return known;
}

// Of everything that recipes are made of. So a sprite on disk can't be out of date, whatever it uses.
const std::string& RecipesFingerprint() {
  if (recipesFingerprint.empty()) {
    std::string all = kPainterVersion + ReadContent("palette") + ReadContent("styles");
    for (const std::string& path : ContentIn("sprites")) all += path + ReadContent(path);
    recipesFingerprint = std::to_string(Fingerprint(all));
  }
  return recipesFingerprint;
}

SpritePicture Paint(Known& known) {
  if (known.photo.width > 0) return known.photo;
  const float density = known.recipe.density > 0 ? std::min(known.recipe.density, screenDensity) : screenDensity;
  const std::string key = RecipesFingerprint() + " " + std::to_string(density) + " " + known.sprite.name;
  if (std::optional<SpritePicture> kept = LoadPainted(key)) return std::move(*kept);
  try {
    const Picture painted = PaintRecipe(known.recipe, density);
    const SpritePicture picture{painted.Width(), painted.Height(), painted.ToTexture()};
    KeepPainted(key, picture);
    return picture;
  } catch (const std::exception& error) {
    LogError("sprite " + known.sprite.name + ": " + error.what());
    known.recipe = RedTile();
    const Picture painted = PaintRecipe(known.recipe, density);
    return {painted.Width(), painted.Height(), painted.ToTexture()};
  }
}
}  // namespace

const Sprite& FindSprite(const std::string& name) { return Find(name).sprite; }

SpritePicture PaintSprite(const Sprite& sprite) {
  Known& known = Find(sprite.name);
  if (known.ahead.width > 0) return std::exchange(known.ahead, {});
  return Paint(known);
}

bool PaintAhead(const std::vector<std::string>& names, float milliseconds) {
  using Clock = std::chrono::steady_clock;
  const auto end = Clock::now() + std::chrono::duration<float, std::milli>(milliseconds);
  for (const std::string& name : names) {
    Known& known = Find(name);
    if (known.sprite.texture || known.ahead.width > 0) continue;
    if (Clock::now() >= end) return false;
    known.ahead = Paint(known);
  }
  return true;
}

void SetSpriteDensity(float pixelsPerUnit) {
  if (pixelsPerUnit == screenDensity) return;
  screenDensity = pixelsPerUnit;
  ForgetSpriteTextures();
}

void ForgetSpriteTextures() {
  for (auto& [name, known] : AllKnown()) known.sprite.texture.reset(), known.ahead = {};
}

std::vector<std::string> AllSpriteNames() { return AllRecipes(); }

void ReloadSprites() {
  ReloadRecipes();
  recipesFingerprint.clear();
  ForgetSpriteTextures();
  for (auto& [name, known] : AllKnown()) known.isMeasured = known.photo.width > 0;
}

bool AddPhoto(const std::string& name, const std::string& file, Vec2 size) {
  SpritePicture photo = ReadPhoto(file);
  if (photo.width == 0) return false;
  AllKnown()[name] = {.isMeasured = true, .sprite = {.name = name, .size = size}, .photo = std::move(photo)};
  return true;
}
