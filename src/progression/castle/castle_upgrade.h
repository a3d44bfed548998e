// The three ways in which the castle grows: its walls, how much MP it holds, how fast MP comes back.
#pragma once
#include "progression/upgrade_button.h"

Offer CastleLevelOffer();
Offer MaxMpOffer();
Offer RegenMpOffer();
