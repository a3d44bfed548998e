#include <stdlib.h>

#include "core/game_config.h"
#include "data/user_data.h"
#include "engine/base/device_clock.h"
#include "engine/platform/store.h"
#include "engine_fixture.h"
#include "startup/master_info.h"

namespace fs = std::filesystem;

namespace {
class Save : public EngineTest {
protected:
  Save() {
    std::string name = (fs::temp_directory_path() / "save_test_XXXXXX").string();
    folder = mkdtemp(name.data());
    SetDeviceClock(DateTime(2024, 5, 15));
    Restart();
  }
  ~Save() override {
    GameData::userData = UserData();
    ClosePlayerStore();
    fs::remove_all(folder);
    MasterInfo::Forget();
    UseRealDeviceClock();
  }

  void Restart() {
    OpenPlayerStore(folder);
    GameData::userData = UserData();
  }
  void Login() {
    Restart();
    if (!GameConfig::Instance()) Object::Instantiate("config/game_config");  // says what a new player has
    GameData::userData.Load();
  }

  fs::path folder;
  UserData& user = GameData::userData;
};
}  // namespace

TEST_F(Save, HoldsTheRecordsOfANewPlayer) {
  Login();
  EXPECT_TRUE(user.isNewUser);
  EXPECT_EQ(PlayerStore().Keys().size(), 17u);
  Login();
  EXPECT_FALSE(user.isNewUser);
}
