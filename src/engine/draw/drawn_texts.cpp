#include "engine/draw/drawn_texts.h"

#include "engine/base/recent.h"

namespace {
constexpr std::size_t kShort = 8;  // letters: a number
// In square canvas units. Half of it is kept for certain: the tenths of a long rest, and what else counts.
constexpr std::size_t kRoom = 1'200'000;

struct ByText {
  std::size_t operator()(const LookedText& looked) const { return std::hash<std::string>()(looked.text); }
};
using KeptTexts = RecentCache<LookedText, std::shared_ptr<DrawnText>, ByText>;

KeptTexts& Kept() {
  static auto& kept = *new KeptTexts(kRoom);
  return kept;
}
}  // namespace

std::shared_ptr<DrawnText> TakeDrawnText(const LookedText& wanted) {
  if (const auto* known = Kept().Find(wanted)) return *known;
  auto drawn = std::make_shared<DrawnText>(DrawnText{wanted, PaintText(wanted.text, wanted.look, wanted.density), {}});
  if (wanted.text.size() > kShort) return drawn;
  const Vec2 size = drawn->picture.size;
  return Kept().Add(wanted, std::move(drawn), std::size_t(size.x * size.y));
}

void ForgetDrawnTexts() { Kept().Clear(); }
