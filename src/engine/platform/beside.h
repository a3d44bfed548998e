// What takes longer than a frame is made beside the game: in a thread or, where there are none, by a second copy of the
// program. Therefore an order is a text that says all there is to know, and what comes of it is a list of plain values.
//   const BesideMaker<Samples> sounds("sound", Haste::LATER, [](const std::string& name) -> std::function<Samples()> {
//     return [score = ReadScore(LoadRecipe(name))] { return RenderSound(score); };
//   });
//   Beside<Samples> made = sounds.Begin("hit");
//   if (made.IsReady()) Play(made.Take());
// The first function may use all that belongs to the game's own thread. What it returns runs in any.
#pragma once
#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>

class BesideWork {
public:
  virtual ~BesideWork() = default;
  virtual void Make() = 0;
  virtual void* Room(std::size_t bytes) = 0;  // for what another program has made
  virtual std::pair<const void*, std::size_t> Made() const = 0;
};

enum class Haste { SOON, LATER };  // a screen waits for its pictures, a sound may come late

struct BesideKind {
  BesideKind(const std::string& name, Haste haste);
  virtual ~BesideKind() = default;
  BesideKind(const BesideKind&) = delete;
  virtual std::unique_ptr<BesideWork> Prepare(const std::string& order) const = 0;
  virtual std::unique_ptr<BesideWork> Unmade() const = 0;  // takes what has been made elsewhere

  const std::string name;  // by which the second copy of the program finds it
  const Haste haste;
};

int MostBeside();  // so many things keep those busy who make them; more would only fill the memory

// One thing that is being made. Who forgets it before its end may have to wait for that.
class BesideRun {
public:
  struct State;  // as the platform needs it
  BesideRun();
  BesideRun(const BesideKind& kind, const std::string& order);
  BesideRun(BesideRun&&) noexcept;
  BesideRun& operator=(BesideRun&&) noexcept;
  ~BesideRun();

  bool IsBegun() const { return bool(state); }
  bool IsReady() const;
  void WaitUntil(std::chrono::steady_clock::time_point end) const;  // at most; returns at once where nobody may wait
  std::unique_ptr<BesideWork> Take();                               // waits for it; throws what went wrong

private:
  std::unique_ptr<State> state;
};

template <class List>
class ListWork : public BesideWork {
  using Value = typename List::value_type;
  static_assert(std::is_trivially_copyable_v<Value>);

public:
  explicit ListWork(std::function<List()> make = {}) : make(std::move(make)) {}
  void Make() override { made = make(); }
  void* Room(std::size_t bytes) override {
    made.resize(bytes / sizeof(Value));
    return made.data();
  }
  std::pair<const void*, std::size_t> Made() const override { return {made.data(), made.size() * sizeof(Value)}; }

  List made;

private:
  std::function<List()> make;
};

template <class List>
class Beside : public BesideRun {
public:
  using BesideRun::BesideRun;
  List Take() { return std::move(static_cast<ListWork<List>&>(*BesideRun::Take()).made); }
};

template <class List>
class BesideMaker : BesideKind {
public:
  using Maker = std::function<List()> (*)(const std::string& order);
  BesideMaker(const std::string& name, Haste haste, Maker prepare) : BesideKind(name, haste), prepare(prepare) {}
  Beside<List> Begin(const std::string& order) const { return Beside<List>(*this, order); }

private:
  const Maker prepare;

  std::unique_ptr<BesideWork> Prepare(const std::string& order) const override {
    return std::make_unique<ListWork<List>>(prepare(order));
  }
  std::unique_ptr<BesideWork> Unmade() const override { return std::make_unique<ListWork<List>>(); }
};
