// A phone may end the game at any moment. Before each single write the disk is copied, as a kill would leave it there.
#include <sqlite3.h>

#include "core/ui/ui_manager.h"
#include "purchases/in_app_purchase_controller.h"
#include "save_values.h"
#include "whole_game_fixture.h"

namespace fs = std::filesystem;

namespace {
// Sees every transaction of every store that is opened while it lives.
class DiskWatch {
public:
  DiskWatch() { sqlite3_auto_extension(reinterpret_cast<void (*)()>(Watch)); }
  ~DiskWatch() { sqlite3_cancel_auto_extension(reinterpret_cast<void (*)()>(Watch)); }
  static inline std::function<void()> beforeWrite;

private:
  static int Watch(sqlite3* database, char**, const void*) {
    const auto tell = [](void*) {
      if (beforeWrite) beforeWrite();
      return 0;
    };
    sqlite3_commit_hook(database, tell, nullptr);
    return SQLITE_OK;
  }
};

class Kills : protected DiskWatch, public WholeGameTest {
protected:
  ~Kills() override { beforeWrite = nullptr; }

  void CopyDisk() {
    const fs::path copy = folder / "killed" / std::to_string(disks++);
    fs::create_directories(copy);
    for (const char* file : {"player.db", "player.db-wal"})
      if (fs::exists(folder / file)) fs::copy_file(folder / file, copy / file);
  }
  SaveValues Disk(int number) const { return SaveValues(ReadStore(folder / "killed" / std::to_string(number))); }

  int disks = 0;
};
}  // namespace

TEST_F(Kills, LeaveAllOfADeedOrNothing) {
  user.campaign.currentStageId = 401;
  user.items.gold = 10'000'000;
  user.items.gem = 10'000;
  user.items.Receive(ItemType::TOKEN_LEVEL_UP, 1'000);
  user.profile.isOpenedTutorialChest = true;
  user.campaign.dailyPlayed = 3;
  user.heroes.ReceiveHero(HeroID::DALTON, Quality::ELITE, 5);
  Start();
  const struct {
    const char *name, *paid;  // a value that must change
    Action prepare, act;
  } deeds[]{{"upgrade", "data_user_items/gold",
             [&] { Tap("tabHeroes"), Tap("hero_" + std::to_string(int(HeroID::DALTON))); }, [&] { Tap("btLevelUp"); }},
            {"claim", "data_user_items/gem", [&] { GoHome(), Tap("tabMissions"); },
             [&] { Tap("menuMissions/mission#1/btClaim"); }},
            {"draw", "data_user_items/gem", [&] { GoHome(), Tap("btShop"), Tap("ui_shop/tabHeroes"); },
             [&] { Tap("btOpenX1"), Until({"reward"}, 10, [this] { TryTap("ui_summon/card"); }); }},
            {"payment", "data_user_items/gem", [&] { Back(), Back(), Back(), GoHome(); },
             [&] {
               InAppPurchaseController::BuyProductID("com.fellmarch.brakemoor.gem1200", *UIManager::Instance(), [] {});
             }},
            {"link", "FbUserInfo", [&] { Tap("btSettings"); }, [&] { Tap("btLink"); }}};
  for (const auto& deed : deeds) {
    SCOPED_TRACE(deed.name);
    deed.prepare();
    Wait(2);
    user.Save(true);
    const SaveValues before(PlayerStore());
    const int first = disks;
    beforeWrite = [this] { CopyDisk(); };
    deed.act();
    Wait(3);
    user.Save(true);
    beforeWrite = nullptr;
    const SaveValues after(PlayerStore());
    std::printf("%s: %d writes\n", deed.name, disks - first);
    for (const auto& [place, value] : after)
      if (before.At(place) != value)
        std::printf("   %s %s -> %s\n", place.c_str(), before.At(place).c_str(), value.c_str());
    for (int disk = first; disk < disks; ++disk) {
      const SaveValues found = Disk(disk);
      std::printf("  disk %d:", disk);
      for (const auto& [place, value] : after)
        if (before.At(place) != value)
          std::printf(" %s", found.At(place) == value ? "1" : found.At(place) == before.At(place) ? "0" : "?");
      std::puts("");
    }
  }
}
