// For whoever puts another screen, or another of its parts, in the place of what shows.
#pragma once

// Call it before the change. What shows now fades out over it in a tenth of a second. That is only a picture: fingers
// meet what comes from the first moment on.
void FadeFromHere();

void FollowScreenSize();  // at once, when a scene takes another part of the window
