// Painted texts with their textures. Numbers that count show the same few again and again, and many labels are alike:
// so the last short ones are kept, and whoever shows the same text shares it.
#pragma once
#include <memory>
#include <string>

#include "engine/paint/text_painter.h"

struct Texture;

struct LookedText {
  std::string text;
  TextLook look;
  float density = 0;
  bool operator==(const LookedText&) const = default;
};

struct DrawnText {
  LookedText of;
  PaintedText picture;
  std::shared_ptr<Texture> texture;  // made when it is first drawn
};
std::shared_ptr<DrawnText> TakeDrawnText(const LookedText& wanted);

void ForgetDrawnTexts();  // before the renderer closes, and whenever small pictures are laid side by side anew
