// What fills the whole screen is painted for screens of the usual heights. On a higher one it is stretched.
#pragma once

void SetGroundHeight(float screen);  // in canvas units, whenever the window's size changes
