// Where the player's records are found: GameData::userData.profile.exp, with data/user_data.h.
#pragma once

struct GameData {
  static class UserData userData;
};
