#include "server_call.h"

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

std::string HeaderOf(const HttpRequest& request, std::string_view name) {
  for (const auto& [header, value] : request.headers)
    if (header == name) return value;
  return "";
}
}  // namespace

ServerCall::ServerCall(const HttpRequest& request, ServerData& data, ServerSessions& sessions, DateTime now)
    : data(data), sessions(sessions), now(now), body(request.body), method(request.method) {
  const std::size_t scheme = request.address.find("://");
  const std::size_t start = request.address.find('/', scheme == request.address.npos ? 0 : scheme + 3);
  server = request.address.substr(0, start);
  const std::string rest = request.address.substr(server.size());
  const std::size_t mark = std::min(rest.find('?'), rest.size());
  path = Split(rest.substr(0, mark), '/');
  query = rest.substr(std::min(mark + 1, rest.size()));
  player = data.accounts.Find(sessions.PlayerOf(HeaderOf(request, "Authorization"), now));
}

bool ServerCall::Fits(const ServerRoute& route) {
  const std::vector<std::string> pattern = Split(route.path, '/');
  if (route.method != method || pattern.size() != path.size()) return false;
  parts.clear();
  for (std::size_t i = 0; i < path.size(); ++i) {
    if (pattern[i] == "{}")
      parts.push_back(Decoded(path[i]));
    else if (pattern[i] != path[i])
      return false;
  }
  return true;
}

std::string ServerCall::Query(std::string_view name) const { return FieldOf(query, name); }
std::string ServerCall::Form(std::string_view name) const { return FieldOf(body, name); }

int ServerCall::Number(std::string_view name) const {
  const std::string text = Form(name);
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size())
    throw ServerRefusal(std::string(name) + " needs a whole number");
  return number;
}
