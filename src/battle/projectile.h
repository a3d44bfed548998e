// What steers a bullet's model by itself. Both kinds of battle show the same models; one that carries its bullets along
// a way of its own switches this off.
#pragma once
#include "engine/objects/object.h"

class Projectile : public Component {};
