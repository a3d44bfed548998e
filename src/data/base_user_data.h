// One record of the player's progress, stored as a text of its own. A record lists its stored members with FIELDS and
// sets `isDataChanged` whenever one of them changes: the next save, at most a second later, writes it.
#pragma once

class BaseUserData {
public:
  bool isDataChanged = false;

  virtual void InitData() {}      // what a new player has
  virtual void ValidateData() {}  // repairs what was loaded

  // At the first moment of each server day; months before weeks before days.
  virtual void RefreshNewDay() {}
  virtual void RefreshNewWeek() {}
  virtual void RefreshNewMonth() {}
  virtual void RefreshNewYear() {}

protected:
  ~BaseUserData() = default;  // records are members of UserData and never held by this class
};
