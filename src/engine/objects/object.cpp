/*
 * Keeps the tree of objects and brings the state of each in line with what is wanted. An object is
 * owned by its parent's list of children or, without a parent, by SceneRoots. Show, Hide and
 * Destroy set a flag, and Settle then flips shown until it agrees with Wanted, running component
 * hooks and going on to the children. The topmost dying object ends its whole tree once no hook in
 * it is running. World places, angles and scales are worked out along the parents at each call.
 */
#include "engine/objects/object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/objects/engine_access.h"
#include "engine/objects/scheduler.h"

namespace {
// Settle gives up only while hidden: from hidden that is after eight flips, from shown after nine.
constexpr int kMostObjectTurns = 8;

struct Surroundings {  // how a parent scales and turns what is inside
  Vec2 scale{1, 1};
  float angle = 0;
  bool mirrors = false;

  explicit Surroundings(const Object* object) {
    if (!object) return;
    scale = object->WorldScale();
    angle = object->WorldAngle();
    mirrors = scale.x * scale.y < 0;
  }
  float Turn(float degrees) const { return mirrors ? -degrees : degrees; }
  Vec2 RatioTo(const Surroundings& other) const {  // what has shrunk to nothing can't be undone
    const auto ratio = [](float from, float to) { return from != 0 && to != 0 ? to / from : 1; };
    return {ratio(scale.x, other.scale.x), ratio(scale.y, other.scale.y)};
  }
};
}  // namespace

std::vector<std::unique_ptr<Object>>& SceneRoots() {
  static auto& roots = *new std::vector<std::unique_ptr<Object>>;  // never destroyed: at exit other statics are gone
  return roots;
}

std::vector<Object*> RootObjects() {
  std::vector<Object*> list;
  for (const auto& root : SceneRoots()) list.push_back(root.get());
  return list;
}

Object& Object::Create(std::string name, Object* parent) {
  std::unique_ptr<Object> made(new Object(std::move(name)));
  Object& object = *made;
  // The caller still gets an object, but as a dying root: Wanted is false from the start, so it is
  // never shown.
  if (parent && parent->Ending()) {  // what is given to a dying parent dies too
    SceneRoots().push_back(std::move(made));
    object.Destroy();
    return object;
  }
  object.parent = parent;
  object.Siblings().push_back(std::move(made));
  object.Settle();
  return object;
}

Component& Object::Attach(std::unique_ptr<Component> component, std::uint32_t kinds) {
  Component& attached = *component;
  attached.kinds_ = kinds;
  this->kinds |= kinds;
  components.push_back(std::move(component));
  attached.Settle_();
  return attached;
}

// ---- showing and hiding
void Object::Show() {
  wanted = true;
  Settle();
}

void Object::Hide() {
  wanted = false;
  Settle();
}

void Object::Settle() {
  // A hook that calls Show, Hide or Destroy ends up here. It has changed what Wanted says, and the
  // loop already running sees that at its next test.
  if (settling) return;
  settling = true;
  for (int turns = 0; Wanted() != shown; ++turns) {
    if (turns >= kMostObjectTurns && !shown) {
      LogError(name + " keeps showing and hiding itself");
      break;
    }
    shown = !shown;
    if (!shown) {
      ++showing;
      if (hasTasks) SweepTasksThisFrame();
    }
    SettleComponents();
    // shown is flipped before this, because the Wanted of a child asks its parent. The copy is
    // needed since hooks may add or move children.
    if (!children.empty())
      for (Object* child : Children())
        if (!child->dead) child->Settle();
  }
  settling = false;
  if (dying || parent) FinishDestroyingAbove();
}

// When a hook hides what is being shown, the rest is not switched on; what is being hidden is switched off to the end.
void Object::SettleComponents() {
  for (std::size_t i = 0; i < components.size() && (Wanted() || !shown); ++i)
    if (components[i]) components[i]->Settle_();
}

// ---- destroying
void Object::Destroy() {
  if (std::exchange(dying, true)) return;
  Settle();
}

// A Destroy that came from a hook has waited until no hook of the dying tree was running.
void Object::FinishDestroyingAbove() {
  Object* ending = nullptr;
  // The last match on the way up is the topmost, so a dying child of a dying parent ends with the
  // whole tree.
  for (Object* object = this; object; object = object->parent)
    if (object->dying && !object->dead) ending = object;
  if (ending && !ending->RunsHooks()) ending->FinishDestroying();
}

bool Object::RunsHooks() const {
  if (settling) return true;
  for (const auto& component : components)
    if (component && component->turning_) return true;
  for (const auto& child : children)
    if (child->RunsHooks()) return true;
  return false;
}

// Every OnDestroy runs before the first Die, so no hook meets a tree that is partly gone. parent
// is cleared last, as TakeFromParent needs it; BuryObject must therefore keep the memory for now.
void Object::FinishDestroying() {
  std::vector<Object*> ended;
  RunDestroyHooks(ended);
  for (Object* object : ended) {
    for (const auto& component : object->components)
      if (component) component->Die();
    object->Die();
  }
  BuryObject(TakeFromParent());
  parent = nullptr;
}

void Object::RunDestroyHooks(std::vector<Object*>& ended) {
  dying = dead = true;
  ended.push_back(this);
  for (std::size_t i = 0; i < components.size(); ++i)
    if (Component* component = components[i].get(); component && std::exchange(component->created_, false))
      GuardHook("OnDestroy", *component, [&] { component->OnDestroy(); });
  for (std::size_t i = 0; i < children.size();) {
    if (children[i]->dead) {
      ++i;
      continue;
    }
    children[i]->RunDestroyHooks(ended);
    // It may also have reordered them: if the hook of a calls SetFirst on c, then a, b, c becomes
    // c, a, b, and going on at index 1 would miss c.
    i = 0;  // a hook may have saved a sibling by moving it out
  }
}

bool Object::Ending() const {
  for (const Object* object = this; object; object = object->parent)
    if (object->dying) return true;
  return false;
}

// ---- family
std::vector<std::unique_ptr<Object>>& Object::Siblings() const { return parent ? parent->children : SceneRoots(); }

std::unique_ptr<Object> Object::TakeFromParent() {
  auto& siblings = Siblings();
  const auto place = std::find_if(siblings.begin(), siblings.end(), [this](auto& each) { return each.get() == this; });
  std::unique_ptr<Object> self = std::move(*place);
  siblings.erase(place);
  return self;
}

void Object::SetParent(Object* newParent, bool keepPose) {
  const Vec2 world = World();
  const Surroundings before(parent), after(newParent);
  Object* oldParent = parent;
  if (!MoveInto(newParent)) return;
  if (keepPose) {
    SetWorld(world);
    // From a parent scaled 2 to one scaled 4, the object's own scale is multiplied by 2 / 4 = 0.5.
    scale = scale * after.RatioTo(before);
    // From a parent at 90 to one at 30, an angle of 10 becomes 60 + 10 = 70; both make 100 in the
    // world. If just one parent is mirrored, the own angle changes sign.
    const float turned = after.Turn(before.angle - after.angle);
    angle = turned + (before.mirrors == after.mirrors ? angle : -angle);
  } else {
    position = {};
  }
  Settle();
  if (oldParent) oldParent->FinishDestroyingAbove();  // it may have waited for a hook of this one
}

// Not settled yet: a first showing must find the object in its place.
bool Object::MoveInto(Object* newParent) {
  if (dead) return false;
  for (const Object* above = newParent; above; above = above->parent)
    if (above == this) throw std::logic_error(name + " cannot be inside itself");
  if (newParent && newParent->Ending()) {
    Destroy();
    return false;
  }
  std::unique_ptr<Object> self = TakeFromParent();
  parent = newParent;
  Siblings().push_back(std::move(self));
  return true;
}

void Object::SetIndex(int index) {
  if (dead) return;
  auto& siblings = Siblings();
  std::unique_ptr<Object> self = TakeFromParent();
  // The index counts without the object: in a, b, c, d, index 2 for a gives b, c, a, d. It must
  // not exceed the number of other siblings.
  siblings.insert(index < 0 ? siblings.end() : siblings.begin() + index, std::move(self));
}

Object& Object::Root() {
  Object* object = this;
  while (object->parent) object = object->parent;
  return *object;
}

std::vector<Object*> Object::Children() const {
  std::vector<Object*> list;
  list.reserve(children.size());
  for (const auto& child : children) list.push_back(child.get());
  return list;
}

Object* Object::FindPart(std::string_view wantedName) {
  // The list grows while it is walked, which makes the search breadth first: the nearest match
  // wins, then the earlier sibling.
  std::vector<Object*> level{this};
  for (std::size_t i = 0; i < level.size(); ++i)
    for (const auto& child : level[i]->children) {
      if (child->name == wantedName) return child.get();
      level.push_back(child.get());
    }
  return nullptr;
}

Object& Object::Part(std::string_view wantedName) {
  if (Object* part = FindPart(wantedName)) return *part;
  throw std::runtime_error(name + " has no part " + std::string(wantedName));
}

// ---- places
Vec2 Object::ToWorld(Vec2 point) const {
  // Scale, turn, then shift, from the inside out: at (10, 0) with scale 2 and no turn, (3, 4)
  // becomes (16, 8).
  for (const Object* object = this; object; object = object->parent)
    point = object->position + (point * object->scale).Turned(object->angle);
  return point;
}

Vec2 Object::ToLocal(Vec2 world) const {
  // Undoes ToWorld from the outermost parent inwards: (16, 8) becomes (6, 8), then (3, 4). An axis
  // scaled to 0 gives 0.
  const Vec2 inParent = parent ? parent->ToLocal(world) : world;
  const Vec2 turned = (inParent - position).Turned(-angle);
  return {scale.x != 0 ? turned.x / scale.x : 0, scale.y != 0 ? turned.y / scale.y : 0};
}

Vec2 Object::World() const { return parent ? parent->ToWorld(position) : position; }
void Object::SetWorld(Vec2 place) { position = parent ? parent->ToLocal(place) : place; }

float Object::WorldAngle() const {
  float sum = angle;
  // An angle of 10 below a parent at 30 with scale (-1, 1) gives 30 - 10 = 20.
  for (const Object* above = parent; above; above = above->parent)
    sum = above->angle + (above->scale.x * above->scale.y < 0 ? -sum : sum);  // a mirror turns the other way
  return sum;
}

float Object::RestScale() const {
  float product = 1;
  for (const Object* object = this; object; object = object->parent) product *= object->restScale;
  return product;
}

Vec2 Object::WorldScale() const {
  Vec2 product{1, 1};
  for (const Object* object = this; object; object = object->parent) product = product * object->scale;
  return product;
}
