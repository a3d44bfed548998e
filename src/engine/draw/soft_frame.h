// A frame that is drawn in memory. What is drawn is only noted at first; then it is painted where it differs from the
// frame before. A screen that rests costs next to nothing.
#pragma once
#include <memory>

#include "engine/draw/soft_copy.h"
#include "engine/draw/soft_fill.h"

struct SoftOrder {  // to draw one thing
  SoftBox box;      // outside of it nothing is drawn
  Color tint;
  std::shared_ptr<const SoftPicture> picture;  // none: only colours
  SoftMapping mapping;                         // of the picture, when there is no mesh
  std::shared_ptr<const RibbonMesh> mesh;      // its own colours take the place of the tint
};

class SoftFrame {
public:
  void Begin(int width, int height, Color behind);
  void Add(SoftOrder order);
  const std::vector<SoftBox>& Paint(const SoftArea& onto);  // tells where it changed something
  void Forget() { painted.clear(); }                        // all is painted anew ...
  bool IsForgotten() const { return painted.empty(); }      // ... in the next frame

private:
  using Fingerprints = std::vector<std::uint64_t>;  // for each tile one of all that is drawn in it

  SoftBox whole{};
  int columns = 0;  // of tiles
  Color behind;
  std::vector<SoftOrder> orders;
  Fingerprints noted, painted;
  std::vector<SoftBox> changed;

  void FindChanged();
  void PaintBox(const SoftArea& area) const;
};
