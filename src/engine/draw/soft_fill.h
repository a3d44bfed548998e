// Fills shapes without a picture in memory, for devices without a graphics card: SDL alone takes ten times as long.
#pragma once
#include "engine/draw/ribbon.h"
#include "engine/draw/soft_pixels.h"

void SoftFill(const RibbonMesh& mesh, const SoftArea& area);  // in the colours of its corners
void SoftFill(const SoftArea& area, Color color);             // all of it
