#include "core/widgets/obj_hero_slot.h"

#include "core/audio_tag.h"
#include "engine/ui/widget_sound.h"

COMPONENT(ObjHeroSlot)

void ObjHeroSlot::OnCreate() {
  lock->marked.Connect(*this, [](const ClipMark&) { PlayWidgetSound(AudioTag::SFX_POWER_UP); });
  lock->ended.Connect(*this, [this](const std::string&) { SetLock(false); });
}

void ObjHeroSlot::SetLock(bool isLocked) {
  objUnlocked->SetShown(!isLocked);
  lock->object.SetShown(isLocked);
}

void ObjHeroSlot::BeginUnlock() { lock->Play("unlock"); }
