// The player's account on the game server: the copy of his save, and whether he may play with others.
#pragma once
#include "startup/net/db_default.h"

// A player and his heroes in few words; not used yet.
struct ProfileDataModel {
  std::string userName;
  int avatarId = 0, level = 0, vipPoints = 0;
  FIELDS(userName, avatarId, level, vipPoints)
};
struct HeroDataModelMinimized {
  int id = 0, level = 0, rarity = 0;
  FIELDS(id, level, rarity)
};

class DBUser : public DBDefault {
public:
  using DBDefault::DBDefault;
  // `refused` comes before `done` when the server has surely not taken it.
  void SaveUserData(const std::string& wholeSave, DoneCallback done, Action refused = nullptr);
  void GetUserData(std::function<void(bool isSuccess, const std::string& wholeSave)> done);  // empty: there is none
  void SearchUserByName(const std::string& name, AnswerCallback done);                       // not used yet
  void DeleteAccount(DoneCallback done);

  // Before a screen shows him among others. The player waits for the answer, and is told what is wrong.
  void CheckBlock(Action callbackBlocked, Action callbackSuccess);
};
