#include "bench.h"
#include "core/ids/gears.h"
#include "core/ids/units.h"
#include "data/records/user_gear_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_turret_data.h"
#include "data/user_data.h"
#include "engine/objects/object.h"
#include "engine/platform/store.h"

namespace {
template <class Id>
void ForEach(void (*give)(Id id)) {
  for (const auto& [id, name] : NamesOf(Id()).All())
    if (id != 0) give(Id(id));
}

// Everything there is, as after years of play.
void MakeRich() {
  static UserData& user = User();
  ForEach<HeroID>([](HeroID id) { user.heroes.ReceiveHero(id, Quality::MYTHIC, 300); });
  ForEach<TurretID>([](TurretID id) { user.turrets.ReceiveTurret(id, Quality::MYTHIC, 300); });
  ForEach<ItemType>([](ItemType type) { user.items.Receive(type, 1000); });
  ForEach<GemstoneID>([](GemstoneID id) { user.items.ReceiveGemstone(id, 1000); });
  ForEach<GearID>([](GearID id) { user.gears.ReceiveGear(id, 1000); });
}

double SaveAll() {
  for (const std::string& key : PlayerStore().Keys("data_user_"))
    PlayerStore().Set(key, "");  // so that all are written
  return Milliseconds([] { User().Save(true); });
}

double LoadAll() {
  User().Forget();
  return Milliseconds([] { User().Load(); });
}

const Measurement kSave("save", [](const Words&) {
  const BenchFolder folder("save");
  OpenPlayerStore(folder.path);
  Object::Instantiate("config/game_config");  // says what a new player has
  User().Load();
  MakeRich();
  Print("a rich player's save", double(User().GetJsonUserData().size()) / 1000, "KB");
  Print("save all records", Median(30, SaveAll), "ms", {.atMost = 10});
  Print("load all records", Median(5, LoadAll), "ms");
  ClosePlayerStore();
});
}  // namespace
