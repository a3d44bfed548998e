// The base of the groups of operations that the game server offers. Each operation is one line: method, path, what it
// carries, who is told.
//   void DBGuild::KickMember(const std::string& userId, DoneCallback done) {
//     PostForm("/guilds/member/kick", {{"userId", userId}}, std::move(done));
//   }
#pragma once
#include "engine/base/format.h"
#include "engine/platform/http.h"
#include "startup/net/server_answer.h"

class DBService;

class DBDefault {
public:
  explicit DBDefault(DBService& service) : dataBaseService(service) {}
  DBDefault(const DBDefault&) = delete;
  virtual ~DBDefault() = default;
  virtual void OnNewDay() {}

protected:
  void Get(const std::string& path, AnswerCallback done);
  void Post(const std::string& path, AnswerCallback done);  // without a body
  void PostJson(const std::string& path, const std::string& json, AnswerCallback done);
  void PutJson(const std::string& path, const std::string& json, AnswerCallback done);
  void PostForm(const std::string& path, const HttpFields& form, AnswerCallback done);

  // For what the server counts. It is told until it has arrived: nobody waits for the answer. `id`: see KeepReport
  void Report(const HttpRequest& request, const std::string& path, std::int64_t id = 0);
  static HttpRequest WithJson(const std::string& method, const std::string& json);
  static HttpRequest WithForm(const HttpFields& form);

  DBService& dataBaseService;
};

// "/guilds/search?q={0}" with its values: names may hold anything.
template <class... Values>
std::string PathWith(std::string_view path, const Values&... values) {
  return Format(path, PercentEncoded(FormatValue(values).Text(""))...);
}
