#include "engine/base/json_part.h"

#include <nlohmann/json.hpp>

#include "engine/base/json_parse.h"

void TypeRules<JsonPart>::Read(const Json& from, JsonPart& to) {
  to.text = from.dump(-1, ' ', false, Json::error_handler_t::replace);
}
void TypeRules<JsonPart>::Write(Json& to, const JsonPart& from) { to = ParseJson(from.text, "a part"); }
