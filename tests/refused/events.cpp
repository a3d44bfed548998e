// Listeners and posts of another type than the event's must not compile. See routines.cpp.
#include "core/event_dispatcher.h"

void Meet(Component& owner) {
  Listen(EventID::OpenChest, owner, [] {});
  Listen(EventID::OpenChest, owner, [](int) {});
  Listen({EventID::OpenChest, EventID::NewDay}, owner, [] {});
  PostEvent(EventID::NewDay);
  PostEvent(EventID::OpenChest, 2);

  // expected-error@core/event_dispatcher.h:* 3 {{something else is posted with it}}
  Listen(EventID::OpenChest, owner, [](bool) {});                  // expected-note {{in instantiation}}
  Listen(EventID::NewDay, owner, [](int) {});                      // expected-note {{in instantiation}}
  Listen(EventID::BeginBattle, owner, [](const std::string&) {});  // expected-note {{in instantiation}}
  PostEvent(EventID::OpenChest);                                   // expected-error {{no matching function}}
  PostEvent(EventID::NewDay, 2);                                   // expected-error {{no matching function}}
}
