// Commands for what servers and other services outside the game answer.
#include "commands.h"
#include "playthrough.h"
#include "startup/outside/stand_in_answer.h"

void Server(Playthrough& play, Words& words) {
  StandInServer::Rule rule{.method = words.Next("a method"), .path = words.Next("a path")};
  if (words.Take("normal")) return play.server.Forget(rule.method, rule.path);
  // The order is fixed: once, status, body. POST /login once 500 @body.json answers one request
  // with 500 and that file's text; without a number the status stays 200. A body that begins with
  // a digit needs a status before it or quotes around it.
  rule.isOnce = words.Take("once");
  if (words.NextIsNumber()) rule.status = int(words.Number("a status"));
  if (!words.AtEnd()) rule.body = play.TextOrFile(words.Rest("a body"));
  play.server.Add(rule);
}
void ServerDelay(Playthrough& play, Words& words) { play.server.delay = words.Number("seconds"); }
void ServerAsProgram(Playthrough& play, Words& words) {
  // Comes before the process is started, since a child gets the environment as it is at that
  // moment.
  words.AtEnd() ? unsetenv("FELLMARCH_DATE") : setenv("FELLMARCH_DATE", words.Next("a date").c_str(), 1);
  play.server.program = std::make_shared<ServerProcess>(":memory:");
}
void ServerDown(Playthrough& play, Words&) { play.server.isDown = true; }
void ServerUp(Playthrough& play, Words&) { play.server.isDown = false; }

void ExpectRequest(Playthrough& play, Words& words) {
  const StandInServer::Rule wanted{.method = words.Next("a method"), .path = words.Next("a path")};
  std::string others;
  // Looks at everything received so far, so a request from long before counts too. Those made
  // while the server was down are not among them.
  for (const PlayRequest& request : play.server.Received()) {
    if (wanted.Fits(request)) return;
    others += (others.empty() ? "" : ", ") + Describe(request);
  }
  throw Unmet("a request " + wanted.method + " " + wanted.path, others.empty() ? "none at all" : others);
}

void Service(Playthrough& play, Words& words) {
  const std::string name = words.Next("a service");
  std::string answer = words.Rest("an answer");
  if (answer == "normal") answer.clear();
  // Checked first, so that a wrong answer changes nothing.
  const std::string problem = StandInAnswer::ProblemOf(name, answer);
  if (!problem.empty()) throw WrongScript(problem);
  play.SetService(name, answer);
}
