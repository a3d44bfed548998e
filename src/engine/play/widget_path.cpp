/*
 * Turns a widget's path into the objects that it names, and an object back into a path. The path
 * is cut into steps once; FindAll then walks the trees below the scene roots and tests each object
 * against the steps, from the last name upwards. Numbers are counted afresh at each test, so what
 * cell#3 fits changes as its siblings show or hide.
 */
#include "engine/play/widget_path.h"

#include <sstream>

#include "engine/objects/engine_access.h"

namespace {
const std::vector<std::unique_ptr<Object>>& SiblingsOf(const Object& object) {
  return object.Parent() ? EngineAccess::Children(*object.Parent()) : SceneRoots();
}
}  // namespace

WidgetPath::WidgetPath(const std::string& path) {
  std::istringstream names(path);
  for (std::string name; std::getline(names, name, '/');) {
    const std::size_t sign = name.find('#');
    const int number = sign == name.npos ? 0 : std::atoi(name.c_str() + sign + 1);
    steps.push_back({name.substr(0, sign), number});
  }
}

bool WidgetPath::Step::Fits(const Object& object) const {
  return object.name == name && (number == 0 || number == NumberAmongSiblings(object));
}

bool WidgetPath::Fits(const Object& object) const {
  if (steps.empty() || !steps.back().Fits(object)) return false;
  auto step = steps.rbegin() + 1;
  // Names between two steps may be left out: ui_shop/btBuy fits a btBuy at any depth below
  // ui_shop. Taking the nearest ancestor that fits is enough, as it leaves the most ancestors for
  // the steps still to come.
  for (const Object* above = object.Parent(); above && step != steps.rend(); above = above->Parent())
    if (step->Fits(*above)) ++step;
  return step == steps.rend();
}

void WidgetPath::FindBelow(const Object& object, std::vector<Object*>& found) const {
  if (Fits(object)) found.push_back(const_cast<Object*>(&object));
  for (const auto& child : EngineAccess::Children(object)) FindBelow(*child, found);
}

std::vector<Object*> WidgetPath::FindAll() const {
  std::vector<Object*> found;
  for (const auto& root : SceneRoots()) FindBelow(*root, found);
  return found;
}

int NumberAmongSiblings(const Object& object) {
  // No numbered step equals 0, so a hidden object is found only by a name without a number.
  if (!object.Shown()) return 0;
  int number = 0;
  for (const auto& sibling : SiblingsOf(object)) {
    number += sibling->Shown() && sibling->name == object.name;
    if (sibling.get() == &object) break;
  }
  return number;
}

std::string PathOf(const Object& object) {
  std::string path = object.name;
  const Object* top = object.Parent();
  while (top && top->Parent()) top = top->Parent();
  if (object.Parent() && object.Parent() != top) path = object.Parent()->name + "/" + path;
  return top ? top->name + "/" + path : path;
}

bool IsWithin(const Object& object, const Object& whole) {
  const Object* above = &object;
  while (above && above != &whole) above = above->Parent();
  return above;
}
