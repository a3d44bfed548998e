// Things that take time, written as they happen:
//   Routine Storm() { for (int i = 0; i < 9; ++i) { Strike(); co_await Seconds(0.15f); } }     Start(Storm());
// A routine ends with the component that started it and with the object whose member it is. Arguments go by value or as
// Ref: the compiler refuses references, pointers to objects and capturing lambdas.
#pragma once
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/objects/ref.h"

using RoutineId = std::uint32_t;  // 0 is none

struct Wait {
  enum Kind { NOTHING, FRAME, PHYSICS_STEP, GAME_TIME, REAL_TIME, FRAME_END, TWEEN, ANSWER } kind = NOTHING;
  float seconds = 0;
  std::uint32_t tween = 0;
  const bool* answered = nullptr;

  bool await_ready() const { return false; }
  void await_suspend(std::coroutine_handle<>) const;
  void await_resume() const {}
};
[[nodiscard]] inline Wait Seconds(float seconds) { return {Wait::GAME_TIME, seconds}; }
[[nodiscard]] inline Wait RealSeconds(float seconds) { return {Wait::REAL_TIME, seconds}; }
[[nodiscard]] inline Wait NextFrame() { return {Wait::FRAME}; }
[[nodiscard]] inline Wait NextPhysicsStep() { return {Wait::PHYSICS_STEP}; }
[[nodiscard]] inline Wait EndOfFrame() { return {Wait::FRAME_END}; }

// Comes in a later frame: std::string reply = co_await Ask();  It throws what Fail was told.
template <class T>
class Answer {
public:
  void Give(T value) const {
    if (std::exchange(state->given, true)) return;  // an answer that comes twice does no harm
    state->value = std::move(value);
  }
  void Fail(std::string why) const {
    if (std::exchange(state->given, true)) return;
    state->error = std::move(why);
  }
  auto operator co_await() const;

private:
  struct State {
    T value{};
    std::optional<std::string> error;
    bool given = false;
  };
  std::shared_ptr<State> state = std::make_shared<State>();
};

class Routine;
template <class T>
concept KeepsSafely = !std::is_reference_v<T> && !std::is_convertible_v<T, const Mortal*> &&
                      !std::is_same_v<std::remove_cv_t<T>, std::string_view>;
template <class T>
concept IsMortal = requires { sizeof(T); } && std::is_base_of_v<Mortal, T>;  // a lambda has no size yet inside itself
template <class T>
concept OwnerOfRoutine = std::is_lvalue_reference_v<T> && IsMortal<std::remove_cvref_t<T>>;

struct RoutinePromise {
  RoutinePromise() = default;
  template <class First, class... Rest>
  explicit RoutinePromise(First& first, Rest&...) {
    if constexpr (IsMortal<First>) {
      self = first;
      isMember = true;
    }
  }
  bool Alive() const { return !isMember || self; }

  Ref<const Mortal> self;  // whose member this routine is: it may be another than the one that started it
  bool isMember = false;
  std::exception_ptr error;

  Routine get_return_object();
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { error = std::current_exception(); }
};

template <class First, class... Rest>
struct std::coroutine_traits<Routine, First, Rest...> {
  static_assert(OwnerOfRoutine<First> || KeepsSafely<First>,
                "a routine is a member of a component or a free function, never a capturing lambda");
  static_assert((KeepsSafely<Rest> && ...), "a routine takes values and Ref<...>, no references or object pointers");
  using promise_type = RoutinePromise;
};
template <>
struct std::coroutine_traits<Routine> {
  using promise_type = RoutinePromise;
};

class [[nodiscard]] Routine {  // it runs by Start(Other()), or to its end by co_await Other()
public:
  using Handle = std::coroutine_handle<RoutinePromise>;
  explicit Routine(Handle handle) : handle(handle) {}
  Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
  ~Routine() {
    if (handle) handle.destroy();
  }
  Handle Take() { return std::exchange(handle, nullptr); }

  struct Inner {
    Handle handle;
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<>) const;
    void await_resume() const;  // throws what the inner routine threw
  };
  Inner operator co_await() && { return {Take()}; }

private:
  Handle handle;
};
inline Routine RoutinePromise::get_return_object() { return Routine(Routine::Handle::from_promise(*this)); }

template <class T>
auto Answer<T>::operator co_await() const {
  struct Waiting : Wait {
    std::shared_ptr<State> state;
    explicit Waiting(std::shared_ptr<State> state) : Wait{ANSWER}, state(std::move(state)) {
      answered = &this->state->given;
    }
    T await_resume() const {
      if (state->error) throw std::runtime_error(*state->error);
      return std::move(state->value);
    }
  };
  return Waiting(state);
}
