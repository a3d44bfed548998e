// A place for a hero on the castle's wall, as the popup shows it that tells of a new one: cells/castle_slot.
#pragma once
#include "engine/engine.h"

class ObjHeroSlot : public Component {
public:
  void SetLock(bool isLocked);
  void BeginUnlock();  // the lock springs open, with a sound, and is gone

  FIELDS(objUnlocked, lock)
  void OnCreate() override;

private:
  Ref<Object> objUnlocked;
  Ref<Clips> lock;
};
