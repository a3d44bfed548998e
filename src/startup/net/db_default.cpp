#include "startup/net/db_default.h"

#include "core/debug_custom.h"
#include "engine/base/ordered_map.h"
#include "startup/net/db_service.h"

namespace {
HttpRequest WithJson(const char* method, const std::string& json) {
  return {.method = method,
          .headers = {{"Content-Type", "application/json"}, {"Accept", "application/json"}},
          .body = json};
}
}  // namespace

void DBDefault::Get(const std::string& path, AnswerCallback done) { dataBaseService.Send({}, path, std::move(done)); }

void DBDefault::Post(const std::string& path, AnswerCallback done) { PostJson(path, "", std::move(done)); }

void DBDefault::PostJson(const std::string& path, const std::string& json, AnswerCallback done, IfExpired ifExpired) {
  dataBaseService.Send(WithJson("POST", json), path, std::move(done), ifExpired);
}

void DBDefault::PutJson(const std::string& path, const std::string& json, AnswerCallback done, IfExpired ifExpired) {
  DebugCustom::Log("putData=" + json);
  dataBaseService.Send(WithJson("PUT", json), path, std::move(done), ifExpired);
}

void DBDefault::PostForm(const std::string& path, const HttpFields& form, AnswerCallback done, IfExpired ifExpired) {
  HttpRequest request{.method = "POST"};
  request.SetForm(form);
  Dictionary<std::string> fields;
  for (const auto& [name, value] : form) fields[name] = value;
  DebugCustom::Log("form=" + ToText(fields));
  dataBaseService.Send(std::move(request), path, std::move(done), ifExpired);
}
