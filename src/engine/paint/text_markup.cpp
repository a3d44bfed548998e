#include "engine/paint/text_markup.h"

#include <algorithm>
#include <map>
#include <stdexcept>
#include <string_view>

#include "engine/base/number_text.h"

namespace {
// Language files and players use the common names; they show in the game's own colours.
const std::map<std::string, std::string>& CommonColors() {
  static const auto& colors = *new std::map<std::string, std::string>{
      {"red", "ember"},        {"green", "moss"},   {"blue", "rare"},    {"yellow", "gold"},
      {"orange", "amber"},     {"cyan", "tarn"},    {"purple", "elite"}, {"magenta", "mythic"},
      {"pink", "mythic+30"},   {"lime", "moss+20"}, {"grey", "stone"},   {"gray", "stone"},
      {"silver", "stone+40"},  {"brown", "peat"},   {"black", "ink"},    {"lightblue", "tarn+40"},
      {"darkblue", "deep-30"}, {"teal", "immortal"}};
  return colors;
}

std::optional<Color> FindColor(std::string_view text) {
  std::string name(text);
  if (name.size() == 9 && name[0] == '#') name.resize(7);  // a last pair for alpha: texts fade as a whole
  if (const auto common = CommonColors().find(name); common != CommonColors().end()) name = common->second;
  try {
    return Color::Named(name);
  } catch (const std::runtime_error&) {
    return std::nullopt;
  }
}

class MarkupReader {
public:
  std::vector<TextPiece> Read(std::string_view text) {
    while (!text.empty()) {
      const std::size_t end = text.front() == '<' ? text.find('>') : std::string_view::npos;
      if (end != std::string_view::npos && Obey(text.substr(1, end - 1))) {
        text.remove_prefix(end + 1);
        continue;
      }
      const std::size_t next = std::min(text.find('<', 1), text.size());
      Add(text.substr(0, next));
      text.remove_prefix(next);
    }
    return std::move(pieces);
  }

private:
  std::vector<TextPiece> pieces;
  std::vector<std::optional<Color>> colors;
  std::vector<float> sizes;
  int bold = 0, italic = 0;  // how many are open

  TextPiece Now() const {
    TextPiece piece;
    if (!colors.empty()) piece.color = colors.back();
    if (!sizes.empty()) piece.size = sizes.back();
    piece.isBold = bold > 0, piece.isItalic = italic > 0;
    return piece;
  }
  void Add(std::string_view text) {
    TextPiece piece = Now();
    piece.text = text;
    pieces.push_back(std::move(piece));
  }

  bool Obey(std::string_view tag) {  // false: not a tag
    const std::size_t equals = tag.find('=');
    if (equals != std::string_view::npos) {
      std::string_view value = tag.substr(equals + 1);
      if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
      return ObeyValue(tag.substr(0, equals), value);
    }
    if (tag == "b")
      ++bold;
    else if (tag == "i")
      ++italic;
    else if (tag == "/b")
      bold = std::max(0, bold - 1);  // an end without a beginning is dropped
    else if (tag == "/i")
      italic = std::max(0, italic - 1);
    else if (tag == "/color")
      Close(colors);
    else if (tag == "/size")
      Close(sizes);
    else
      return false;
    return true;
  }
  bool ObeyValue(std::string_view name, std::string_view value) {
    if (name == "color") {
      colors.push_back(FindColor(value));  // an unknown one is as before, but its end still closes it
      if (!colors.back() && colors.size() > 1) colors.back() = colors[colors.size() - 2];
    } else if (name == "size") {
      const float size = ReadNumber<float>(value).value_or(0);
      sizes.push_back(size >= 1 && size <= 200 ? size : 0);
    } else if (name == "sprite") {
      TextPiece piece = Now();
      piece.sprite = value;
      pieces.push_back(std::move(piece));
    } else {
      return false;
    }
    return true;
  }

  template <class T>
  static void Close(std::vector<T>& open) {
    if (!open.empty()) open.pop_back();
  }
};
}  // namespace

std::vector<TextPiece> ReadMarkup(const std::string& richText) { return MarkupReader().Read(richText); }
