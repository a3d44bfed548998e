/*
 * Shows one chest in the colours of its kind and plays its clips. Load paints the sprites, while
 * the moves only start a clip; the marks inside the clips set off sounds, sparks and `opened`. A
 * screen that waits for the contents connects to that signal instead of counting time.
 */
#include "shop/chests/big_chest.h"

#include "engine/ui/widget_sound.h"

COMPONENT(BigChest)

namespace {
const char* ColorOf(ChestDetailType chest) {
  switch (chest) {
    case ChestDetailType::DELUXE: return "elite";
    case ChestDetailType::DELUXE_SUPER: return "mythic";
    case ChestDetailType::GEARS_BY_GEM: return "tarn";
    case ChestDetailType::GEARS: return "amber";
    case ChestDetailType::GEMSTONE_RARE: return "moss";
    case ChestDetailType::GEMSTONE_ROYALE: return "wine";
  }
  return "peat";
}
}  // namespace

void BigChest::OnCreate() {
  object.Get<Clips>().marked.Connect(*this, [this](const ClipMark& mark) {
    if (mark.name == "tremble") return PlayWidgetSound("sfx_chest_rattle");
    // Any mark not named tremble counts as the opening, so a clip with two such marks tells
    // `opened` twice.
    sparks->Play();
    PlayWidgetSound("sfx_chest_open");
    opened();
  });
}

void BigChest::Load(ChestDetailType newChest) {
  chest = newChest;
  const std::string color = ColorOf(chest);
  lid->sprite = "icon/chest_lid?color=" + color;
  body->sprite = "icon/chest_body?color=" + color;
  inside->sprite = "icon/chest_inside?color=" + color;
}

void BigChest::Land() {
  object.Show();
  object.Get<Clips>().Play("land");
}

void BigChest::Burst() { object.Get<Clips>().Play("burst"); }

void BigChest::Spring() {
  object.Show();
  object.Get<Clips>().Play("spring");
}

void BigChest::Leave() {
  Clips& clips = object.Get<Clips>();
  clips.Play("leave", {.track = 1});
  After(clips.Length("leave"), [this] { object.Hide(); });
}
