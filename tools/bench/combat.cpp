// What a battle shows for a moment: 10,000 effects, hits and numbers, shown and gone again. After the first round all
// of it must come from the pools, without a single allocation.
#include <atomic>
#include <cstdlib>
#include <new>

#include "bench.h"
#include "core/effects/effect_controller.h"
#include "engine/objects/clock.h"
#include "engine/objects/frame.h"

namespace {
constexpr int kShown = 10'000, kInFrame = 20;  // a rocket into a crowd, again and again
std::atomic<std::int64_t> allocations = 0;
}  // namespace

void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {
struct Cost {
  std::int64_t allocations = 0;
  double microseconds = 0;  // for each thing that was shown, its frames included
};

// Round after round until all have gone; the first two fill the pools.
Cost Play(const std::function<void(Vec2 place, int index)>& show) {
  const auto round = [&] {
    for (int i = 0; i < kShown; ++i) {
      show({float(i % 7) - 3, float(i % 11) - 5}, i);
      if (i % kInFrame == kInFrame - 1) RunFrame();
    }
    for (int i = 0; i < 5 * Time::rate; ++i) RunFrame();
  };
  round(), round();
  const std::int64_t before = allocations;
  Cost cost;
  cost.microseconds = Milliseconds(round) * 1000 / kShown;
  cost.allocations = allocations - before;
  return cost;
}

void PrintCost(const std::string& what, const Cost& cost, double atMost) {
  Print(what, cost.microseconds, "us each", {.atMost = atMost});
  Print(what + ", new memory", double(cost.allocations), "times", {.atMost = 0});
}

const Measurement kCombat("combat", [](const Words&) {
  ResetEngine();
  EffectController& effects = Object::Instantiate("models/effect_controller").Get<EffectController>();
  PrintCost("effects", Play([&](Vec2 place, int) { effects.SpawnFx("effects/hit", place); }), 20);
  PrintCost("damage texts", Play([&](Vec2 place, int i) {
              effects.ShowTextDamage(place, HitResult{.damage = float(i % 150), .isCrit = i % 9 == 0});
            }),
            5);
  ResetEngine();

  int number = 0;
  const auto paint = [&] { PaintText("-" + std::to_string(1000 + number++ * 7), {.style = "crit", .size = 44}, 1.5f); };
  for (int i = 0; i < 100; ++i) paint();  // finds the digits
  Print("painting a number for the first time", Median(99, [&] { return Milliseconds(paint) * 1000; }), "us",
        {.atMost = 150});
});
}  // namespace
