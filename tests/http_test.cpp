#include "engine/platform/http.h"

#include <arpa/inet.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <netdb.h>
#include <poll.h>
#include <unistd.h>
#include <zstd.h>

#include <chrono>
#include <map>
#include <thread>

#include "engine/base/log.h"

using Clock = std::chrono::steady_clock;

// Stands before the system's own look-up: names that end in ".slow" take their time, as behind a dead name server.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** result) {
  if (name && std::string_view(name).ends_with(".slow")) {
    std::this_thread::sleep_for(std::chrono::seconds(1));
    return EAI_NONAME;
  }
  static const auto real = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
  return real(name, service, hints, result);
}

namespace {
// A server on this thread: it keeps each request exactly as it came and answers by path.
class TestServer {
public:
  std::map<std::string, std::string> answers;  // path: whole answer; "" never comes
  std::vector<std::string> requests;

  TestServer() {
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof place;
    if (bind(listener, reinterpret_cast<sockaddr*>(&place), size) != 0 || listen(listener, 16) != 0) std::abort();
    getsockname(listener, reinterpret_cast<sockaddr*>(&place), &size);
    port = ntohs(place.sin_port);
  }
  ~TestServer() {
    for (const auto& [line, text] : lines) close(line);
    close(listener);
  }
  std::string Address(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port) + path; }

  void Step() {
    for (int line; (line = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK)) >= 0;) lines[line];
    char data[65536];
    for (auto& [line, text] : lines) {
      for (ssize_t size; (size = read(line, data, sizeof data)) > 0;) text.append(data, std::size_t(size));
      if (IsWhole(text)) Answer(line, std::exchange(text, ""));
    }
  }

private:
  static bool IsWhole(const std::string& text) {
    const std::size_t end = text.find("\r\n\r\n"), length = text.find("Content-Length: ");
    if (end == text.npos) return false;
    return text.size() >= end + 4 + (length < end ? std::stoul(text.substr(length + 16)) : 0);
  }
  void Answer(int line, const std::string& request) {
    requests.push_back(request);
    const std::size_t path = request.find(' ') + 1;
    const std::string answer = answers[request.substr(path, request.find_first_of(" ?", path) - path)];
    EXPECT_EQ(write(line, answer.data(), answer.size()), ssize_t(answer.size()));
  }

  int listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
  int port = 0;
  std::map<int, std::string> lines;
};

std::string Ok(const std::string& body, const std::string& status = "200 OK") {
  return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

class HttpTest : public testing::Test {
protected:
  ~HttpTest() override {
    SetHttpTransport(nullptr);
    StepHttp(0);
    SetLogListener(nullptr);
  }

  HttpCallback Note(const std::string& name) {
    return [this, name](const HttpAnswer& answer) {
      order += name;
      answers[name] = answer;
    };
  }
  // Plays frames until so many answers came, at most three seconds.
  void PlayUntil(std::size_t count) {
    for (int frame = 0; frame < 300 && answers.size() < count; ++frame) {
      server.Step();
      const auto start = Clock::now();
      StepHttp(0.01f);
      longestStep = std::max(longestStep, std::chrono::duration<float>(Clock::now() - start).count());
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
  }

  TestServer server;
  std::map<std::string, HttpAnswer> answers;
  std::string order;
  float longestStep = 0;  // seconds
};

TEST_F(HttpTest, RequestsReachTheServerAsWritten) {
  HttpRequest form{.method = "POST", .address = server.Address("/form")};
  form.SetForm({{"name", "Zo\xC3\xAB & co"}, {"a", "1+1=2"}});
  HttpRequest photo{.method = "POST", .address = server.Address("/photo")};
  photo.SetMultipart({{"q", "fellmarch-part"}, {"file", "\xFF\xD8", "my \"photo\".jpg", "image/jpeg"}});
  const std::string save(2'000'000, 's');

  const struct {
    HttpRequest request;
    std::string firstLine, headers, body;
  } cases[] = {
      {{.address = server.Address("/get?limit=2"), .headers = {{"Authorization", "Bearer "}, {"x-api-ver", "1.0"}}},
       "GET /get?limit=2",
       "Authorization: Bearer \r\nx-api-ver: 1.0\r\n",
       ""},
      {{.method = "POST", .address = server.Address("/empty"), .headers = {{"Content-Type", "application/json"}}},
       "POST /empty",
       "Content-Type: application/json\r\nContent-Length: 0\r\n",
       ""},
      {{.method = "PUT", .address = server.Address("/save"), .body = save},
       "PUT /save",
       "Content-Length: 2000000",
       save},
      {{.method = "DELETE", .address = server.Address("/friend")}, "DELETE /friend", "", ""},
      {form, "POST /form", "Content-Type: application/x-www-form-urlencoded\r\n",
       "name=Zo%C3%AB%20%26%20co&a=1%2B1%3D2"},
      {photo, "POST /photo", "Content-Type: multipart/form-data; boundary=fellmarch-part-14\r\n",
       "--fellmarch-part-14\r\nContent-Disposition: form-data; name=\"q\"\r\n\r\nfellmarch-part\r\n"
       "--fellmarch-part-14\r\nContent-Disposition: form-data; name=\"file\"; filename=\"my %22photo%22.jpg\"\r\n"
       "Content-Type: image/jpeg\r\n\r\n\xFF\xD8\r\n--fellmarch-part-14--\r\n"}};
  for (const auto& [request, firstLine, headers, body] : cases) {
    SCOPED_TRACE(firstLine);
    server.requests.clear();
    answers.clear();
    server.answers[firstLine.substr(firstLine.find('/'), firstLine.find('?') - firstLine.find('/'))] = Ok("done");
    SendHttp(request, Note("a"));
    PlayUntil(1);
    EXPECT_EQ(answers["a"].body, "done");
    ASSERT_EQ(server.requests.size(), 1u);
    const std::string& seen = server.requests[0];
    const std::size_t end = seen.find("\r\n\r\n");
    EXPECT_TRUE(seen.starts_with(firstLine + " HTTP/1.1\r\n")) << seen.substr(0, end);
    EXPECT_NE(seen.find(headers), seen.npos) << seen.substr(0, end);
    EXPECT_EQ(seen.find("Expect:"), seen.npos);
    EXPECT_TRUE(seen.substr(end + 4) == body);
  }
}

TEST_F(HttpTest, EveryKindOfEndIsTold) {
  std::string log;
  SetLogListener([&](LogKind, const std::string& line) { log += line + "\n"; });
  server.answers = {
      {"/good", Ok("fine")},
      {"/refused", Ok("{\"msg\":\"no\"}", "403 Forbidden")},
      {"/moved", "HTTP/1.1 302 Found\r\nLocation: /good\r\nContent-Length: 0\r\n\r\n"},
      {"/moved_to_file", "HTTP/1.1 302 Found\r\nLocation: file:///etc/hosts\r\nContent-Length: 0\r\n\r\n"}};
  const struct {
    HttpRequest request;
    int status;
    std::string body;
    HttpFailure failure;
  } cases[] = {
      {{.address = server.Address("/good")}, 200, "fine", HttpFailure::NONE},
      {{.address = server.Address("/moved")}, 200, "fine", HttpFailure::NONE},
      {{.address = server.Address("/refused")}, 403, "{\"msg\":\"no\"}", HttpFailure::STATUS},
      {{.address = server.Address("/never"), .timeout = 0.2f}, 0, "", HttpFailure::TIMEOUT},
      {{.address = server.Address("/moved_to_file")}, 302, "", HttpFailure::CONNECTION},
      {{.address = "http://user:secret@127.0.0.1:1/pay?key=secret"}, 0, "", HttpFailure::CONNECTION},
      {{.address = "file:///etc/hosts"}, 0, "", HttpFailure::CONNECTION},
      {{.address = server.Address("/good"), .headers = {{"a", "b\r\nc: secret"}}}, 0, "", HttpFailure::CONNECTION},
      {{.address = "not an address, secret"}, 0, "", HttpFailure::CONNECTION}};
  for (const auto& [request, status, body, failure] : cases) {
    SCOPED_TRACE(request.address);
    answers.clear();
    SendHttp(request, Note("a"));
    EXPECT_TRUE(answers.empty());
    PlayUntil(1);
    ASSERT_EQ(answers.size(), 1u);
    EXPECT_EQ(answers["a"].status, status);
    EXPECT_EQ(answers["a"].body, body);
    EXPECT_EQ(answers["a"].failure, failure);
  }
  EXPECT_NE(log.find("GET http://127.0.0.1:1/pay: "), log.npos) << log;
  EXPECT_EQ(log.find("secret"), log.npos) << log;
}

TEST_F(HttpTest, ALostConnectionIsNoSuccess) {
  {
    TestServer dying;
    dying.answers["/half"] = "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nonly this";
    SendHttp({.address = dying.Address("/half")}, Note("a"));
    while (dying.requests.empty()) {
      StepHttp(0);
      dying.Step();
    }
  }
  PlayUntil(1);
  EXPECT_EQ(answers["a"].failure, HttpFailure::CONNECTION);
}

TEST_F(HttpTest, AnAnswerWithoutEndIsCutOff) {  // a few bytes unpack to more than a phone holds
  for (const auto& [size, failure] : {std::pair{1 << 20, HttpFailure::NONE}, {100 << 20, HttpFailure::CONNECTION}}) {
    const std::string text(std::size_t(size), ' ');
    std::string packed(ZSTD_compressBound(text.size()), ' ');
    packed.resize(ZSTD_compress(packed.data(), packed.size(), text.data(), text.size(), 1));
    server.answers["/"] = Ok(packed, "200 OK\r\nContent-Encoding: zstd");
    SendHttp({.address = server.Address("/")}, Note("a"));
    answers.clear();
    PlayUntil(1);
    EXPECT_EQ(answers["a"].failure, failure) << size;
    EXPECT_LE(answers["a"].body.size(), 16u << 20);
  }
}

TEST_F(HttpTest, ADeadNameServerHoldsUpNoFrame) {
  const HttpId abandoned = SendHttp({.address = "http://a.slow/"}, Note("a"));
  SendHttp({.address = "http://b.slow/", .timeout = 0.1f}, Note("b"));
  SendHttp({.address = "http://c.slow/"}, Note("c"));
  server.answers["/"] = Ok("");
  SendHttp({.address = server.Address("/")}, Note("d"));
  StepHttp(0.01f);
  const auto start = Clock::now();
  AbandonHttp(abandoned);
  EXPECT_LT(std::chrono::duration<float>(Clock::now() - start).count(), 0.5f);
  PlayUntil(3);
  EXPECT_EQ(order, "dbc");
  EXPECT_EQ(answers["b"].failure, HttpFailure::TIMEOUT);
  EXPECT_EQ(answers["c"].failure, HttpFailure::CONNECTION);
  EXPECT_LT(longestStep, 0.5f);
}

// Keeps requests until the test answers them.
class SilentTransport : public HttpTransport {
public:
  void Send(HttpId, const HttpRequest& request) override {
    if (request.address.ends_with("/broken")) throw std::runtime_error("broken");
  }
};

TEST_F(HttpTest, AStandInAnswersInItsOwnOrderOnceOrNever) {
  SetHttpTransport(std::make_unique<SilentTransport>());
  const HttpId first = SendHttp({.address = "game://first"}, Note("1"));
  HttpId third = 0;
  const HttpId second = SendHttp({.address = "game://second"}, [&](const HttpAnswer& answer) {
    Note("2")(answer);
    AbandonHttp(third);
    AnswerHttp(SendHttp({.address = "game://next"}, Note("next")), {.status = 200});
    throw std::runtime_error("a fault in the game");
  });
  third = SendHttp({.address = "game://third"}, Note("3"));
  SendHttp({.address = "game://late", .timeout = 1}, Note("late"));
  SendHttp({.address = "game://silent"}, Note("silent"));

  AnswerHttp(second, {.status = 200});
  AnswerHttp(first, {.status = 200, .body = "one"});
  AnswerHttp(first, {.status = 500, .body = "again"});
  AnswerHttp(third, {.status = 200});
  EXPECT_EQ(order, "");
  StepHttp(0.5f);
  EXPECT_EQ(order, "21");
  EXPECT_EQ(answers["1"].body, "one");
  AnswerHttp(first, {.status = 200});
  StepHttp(0.4f);
  EXPECT_EQ(order, "21next");
  StepHttp(0.2f);
  EXPECT_EQ(order, "21nextlate");

  SendHttp({.address = "game://a/broken"}, Note("broken"));
  StepHttp(0);
  EXPECT_EQ(answers["broken"].failure, HttpFailure::CONNECTION);
}
}  // namespace
