// Takes rich text apart into pieces that look alike.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/color.h"

struct TextPiece {
  std::string text;
  std::string sprite;  // a picture instead of the text
  std::optional<Color> color;
  float size = 0;  // 0: as the rest
  bool isBold = false, isItalic = false;
};
std::vector<TextPiece> ReadMarkup(const std::string& richText);
