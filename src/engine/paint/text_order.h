// In which order a text stands on its line. Arabic and Hebrew run from right to left, numbers and other scripts within
// them from left to right, and a line as its first letter does.
#pragma once
#include <algorithm>
#include <cstdint>
#include <numeric>
#include <string>
#include <string_view>
#include <vector>

class TextOrder {
public:
  TextOrder() = default;  // all of it from left to right
  explicit TextOrder(std::string_view text);

  // How deep the character at this byte is nested; at an odd level it runs from right to left.
  int LevelAt(std::size_t byte) const { return byte < places.size() ? places[byte].level : ParagraphLevelAt(byte); }
  int ParagraphLevelAt(std::size_t byte) const {  // 0 or 1: where its lines begin
    return places.empty() ? 0 : places[std::min(byte, places.size() - 1)].paragraph;
  }

private:
  struct Place {
    std::uint8_t level = 0, paragraph = 0;
  };
  std::vector<Place> places;  // for each byte; none if all runs from left to right
};

// A name within a sentence, say. What runs from right to left gets marks around it, else it would change places with a
// number beside it.
std::string KeptApart(std::string_view part);
// They and their like tell only the order. Nobody sees them.
bool IsOrderMark(char32_t character);

inline bool IsFromRight(int level) { return level % 2 == 1; }

// The parts of one line from left to right, as indexes: at each level all that is nested turns round.
template <class Part>
std::vector<std::size_t> FromLeftToRight(const std::vector<Part>& parts) {
  std::vector<std::size_t> order(parts.size());
  std::iota(order.begin(), order.end(), std::size_t(0));
  int deepest = 0;
  for (const Part& part : parts) deepest = std::max(deepest, part.level);
  for (int level = deepest; level > 0; --level) {
    const auto isNested = [&](std::size_t part) { return parts[part].level >= level; };
    for (auto from = order.begin(); from != order.end();) {
      from = std::find_if(from, order.end(), isNested);
      const auto to = std::find_if_not(from, order.end(), isNested);
      std::reverse(from, to);
      from = to;
    }
  }
  return order;
}
