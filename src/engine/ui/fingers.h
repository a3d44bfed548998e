// Turns what fingers do into presses, taps and drags.
#pragma once
#include "engine/ui/touchable.h"

void PutFinger(int id, Vec2 pixel);
void MoveFinger(int id, Vec2 pixel);
void LiftFinger(int id, Vec2 pixel);
void LoseFingers();    // the phone took them away
void ForgetFingers();  // another game begins

const Finger* FindFinger(int id);  // as it is now; null once it is lifted
