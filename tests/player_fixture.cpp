#include "player_fixture.h"

#include <stdlib.h>

#include "core/audio_manager.h"
#include "core/game_config.h"
#include "core/master_info.h"
#include "engine/base/device_clock.h"
#include "engine/platform/store.h"

PlayerTest::PlayerTest() {
  std::string name = (std::filesystem::temp_directory_path() / "player_test_XXXXXX").string();
  folder = mkdtemp(name.data());
  SetDeviceClock(DateTime(2024, 5, 15));
  Object::Instantiate("config/game_config");  // says what a new player has
  Crash();
}

PlayerTest::~PlayerTest() {
  user.Forget();
  UserData::isDisableSaveDataLocal = false;
  ClosePlayerStore();
  std::filesystem::remove_all(folder);
  MasterInfo::Forget();
  UseRealDeviceClock();
}

void PlayerTest::GoTo(DateTime now) {
  MasterInfo::Forget();
  MasterInfo::SetServerTime(now);
  user.CheckNewDay();
}

void PlayerTest::Restart() {
  user.Save(true);
  Crash();
}

void PlayerTest::Crash() {
  OpenPlayerStore(folder);
  user.Forget();
  user.Load();
}

void PlayerTest::KeepManagers() {
  for (const char* manager : {"config/game_config", "ui/ui_manager", "models/effect_controller"})
    Object::Instantiate(manager).Keep();
  Object::Create("audio").Add<AudioManager>().object.Keep();
}
