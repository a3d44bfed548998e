// Fills shapes in memory, for devices without a graphics card: SDL alone takes ten times as long.
#pragma once
#include "engine/draw/ribbon.h"
#include "engine/draw/soft_copy.h"

void SoftFill(const RibbonMesh& mesh, const SoftArea& area);  // in the colours of its corners
void SoftFill(const RibbonMesh& mesh, const SoftPicture& picture, const SoftArea& area);  // with it, in their tints
void SoftFill(const SoftArea& area, Color color);                                         // all of it
