#include "engine/play/play_transport.h"

#include "../tools/playtest/stand_in_server.h"
#include "engine/objects/clock.h"
#include "engine_fixture.h"

namespace {
// Requests of the game, answered as a playthrough's script says.
class ScriptedServer : public EngineTest {
protected:
  void SetUp() override {
    EngineTest::SetUp();
    SetHttpTransport(
        std::make_unique<PlayTransport>([this](const PlayRequest& request) { return server.Answer(request); }));
  }
  void TearDown() override {
    SetHttpTransport(nullptr);
    EngineTest::TearDown();
  }
  // The status and how long it took; -1 when nothing comes within ten seconds.
  std::pair<int, double> Ask(const std::string& method, const std::string& address) {
    int status = -1;
    const double start = Time::real;
    SendHttp({.method = method, .address = address}, [&](const HttpAnswer& answer) { status = answer.status; });
    while (status < 0 && Time::real < start + 10) {
      RunFrame();
      StepHttp(Time::realFrame);
    }
    return {status, std::round(Time::real - start)};
  }
  StandInServer server;
};

TEST_F(ScriptedServer, AnswersByTheNewestRuleThatFits) {
  server.Add({.method = "GET", .path = "/heroes/*", .status = 200});
  server.Add({.method = "GET", .path = "/heroes/7", .status = 500});
  server.Add({.method = "GET", .path = "/heroes/7", .status = 403, .isOnce = true});
  EXPECT_EQ(Ask("GET", "https://game.test/heroes/7?full=1").first, 403);
  EXPECT_EQ(Ask("GET", "https://game.test/heroes/7?full=1").first, 500);
  server.Forget("GET", "/heroes/7");
  EXPECT_EQ(Ask("GET", "https://game.test/heroes/7").first, 200);
  EXPECT_EQ(Ask("POST", "https://game.test/heroes/7").first, 404);
  EXPECT_EQ(Describe(server.Received().at(3)), "POST /heroes/7");
}

TEST_F(ScriptedServer, AnswersLateOrNotAtAll) {
  server.Add({.method = "GET", .path = "/"});
  server.delay = 8;
  EXPECT_EQ(Ask("GET", "https://game.test"), (std::pair{200, 8.}));
  server.isDown = true;
  server.delay = 0;
  EXPECT_EQ(Ask("GET", "https://game.test"), (std::pair{0, 0.}));
}
}  // namespace
