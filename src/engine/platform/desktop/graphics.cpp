#include "engine/platform/graphics.h"

#include <SDL.h>
#include <malloc.h>

#include <filesystem>
#include <string>

float SmallSprite() { return 12'000; }
float QuickSprite() { return .2f; }

void PrepareMemoryForPictures() {
  // Those of this size go back to the system, where others would leave holes in the heap.
  mallopt(M_MMAP_THRESHOLD, 1 << 20);
  mallopt(M_TRIM_THRESHOLD, 8 << 20);  // smaller ones are painted where the last one was: new memory takes longer
  mallopt(M_ARENA_MAX, 2);             // else each thread that painted a sprite leaves a heap of its own behind
}

void GiveBackMemoryOfPictures() { malloc_trim(0); }

// An OpenGL that is only asked whether it has a card keeps 60 MB for good.
bool MayHaveCard() {
  if (std::string_view(SDL_GetPlatform()) != "Linux") return true;
  const auto exists = [](const char* device) { return std::filesystem::exists(device); };
  return exists("/dev/dri") || exists("/dev/nvidiactl") || exists("/dev/dxg");
}

// An OpenGL without a card behind it draws many times slower than we do.
bool IsCard(SDL_Renderer* renderer) {
  SDL_RendererInfo info;
  if (SDL_GetRendererInfo(renderer, &info) != 0 || !(info.flags & SDL_RENDERER_ACCELERATED)) return false;
  if (!std::string_view(info.name).starts_with("opengl")) return true;
  constexpr unsigned kRendererName = 0x1F01;
  const auto textOf = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
  const std::string name = textOf && textOf(kRendererName) ? textOf(kRendererName) : "";
  return name.find("llvmpipe") == name.npos && name.find("softpipe") == name.npos && !name.starts_with("Software");
}
