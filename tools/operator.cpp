// What the game's operators ask of the game server. It is no part of the game.
#include <chrono>
#include <cstdio>
#include <fstream>
#include <thread>

#include "backdoor_api.h"
#include "engine/base/format.h"
#include "engine/base/json_text.h"
#include "engine/base/program_help.h"

namespace {
constexpr const char* kHelp =
    R"(operator SETTINGS COMMAND, with $FELLMARCH_OPERATOR="name: secret", the header by which the server knows them
  giftcode            creates the gift code that the settings describe
  config              publishes the remote configuration in their "fileRemoteConfig"; what it leaves out is the server's
  user ID             shows a player
  search NAME         shows players whose name has this in it
  block ID            ... unblock ID ... delete ID
SETTINGS is a file with members of tools/backdoor_api.h, at least {"doMain": "http://127.0.0.1:8087"}
)";

std::string FileText(const std::string& path) {
  std::ifstream stream(path);
  if (!stream) throw std::runtime_error("can't read " + path);
  return {std::istreambuf_iterator<char>(stream), {}};
}

// A misspelt member stops here instead of making a code that gives nothing.
BackdoorAPI OperatorWith(const std::string& settings) {
  auto api = FromText<BackdoorAPI>(FileText(settings), settings, Reading::CONTENT);
  const char* secret = std::getenv("FELLMARCH_OPERATOR");
  const std::string header = secret ? secret : "";
  const std::size_t end = header.find(": ");
  if (end == header.npos) throw std::runtime_error("$FELLMARCH_OPERATOR must hold \"name: secret\"");
  api.headerKey = header.substr(0, end);
  api.headerValue = header.substr(end + 2);
  return api;
}

void Send(const BackdoorAPI& api, const std::string& command, const std::string& value, const BackdoorAPI::Done& done) {
  const std::string& server = api.DoMain();
  const HttpFields user{{"userId", value}};
  if (command == "giftcode") return api.SendPost(server + api.GIFTCODE, ToText(api.GetGiftcodeData()), done);
  if (command == "config") return api.SendPost(server + api.REMOTE_CONFIG, FileText(api.fileRemoteConfig), done);
  if (command == "user") return api.SendGet(server + api.USER_INFO + "?id=" + PercentEncoded(value), done);
  if (command == "search") return api.SendGet(server + Format(api.SEARCH_USER_BY_NAME, PercentEncoded(value)), done);
  if (command == "block") return api.SendPost(server + api.BLOCK_USER, user, done);
  if (command == "unblock") return api.SendPost(server + api.UNBLOCK_USER, user, done);
  if (command == "delete") return api.SendPost(server + api.DELETE_FACEBOOK_DATA, user, done);
  throw std::runtime_error("what is " + command + "?");
}
}  // namespace

int main(int count, char** arguments) try {
  if (AsksForHelp(count, arguments, kHelp)) return 0;
  if (count != 3 && count != 4) return std::fputs(kHelp, stderr), 2;
  std::optional<bool> isDone;
  Send(OperatorWith(arguments[1]), arguments[2], count == 4 ? arguments[3] : "",
       [&](bool isSuccess, const std::string&) { isDone = isSuccess; });
  while (!isDone) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    StepHttp(0.01f);
  }
  return *isDone ? 0 : 1;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
