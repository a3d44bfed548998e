// operator COMMAND ...: what the game's operators ask of the game server. It is no part of the game.
// $FELLMARCH_OPERATOR, "name: secret", is the header by which the server knows them; it is never shown.
#include <chrono>
#include <cstdio>
#include <fstream>
#include <thread>

#include "data/goods/giftcode_data.h"
#include "engine/base/json_text.h"
#include "engine/platform/http.h"

namespace {
constexpr const char* kHelp = R"(operator SERVER COMMAND, with $FELLMARCH_OPERATOR="name: secret"
  giftcode FILE       creates the gift code that the file describes, as JSON
  config FILE         publishes a remote configuration
  user ID             shows a player
  search NAME         shows players whose name has this in it
  block ID            ... unblock ID ... delete ID
SERVER is its address, such as http://127.0.0.1:8087
)";

std::string FileText(const std::string& path) {
  std::ifstream stream(path);
  if (!stream) throw std::runtime_error("can't read " + path);
  return {std::istreambuf_iterator<char>(stream), {}};
}

// A misspelt member stops here instead of making a code that gives nothing.
std::string GiftcodeIn(const std::string& path) {
  auto gift = FromText<GiftcodeData>(FileText(path), path, Reading::CONTENT);
  for (char& sign : gift.code)
    if (sign >= 'A' && sign <= 'Z') sign += 'a' - 'A';  // players may type it either way
  return ToText(gift);
}

HttpRequest RequestFor(const std::string& command, const std::string& value) {
  const auto post = [](const std::string& path, const std::string& json) {
    return HttpRequest{.method = "POST",
                       .address = path,
                       .headers = {{"Content-Type", "application/json"}, {"Accept", "application/json"}},
                       .body = json};
  };
  if (command == "giftcode") return post("/backdoor/v2giftcode/", GiftcodeIn(value));
  if (command == "config") return post("/backdoor/remoteconfig", FileText(value));
  if (command == "user") return {.address = "/backdoor/users?id=" + PercentEncoded(value)};
  if (command == "search") return {.address = "/backdoor/users/search?q=" + PercentEncoded(value)};
  if (command != "block" && command != "unblock" && command != "delete")
    throw std::runtime_error("what is " + command + "?");
  HttpRequest request{.method = "POST", .address = "/backdoor/users/" + command};
  request.SetForm({{"userId", value}});
  return request;
}

HttpAnswer Ask(const HttpRequest& request) {
  std::optional<HttpAnswer> told;
  SendHttp(request, [&](const HttpAnswer& answer) { told = answer; });
  while (!told) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    StepHttp(0.01f);
  }
  return *told;
}
}  // namespace

int main(int count, char** arguments) try {
  if (count != 4) return std::fputs(kHelp, stderr), 2;
  const char* secret = std::getenv("FELLMARCH_OPERATOR");
  const std::string header = secret ? secret : "";
  const std::size_t end = header.find(": ");
  if (end == header.npos) throw std::runtime_error("$FELLMARCH_OPERATOR must hold \"name: secret\"");

  HttpRequest request = RequestFor(arguments[2], arguments[3]);
  request.address = arguments[1] + request.address;
  request.headers.emplace_back(header.substr(0, end), header.substr(end + 2));
  const HttpAnswer answer = Ask(request);
  std::printf("%d %s\n", answer.status, answer.body.c_str());
  return answer.status == 200 ? 0 : 1;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
