#include "engine/paint/recipe.h"

#include <map>
#include <nlohmann/json.hpp>

#include "engine/base/content_files.h"
#include "engine/base/json_parse.h"
#include "engine/base/json_place.h"
#include "engine/paint/sprite_name.h"

// ---- values that files write in a short form
void TypeRules<Edge>::Read(const Json& from, Edge& to) {
  if (JsonCount(from) != 2) WrongJson("needs [width, colour]");
  TypeRules<float>::Read(JsonItem(from, 0), to.width);
  TypeRules<Color>::Read(JsonItem(from, 1), to.color);
}
void TypeRules<Edge>::Write(Json& to, const Edge& from) {
  TypeRules<float>::Write(JsonAppend(to), from.width);
  TypeRules<Color>::Write(JsonAppend(to), from.color);
}

void TypeRules<Ramp>::Read(const Json& from, Ramp& to) {
  if (from.is_array() && !from.empty()) return TypeRules<std::vector<Color>>::Read(from, to.colors);
  to.colors.resize(1);
  TypeRules<Color>::Read(from, to.colors[0]);
}
void TypeRules<Ramp>::Write(Json& to, const Ramp& from) { TypeRules<std::vector<Color>>::Write(to, from.colors); }

void TypeRules<Extent>::Read(const Json& from, Extent& to) {
  if (from.is_array()) return TypeRules<Vec2>::Read(from, to.value);
  TypeRules<float>::Read(from, to.value.x);
  to.value.y = to.value.x;
}
void TypeRules<Extent>::Write(Json& to, const Extent& from) { TypeRules<Vec2>::Write(to, from.value); }

namespace {
struct Family {  // one file of content/sprites/
  std::string source, text;
  Json recipes;
};
std::map<std::string, Family>& Families() {
  static auto& families = *new std::map<std::string, Family>;
  return families;
}

const Family& FindFamily(const std::string& name) {
  Family& family = Families()[name];
  if (family.recipes.is_null()) {
    const std::string path = "sprites/" + name;
    family = {ContentName(path), ReadContent(path), {}};
    family.recipes = ParseJson(family.text, family.source);
  }
  return family;
}

// ---- filling in what a recipe takes: "$color-20", "$w"
Json Converted(const std::string& name, const std::string& text, const Json& standard) {
  if (standard.is_string()) return text;
  const Json value = Json::parse(text, nullptr, false);
  if (standard.is_number() ? !value.is_number() : !value.is_boolean())
    throw std::runtime_error(name + " needs " + (standard.is_number() ? "a number" : "true or false") + ", not \"" +
                             text + "\"");
  return value;
}

Json Taken(const Json& recipe, const Dictionary<std::string>& arguments) {
  Json values = recipe.value("takes", Json::object());
  for (const auto& [name, text] : arguments) {
    if (!values.contains(name)) throw std::runtime_error("it takes no \"" + name + "\"");
    values[name] = Converted(name, text, values[name]);
  }
  return values;
}

void FillIn(Json& node, const Json& values) {
  if (node.is_structured()) {
    for (Json& item : node) FillIn(item, values);
    return;
  }
  if (!node.is_string()) return;
  std::string text = node;
  for (std::size_t at = text.find('$'); at != std::string::npos; at = text.find('$', at)) {
    const std::size_t end = std::min(text.find_first_not_of("abcdefghijklmnopqrstuvwxyz_", at + 1), text.size());
    const std::string name = text.substr(at + 1, end - at - 1);
    if (!values.contains(name)) throw std::runtime_error("$" + name + " is not among what it takes");
    const Json& value = values[name];
    if (at == 0 && end == text.size()) {
      node = value;
      return;
    }
    const std::string filled = value.is_string() ? value.get<std::string>() : value.dump();
    text.replace(at, end - at, filled);
    at += filled.size();
  }
  node = text;
}

Recipe ReadFilled(const Family& family, const std::string& member, const Dictionary<std::string>& arguments) {
  const ReadingMode strict(Reading::CONTENT);
  try {
    const JsonStep step(member);
    Json recipe = family.recipes[member];
    const Json values = Taken(recipe, arguments);
    recipe.erase("takes");
    FillIn(recipe, values);
    Recipe read;
    TypeRules<Recipe>::Read(recipe, read);
    return read;
  } catch (const JsonError& error) {
    throw std::runtime_error(Located(family.source, family.text, error));
  }
}

void Widen(Recipe& recipe) {
  constexpr float kWide = 1040;
  const float usual = std::exchange(recipe.size.x, kWide);
  for (RecipeLayer& layer : recipe.layers) {
    if (layer.size.value.x >= usual) layer.size.value.x += kWide - usual;
    if (!layer.sprite.empty()) layer.sprite = ForWideScreen(layer.sprite);
  }
}
}  // namespace

std::string ForWideScreen(const std::string& name) {
  return name + (name.find('?') == std::string::npos ? '?' : '&') + "wide=1";
}

Recipe ReadRecipe(const std::string& spriteName) {
  SpriteWords words = ParseSpriteName(spriteName);
  const float sharp = std::stof(words.arguments.ValueOr("sharp", "1"));  // any sprite takes these two
  const bool isWide = words.arguments.Remove("wide");
  words.arguments.Remove("sharp");
  for (int alias = 0; alias < 8; ++alias) {
    const std::size_t slash = std::min(words.recipe.find('/'), words.recipe.size());
    const Family& family = FindFamily(words.recipe.substr(0, slash));
    const std::string member = words.recipe.substr(std::min(slash + 1, words.recipe.size()));
    if (!family.recipes.contains(member)) throw std::runtime_error(family.source + " has no \"" + member + "\"");
    if (!family.recipes[member].is_string()) {
      Recipe recipe = ReadFilled(family, member, words.arguments);
      recipe.sharp *= sharp;
      if (isWide && recipe.ReachesSides()) Widen(recipe);
      return recipe;
    }

    SpriteWords next = ParseSpriteName(family.recipes[member]);  // another sprite's name
    for (const auto& [name, value] : words.arguments) next.arguments[name] = value;
    words = std::move(next);
  }
  throw std::runtime_error("it leads from one name to the next without an end");
}

std::vector<std::string> AllRecipes() {
  std::vector<std::string> names;
  for (const std::string& path : ContentIn("sprites")) {
    const std::string family = path.substr(path.find('/') + 1);
    for (const auto& recipe : FindFamily(family).recipes.items()) names.push_back(family + "/" + recipe.key());
  }
  return names;
}

void ReloadRecipes() { Families().clear(); }
