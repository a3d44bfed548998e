// Names of widgets in playthroughs: "btNext", or a path such as "ui_shop/cell#3/btBuy". Each next name stands somewhere
// below the one before; cell#3 is the third "cell" that shows among its siblings.
#pragma once
#include <string>
#include <vector>

#include "engine/objects/object.h"

class WidgetPath {
public:
  explicit WidgetPath(const std::string& path);
  std::vector<Object*> FindAll() const;  // hidden ones too, in the order of the tree

private:
  struct Step {
    std::string name;
    int number = 0;  // 0: any
    bool Fits(const Object& object) const;
  };
  std::vector<Step> steps;
  bool Fits(const Object& object) const;
  void FindBelow(const Object& object, std::vector<Object*>& found) const;
};

int NumberAmongSiblings(const Object& object);  // from 1 on, of those with its name that show
std::string PathOf(const Object& object);       // short, but enough to find it
bool IsWithin(const Object& object, const Object& whole);
