#include "engine/objects/frame.h"

#include <algorithm>

#include "engine/animation/clips.h"
#include "engine/base/random.h"
#include "engine/contacts/body.h"
#include "engine/objects/clock.h"
#include "engine/objects/engine_access.h"
#include "engine/objects/model.h"
#include "engine/objects/scheduler.h"
#include "engine/objects/tween_list.h"
#include "engine/ui/fingers.h"
#include "engine/ui/input.h"

namespace {
constexpr double kPhysicsRate = 60;
constexpr int kMostFrameTurns = 8;

using StepList = std::vector<StepEntry>;
StepList joining, physicsSteps, frameSteps, lateSteps;
StepList starting;  // keeps its memory from frame to frame
std::vector<std::unique_ptr<Object>> buriedObjects;
std::vector<std::unique_ptr<Component>> buriedComponents;
std::string sceneName, nextScene;
int scenesBegun = 0;
FrameParts frameParts;

void AdvanceClocks() {
  const double real = 1.0 / Time::rate, game = real * Time::scale;
  ++Time::frames;
  Time::real += real;
  Time::now += game;
  Time::realFrame = float(real);
  Time::frame = float(game);
}

// What was made or shown since the last frame starts now, and has its steps from now on.
void LetJoin() {
  starting.clear();
  std::swap(starting, joining);
  for (const StepEntry& entry : starting)
    if (EngineAccess::Live(entry) && EngineAccess::TakeStart(*entry.component))
      GuardHook("OnStart", *entry.component, [&] { entry.component->OnStart(); });
  for (const StepEntry& entry : starting) {
    if (!EngineAccess::Live(entry)) continue;
    const std::uint32_t kinds = EngineAccess::Kinds(*entry.component);
    if (kinds & PHYSICS_STEPS) physicsSteps.push_back(entry);
    if (kinds & FRAME_STEPS) frameSteps.push_back(entry);
    if (kinds & LATE_STEPS) lateSteps.push_back(entry);
  }
}

void Step(const StepList& list, const char* hook, void (Component::*step)()) {
  for (const StepEntry& entry : list)  // nothing joins or leaves the lists while a frame runs
    if (EngineAccess::Live(entry)) GuardHook(hook, *entry.component, [&] { (entry.component->*step)(); });
}

// What came in this frame is in its first picture already: layouts and windows take their places before it.
void ArrangeNewcomers() {
  for (std::size_t i = 0; i < joining.size(); ++i) {  // a list may make rows
    const StepEntry entry = joining[i];
    if (!EngineAccess::Live(entry)) continue;
    const std::uint32_t kinds = EngineAccess::Kinds(*entry.component);
    if (kinds & LATE_STEPS && kinds & (IS_VISUAL | IS_FRAME))
      GuardHook("OnLateFrame", *entry.component, [&] { entry.component->OnLateFrame(); });
  }
}

void StepPhysics() {
  if (Time::frame <= 0) return;
  const int steps = std::max(1, int(std::lround(double(Time::frame) * kPhysicsRate)));
  Time::step = Time::frame / float(steps);
  for (int i = 0; i < steps; ++i) {
    Step(physicsSteps, "OnPhysicsStep", &Component::OnPhysicsStep);
    RunDueTasks(TaskPhase::PHYSICS_STEP);
    StepContacts();
  }
}

// Hooks of what goes may make new things: these belong to the old scene as well.
void DestroyRoots(bool alsoKept) {
  const auto goes = [&](Object* root) { return !root->Parent() && (alsoKept || !EngineAccess::IsKept(*root)); };
  for (int turns = 0; turns < kMostFrameTurns; ++turns) {
    const std::vector<Object*> roots = RootObjects();
    if (std::none_of(roots.begin(), roots.end(), goes)) return;
    for (Object* root : roots)
      if (goes(root)) root->Destroy();
  }
  LogError("the hooks of an ending scene keep making objects");
}

void ShowScene() {
  Object& scene = InstantiateHidden("scenes/" + sceneName);
  if (!EngineAccess::Components(scene).empty()) LogError(sceneName + ": only a scene's children can have components");
  for (Object* root : scene.Children()) root->SetParent(nullptr);  // now their hooks run, object by object
  scene.Destroy();
}

bool ChangeScene() {
  if (nextScene.empty()) return false;
  DestroyRoots(false);
  SceneEnded()();
  sceneName = std::exchange(nextScene, "");
  ++scenesBegun;
  Guarded("scene", ShowScene);  // one that can't be read leaves an empty scene and an error
  SceneLoaded()();
  return true;
}

void FreeMemory() {
  // The locals of ending routines and the destructors here may destroy more: that has until the next frame.
  const auto objects = std::exchange(buriedObjects, {});
  const auto components = std::exchange(buriedComponents, {});
  SweepTasks();
  const auto isOver = [](const StepEntry& entry) { return !EngineAccess::Live(entry); };
  for (StepList* list : {&joining, &physicsSteps, &frameSteps, &lateSteps}) std::erase_if(*list, isOver);
  for (const auto& component : components) EngineAccess::CloseHoles(component->object);
}
}  // namespace

void JoinFrames(Component& component, std::uint32_t ticket) { joining.push_back({&component, ticket}); }

void BuryObject(std::unique_ptr<Object> object) {
  buriedObjects.push_back(std::move(object));
  SweepTasksThisFrame();
}

void BuryComponent(std::unique_ptr<Component> component) {
  buriedComponents.push_back(std::move(component));
  SweepTasksThisFrame();
}

void RunFrame() {
  AdvanceClocks();
  LetJoin();
  StepPhysics();
  if (frameParts.input) Guarded("input", frameParts.input);
  Step(frameSteps, "OnFrame", &Component::OnFrame);
  RunDueTasks(TaskPhase::ROUTINES);
  StepTweens();
  RunDueTasks(TaskPhase::TWEENS);
  StepClips();
  Step(lateSteps, "OnLateFrame", &Component::OnLateFrame);
  ArrangeNewcomers();
  if (frameParts.draw) Guarded("drawing", frameParts.draw);
  RunDueTasks(TaskPhase::FRAME_END);
  if (!ChangeScene()) FreeMemory();  // the old scene's goes with the next frame: both would take too long for one
}

void ResetEngine() {
  frameParts = {};
  DestroyRoots(true);
  for (int turns = 0; turns < kMostFrameTurns && !(buriedObjects.empty() && buriedComponents.empty()); ++turns)
    FreeMemory();
  sceneName = nextScene = "";
  TellInput();      // what is left of it reaches nobody
  ForgetFingers();  // the times of their taps are of a clock that ends
  Time::Reset();
  chance.Seed(1);
  looks.Seed(2);
}

void LoadScene(const std::string& name) { nextScene = name; }
const std::string& SceneName() { return sceneName; }
int ScenesBegun() { return scenesBegun; }

Signal<>& SceneEnded() {
  static Signal<>& signal = *new Signal<>;
  return signal;
}
Signal<>& SceneLoaded() {
  static Signal<>& signal = *new Signal<>(Telling::FIRST_FIRST);
  return signal;
}

bool PaintAhead(const Object& shown, float milliseconds) {
  return !frameParts.paintAhead || frameParts.paintAhead(&shown, milliseconds);
}
bool PaintAhead(float milliseconds) { return !frameParts.paintAhead || frameParts.paintAhead(nullptr, milliseconds); }

void SetFrameParts(FrameParts parts) { frameParts = std::move(parts); }
