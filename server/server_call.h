// One request, as the code that answers it sees it. An answer is a text; what must not be is refused by a throw, which
// also takes back all that the request has changed.
//   {"GET", "/arenas/point/{}/{}/{}", [](ServerCall& call) { return PointsOf(call.Part(2)); }}
#pragma once
#include <variant>

#include "engine/base/json_text.h"
#include "engine/platform/http.h"
#include "server_database.h"
#include "server_limits.h"

struct ServerRoute;

class ServerCall {
public:
  ServerCall(const HttpRequest& request, ServerDatabase& db, DateTime now);
  bool Fits(const ServerRoute& route);  // then Part knows what stands in the path

  ServerDatabase& db;
  const DateTime now;
  std::string player;  // who asks, by his token; "": nobody
  std::string server;  // its address, as the player reaches it
  const HttpRequest& request;

  const std::string& Part(std::size_t index) const { return parts.at(index); }
  std::string Header(std::string_view name) const;  // "" when it is missing, as below
  std::string Query(std::string_view name) const;
  std::string Form(std::string_view name) const;

  // These refuse what is none.
  std::int64_t QueryNumber(std::string_view name, std::int64_t least, std::int64_t most) const;
  std::int64_t FormNumber(std::string_view name, std::int64_t least, std::int64_t most) const;
  bool FormFlag(std::string_view name) const;
  template <class T>
  T Body() const {
    return Sent<T>(request.body);
  }
  template <class T>
  static T Sent(const std::string& json) {
    RequireShallow(json);
    try {
      return FromText<T>(json, "request");
    } catch (const std::runtime_error& error) {
      throw ServerRefusal(error.what());
    }
  }

  // Counts one more of `what` for the player, and refuses when that makes more than `most` in this period.
  void Count(const std::string& what, int most, TimeSpan period = TimeSpan::OfDays(1));

  // For results, which games send until they are answered: false when the player has told this one before.
  bool IsFirst(const std::string& report);

private:
  std::vector<std::string> path, parts;
  std::string query;
};

enum class CallerMust {
  LOG_IN,       // and not be blocked
  JUST_LOG_IN,  // blocked players too get their save and their gifts
  OPERATE,      // know the operators' header
  NOTHING
};

struct ServerRoute {
  using Tell = std::string (*)(ServerCall& call);
  using Do = void (*)(ServerCall& call);  // its answer is empty

  const char *method, *path;  // {} stands for any part
  std::variant<Tell, Do> answer;
  CallerMust must = CallerMust::LOG_IN;
  std::size_t mostBytes = kMostRequestBytes;  // of its body
};

// The requests of one subject, listed where they are answered:
//   const ServerRoutes kChatRoutes({{"GET", "/chat/{}", ShowNews}, {"POST", "/chat/{}", KeepMessage}});
struct ServerRoutes {
  explicit ServerRoutes(const std::vector<ServerRoute>& routes);
  static std::vector<ServerRoute>& All();
};

// Answers made of stored JSON, which need not be read for that.
std::string JsonListOf(const std::vector<std::string>& texts);
std::string JsonObjectOf(const std::vector<std::tuple<std::string, std::string>>& members);  // by plain names
