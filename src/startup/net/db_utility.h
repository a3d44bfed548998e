// What the game server offers to everybody, and its gift codes.
#pragma once
#include "data/goods/giftcode_data.h"
#include "startup/net/db_default.h"

class DBUtility : public DBDefault {
public:
  using DBDefault::DBDefault;
  void GetTime(DataCallback<DateTime> done);
  void GetRemote(std::function<void(bool isSuccess, const std::string& document)> done);
  void InputGiftcode(const std::string& code, DataCallback<std::optional<GiftcodeData>> done);
  void UseGiftcodeDone(const std::string& code);  // after it was paid out
};
