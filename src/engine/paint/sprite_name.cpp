#include "engine/paint/sprite_name.h"

#include <algorithm>
#include <charconv>

namespace {
std::string Escaped(const std::string& value) {
  std::string text;
  for (const char c : value) text += c == '&' ? "%26" : c == '%' ? "%25" : std::string(1, c);
  return text;
}

std::string Unescaped(const std::string& text) {
  std::string value;
  for (std::size_t i = 0; i < text.size(); ++i) {
    int code = 0;
    const char* digits = text.data() + i + 1;
    if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2) {
      value += char(code);
      i += 2;
    } else {
      value += text[i];
    }
  }
  return value;
}
}  // namespace

std::string SpriteName(const std::string& recipe, const Dictionary<std::string>& arguments) {
  std::string name = recipe;
  for (const auto& [argument, value] : arguments)
    name += (name.find('?') == std::string::npos ? '?' : '&') + argument + '=' + Escaped(value);
  return name;
}

SpriteWords ParseSpriteName(const std::string& name) {
  SpriteWords words{name.substr(0, name.find('?')), {}};
  for (std::size_t at = words.recipe.size(); at < name.size();) {  // at the mark before an argument
    const std::size_t next = std::min(name.find('&', at + 1), name.size());
    const std::string argument = name.substr(at + 1, next - at - 1);
    const std::size_t equals = argument.find('=');
    if (equals == std::string::npos) throw std::runtime_error("\"" + argument + "\" needs a value, as in color=gold");
    words.arguments[argument.substr(0, equals)] = Unescaped(argument.substr(equals + 1));
    at = next;
  }
  return words;
}
