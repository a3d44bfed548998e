// What the castle has earned while nobody played, to be claimed once.
#pragma once

void OpenIdleRewards();
