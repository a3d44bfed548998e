// For whoever puts another screen, or another of its parts, in the place of what shows.
#pragma once

class Object;
struct DrawItem;

// Call it before the change. What shows now stays until all that comes is painted, then it fades out in a tenth of a
// second. It is only a picture: until it has gone, fingers reach nothing. Who leads from part to part, as a row of
// tabs, may go on meanwhile.
void FadeFromHere(const Object* goesOn = nullptr);
bool IsAwaited(const DrawItem& item);  // it is there, but can't be seen yet, or hardly
bool IsAnythingChanging();             // awaited, or fading in
bool IsComing(const DrawItem& item);   // in addition to what shows, and it lies over that already

void FollowScreenSize();  // at once, when a scene takes another part of the window
