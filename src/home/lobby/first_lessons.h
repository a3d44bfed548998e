// The lessons that begin on the home screen.
#pragma once
#include "core/ids/home.h"

// The chest of idle rewards opens earlier in its lesson than later on.
inline constexpr double kLeastAfkSecondsInLesson = 60;

// The one that the player's progress calls for, with what he needs for it. False: none began. After a battle that led
// somewhere only the one about growing stronger may.
bool CheckTutorials(HomeNavigation target);
