// What the castle has earned while nobody played, to be claimed once.
#pragma once

constexpr double kLeastIdleSeconds = 300;  // less is not worth a look

void OpenIdleRewards();
