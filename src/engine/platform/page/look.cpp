// How tests find on a page what a finger can tap: as shares of the picture.
#include <emscripten.h>

#include "engine/draw/view.h"
#include "engine/play/sight.h"

namespace {
const char* Tell(const Sight& sight) {
  static std::string told;
  const Vec2 whole{View::pixels.x + 2 * View::side, View::pixels.y};
  const Vec2 place = sight.pixel + Vec2{View::side, 0};
  told = sight.shows ? ToText(std::vector{place.x / whole.x, place.y / whole.y}) : ToText(sight.problem);
  return told.c_str();
}
}  // namespace

extern "C" {
EMSCRIPTEN_KEEPALIVE const char* Find(const char* widget) { return Tell(FindWidget(widget)); }
EMSCRIPTEN_KEEPALIVE const char* FindToTap(const char* widget) { return Tell(FindTappable(widget)); }
EMSCRIPTEN_KEEPALIVE const char* Texts(const char* widget) {
  static std::string told;
  const Object* found = FindWidget(widget).object;
  return (told = ToText(found ? TextsOf(*found) : std::vector<std::string>())).c_str();
}
EMSCRIPTEN_KEEPALIVE const char* Describe() {
  static std::string told;
  return (told = DescribeScreen()).c_str();
}
}
