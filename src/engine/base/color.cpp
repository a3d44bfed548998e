#include "engine/base/color.h"

#include <algorithm>
#include <charconv>
#include <cstdio>

#include "engine/base/content_files.h"

namespace {
const Dictionary<std::string>& Palette() {
  static const auto palette = LoadContent<Dictionary<std::string>>("palette");
  return palette;
}

Color FromHex(const std::string& text) {
  unsigned value = 0;
  const char* end = text.data() + text.size();
  if (text.size() != 7 || std::from_chars(text.data() + 1, end, value, 16).ptr != end)
    throw std::runtime_error("no colour \"" + text + "\": it needs six digits");
  return {float(value >> 16) / 255, float(value >> 8 & 255) / 255, float(value & 255) / 255};
}

Color Plain(const std::string& name) {
  if (name.starts_with('#')) return FromHex(name);
  const std::string* hex = Palette().Find(name);
  if (!hex) throw std::runtime_error("no colour \"" + name + "\"");
  return FromHex(*hex);
}
}  // namespace

Color Color::Named(const std::string& text) {
  std::size_t at = std::min(text.find_first_of("+-@"), text.size());
  Color color = Plain(text.substr(0, at));
  while (at < text.size()) {  // each change applies to the colour so far: "gold+20-40"
    const char kind = text[at++];
    int percent = 0;
    const char* begin = text.data() + at;
    const char* end = std::from_chars(begin, text.data() + text.size(), percent).ptr;
    if (end == begin) throw std::runtime_error("no colour \"" + text + "\": a number is missing");
    at += std::size_t(end - begin);
    const float share = float(percent) / 100;
    if (kind == '@')
      color.a *= share;
    else
      color = color.Mixed((kind == '+' ? Color{} : Plain("ink")).Faded(color.a), share);
    if (at < text.size() && std::string_view("+-@").find(text[at]) == std::string_view::npos)
      throw std::runtime_error("no colour \"" + text + "\"");
  }
  return color;
}

void TypeRules<Color>::Read(const Json& from, Color& to) {
  std::string text;
  TypeRules<std::string>::Read(from, text);
  try {
    to = Color::Named(text);
  } catch (const std::runtime_error& error) {
    WrongJson("is wrong: " + std::string(error.what()));
  }
}

void TypeRules<Color>::Write(Json& to, const Color& from) {
  const auto byte = [](float value) { return int(std::clamp(value, 0.f, 1.f) * 255 + .5f); };
  char text[16];
  std::snprintf(text, sizeof text, "#%02X%02X%02X", byte(from.r), byte(from.g), byte(from.b));
  TypeRules<std::string>::Write(to, from.a < 1 ? text + ("@" + std::to_string(int(from.a * 100 + .5f))) : text);
}
