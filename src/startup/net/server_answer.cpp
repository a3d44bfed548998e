#include "startup/net/server_answer.h"

#include "core/debug_custom.h"

namespace {
struct ResponseMessage {
  std::string msg;
  FIELDS(msg)
};
}  // namespace

std::string ServerAnswer::Message() const {
  if (IsSuccess() || !body.starts_with('{')) return "";  // proxies and broken servers send pages
  try {
    return FromText<ResponseMessage>(body).msg;
  } catch (const std::runtime_error&) {
    return "";
  }
}

void ServerAnswer::ReadGuarded(const std::function<void()>& read) const {
  try {
    read();
  } catch (const std::runtime_error& error) {
    DebugCustom::LogWarning("The server's answer makes no sense: {0}", isSecret ? "a login" : error.what());
  }
}
