#include "engine/objects/scheduler.h"

#include <algorithm>
#include <queue>

#include "engine/objects/clock.h"
#include "engine/objects/engine_access.h"
#include "engine/objects/tween_list.h"

namespace {
// A routine with those it awaits, or one action that waits for its time.
struct Task {
  RoutineId id = 0;
  Lease lease;
  std::vector<Routine::Handle> frames;  // innermost last
  Action action;
  Wait wait;
  std::int64_t dueTick = 0;  // on the clock of its wait
  std::uint64_t sinceFrame = 0;
  std::uint64_t order = 0;  // counts every wait that began
  std::exception_ptr innerError;
  bool running = false, over = false;

  bool Valid() const {
    return lease.Valid() &&
           std::all_of(frames.begin(), frames.end(), [](auto frame) { return frame.promise().Alive(); });
  }
  void End() {
    over = true;
    while (!frames.empty()) {
      const Routine::Handle frame = frames.back();
      frames.pop_back();
      frame.destroy();
    }
    action = nullptr;
  }
};

struct Due {  // an entry outlives its wait; then its order is no longer the task's
  std::int64_t tick;
  std::uint64_t order;
  Task* task;
  bool Current() const { return !task->over && task->order == order; }
  bool operator>(const Due& other) const { return std::tie(tick, order) > std::tie(other.tick, other.order); }
};
using Timers = std::priority_queue<Due, std::vector<Due>, std::greater<Due>>;

struct Scheduler {
  std::vector<std::unique_ptr<Task>> tasks, unused;  // tasks are used again, never freed: old entries may point to them
  Timers gameTimers, realTimers;
  std::vector<Due> frames, physicsSteps, frameEnds, tweens, answers;
  std::vector<Due> due, tooYoung;  // what a phase has found; they keep their memory
  Task* running = nullptr;
  RoutineId lastId = 0;
  std::uint64_t lastOrder = 0;
  bool sweepWanted = false;
};
Scheduler& scheduler = *new Scheduler;  // never destroyed: routines may hold things that are already gone at exit

void BeginWait(Task& task, const Wait& wait) {
  task.wait = wait;
  task.sinceFrame = Time::frames;
  task.order = ++scheduler.lastOrder;
  Due due{0, task.order, &task};
  switch (wait.kind) {
    case Wait::NOTHING: break;
    case Wait::FRAME: scheduler.frames.push_back(due); break;
    case Wait::PHYSICS_STEP: scheduler.physicsSteps.push_back(due); break;
    case Wait::FRAME_END: scheduler.frameEnds.push_back(due); break;
    case Wait::TWEEN: scheduler.tweens.push_back(due); break;
    case Wait::ANSWER: scheduler.answers.push_back(due); break;
    case Wait::GAME_TIME:
      due.tick = Time::Tick(Time::now + wait.seconds);
      scheduler.gameTimers.push(due);
      break;
    case Wait::REAL_TIME:
      due.tick = Time::Tick(Time::real + wait.seconds);
      scheduler.realTimers.push(due);
      break;
  }
}

void RunAction(Task& task) {
  const Action action = std::move(task.action);
  try {
    action();
  } catch (...) {
    LogCaught(task.wait.kind == Wait::FRAME_END ? "DelayEndOfFrame exception" : "Delay exception");
    Log("  in an action of " + task.lease.OwnerName());
  }
  task.over = true;
}

// Runs the innermost routine to its next wait or its end; an end leads back into the one that awaited it.
void RunRoutine(Task& task) {
  do {
    task.wait = {};
    const Routine::Handle frame = task.frames.back();
    frame.resume();
    if (!frame.done()) continue;
    const std::exception_ptr error = frame.promise().error;
    task.frames.pop_back();
    frame.destroy();
    if (!task.frames.empty()) {
      task.innerError = error;
    } else if (error) {
      try {
        std::rethrow_exception(error);
      } catch (...) {
        LogCaught("routine of " + task.lease.OwnerName());
      }
    }
  } while (!task.frames.empty() && !task.over && task.wait.kind == Wait::NOTHING && task.Valid());
}

void Resume(Task& task) {
  Task* outer = std::exchange(scheduler.running, &task);
  task.running = true;
  task.action ? RunAction(task) : RunRoutine(task);
  task.running = false;
  scheduler.running = outer;
  if (task.over || task.frames.empty() || !task.Valid()) {
    task.End();
    scheduler.sweepWanted = true;
  }
}

void StopTask(Task& task) {  // a running one ends at its next wait
  task.running ? void(task.over = true) : task.End();
  scheduler.sweepWanted = true;
}

Task& AddTask(Component& owner) {
  EngineAccess::SetHasTasks(owner.object);
  if (scheduler.unused.empty()) scheduler.unused.push_back(std::make_unique<Task>());
  Task& task = *scheduler.tasks.emplace_back(std::move(scheduler.unused.back()));
  scheduler.unused.pop_back();
  task.over = false;
  task.innerError = nullptr;
  task.id = ++scheduler.lastId;
  task.lease = Lease(owner, Lease::HIDDEN);
  return task;
}

void AddAction(Component& owner, const Wait& wait, Action action) {
  if (!owner.object.Shown()) return;
  Task& task = AddTask(owner);
  task.action = std::move(action);
  BeginWait(task, wait);
}

// ---- collecting what is due
void TakeTimers(Timers& timers, double clock, std::vector<Due>& due) {
  std::vector<Due>& tooYoung = scheduler.tooYoung;  // a wait never ends in the frame in which it began
  tooYoung.clear();
  while (!timers.empty() && timers.top().tick <= Time::Tick(clock) + Time::kToleranceTicks) {
    const Due next = timers.top();
    timers.pop();
    if (next.Current()) (next.task->sinceFrame < Time::frames ? due : tooYoung).push_back(next);
  }
  for (const Due& next : tooYoung) timers.push(next);
}

template <class Ready>
void TakeReady(std::vector<Due>& waiting, std::vector<Due>& due, const Ready& ready) {
  std::erase_if(waiting, [&](const Due& entry) {
    if (!entry.Current()) return true;
    if (!ready(*entry.task)) return false;
    due.push_back(entry);
    return true;
  });
}

const std::vector<Due>& TakeDue(TaskPhase phase) {
  std::vector<Due>& due = scheduler.due;
  due.clear();
  const auto always = [](const Task&) { return true; };
  const auto older = [](const Task& task) { return task.sinceFrame < Time::frames; };
  switch (phase) {
    case TaskPhase::PHYSICS_STEP: TakeReady(scheduler.physicsSteps, due, always); break;
    case TaskPhase::FRAME_END: TakeReady(scheduler.frameEnds, due, always); break;
    case TaskPhase::TWEENS:
      TakeReady(scheduler.tweens, due, [](const Task& task) { return !TweenRuns(task.wait.tween); });
      break;
    case TaskPhase::ROUTINES:
      TakeReady(scheduler.frames, due, older);
      TakeReady(scheduler.answers, due, [&](const Task& task) { return older(task) && *task.wait.answered; });
      std::sort(due.begin(), due.end(), [](const Due& a, const Due& b) { return b > a; });
      TakeTimers(scheduler.gameTimers, Time::now, due);
      TakeTimers(scheduler.realTimers, Time::real, due);  // apart: how far the clocks differ must not decide an order
      break;
  }
  return due;
}
}  // namespace

void Wait::await_suspend(std::coroutine_handle<>) const { BeginWait(*scheduler.running, *this); }
void Routine::Inner::await_suspend(std::coroutine_handle<>) const {
  scheduler.running->frames.push_back(handle);
  scheduler.running->wait = {};
}
void Routine::Inner::await_resume() const {
  if (const auto error = std::exchange(scheduler.running->innerError, nullptr)) std::rethrow_exception(error);
}

void RunDueTasks(TaskPhase phase) {
  for (const Due& due : TakeDue(phase)) {
    if (!due.Current()) continue;
    due.task->Valid() ? Resume(*due.task) : StopTask(*due.task);
  }
}

void SweepTasksThisFrame() { scheduler.sweepWanted = true; }

void SweepTasks() {
  if (!std::exchange(scheduler.sweepWanted, false)) return;
  for (std::size_t i = 0; i < scheduler.tasks.size(); ++i)  // locals of an ending routine may start another
    if (Task& task = *scheduler.tasks[i]; !task.over && !task.Valid()) task.End();
  const auto isOver = [](const Due& due) { return !due.Current(); };
  for (auto* waiting :
       {&scheduler.frames, &scheduler.physicsSteps, &scheduler.frameEnds, &scheduler.tweens, &scheduler.answers})
    std::erase_if(*waiting, isOver);
  for (auto& task : scheduler.tasks)
    if (task->over) scheduler.unused.push_back(std::move(task));
  std::erase(scheduler.tasks, nullptr);
}

// ---- what components offer
RoutineId Component::Start(Routine routine) {
  if (!object.Shown()) {
    Log("a hidden object starts no routine: " + object.name);
    return 0;
  }
  Task& task = AddTask(*this);
  const RoutineId id = task.id;
  task.frames.push_back(routine.Take());
  Resume(task);
  return id;
}

void Component::Stop(RoutineId routine) {
  for (const auto& task : scheduler.tasks)
    if (task->id == routine && !task->over) return StopTask(*task);
}

void Component::StopRoutines() {
  for (std::size_t i = 0; i < scheduler.tasks.size(); ++i)
    if (Task& task = *scheduler.tasks[i]; !task.over && task.lease.Owner() == this) StopTask(task);
}

void Component::After(float seconds, Action action) { AddAction(*this, Seconds(seconds), std::move(action)); }
void Component::AfterReal(float seconds, Action action) { AddAction(*this, RealSeconds(seconds), std::move(action)); }
void Component::AtEndOfFrame(Action action) { AddAction(*this, EndOfFrame(), std::move(action)); }
