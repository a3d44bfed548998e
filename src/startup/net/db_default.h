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

// A request that meets an expired token has changed nothing on the server, and the login is renewed.
enum class IfExpired {
  FAIL,        // the player sees that and asks again
  SEND_AGAIN,  // once, with the new token: for what he has won, which nobody would send a second time
};

class DBDefault {
public:
  explicit DBDefault(DBService& service) : dataBaseService(service) {}
  DBDefault(const DBDefault&) = delete;
  virtual ~DBDefault() = default;
  virtual void OnNewDay() {}

protected:
  void Get(const std::string& path, AnswerCallback done);
  void Post(const std::string& path, AnswerCallback done);  // without a body
  void PostJson(const std::string& path, const std::string& json, AnswerCallback done,
                IfExpired ifExpired = IfExpired::FAIL);
  void PutJson(const std::string& path, const std::string& json, AnswerCallback done,
               IfExpired ifExpired = IfExpired::FAIL);
  void PostForm(const std::string& path, const HttpFields& form, AnswerCallback done,
                IfExpired ifExpired = IfExpired::FAIL);

  DBService& dataBaseService;
};

// "/guilds/search?q={0}" with its values: names may hold anything.
template <class... Values>
std::string PathWith(std::string_view path, const Values&... values) {
  return Format(path, PercentEncoded(FormatValue(values).Text(""))...);
}
