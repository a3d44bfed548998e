#include "server_call.h"

#include <algorithm>
#include <cctype>
#include <charconv>

namespace {
std::vector<std::string> Split(const std::string& text, char sign) {
  std::vector<std::string> parts(1);
  for (const char one : text) {
    if (one == sign)
      parts.emplace_back();
    else
      parts.back() += one;
  }
  return parts;
}

std::string Decoded(const std::string& text) {  // "%20" and "+" are blanks
  std::string plain;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char* code = text.data() + i + 1;
    unsigned char sign = 0;
    if (text[i] == '%' && i + 2 < text.size() && std::from_chars(code, code + 2, sign, 16).ptr == code + 2) {
      plain += char(sign);
      i += 2;
    } else {
      plain += text[i] == '+' ? ' ' : text[i];
    }
  }
  return plain;
}

std::string FieldOf(const std::string& fields, std::string_view name) {  // of "a=1&b=2"
  for (const std::string& field : Split(fields, '&'))
    if (const std::size_t sign = field.find('='); sign != field.npos && Decoded(field.substr(0, sign)) == name)
      return Decoded(field.substr(sign + 1));
  return "";
}

std::int64_t NumberIn(const std::string& text, std::string_view name, std::int64_t least, std::int64_t most) {
  std::int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  Require(error == std::errc() && end == text.data() + text.size(), std::string(name) + " needs a whole number");
  RequireWithin(name, number, least, most);
  return number;
}
}  // namespace

ServerCall::ServerCall(const HttpRequest& request, ServerDatabase& db, DateTime now)
    : db(db), now(now), request(request) {
  const std::size_t scheme = request.address.find("://");
  const std::size_t start = request.address.find('/', scheme == request.address.npos ? 0 : scheme + 3);
  server = request.address.substr(0, start);
  const std::string rest = request.address.substr(server.size());
  const std::size_t mark = std::min(rest.find('?'), rest.size());
  path = Split(rest.substr(0, mark), '/');
  query = rest.substr(std::min(mark + 1, rest.size()));
}

ServerRoutes::ServerRoutes(const std::vector<ServerRoute>& routes) {
  All().insert(All().end(), routes.begin(), routes.end());
}

std::vector<ServerRoute>& ServerRoutes::All() {
  static std::vector<ServerRoute> all;
  return all;
}

bool ServerCall::Fits(const ServerRoute& route) {
  if (route.method != request.method) return false;
  const std::vector<std::string> pattern = Split(route.path, '/');
  if (pattern.size() != path.size()) return false;
  parts.clear();
  for (std::size_t i = 0; i < path.size(); ++i) {
    if (pattern[i] == "{}")
      parts.push_back(Decoded(path[i]));
    else if (pattern[i] != path[i])
      return false;
  }
  return true;
}

std::string ServerCall::Header(std::string_view name) const {
  const auto isSame = [](unsigned char one, unsigned char other) { return std::tolower(one) == std::tolower(other); };
  for (const auto& [header, value] : request.headers)
    if (std::ranges::equal(header, name, isSame)) return value;
  return "";
}

std::string ServerCall::Query(std::string_view name) const { return FieldOf(query, name); }
std::string ServerCall::Form(std::string_view name) const { return FieldOf(request.body, name); }

std::int64_t ServerCall::QueryNumber(std::string_view name, std::int64_t least, std::int64_t most) const {
  return NumberIn(Query(name), name, least, most);
}
std::int64_t ServerCall::FormNumber(std::string_view name, std::int64_t least, std::int64_t most) const {
  return NumberIn(Form(name), name, least, most);
}
bool ServerCall::FormFlag(std::string_view name) const {
  const std::string text = Form(name);
  Require(text == "true" || text == "false", std::string(name) + " is true or false");
  return text == "true";
}

void ServerCall::Count(const std::string& what, int most, TimeSpan period) {
  const auto used = db.One<int>(
      "INSERT INTO quotas VALUES (?1, ?2, ?3, 1) "
      "ON CONFLICT DO UPDATE SET used = iif(period = ?3, used + 1, 1), period = ?3 RETURNING used",
      player, what, now.UnixMilliseconds() / period.TotalMilliseconds());
  Require(used <= most, "too many " + what, 429);
}

bool ServerCall::IsFirst(const std::string& report) {
  constexpr int kMostKept = 300;  // some days of much play
  db.Run(
      "DELETE FROM reports WHERE playerId = ?1 AND time < "
      "(SELECT time FROM reports WHERE playerId = ?1 ORDER BY time DESC LIMIT 1 OFFSET ?2)",
      player, kMostKept);
  return db.Has("INSERT OR IGNORE INTO reports VALUES (?1, ?2, ?3) RETURNING 1", player, report, now);
}

std::string JsonListOf(const std::vector<std::string>& texts) {
  std::string json = "[";
  for (const std::string& text : texts) json.append(json.size() > 1 ? "," : "").append(text);
  return json + "]";
}

std::string JsonObjectOf(const std::vector<std::tuple<std::string, std::string>>& members) {
  std::string json = "{";
  for (const auto& [name, text] : members)
    json.append(json.size() > 1 ? ",\"" : "\"").append(name + "\":").append(text);
  return json + "}";
}
