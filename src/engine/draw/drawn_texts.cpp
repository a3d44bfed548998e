#include "engine/draw/drawn_texts.h"

#include "engine/base/recent.h"

namespace {
constexpr std::size_t kShort = 8;   // letters: a number
constexpr std::size_t kKept = 800;  // half of them for certain: the tenths of half a minute, and what else counts

struct ByText {
  std::size_t operator()(const LookedText& looked) const { return std::hash<std::string>()(looked.text); }
};
using KeptTexts = RecentCache<LookedText, std::shared_ptr<DrawnText>, ByText>;

KeptTexts& Kept() {
  static auto& kept = *new KeptTexts(kKept);
  return kept;
}
}  // namespace

std::shared_ptr<DrawnText> TakeDrawnText(const LookedText& wanted) {
  if (const auto* known = Kept().Find(wanted)) return *known;
  auto drawn = std::make_shared<DrawnText>(DrawnText{wanted, PaintText(wanted.text, wanted.look, wanted.density), {}});
  return wanted.text.size() > kShort ? drawn : Kept().Add(wanted, std::move(drawn), 1);
}

void ForgetDrawnTexts() { Kept().Clear(); }
