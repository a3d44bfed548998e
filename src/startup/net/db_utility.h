// What the game server tells every game, also one that nobody is logged in with, and its gift codes.
#pragma once
#include "data/goods/giftcode_data.h"
#include "startup/net/db_default.h"

class DBUtility : public DBDefault {
public:
  using DBDefault::DBDefault;
  void GetTime(AnswerCallback done);    // a date as text
  void GetRemote(AnswerCallback done);  // the remote configuration: startup/remote_config_manager.h

  void InputGiftcode(const std::string& code, DataCallback<std::optional<GiftcodeData>> done);
  void UseGiftcodeDone(const std::string& code);  // after it was paid out
};
