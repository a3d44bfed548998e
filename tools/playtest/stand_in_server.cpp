/*
 * Picks the answer to a request of the game. Answer takes the newest rule that fits the method and
 * path. Without one, a request to the game's own server goes to the built-in one or, when it is
 * set, to the running program, and other addresses get a 404. The delay is only told in the reply,
 * not waited for here.
 */
#include "stand_in_server.h"

#include <unistd.h>

#include <algorithm>

#include "startup/net/db_service.h"

namespace {
std::string PathOf(const std::string& address, const char* endSigns) {
  // Searches behind "://", whose slashes would else be taken for the path's.
  const std::size_t host = address.find("://"), start = address.find('/', host == address.npos ? 0 : host + 3);
  if (start == address.npos) return "/";
  return address.substr(start, address.find_first_of(endSigns, start) - start);
}

bool FitsPattern(std::string_view pattern, std::string_view text) {
  if (pattern.empty()) return text.empty();
  // A star stands for nothing, or eats one character and is tried again: /a*c fits /ac and /abbc.
  if (pattern[0] == '*')
    return FitsPattern(pattern.substr(1), text) || (!text.empty() && FitsPattern(pattern, text.substr(1)));
  return !text.empty() && pattern[0] == text[0] && FitsPattern(pattern.substr(1), text.substr(1));
}

HttpAnswer AnswerOf(const ServerProcess& program, HttpRequest request) {
  constexpr float kStep = .001f;  // seconds
  request.address.replace(0, std::string_view(DBService::kOwnServer).size(), program.address);
  request.timeout = 10;
  std::optional<HttpAnswer> answer;
  SendHttp(request, [&answer](const HttpAnswer& told) { answer = told; });
  // The callback writes into a local variable, so this must not return before it has run.
  for (; !answer; StepHttp(kStep)) usleep(useconds_t(kStep * 1e6f));
  return *answer;
}
}  // namespace

std::string Describe(const PlayRequest& request) { return request.method + " " + PathOf(request.address, "?#"); }

bool StandInServer::Rule::Fits(const PlayRequest& request) const {
  if (method != request.method) return false;
  return FitsPattern(path, PathOf(request.address, "?#")) || FitsPattern(path, PathOf(request.address, "#"));
}

PlayReply StandInServer::Answer(const PlayRequest& request) {
  if (isDown) return {.status = 0, .delay = delay};
  received.push_back(request);
  const auto rule = std::find_if(rules.rbegin(), rules.rend(), [&](const Rule& one) { return one.Fits(request); });
  if (rule == rules.rend()) return AnswerAsGameServer(request);
  const PlayReply reply{.status = rule->status, .body = rule->body, .delay = delay};
  // The base of a reverse iterator is the element behind it, so one step further gives the rule
  // itself. The reply has its own copy of the body by then.
  if (rule->isOnce) rules.erase(std::next(rule).base());
  return reply;
}

PlayReply StandInServer::AnswerAsGameServer(const PlayRequest& request) {
  if (!request.address.starts_with(DBService::kOwnServer)) return {.status = 404, .delay = delay};
  HttpRequest asked{.method = request.method, .address = request.address, .body = request.body};
  for (const std::string& header : request.headers) {
    const std::size_t end = header.find(": ");
    asked.headers.emplace_back(header.substr(0, end), header.substr(end + 2));
  }
  const HttpAnswer answer = program ? AnswerOf(*program, asked) : game.Answer(asked);
  return {.status = answer.status, .body = answer.body, .delay = delay};
}

void StandInServer::Forget(const std::string& method, const std::string& path) {
  // The path is compared as text here: a rule for /a* is forgotten by /a*, not by /ab.
  std::erase_if(rules, [&](const Rule& rule) { return rule.method == method && rule.path == path; });
}
