#include "engine/animation/clips.h"

#include "engine/objects/model.h"

COMPONENT(Clips)
void StepClips() {}
