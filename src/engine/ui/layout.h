// Puts its children in a row, a column or a grid. Hidden ones take no room. It follows when children come, go, hide or
// change their size, and is itself as large as what it holds, for the scroll view or the layout around it.
#pragma once
#include "engine/ui/box.h"

struct Padding {
  float left = 0, right = 0, top = 0, bottom = 0;
  FIELDS(left, right, top, bottom)
};

class Layout : public Visual {
public:
  // The point of its box that lies at the object's place: [0, 0] is the middle, [-1, 1] the upper left corner.
  Vec2 anchor;
  Padding padding;
  FIELDS_OF(Visual, anchor, padding)

  void Arrange();  // at once; else it happens before the picture is drawn

  Layout() { catchesTaps = false; }
  void Draw(Pen&, const Place&) override {}
  Vec2 Size() const override;
  Vec2 Middle() const override { return box.Middle(); }
  void OnEnable() override { Arrange(); }
  void OnLateFrame() override { Follow(); }

protected:
  struct Item {  // a child that takes room
    Object* object;
    Box box;     // around its place
    Vec2 place;  // where it shall go; begins as where it is
    std::uint32_t serial;
    bool operator==(const Item& other) const { return serial == other.serial && box == other.box; }
  };
  // Gives all items their places, in any distance from here, and says how large the whole is without padding.
  virtual Box Place(std::vector<Item>& items) const = 0;
  virtual Vec2 Axes() const = 0;  // 1 for those in which it moves its children

private:
  std::vector<Item> arranged, now;  // what it was made for, and what is there
  Box box;
  void Follow();
};

class Row : public Layout {  // from left to right; each child keeps its height
public:
  float gap = 0;
  FIELDS_OF(Layout, gap)

protected:
  Box Place(std::vector<Item>& items) const override;
  Vec2 Axes() const override { return {1, 0}; }
};

class Column : public Layout {  // from top to bottom; each child keeps its distance from the middle
public:
  float gap = 0;
  FIELDS_OF(Layout, gap)

protected:
  Box Place(std::vector<Item>& items) const override;
  Vec2 Axes() const override { return {0, 1}; }
};

class Grid : public Layout {  // row by row
public:
  int columns = 1;
  Vec2 cell{100, 100}, gap;
  bool isCentered = false;  // a row that is not full stands in the middle
  FIELDS_OF(Layout, columns, cell, gap, AS(isCentered, "centered"))

protected:
  Box Place(std::vector<Item>& items) const override;
  Vec2 Axes() const override { return {1, 1}; }
};
