// The player's runs of all timed events. Each event registers the class of its own, and the name that saves have for
// it:
//   const EventRunKind<UserEventBingo> kBingoRun("bingo");
//   User().events.Of<UserEventBingo>().tokens
#pragma once
#include <map>
#include <memory>

#include "data/records/user_event_base.h"

class UserEventRuns {
public:
  UserEventRuns() = default;
  UserEventRuns(UserEventRuns&&) = default;
  UserEventRuns& operator=(UserEventRuns&& other);  // each run stays where it is: whoever knows one goes on with it

  UserEventBase& Of(GameEvent event) const;  // throws for one that is not played any more
  template <class Run>
  Run& Of() const {
    return static_cast<Run&>(Of(Run::kEvent));
  }
  std::vector<UserEventBase*> All() const;

  void VisitFields(FieldVisitor& visitor);

private:
  struct Kind {
    std::string storedName;
    FieldType type;
    std::unique_ptr<UserEventBase> (*make)();
  };
  template <class Run>
  friend struct EventRunKind;
  static std::map<GameEvent, Kind>& Kinds();

  mutable std::map<GameEvent, std::unique_ptr<UserEventBase>> runs;  // each is made when it is first asked for
};

template <class Run>
struct EventRunKind {
  explicit EventRunKind(const char* storedName) {
    UserEventRuns::Kinds()[Run::kEvent] = {storedName, fieldTypeOf<Run>,
                                           [] { return std::unique_ptr<UserEventBase>(new Run); }};
  }
};
