// A band along a path: lightning, beams, trails. Its edges are smooth, and its corners are sharp as ink draws them.
#pragma once
#include <span>
#include <vector>

#include "engine/base/color.h"
#include "engine/base/vec2.h"

struct RibbonPoint {  // all in pixels
  Vec2 at;
  float width = 0;
  Color color;
};

struct RibbonPicture {        // repeated along the band, from its start to its end
  float length = 1;           // pixels of one picture
  float shift = 0;            // pixels by which it has moved towards the end
  float left = 0, right = 1;  // the part of the texture that is repeated
};

struct RibbonVertex {
  Vec2 at;
  Color color;
  Vec2 texture;
};

struct RibbonMesh {
  std::vector<RibbonVertex> vertices;
  std::vector<int> triangles;  // three indices each
  void Clear() { vertices.clear(), triangles.clear(); }
};

// `soft` is over how many pixels its edges fade.
void AddRibbon(RibbonMesh& mesh, std::span<const RibbonPoint> path, float soft);
void AddRibbon(RibbonMesh& mesh, std::span<const RibbonPoint> path, const RibbonPicture& picture);
