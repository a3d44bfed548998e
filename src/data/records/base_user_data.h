// One record of the player's progress, stored as a text of its own. A record lists its stored members with FIELDS and
// sets `isDataChanged` whenever one of them changes: the next save, at most a second later, writes it.
#pragma once
#include <algorithm>
#include <type_traits>
#include <vector>

class BaseUserData {
public:
  bool isDataChanged = false;
  bool hasDroppedData = false;  // ValidateData took away what a newer version may have given: the old text is kept

  virtual void InitData() {}      // what a new player has
  virtual void ValidateData() {}  // repairs what was loaded

  // At the first moment of each server day; months before weeks before days.
  virtual void RefreshNewDay() {}
  virtual void RefreshNewWeek() {}
  virtual void RefreshNewMonth() {}
  virtual void RefreshNewYear() {}

protected:
  ~BaseUserData() = default;  // records are members of UserData and never held by this class

  // For ValidateData: a number that no table has becomes the nearest that one has.
  template <class Number>
  void Limit(Number& value, int lowest, int highest) {
    const int limited = std::clamp<int>(value, lowest, highest);
    hasDroppedData |= limited != value;
    value = limited;
  }

  // For what can be done or owned only once: false when the list has it already.
  template <class T>
  bool AddOnce(std::vector<T>& list, const std::type_identity_t<T>& value) {
    if (std::find(list.begin(), list.end(), value) != list.end()) return false;
    list.push_back(value);
    return isDataChanged = true;
  }
};
