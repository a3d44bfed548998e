// A colour with straight alpha, 0 to 1. Files write it as the palette does: "gold", "gold+30" (towards white),
// "gold-30" (towards ink), "gold@50" (half clear), "#FFC63F".
#pragma once
#include <string>

#include "engine/base/type_rules.h"

struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  static Color Named(const std::string& text);  // throws for a name that the palette lacks
  Color Mixed(Color other, float share) const {
    return {r + (other.r - r) * share, g + (other.g - g) * share, b + (other.b - b) * share, a + (other.a - a) * share};
  }
  Color Faded(float alpha) const { return {r, g, b, a * alpha}; }
  Color operator*(Color tint) const { return {r * tint.r, g * tint.g, b * tint.b, a * tint.a}; }
  bool operator==(const Color&) const = default;
};

template <>
struct TypeRules<Color> {
  static void Read(const Json& from, Color& to);
  static void Write(Json& to, const Color& from);
};
