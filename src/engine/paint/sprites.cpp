#include "engine/paint/sprites.h"

#include <algorithm>
#include <chrono>
#include <map>

#include "engine/base/content_files.h"
#include "engine/base/fields.h"
#include "engine/base/json_text.h"
#include "engine/base/log.h"
#include "engine/paint/fonts.h"
#include "engine/paint/grounds.h"
#include "engine/paint/large_sprites.h"
#include "engine/paint/photo.h"
#include "engine/paint/recipe.h"
#include "engine/paint/sprite_cache.h"
#include "engine/paint/sprite_painter.h"
#include "engine/platform/beside.h"
#include "engine/platform/graphics.h"

namespace {
constexpr char kPainterVersion[] = "3";  // raise it when the same recipe gives another picture than before

struct Known {
  bool isMeasured = false;
  bool isWrong = false;  // its recipe: a red tile shows
  Sprite sprite;
  Recipe recipe;
  Beside<TexturePixels> beside;  // large ones
  SpritePicture ahead;           // painted, but not yet asked for
  SpritePicture photo;           // instead of a recipe
};
std::map<std::string, Known>& AllKnown() {
  static auto& known = *new std::map<std::string, Known>;
  return known;
}
float screenDensity = 1, screenHeight = 0;
bool isWideScreen = false;
constexpr std::size_t kScreenful = 500'000;  // pixels: takes so long to paint that it is kept, wherever that is done
bool paintsAtOnce = false;
std::string recipesFingerprint;

Recipe RedTile() {  // shows where a picture is missing
  RecipeLayer tile;
  tile.fill.colors = {Color{.9f, .1f, .2f}};
  return {.size = {64, 64}, .padding = 0, .layers = {tile}};
}

Vec2 SizeOf(const Recipe& recipe) {
  return {recipe.size.x, recipe.isGround ? std::max(recipe.size.y, screenHeight) : recipe.size.y};
}

bool IsWide(const Known& known) { return isWideScreen && known.recipe.ReachesSides(); }

void Measure(Known& known, const std::string& name) {
  known.isWrong = false;
  try {
    known.recipe = ReadRecipe(name);
    if (IsWide(known)) known.recipe = ReadRecipe(ForWideScreen(name));
  } catch (const std::exception& error) {
    LogError("sprite " + name + ": " + error.what());
    known.recipe = RedTile();
    known.isWrong = true;
  }
  const Recipe& recipe = known.recipe;
  known.isMeasured = true;
  known.sprite = {name,         SizeOf(recipe),  recipe.padding,      recipe.slice,
                  recipe.pivot, recipe.isGround, known.sprite.texture};
}

Known& Find(const std::string& name) {
  Known& known = AllKnown()[name];
  if (!known.isMeasured) Measure(known, name);
  return known;
}

// Of everything that recipes are made of. So a sprite on disk can't be out of date, whatever it uses.
const std::string& RecipesFingerprint() {
  if (recipesFingerprint.empty()) {
    std::string all = kPainterVersion + EmojiFontVersion() + ReadContent("palette") + ReadContent("styles");
    for (const std::string& path : ContentIn("sprites")) all += path + ReadContent(path);
    recipesFingerprint = std::to_string(Fingerprint(all));
  }
  return recipesFingerprint;
}

float DensityOf(const Known& known) {
  const float density = known.recipe.density > 0 ? std::min(known.recipe.density, screenDensity) : screenDensity;
  return density * known.recipe.sharp;
}

SpritePicture ToPicture(const Picture& painted) { return {painted.Width(), painted.Height(), painted.ToTexture()}; }

// All that a picture depends on, beside the recipes.
struct SpriteOrder {
  std::string name;
  float density = 1;
  FIELDS(name, density)
};
SpriteOrder OrderFor(const Known& known) {
  const std::string& name = known.sprite.name;
  return {IsWide(known) ? ForWideScreen(name) : name, DensityOf(known)};
}

std::string KeyOf(const SpriteOrder& order) { return RecipesFingerprint() + " " + ToText(order); }  // on disk

SpritePicture PaintAndKeep(const std::string& key, const FoundRecipe& found, float density) {
  const std::chrono::duration<float, std::milli> quick(QuickSprite());
  const auto start = std::chrono::steady_clock::now();
  SpritePicture painted = ToPicture(PaintRecipe(found, density));
  if (std::chrono::steady_clock::now() - start > quick) KeepPainted(key, painted);
  return painted;
}

std::function<TexturePixels()> PrepareLargeSprite(const std::string& text) {
  const auto order = FromText<SpriteOrder>(text);
  return [key = KeyOf(order), found = FindParts(Find(order.name).recipe, order.density), density = order.density] {
    const std::optional<SpritePicture> kept = LoadPainted(key);
    return ToList(kept ? *kept : PaintAndKeep(key, found, density));
  };
}
const BesideMaker<TexturePixels> largeSprites("sprite", Haste::SOON, PrepareLargeSprite);

void TellOfDisk() {
  static bool isTold = false;
  if (!KeepsPainted() && !std::exchange(isTold, true)) Log("painted sprites can't be kept on disk");
}

SpritePicture PaintRecipeOf(Known& known) {
  SpritePicture painted;
  if (known.beside.IsBegun()) {
    painted = FromList(known.beside.Take());
  } else {
    const SpriteOrder order = OrderFor(known);
    const std::string key = KeyOf(order);
    if (std::optional<SpritePicture> kept = LoadPainted(key)) return std::move(*kept);
    painted = PaintAndKeep(key, FindParts(known.recipe, order.density), order.density);
  }
  TellOfDisk();
  return painted;
}

SpritePicture Paint(Known& known) {
  if (known.photo.width > 0) return known.photo;
  try {
    if (!known.isWrong) return PaintRecipeOf(known);
  } catch (const std::exception& error) {
    LogError("sprite " + known.sprite.name + ": " + error.what());
    known.isWrong = true;
  }
  return ToPicture(PaintRecipe(FindParts(RedTile(), DensityOf(known)), DensityOf(known)));  // not kept on disk
}

bool IsThere(const Known& known) {
  return known.isWrong || known.sprite.texture || known.ahead.width > 0 || known.photo.width > 0;
}

float PixelsOf(const Known& known) {
  const Vec2 size = known.recipe.size * DensityOf(known);
  return size.x * size.y;
}

void ForgetPainted(Known& known) { known.sprite.texture.reset(), known.ahead = {}, known.beside = {}; }

bool IsBeingPainted(const Known& known) { return known.beside.IsBegun() && !known.beside.IsReady(); }

void PaintBeside(Known& known) {
  static auto& busy = *new std::vector<const Known*>;
  std::erase_if(busy, [](const Known* other) { return !IsBeingPainted(*other); });
  if (std::ssize(busy) >= MostBeside()) return;
  known.beside = largeSprites.Begin(ToText(OrderFor(known)));
  busy.push_back(&known);
}
}  // namespace

const Sprite& FindSprite(const std::string& name) { return Find(name).sprite; }

SpritePicture PaintSprite(const Sprite& sprite) {
  Known& known = Find(sprite.name);
  if (known.ahead.width > 0) return std::exchange(known.ahead, {});
  return Paint(known);
}

bool AskForSprite(const std::string& name) {
  Known& known = Find(name);
  const float pixels = PixelsOf(known);
  if (IsThere(known) || pixels < SmallSprite()) return true;
  try {
    if (!known.beside.IsBegun()) PaintBeside(known);
  } catch (const std::exception&) {
    return true;  // whoever draws it says what is wrong
  }
  return known.beside.IsBegun() ? known.beside.IsReady() : pixels <= kLargeSprite;
}

void PaintAheadAtOnce() { paintsAtOnce = true; }

bool PaintAhead(const std::vector<std::string>& names, float milliseconds) {
  using Clock = std::chrono::steady_clock;
  constexpr std::chrono::hours kWhateverItTakes{1};
  const std::chrono::duration<float, std::milli> asked(milliseconds);
  const auto end =
      Clock::now() + (paintsAtOnce ? kWhateverItTakes : std::chrono::duration_cast<Clock::duration>(asked));
  for (const std::string& name : names) AskForSprite(name);
  for (const std::string& name : names) {
    Known& known = Find(name);
    if (IsThere(known)) continue;
    if (known.beside.IsBegun()) known.beside.WaitUntil(end);
    if ((!paintsAtOnce && !AskForSprite(name)) || Clock::now() >= end) return false;
    known.ahead = Paint(known);
  }
  return true;
}

void LeaveOnDisk() {
  if (!HasSpriteCache()) return;
  for (auto& [name, known] : AllKnown())
    if (known.ahead.pixels.size() > kScreenful) known.ahead = {};
}

void SetSpriteDensity(float pixelsPerUnit) {
  if (pixelsPerUnit == screenDensity) return;
  screenDensity = pixelsPerUnit;
  ForgetSpriteTextures();
}

void SetGroundSize(float height, bool isWide) {
  const bool isOther = std::exchange(isWideScreen, isWide) != isWide;
  if (std::exchange(screenHeight, height) == height && !isOther) return;
  for (auto& [name, known] : AllKnown()) {
    if (!known.recipe.ReachesSides()) continue;
    if (isOther) Measure(known, name);
    known.sprite.size = SizeOf(known.recipe);
  }
}

void ForgetGrounds() {
  for (auto& [name, known] : AllKnown())
    if (known.recipe.ReachesSides()) ForgetPainted(known);
}

void ForgetSpriteTextures() {
  for (auto& [name, known] : AllKnown()) ForgetPainted(known);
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
