// All records of one player in a single text: as the game server, other phones and gift codes have it.
//   RecordIn<UserItemData>(wholeSave, "/items").gem
#pragma once
#include "engine/base/date_time.h"
#include "engine/base/json_text.h"
#include "engine/base/json_values.h"

class UserProfileData;

template <class Record>
Record RecordIn(const std::string& wholeSave, const char* place) {
  return FromText<Record>(JsonAt(wholeSave, place).value_or("{}"), "a whole save", Reading::SAVE);
}

UserProfileData ProfileIn(const std::string& wholeSave);

// Beside the records it names the version that wrote it, and tells when its player has played last and who has its
// copies.
std::string AboutThisSave();
void TakeAbout(const std::string& wholeSave);      // which becomes this player's
bool IsOfNewerGame(const std::string& wholeSave);  // what this version doesn't know would be lost
DateTime LastPlayedIn(const std::string& wholeSave);
void NotePlaying();

// Whose account the copies went to, as the social network names him: the game server may forget an account.
std::string CopyOwnerIn(const std::string& wholeSave);
std::string CopyOwner();  // of this save
void NoteCopyOwner(const std::string& socialId);
