/*
 * Lays the motions of clips over the rest poses of objects. Find collects the objects that a clip
 * names; after that each Set first takes over what others changed since the last one, then writes
 * rest and motion together and remembers the result for the next comparison.
 */
#include "engine/animation/moved_objects.h"

#include <algorithm>

#include "engine/animation/clips.h"
#include "engine/draw/frames.h"
#include "engine/draw/view.h"
#include "engine/objects/engine_access.h"

namespace {
// What fades an object: its group, or the picture of one that has nothing below it.
float* AlphaOf(const Object& object) {
  // The group comes first, as it fades what lies below as well.
  if (auto* group = object.Find<Group>()) return &group->alpha;
  auto* visual = EngineAccess::Children(object).empty() ? object.Find<Visual>() : nullptr;
  return visual ? &visual->tint.a : nullptr;
}

float LocalUnits(const Object& object) {
  return object.Parent() && object.Parent()->FindAbove<Canvas>() ? 1 : 1 / kUnitsInWorldUnit;
}
}  // namespace

MovedObjects::Pose MovedObjects::PoseOf(const Object& object) {
  const float* alpha = AlphaOf(object);
  return {object.position, object.scale, object.angle, alpha ? *alpha : 1, EngineAccess::IsWanted(object)};
}

void MovedObjects::Find(Object& root, const Clip& clip) {
  // Each clip is searched for once, so objects added later under its names are not picked up.
  if (std::find(found.begin(), found.end(), &clip) != found.end()) return;
  found.push_back(&clip);
  for (const auto& [part, curves] : clip.parts) {
    Object* object = part == kRoot ? &root : root.FindPart(part.Text());
    if (!object) continue;
    // Must come before PoseOf, which reads the alpha through it.
    if (!curves.alpha.Empty() && !AlphaOf(*object)) object->Add<Group>();
    const auto isSame = [object](const Moved& moved) { return moved.object.Get() == object; };
    if (std::any_of(all.begin(), all.end(), isSame)) continue;
    const Pose pose = PoseOf(*object);
    all.push_back({part, *object, LocalUnits(*object), pose, pose});
  }
}

// What another has changed since is taken over into the rest.
void MovedObjects::Follow(Moved& moved, const Pose& now) {
  // With rest 10, set to 15 and now found at 17, the rest becomes 12. Scale, alpha and shown are
  // taken as they are found instead.
  moved.rest.position += now.position - moved.set.position;
  moved.rest.angle += now.angle - moved.set.angle;
  if (now.scale != moved.set.scale) moved.rest.scale = now.scale;
  if (now.alpha != moved.set.alpha) moved.rest.alpha = now.alpha;
  if (now.shown != moved.set.shown) moved.rest.shown = now.shown;
}

void MovedObjects::Move(const Clips& clips) {
  for (std::size_t i = 0; i < all.size(); ++i)  // showing runs hooks, and those may play another clip
    Set(i, clips.MotionOf(all[i].part));
}

void MovedObjects::ToRest() {
  for (std::size_t i = 0; i < all.size(); ++i) Set(i, {});
}

void MovedObjects::Set(std::size_t index, const Motion& motion) {
  Moved& moved = all[index];
  Object* object = moved.object.Get();
  if (!object) return;
  float* alpha = AlphaOf(*object);  // looked up once: this runs for every moved object in every frame
  Follow(moved, {object->position, object->scale, object->angle, alpha ? *alpha : 1, EngineAccess::IsWanted(*object)});
  const Pose& rest = moved.rest;
  // The root keeps its own shown, whatever the clip says.
  moved.set = {rest.position + motion.at * moved.units, rest.scale * motion.scale, rest.angle + motion.angle,
               rest.alpha * motion.alpha, moved.part == kRoot ? rest.shown : motion.shown.value_or(rest.shown)};
  object->position = moved.set.position;
  object->scale = moved.set.scale;
  object->angle = moved.set.angle;
  if (alpha) *alpha = moved.set.alpha;
  // Stays last: hooks run from here may make the list grow, and then the reference to this entry
  // would no longer hold.
  if (moved.set.shown != EngineAccess::IsWanted(*object)) object->SetShown(moved.set.shown);
}
