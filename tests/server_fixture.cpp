#include "server_fixture.h"

#include <algorithm>

#include "core/master_info.h"
#include "engine/base/device_clock.h"
#include "engine/play/play_transport.h"
#include "startup/outside/account_code.h"

ServerTest::ServerTest() {
  standIn.game.clock = [] { return MasterInfo::GetCurrentDateTime(); };
  SetHttpTransport(
      std::make_unique<PlayTransport>([this](const PlayRequest& request) { return standIn.Answer(request); }));
  Object::Instantiate("config/game_server");
}

ServerTest::~ServerTest() { SetHttpTransport(nullptr); }

void ServerTest::LogIn(const std::string& person) {
  Server().LogOut();
  EXPECT_TRUE(Authenticate(AccountCodeOf(person)));
}

bool ServerTest::Authenticate(const std::string& accessToken) {
  return Told([&](DoneCallback done) {
    Server().AuthenWithFacebook(accessToken, [done](const auto& user) { done(user.has_value()); });
  });
}

void ServerTest::PlayWithServer(double seconds) {
  for (int frame = 0; frame < seconds * Time::rate; ++frame) {
    RunFrame();
    StepHttp(Time::realFrame);
  }
}

bool ServerTest::Told(const std::function<void(DoneCallback)>& ask) {
  std::optional<bool> told;
  ask([&told](bool isSuccess) { told = isSuccess; });
  for (int frame = 0; frame < 600 && !told; ++frame) PlayWithServer(1. / Time::rate);
  EXPECT_TRUE(told) << "no answer came";
  return told.value_or(false);
}

int ServerTest::CountRequests(const std::string& what) const {
  const auto& all = standIn.Received();
  return int(std::count_if(all.begin(), all.end(), [&](const PlayRequest& one) { return Describe(one) == what; }));
}

PlayerArenaData ServerTest::ArenaEntryOf(const std::string& playerId) {
  return FromText<PlayerArenaData>(
      Rows().One<std::string>("SELECT profile FROM rankings WHERE playerId = ?1", playerId).value());
}

void ServerTest::SetArenaPoints(const std::string& playerId, int points) {
  Rows().Run("UPDATE rankings SET score = ?2, profile = json_set(profile, '$.point', ?2) WHERE playerId = ?1", playerId,
             points);
}
