#include "engine/platform/http.h"

#include <algorithm>
#include <map>

#include "engine/base/log.h"

namespace {
struct OpenRequest {
  HttpCallback done;
  std::string label;  // for the log
  float timeout = 0, waited = 0;
  bool isAnswered = false, isAwaitedAtEnd = false;
};

struct HttpClient {
  std::unique_ptr<HttpTransport> transport;
  std::map<HttpId, OpenRequest> open;
  std::vector<std::pair<HttpId, HttpAnswer>> answers;  // not told yet
  HttpId lastId = 0;
  float lastWait = 0;  // until an answer came, in seconds

  HttpTransport& Transport() {
    if (!transport) transport = MakeNetworkTransport();
    return *transport;
  }
};
HttpClient& Client() {
  static HttpClient client;
  return client;
}

std::string Quoted(const std::string& text) {  // as browsers write names in multipart forms
  std::string quoted = "\"";
  for (const char sign : text)
    quoted += sign == '"' ? "%22" : sign == '\r' ? "%0D" : sign == '\n' ? "%0A" : std::string(1, sign);
  return quoted + '"';
}

void EndLateRequests(float seconds) {
  for (auto& [id, request] : Client().open) {
    request.waited += seconds;
    if (request.timeout <= 0 || request.waited < request.timeout || request.isAnswered) continue;
    AnswerHttp(id, {.failure = HttpFailure::TIMEOUT});
    Client().Transport().Abandon(id);
  }
}
}  // namespace

// ---- what requests carry
std::string PercentEncoded(const std::string& text) {
  constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
  constexpr std::string_view digits = "0123456789ABCDEF";
  std::string encoded;
  for (const char sign : text) {
    if (plain.find(sign) != plain.npos)
      encoded += sign;
    else
      encoded += {'%', digits[(sign >> 4) & 15], digits[sign & 15]};
  }
  return encoded;
}

void HttpRequest::SetForm(const HttpFields& fields) {
  body.clear();
  for (const auto& [name, value] : fields)
    body += (body.empty() ? "" : "&") + PercentEncoded(name) + "=" + PercentEncoded(value);
  headers.emplace_back("Content-Type", "application/x-www-form-urlencoded");
}

void HttpRequest::SetMultipart(const std::vector<HttpPart>& parts) {
  std::string boundary = "fellmarch-part";
  const auto stands = [&](const HttpPart& part) { return part.content.find(boundary) != std::string::npos; };
  while (std::any_of(parts.begin(), parts.end(), stands)) boundary += "-" + std::to_string(boundary.size());
  body.clear();
  for (const HttpPart& part : parts) {
    body += "--" + boundary + "\r\nContent-Disposition: form-data; name=" + Quoted(part.name);
    if (!part.fileName.empty()) body += "; filename=" + Quoted(part.fileName);
    if (!part.type.empty()) body += "\r\nContent-Type: " + part.type;
    body += "\r\n\r\n" + part.content + "\r\n";
  }
  body += "--" + boundary + "--\r\n";
  headers.emplace_back("Content-Type", "multipart/form-data; boundary=" + boundary);
}

std::string AddressForLog(const std::string& address) {
  const std::size_t scheme = address.find("://");
  if (scheme == address.npos) return "an address without a scheme";
  const std::size_t host = scheme + 3;
  const std::string place = address.substr(host, address.find_first_of("?#", host) - host);
  const std::size_t user = place.substr(0, place.find('/')).rfind('@');
  return address.substr(0, host) + place.substr(user + 1);  // npos + 1 is 0
}

// ---- requests and their answers
HttpId SendHttp(const HttpRequest& request, HttpCallback done) {
  const HttpId id = ++Client().lastId;
  const std::string label = request.method + " " + AddressForLog(request.address);
  Client().open[id] = {
      .done = std::move(done), .label = label, .timeout = request.timeout, .isAwaitedAtEnd = request.isAwaitedAtEnd};
  if (!Guarded(label.c_str(), [&] { Client().Transport().Send(id, request); }))
    AnswerHttp(id, {.failure = HttpFailure::CONNECTION});
  return id;
}

void AbandonHttp(HttpId id) {
  if (Client().open.erase(id)) Client().Transport().Abandon(id);
}

void AbandonAllHttp() {
  while (!Client().open.empty()) AbandonHttp(Client().open.begin()->first);
}

void AnswerHttp(HttpId id, HttpAnswer answer) {
  const auto request = Client().open.find(id);
  if (request == Client().open.end() || request->second.isAnswered) return;
  request->second.isAnswered = true;
  if (answer.failure == HttpFailure::NONE) Client().lastWait = request->second.waited;
  if (answer.failure == HttpFailure::NONE && answer.status >= 400) answer.failure = HttpFailure::STATUS;
  Client().answers.emplace_back(id, std::move(answer));
}

float LastHttpWait() { return Client().lastWait; }

void StepHttp(float seconds) {
  if (Client().open.empty()) return;
  Client().Transport().Step();
  EndLateRequests(seconds);
  // Callbacks may send and abandon requests; what is answered meanwhile waits for the next frame.
  for (const auto& [id, answer] : std::exchange(Client().answers, {})) {
    const auto request = Client().open.extract(id);
    if (request && request.mapped().done)
      Guarded(request.mapped().label.c_str(), [&] { request.mapped().done(answer); });
  }
}

bool IsHttpAwaitedAtEnd() {
  return std::ranges::any_of(Client().open, [](const auto& entry) { return entry.second.isAwaitedAtEnd; });
}

void SetHttpTransport(std::unique_ptr<HttpTransport> transport) {
  for (const auto& [id, request] : Client().open) AnswerHttp(id, {.failure = HttpFailure::CONNECTION});
  Client().transport = std::move(transport);
}
