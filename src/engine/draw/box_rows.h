// Finds room for small boxes on a large one, and takes it back. They stand in rows, each as high as its first box.
#pragma once
#include <SDL_rect.h>

#include <map>
#include <optional>

class Gaps {  // what is free of a length
public:
  explicit Gaps(int length) : gaps{{0, length}} {}
  std::optional<int> Take(int length);  // its start
  void GiveBack(int start, int length);
  bool Measure(int length) const { return gaps.size() == 1 && gaps.begin()->second == length; }

private:
  std::map<int, int> gaps;  // lengths by their start
};

class BoxRows {
public:
  BoxRows(int width, int height) : width(width), rows(height) {}
  std::optional<SDL_Point> Take(int boxWidth, int boxHeight);  // its upper left corner
  void GiveBack(SDL_Point corner, int boxWidth);
  bool IsEmpty() const { return used.empty(); }

private:
  struct Row {
    int height;
    Gaps gaps;
  };
  int width;
  Gaps rows;
  std::map<int, Row> used;  // by their upper edge
};
