// Requests over the network, by libcurl. It looks up names in threads of its own; all else happens in Step.
#include <curl/curl.h>

#include <algorithm>
#include <map>
#include <stdexcept>
#include <thread>

#include "engine/base/log.h"
#include "engine/platform/http.h"

namespace {
template <auto Free>
struct FreeBy {
  template <class T>
  void operator()(T* resource) const {
    Free(resource);
  }
};

struct Transfer {
  HttpRequest request;  // curl reads the body from here
  std::string received;
  std::unique_ptr<curl_slist, FreeBy<curl_slist_free_all>> headers;
  std::unique_ptr<CURL, FreeBy<curl_easy_cleanup>> handle{curl_easy_init()};  // goes before what it uses

  explicit Transfer(const HttpRequest& request);
  void AddHeader(const std::string& name, const std::string& value);
  void SetHeaders();
  void SetBody();
};

std::size_t Receive(const char* data, std::size_t, std::size_t size, std::string* to) {
  constexpr std::size_t kMostBytes = 16 << 20;   // unpacked; the longest save has half a million
  if (to->size() + size > kMostBytes) return 0;  // ends the transfer as broken
  to->append(data, size);
  return size;
}

Transfer::Transfer(const HttpRequest& from) : request(from) {
  CURL* curl = handle.get();
  curl_easy_setopt(curl, CURLOPT_URL, request.address.c_str());
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
  curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");  // all that curl can unpack
  curl_easy_setopt(curl, CURLOPT_TCP_KEEPALIVE, 1L);    // a phone changes its network and the old line never answers
  curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);       // ending a request does not wait for its name look-up
  curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, Receive);
  curl_easy_setopt(curl, CURLOPT_WRITEDATA, &received);
  // Without the folder of certificates curl keeps the file of them in memory; else each connection reads it for 30 ms.
  if (curl_version_info(CURLVERSION_NOW)->cainfo) curl_easy_setopt(curl, CURLOPT_CAPATH, nullptr);
  SetHeaders();
  SetBody();
}

void Transfer::AddHeader(const std::string& name, const std::string& value) {
  const std::string line = name + (value.empty() ? ";" : ": " + value);  // curl's way to write an empty one
  if (line.find_first_of("\r\n") != line.npos) throw std::runtime_error("a header has a line break");
  headers.reset(curl_slist_append(headers.release(), line.c_str()));
}

void Transfer::SetHeaders() {
  bool hasType = false;
  for (const auto& [name, value] : request.headers) {
    AddHeader(name, value);
    hasType |= curl_strequal(name.c_str(), "Content-Type") != 0;
  }
  // These two curl would add by itself: one makes long bodies wait, the other calls every body a form.
  headers.reset(curl_slist_append(headers.release(), "Expect:"));
  if (!hasType) headers.reset(curl_slist_append(headers.release(), "Content-Type:"));
  curl_easy_setopt(handle.get(), CURLOPT_HTTPHEADER, headers.get());
}

void Transfer::SetBody() {
  const bool mayLackBody = request.method == "GET" || request.method == "DELETE";
  const bool hasBody = !mayLackBody || !request.body.empty();  // a POST without one says "Content-Length: 0"
  if (hasBody) {
    curl_easy_setopt(handle.get(), CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
    curl_easy_setopt(handle.get(), CURLOPT_POSTFIELDS, request.body.data());
  }
  if (request.method != (hasBody ? "POST" : "GET"))
    curl_easy_setopt(handle.get(), CURLOPT_CUSTOMREQUEST, request.method.c_str());
}

class NetworkTransport : public HttpTransport {
public:
  ~NetworkTransport() override {
    for (const auto& [id, transfer] : transfers) curl_multi_remove_handle(multi.get(), transfer->handle.get());
  }

  void Send(HttpId id, const HttpRequest& request) override {
    auto& transfer = transfers[id] = std::make_unique<Transfer>(request);
    curl_multi_add_handle(multi.get(), transfer->handle.get());
  }

  void Abandon(HttpId id) override {
    const auto transfer = transfers.extract(id);
    if (transfer) curl_multi_remove_handle(multi.get(), transfer.mapped()->handle.get());
  }

  void Step() override {
    int count = 0;
    curl_multi_perform(multi.get(), &count);
    while (const CURLMsg* message = curl_multi_info_read(multi.get(), &count))
      if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
  }

private:
  void Finish(CURL* handle, CURLcode result) {
    const auto done = std::find_if(transfers.begin(), transfers.end(),
                                   [&](const auto& entry) { return entry.second->handle.get() == handle; });
    const HttpId id = done->first;
    Transfer& transfer = *done->second;
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    HttpAnswer answer{.status = int(status), .body = std::move(transfer.received)};
    if (result != CURLE_OK) {
      answer.failure = HttpFailure::CONNECTION;
      Log(transfer.request.method + " " + AddressForLog(transfer.request.address) + ": " + curl_easy_strerror(result));
    }
    AnswerHttp(id, std::move(answer));
    Abandon(id);
  }

  std::unique_ptr<CURLM, FreeBy<curl_multi_cleanup>> multi{curl_multi_init()};
  std::map<HttpId, std::unique_ptr<Transfer>> transfers;
};
}  // namespace

std::unique_ptr<HttpTransport> MakeNetworkTransport() {
  curl_global_init(CURL_GLOBAL_DEFAULT);
  return std::make_unique<NetworkTransport>();
}

void FinishHttp() {
  constexpr float kPatience = 3, kStep = .005f;  // seconds
  for (float waited = 0; waited < kPatience && IsHttpAwaitedAtEnd(); waited += kStep) {
    std::this_thread::sleep_for(std::chrono::duration<float>(kStep));
    StepHttp(kStep);
  }
}
