/*
 * Spins a reel by moving a place along a strip of icon ids. StartRun builds the strip, Run takes
 * the place from its end back to 0, and ShowFrom draws the icons around each place. Rest has to
 * come before the first StartRun, which needs its icons and its ids.
 */
#include "events/slot_machine/slot_machine_column.h"

COMPONENT(SlotMachineItem)
COMPONENT(SlotMachineColumn)

void SlotMachineItem::SetIcon(const SlotIconLook& icon) {
  tile->sprite = "ui/cell?color=" + icon.color;
  imgIcon->object.SetShown(!icon.sprite.empty());
  look->object.SetShown(!icon.puppet.empty());
  if (icon.puppet.empty())
    imgIcon->sprite = icon.sprite;
  else
    look->puppet = icon.puppet;
}

void SlotMachineColumn::Rest(const std::vector<SlotIconLook>& allIcons, const Stop& ids) {
  icons = allIcons;
  strip.assign(ids.begin(), ids.end());
  ShowFrom(0);
}

void SlotMachineColumn::StartRun(const Stop& ids, float speed) {
  constexpr int kPassing = 16;
  std::vector<int> next(ids.begin(), ids.end());
  for (int i = 0; i < kPassing; ++i) next.push_back(looks.Index(int(icons.size())));
  // The strip's first three are what a resting reel shows, so the run starts without a jump.
  next.insert(next.end(), strip.begin(), strip.begin() + std::ssize(ids));
  strip = std::move(next);
  Start(Run(speed));
}

// It winds up a little, runs, slows down past its stop and springs back.
Routine SlotMachineColumn::Run(float speed) {
  struct Leg {
    float to, seconds;
    Ease ease;
  };
  // With 3 + 16 + 3 = 22 ids the run starts at 19, winds up to 19.25, races to 4, overshoots to
  // -0.2 and settles at 0, on the new stop.
  float from = float(strip.size() - std::tuple_size_v<Stop>);
  const std::vector<Leg> legs{{from + .25f, .2f, Ease::OUT_QUAD},
                              {4, .9f, Ease::LINEAR},
                              {-.2f, .5f, Ease::OUT_QUAD},
                              {0, .15f, Ease::IN_OUT_QUAD}};
  for (const Leg& leg : legs) {
    const TweenStep turn = [this, from, to = leg.to](float part) { ShowFrom(std::lerp(from, to, part)); };
    const TweenOptions options{.ease = leg.ease};
    co_await Animate(object, leg.seconds / speed, turn, options);
    from = leg.to;
  }
  spinDone();
}

void SlotMachineColumn::ShowFrom(float place) {
  // Rounds down, also below zero: -0.2 gives index -1, which wraps to 21 of 22 and stands at 1.8
  // times the pitch. At 19.25 the fourth item wraps from 22 to 0.
  const int first = int(std::floor(place)), length = int(strip.size());
  for (int index = first; const Ref<SlotMachineItem>& item : items) {
    item->SetIcon(icons.at(std::size_t(strip[std::size_t((index + length) % length)])));
    item->object.position.y = (1 + place - float(index)) * pitch;
    ++index;
  }
}
