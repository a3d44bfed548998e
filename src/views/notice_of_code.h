// The code of the player's account is all that brings him back when the phone is gone. He is told when he links one,
// and at home if the game has ended before he could answer.
#pragma once
#include "engine/objects/component.h"

void CopyCode();        // and says so
Action NoticeOfCode();  // none where there is no code, and once he has been told
