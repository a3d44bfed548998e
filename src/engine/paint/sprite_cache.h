// Painted sprites on disk, kept between runs. It never does harm: what can't be read is painted again, what can't be
// written is not kept, and several games may use one folder at once.
#pragma once
#include <optional>

#include "engine/paint/sprites.h"

// From any thread. The key tells all that the picture depends on.
std::optional<SpritePicture> LoadPainted(const std::string& key);
void KeepPainted(const std::string& key, const SpritePicture& picture);
bool KeepsPainted();    // false once a file could not be written
bool HasSpriteCache();  // and there is a folder for them

// The pixels, then width and height.
TexturePixels ToList(const SpritePicture& picture);
SpritePicture FromList(TexturePixels list);  // one that is no picture gives an empty one

std::uint64_t Fingerprint(std::string_view text);
