// Who owns what lasts. Routines, delays, tweens, listeners and contacts end with their owner; all of them ask a Lease.
#pragma once
#include <string>

#include "engine/objects/ref.h"

class Component;

class Lease {
public:
  enum Until {
    HIDDEN,    // ends when the owner's object is hidden or destroyed
    DISABLED,  // what OnEnable begins ends at OnDisable, everything else with the component
  };
  Lease() = default;
  Lease(Component& owner, Until until);
  bool Valid() const;
  Component* Owner() const { return owner.Get(); }
  std::string OwnerName() const;  // for messages

private:
  Ref<Component> owner;
  std::uint32_t showing = 0, enabled = 0;  // which showing and enabling of the owner; 0: does not matter
};
