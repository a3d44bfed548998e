// The world boss's lobby: the week's ranks, and what last week's are paid.
#include "core/ui/ui_manager.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_item_data.h"
#include "engine/platform/store.h"
#include "engine/play/sight.h"
#include "server_fixture.h"
#include "startup/outside/player_account.h"
#include "startup/outside/stand_ins.h"

namespace {
class WorldBossLobby : public ServerTest {
protected:
  WorldBossLobby() {
    GoTo(DateTime(2024, 5, 22));
    UseStandIns(folder / "outside", "ada");
    Object::Instantiate("config/outside_services").Keep();
    Object::Instantiate("ui/ui_manager").Keep();
    PlayerStore().Set("FbUserInfo", "{}");  // this save is linked to his account
    user.challenges.currentBossLeague = user.challenges.lastBossLeague = 12;
  }
  ~WorldBossLobby() override {
    SetService<PlayerAccount>(nullptr);
    EndStandIns();
  }

  void Open() {
    OpenUI("ui_world_boss");
    PlayWithServer(3);
  }
  static std::string Seen(const char* widget) { return FindWidget(widget).object->Get<Text>().text; }
};

// The social network has told its own id of him long before the game server does.
struct KnownToTheNetwork : PlayerAccount {
  std::string GetID() const override {
    return DBService::IsLoginSuccess() ? DBService::Instance()->UserId() : "FB::ada";
  }
};
}  // namespace

TEST_F(WorldBossLobby, PaysLastWeekAlsoWhenTheLoginComesLate) {
  SetService<PlayerAccount>(std::make_unique<KnownToTheNetwork>());
  standIn.Add({.method = "GET", .path = "/v2/leaderboard/worldboss/*", .body = R"({"a":{"id":"player-1","score":9}})"});
  const int gems = user.items.gem;
  Open();
  EXPECT_FALSE(user.challenges.isCheckedLastSeason);
  LogIn("ada");
  PlayWithServer(3);
  EXPECT_TRUE(user.challenges.isCheckedLastSeason);
  EXPECT_GT(user.items.gem, gems);
}

TEST_F(WorldBossLobby, RanksAScoreThatTheListDoesNotHoldYet) {
  LogIn("ada");
  user.challenges.isCheckedLastSeason = true;
  user.challenges.SaveLocalWorldBossHighScore(50, {});
  standIn.Add({.method = "GET",
               .path = "/v2/leaderboard/worldboss/*",
               .body = R"({"a":{"id":"a","score":90},"b":{"id":"b","score":30},"c":{"id":"c","score":80},)"
                       R"("d":{"id":"d","score":70}})"});
  Open();
  EXPECT_EQ(Seen("localPlayerInfo/txRank"), "4");
}
