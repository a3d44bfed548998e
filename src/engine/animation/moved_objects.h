// The objects that a clip moves by their names: a toast, a chest, a card. Others may move them too; then that is their
// new rest.
#pragma once
#include "engine/animation/clip.h"
#include "engine/objects/object.h"

class Clips;

class MovedObjects {
public:
  void Find(Object& root, const Clip& clip);  // those that it names and that are there
  void Move(const Clips& clips);
  void ToRest();

private:
  struct Pose {
    Vec2 position, scale{1, 1};
    float angle = 0, alpha = 1;
    bool shown = true;
  };
  struct Moved {
    PartName part;
    Ref<Object> object;
    float units;     // of its place in one canvas unit
    Pose rest, set;  // how it was, and how it was left here
  };
  std::vector<Moved> all;
  std::vector<const Clip*> found;  // whose objects are in `all`

  static Pose PoseOf(const Object& object);
  static void Follow(Moved& moved, const Pose& now);
  void Set(std::size_t index, const Motion& motion);
};
