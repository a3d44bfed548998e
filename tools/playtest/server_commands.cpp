// Commands for what servers answer.
#include <algorithm>

#include "commands.h"
#include "playthrough.h"

void Server(Playthrough& play, Words& words) {
  StandInServer::Rule rule{.method = words.Next("a method"), .path = words.Next("a path")};
  if (words.Take("normal")) return play.server.Forget(rule.method, rule.path);
  rule.isOnce = words.Take("once");
  if (words.NextIsNumber()) rule.status = int(words.Number("a status"));
  if (!words.AtEnd()) rule.body = play.TextOrFile(words.Rest("a body"));
  play.server.Add(rule);
}
void ServerDelay(Playthrough& play, Words& words) { play.server.delay = words.Number("seconds"); }
void ServerDown(Playthrough& play, Words&) { play.server.isDown = true; }
void ServerUp(Playthrough& play, Words&) { play.server.isDown = false; }

void ExpectRequest(Playthrough& play, Words& words) {
  const StandInServer::Rule wanted{.method = words.Next("a method"), .path = words.Next("a path")};
  std::string others;
  for (const PlayRequest& request : play.server.Received()) {
    if (wanted.Fits(request)) return;
    others += (others.empty() ? "" : ", ") + Describe(request);
  }
  throw Unmet("a request " + wanted.method + " " + wanted.path, others.empty() ? "none at all" : others);
}
