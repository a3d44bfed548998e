#include "data/records/user_event_runs.h"

std::map<GameEvent, UserEventRuns::Kind>& UserEventRuns::Kinds() {
  static std::map<GameEvent, Kind> kinds;
  return kinds;
}

UserEventRuns& UserEventRuns::operator=(UserEventRuns&& other) {
  for (UserEventBase* run : All()) run->Become(other.Of(run->GetEventID()));
  return *this;
}

UserEventBase& UserEventRuns::Of(GameEvent event) const {
  const auto kind = Kinds().find(event);
  if (kind == Kinds().end()) throw std::runtime_error("Not implements=" + NameOf(event));
  std::unique_ptr<UserEventBase>& run = runs[event];
  if (!run) run = kind->second.make();
  return *run;
}

std::vector<UserEventBase*> UserEventRuns::All() const {
  std::vector<UserEventBase*> all;
  for (const auto& [event, kind] : Kinds()) all.push_back(&Of(event));
  return all;
}

void UserEventRuns::VisitFields(FieldVisitor& visitor) {
  for (const auto& [event, kind] : Kinds()) visitor.One(kind.storedName, dynamic_cast<void*>(&Of(event)), kind.type);
}
