#include "core/effects/base_effect.h"

#include "engine/animation/clips.h"
#include "engine/effects/particles.h"
#include "engine/objects/model.h"

COMPONENT(BaseEffect)

void BaseEffect::OnCreate() {
  if (Particles* particles = object.Find<Particles>()) particles->done.Connect(*this, [this] { object.Hide(); });
}

void BaseEffect::OnEnable() {
  if (lifeTime > 0) After(lifeTime, [this] { object.Hide(); });
}

void BaseEffect::End() {
  if (Clips* clips = object.Find<Clips>(); clips && clips->Has("end")) clips->Play("end", {.loop = false});
  if (Particles* particles = object.Find<Particles>())
    particles->Stop();
  else
    object.Hide();
}

void BaseEffect::Follow(Object& unit, Vec2 newAway) {
  isFollowing = true;
  followed = unit;
  away = newAway;
  object.SetWorld(unit.World() + away);
  object.scale = object.scale * unit.WorldScale().y;
}

void BaseEffect::OnLateFrame() {
  if (!isFollowing) return;
  if (followed && followed->Shown())
    object.SetWorld(followed->World() + away);
  else
    object.Hide();
}
