// Requests to servers. They run beside the frames and never hold one up; answers come on the main thread, in the order
// in which they arrived, each once.
//   HttpRequest login{.method = "POST", .address = server + "/login"};
//   login.SetForm({{"name", name}, {"code", code}});
//   SendHttp(login, [](const HttpAnswer& answer) { ... });
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

using HttpFields = std::vector<std::pair<std::string, std::string>>;

struct HttpPart {  // of a multipart form
  std::string name, content;
  std::string fileName, type;  // for a file: "photo.jpg", "image/jpeg"
};

struct HttpRequest {
  std::string method = "GET";
  std::string address;
  HttpFields headers;
  std::string body;
  float timeout = 0;            // seconds; 0 waits until an answer or a failure comes
  bool isAwaitedAtEnd = false;  // whoever closes the game waits some seconds for it

  void SetForm(const HttpFields& fields);
  void SetMultipart(const std::vector<HttpPart>& parts);
};

enum class HttpFailure {
  NONE,
  CONNECTION,  // no answer, or only a part of one
  TIMEOUT,
  STATUS,  // the server refused: 400 or above, and the body may say why
};
struct HttpAnswer {
  int status = 0;  // 0: none came
  std::string body;
  HttpFailure failure = HttpFailure::NONE;
};

using HttpId = int;
using HttpCallback = std::function<void(const HttpAnswer&)>;

HttpId SendHttp(const HttpRequest& request, HttpCallback done = {});  // the callback never runs inside this call
void AbandonHttp(HttpId id);                                          // its callback will not run
void AbandonAllHttp();
float LastHttpWait();          // how long the latest answer took, in seconds: so slow is the network
void StepHttp(float seconds);  // once a frame, with the real time since the last one: time-outs count it
bool IsHttpAwaitedAtEnd();     // a request is open that asks for it
void FinishHttp();             // waits for those, for some seconds at most; a page's browser does so by itself

std::string PercentEncoded(const std::string& text);    // for one value in a path or a query
std::string AddressForLog(const std::string& address);  // without what may be secret: names, queries

// Who carries requests. A test, a playthrough or a server inside the game takes the network's place.
class HttpTransport {
public:
  virtual ~HttpTransport() = default;
  // Answers by AnswerHttp: inside this call, later, or never.
  virtual void Send(HttpId id, const HttpRequest& request) = 0;
  virtual void Abandon(HttpId) {}  // nobody waits for this one any more
  virtual void Step() {}
};
void SetHttpTransport(std::unique_ptr<HttpTransport> transport);  // none: the network. Open requests fail.
void AnswerHttp(HttpId id, HttpAnswer answer);                    // only the first answer to a request counts
std::unique_ptr<HttpTransport> MakeNetworkTransport();
