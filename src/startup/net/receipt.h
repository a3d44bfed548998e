// What must not be lost has a number, and only the game server knows to answer with it. A hotel's network, a proxy or a
// page that says "back soon" may call anything a success.
#pragma once
#include "startup/net/server_answer.h"

inline bool IsReceipt(const ServerAnswer& answer, std::int64_t number) {
  return answer.IsSuccess() && answer.body == std::to_string(number);
}
