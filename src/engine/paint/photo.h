// Pictures from outside, such as players' photos.
//   if (AddPhoto("photo/1", answer.body, {78, 78})) image.sprite = "photo/1";
#pragma once
#include "engine/paint/sprites.h"

// Makes a sprite of the bytes of a PNG or JPEG. False: they are no picture.
bool AddPhoto(const std::string& name, const std::string& file, Vec2 size);

SpritePicture ReadPhoto(const std::string& file);  // empty when it is none
