// Requests over the network, by the browser's fetch.
#include <emscripten.h>

#include "engine/base/log.h"
#include "engine/platform/http.h"

extern "C" {  // library.js
void StartFetch(int id, const char* method, const char* address, const char* headers, const char* body, int size);
void EndFetchEarly(int id);
}

namespace {
class FetchTransport : public HttpTransport {
public:
  void Send(HttpId id, const HttpRequest& request) override {
    std::string headers;
    for (const auto& [name, value] : request.headers) headers += name + "\t" + value + "\n";
    StartFetch(id, request.method.c_str(), request.address.c_str(), headers.c_str(), request.body.data(),
               int(request.body.size()));
  }
  void Abandon(HttpId id) override { EndFetchEarly(id); }
};
}  // namespace

std::unique_ptr<HttpTransport> MakeNetworkTransport() { return std::make_unique<FetchTransport>(); }
void FinishHttp() {}

extern "C" EMSCRIPTEN_KEEPALIVE void EndFetch(int id, int status, const char* body, int size) {
  std::string text(body, std::size_t(size));
  if (status != 0) return AnswerHttp(id, {.status = status, .body = std::move(text)});
  Log("no answer: " + text);
  AnswerHttp(id, {.failure = HttpFailure::CONNECTION});
}
