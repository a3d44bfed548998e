// What fills the whole screen is painted for screens of the usual heights. On a higher one it is stretched. Where the
// land goes on at both sides, more of it is painted.
#pragma once

void SetGroundSize(float screenHeight, bool isWide);  // in canvas units; what is painted already is stretched to it
void ForgetGrounds();                                 // for them to be painted for that size
