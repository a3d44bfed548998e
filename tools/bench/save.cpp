#include <filesystem>

#include "bench.h"
#include "core/ids/gears.h"
#include "data/user_data.h"
#include "engine/objects/object.h"
#include "engine/platform/store.h"

namespace {
// Everything there is, as after years of play.
void MakeRich(UserData& user) {
  for (const auto& [type, name] : NamesOf(ItemType()).All()) user.items.Receive(ItemType(type), 1000);
  for (const auto& [id, name] : NamesOf(GemstoneID()).All())
    if (id != 0) user.items.ReceiveGemstone(GemstoneID(id), 1000);
  for (const auto& [id, name] : NamesOf(GearID()).All())
    if (id != 0) user.gears.ReceiveGear(GearID(id), 1000);
}

const Measurement kSave("save", [](const Words&) {
  const auto folder = std::filesystem::temp_directory_path() / "fellmarch_bench_save";
  std::filesystem::remove_all(folder);
  OpenPlayerStore(folder);
  UserData& user = GameData::userData;
  Object::Instantiate("config/game_config");  // says what a new player has
  user.Load();
  MakeRich(user);
  Print("a rich player's save", double(user.WholeSave().size()) / 1000, "KB");
  Print("save all records",
        Median(50,
               [&] {
                 ++user.profile.countShowRate;
                 return Milliseconds([&] { user.Save(true); });
               }),
        "ms", {.atMost = 10});
  Print("save one record",
        Median(50,
               [&] {
                 user.guild.PlayGuildBoss();
                 return Milliseconds([&] { user.Save(true); });
               }),
        "ms");
  Print("load all records",
        Median(5,
               [&] {
                 GameData::userData = UserData();
                 return Milliseconds([&] { user.Load(); });
               }),
        "ms");
  ClosePlayerStore();
  std::filesystem::remove_all(folder);
});
}  // namespace
