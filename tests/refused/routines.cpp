// What the compiler must refuse, because it would dangle while a routine waits or never run. This file is only
// compiled, with clang's -verify: each line that says so must have its error, and no other line may have one.
#include "engine/objects/object.h"

struct Enemy : Component {
  struct Row {
    int damage = 0;
  };
  Routine Fine(int, std::string, Ref<Enemy>, const Row*, std::vector<Ref<Enemy>>, Vec2) { co_await NextFrame(); }
  Routine FineToo() const { co_await NextFrame(); }

  // expected-error@engine/objects/routine.h:* 6 {{no references or object pointers}}
  // expected-error@engine/objects/routine.h:* 1 {{never a capturing lambda}}
  Routine TakesText(const std::string&) { co_await NextFrame(); }  // expected-note {{in instantiation}}
  Routine TakesView(std::string_view) { co_await NextFrame(); }    // expected-note {{in instantiation}}
  Routine TakesList(std::vector<int>&&) { co_await NextFrame(); }  // expected-note {{in instantiation}}
  Routine TakesEnemy(Enemy&) { co_await NextFrame(); }             // expected-note {{in instantiation}}
  Routine TakesPointer(const Enemy*) { co_await NextFrame(); }     // expected-note {{in instantiation}}
  void StartsLambda() {
    const auto lambda = [this]() -> Routine { co_await Seconds(object.angle); };  // expected-note {{in instantiation}}
    Start(lambda());
  }
  void Forgets() {
    FineToo();   // expected-error {{nodiscard}}
    Seconds(1);  // expected-error {{nodiscard}}
  }
};
Routine FineWithoutOwner(int) { co_await NextFrame(); }
Routine FineWithOwner(Enemy&) { co_await NextFrame(); }      // it ends with this enemy, as a member would
Routine TakesTwo(Enemy&, Object*) { co_await NextFrame(); }  // expected-note {{in instantiation}}
