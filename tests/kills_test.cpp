// A phone may end the game at any moment. Before each single write the disk is copied, as a kill would leave it there.
#include <sqlite3.h>

#include "core/ids/heroes.h"
#include "core/ids/items.h"
#include "core/ids/units.h"
#include "core/ui/ui_manager.h"
#include "data/records/user_campaign_data.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_item_data.h"
#include "data/records/user_mission_data.h"
#include "data/records/user_profile_data.h"
#include "purchases/in_app_purchase_controller.h"
#include "save_values.h"
#include "whole_game_fixture.h"

namespace fs = std::filesystem;

namespace {
class Kills : public WholeGameTest {
protected:
  Kills() {
    sqlite3_auto_extension(reinterpret_cast<void (*)()>(Watch));
    OpenPlayerStore(folder);  // anew, so that it is watched
  }
  ~Kills() override {
    sqlite3_cancel_auto_extension(reinterpret_cast<void (*)()>(Watch));
    beforeWrite = nullptr;
  }

  // What the disk holds before each write of the deed.
  std::vector<SaveValues> DisksDuring(const Action& deed) {
    int copies = 0;
    const auto copy = [&] { return folder / "killed" / std::to_string(copies); };
    beforeWrite = [&] {
      ++copies;
      fs::create_directories(copy());
      for (const char* file : {"player.db", "player.db-wal"})
        if (fs::exists(folder / file)) fs::copy_file(folder / file, copy() / file);
    };
    deed();
    Wait(2);
    beforeWrite = nullptr;
    std::vector<SaveValues> disks;
    for (; copies > 0; --copies) disks.emplace_back(ReadStore(copy()));
    fs::remove_all(folder / "killed");
    return disks;
  }

private:
  static inline Action beforeWrite;

  // SQLite calls this for each file that is opened.
  static int Watch(sqlite3* database, char**, const void*) {
    const auto tell = [](void*) { return beforeWrite ? beforeWrite(), 0 : 0; };
    sqlite3_commit_hook(database, tell, nullptr);
    return SQLITE_OK;
  }
};
}  // namespace

TEST_F(Kills, LeaveAllOfADeedOrNothing) {
  // What is noted of copies is stored as they leave, and as they arrive.
  const auto isOfCopy = [](const std::string& place) {
    const std::string name = place.substr(place.rfind('/') + 1);
    return std::set<std::string>{"copy_owner", "copyNumber",    "isAhead", "paidSince",
                                 "nextCopy",   "countUncopied", "owner",   "isCopied"}
               .contains(name) ||
           place.find("copiesOnTheirWay") != place.npos;
  };
  user.campaign.currentStageId = 401;
  user.items.gold = 10'000'000;
  user.items.gem = 10'000;
  user.items.Receive(ItemType::TOKEN_LEVEL_UP, 1'000);
  user.profile.isOpenedTutorialChest = true;
  user.profile.vipPoints = 900'000;  // a new level, celebrated after the payment, is a deed of its own
  user.heroes.ReceiveHero(HeroID::DALTON, Quality::ELITE, 5);
  Start();
  for (UserMission& mission : user.missions.daily.missions) mission.progress = 100;
  const struct {
    const char *name, *changes;
    Action prepare, act;
  } deeds[]{{"upgrade", "data_user_items/gold",
             [&] { Tap("tabHeroes"), Tap("hero_" + std::to_string(int(HeroID::DALTON))); }, [&] { Tap("btLevelUp"); }},
            {"claim", "data_user_items/consumables/z25", [&] { GoHome(), Tap("tabMissions"); },
             [&] { Tap("menuMissions/mission#1/btClaim"); }},
            {"draw", "data_user_items/gem", [&] { GoHome(), Tap("btShop"), Tap("ui_shop/tabHeroes"), Tap("btOpenX1"); },
             [&] { Tap("btnYes"); }},
            {"payment", "data_user_items/gem", [&] { GoHome(); },
             [&] {
               InAppPurchaseController::BuyProductID("com.fellmarch.brakemoor.gem1200", *UIManager::Instance(), [] {});
             }},
            {"link", "linked_account", [&] { GoHome(), Tap("btSettings"); }, [&] { Tap("btLink"); }}};
  for (const auto& deed : deeds) {
    SCOPED_TRACE(deed.name);
    deed.prepare();
    Wait(2);
    user.Save(true);
    const SaveValues before(PlayerStore());
    const std::vector<SaveValues> disks = DisksDuring(deed.act);
    const SaveValues after(PlayerStore());
    EXPECT_FALSE(disks.empty());
    EXPECT_NE(after.At(deed.changes), before.At(deed.changes));
    for (const SaveValues& disk : disks) {
      std::string done, undone;
      for (const auto& [place, value] : after)
        if (before.At(place) != value && !isOfCopy(place)) (disk.At(place) == value ? done : undone) += place + " ";
      EXPECT_TRUE(done.empty() || undone.empty()) << "done: " << done << "\nundone: " << undone;
    }
  }
}
