#include "startup/net/db_default.h"

#include "core/debug_custom.h"
#include "engine/base/ordered_map.h"
#include "startup/net/db_service.h"

HttpRequest DBDefault::WithJson(const std::string& method, const std::string& json) {
  if (method == "PUT") DebugCustom::Log("putData=" + json);
  return {.method = method,
          .headers = {{"Content-Type", "application/json"}, {"Accept", "application/json"}},
          .body = json};
}

HttpRequest DBDefault::WithForm(const HttpFields& form) {
  HttpRequest request{.method = "POST"};
  request.SetForm(form);
  Dictionary<std::string> fields;
  for (const auto& [name, value] : form) fields[name] = value;
  DebugCustom::Log("form=" + ToText(fields));
  return request;
}

void DBDefault::Get(const std::string& path, AnswerCallback done) { dataBaseService.Send({}, path, std::move(done)); }

void DBDefault::Post(const std::string& path, AnswerCallback done) { PostJson(path, "", std::move(done)); }

void DBDefault::PostJson(const std::string& path, const std::string& json, AnswerCallback done) {
  dataBaseService.Send(WithJson("POST", json), path, std::move(done));
}

void DBDefault::PutJson(const std::string& path, const std::string& json, AnswerCallback done) {
  dataBaseService.Send(WithJson("PUT", json), path, std::move(done));
}

void DBDefault::PostForm(const std::string& path, const HttpFields& form, AnswerCallback done) {
  dataBaseService.Send(WithForm(form), path, std::move(done));
}

void DBDefault::Report(const HttpRequest& request, const std::string& path, std::int64_t id) {
  dataBaseService.KeepReport(request, path, id);
  dataBaseService.AtEndOfFrame([this] { dataBaseService.SendReports(); });  // the step that made it is saved first
}
