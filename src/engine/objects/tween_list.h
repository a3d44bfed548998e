// The tweens that run, for the frame and the scheduler.
#pragma once
#include <cstdint>

void StepTweens();
bool TweenRuns(std::uint32_t tween);
