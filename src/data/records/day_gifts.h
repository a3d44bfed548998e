// What each new day gives to a VIP or a member. A day begins on each of his phones by itself, and he may go on with the
// save of any. So a save names the days whose gifts it has: it gets those that only the other one has, and none twice.
#pragma once
#include <string>

#include "engine/base/date_time.h"
#include "engine/base/fields.h"

struct DayGifts {
  DateTime day;
  int gold = 0, gems = 0;
  bool isOfMember = false;  // else a VIP's: he may be a member on one phone, and not yet known as one on the other
  FIELDS(day, gold, gems, isOfMember)
};

std::string WithGiftsOf(const std::string& other, const std::string& wholeSave);  // that one, which is to go on
void TakeGiftsOf(const std::string& other);                                       // into this player's save
