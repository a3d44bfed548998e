// What belongs to one period ends with it: a timed event's run, a month's passes, a week's missions. Who plays alone
// has the phone's date for the server's, and that may be wrong for some starts of the game. So what a period ends is
// kept for a while, what was paid for always, and goes on when that period turns out to be the present one.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/date_time.h"

class EndedPeriods {  // a part of the record of events
public:
  // Periods of one name are told apart by their starts. `end` makes all as it is when one begins.
  void Change(const std::string& name, DateTime from, DateTime to, const std::function<void()>& end);
  bool Has(const std::string& name, DateTime start) const;
  bool ReachBackTo(const std::string& name, DateTime start) const;  // one that it has ended began then, or earlier

  DateTime month, week;  // the starts of those that are on

private:
  struct Ended {
    std::string name;
    DateTime start;
    std::string lost;     // what its end has changed in the save, as JSON
    bool isPaid = false;  // in money, for something that has ended with it
    FIELDS(name, start, lost, isPaid)
  };
  std::vector<Ended> ended;  // the latest at the end

public:
  FIELDS(month, week, ended)
};
