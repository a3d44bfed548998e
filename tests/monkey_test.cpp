// The monkey: every hook and callback does random things to random objects, and the engine's promises hold all the
// same. It plays new seeds for some seconds. By hand, from the project's folder:
//   MONKEY_SECONDS=600 build/dev/unit_tests --gtest_filter='Monkey.*'    for longer
//   MONKEY_SEED=123    build/dev/unit_tests --gtest_filter='Monkey.*'    from the seed that a failure named
#include <chrono>
#include <cstdlib>
#include <random>

#include "engine/base/random.h"
#include "engine/contacts/body.h"
#include "engine_fixture.h"

namespace {
ENUM(Herds, LEFT = 24, RIGHT)

constexpr std::size_t kMostObjects = 400;
constexpr int kDeepest = 5;  // mischief inside mischief

Random monkey(1);
// Refs of destroyed objects read as null, and they stay in here until the end of the frame. Each
// Ape adds its object, so one entry stands for one ape.
std::vector<Ref<Object>> zoo;
// Points to a local of PlaySeed and is good for use only while that runs.
Signal<>* rumour = nullptr;
Answer<int> question;
std::string brokenPromise;
int apesAlive = 0, depth = 0;

void Mischief();
// Keeps the first broken promise, since later ones may just follow from it. It doesn't stop the
// hook that found it.
void Promise(bool kept, const char* what) {
  if (!kept && brokenPromise.empty()) brokenPromise = what;
}

// Follows its own life in four flags and checks them in its hooks. A hook that changes a flag does
// so before it calls Mischief, because mischief may run another hook of the same ape before it
// returns.
struct Ape : Component {
  bool created = false, enabled = false, started = false, destroyed = false;
  std::unique_ptr<int> memory = std::make_unique<int>(5);  // the sanitizer sees whoever comes too late

  Ape() {
    ++apesAlive;
    zoo.push_back(object);
  }
  ~Ape() override {
    // An ape whose OnCreate never ran may go without OnDestroy.
    Promise(destroyed || !created, "memory goes after OnDestroy");
    --apesAlive;
  }
  void Lives() const { Promise(*memory == 5 && !destroyed, "what ended is not called"); }

  void OnCreate() override {
    Promise(!created && !destroyed, "OnCreate runs once, first");
    created = true;
    Mischief();
  }
  void OnEnable() override {
    Promise(created && !enabled && !destroyed, "OnEnable runs after OnCreate or OnDisable");
    enabled = true;
    Mischief();
    if (monkey.Roll(.3f))
      rumour->Connect(*this, [this] {
        Promise(enabled, "what OnEnable connects ends at OnDisable");
        Mischief();
      });
  }
  void OnStart() override {
    Promise(enabled && !started, "OnStart runs once, while enabled");
    started = true;
    Mischief();
  }
  void Step() {
    Promise(enabled && started && object.Shown(), "only what is shown and has started gets steps");
    Mischief();
  }
  void OnPhysicsStep() override { Step(); }
  void OnLateFrame() override { Step(); }
  void OnFrame() override {
    Step();
    // Step may just have hidden the object, hence the second look.
    if (object.Shown() && monkey.Roll(.05f)) Start(Play(3));
  }
  void OnDisable() override {
    Promise(enabled && !destroyed, "OnDisable follows OnEnable");
    enabled = false;
    Mischief();
  }
  void OnDestroy() override {
    Promise(created && !enabled && !destroyed, "OnDestroy runs once, after OnDisable");
    destroyed = true;
    Mischief();
  }
  void OnEnter(Body& other) override {
    Promise(!destroyed && object.Shown() && other.object.Shown(), "only shown bodies meet");
    Mischief();
  }
  void OnExit(Body&) override {
    Lives();
    Mischief();
  }

  // The routine holds its own copy of the answer, so it can go on waiting after Mischief has
  // replaced question.
  Routine Wait(Answer<int> answer) {
    co_await answer;
    Lives();
    Mischief();
  }
  Routine Play(int rounds) {
    struct Local {
      Ape& ape;
      // Runs when the routine ends and also when it is dropped halfway, so the order is checked
      // for stopped routines too.
      ~Local() { Promise(*ape.memory == 5, "the locals of a routine go before the memory of its owner"); }
    } local{*this};
    for (int i = 0; i < rounds; ++i) {
      if (i > 0) Lives();  // it may be started by a hook that still sees it between its OnDestroy and its end
      Mischief();
      // The inner Play reaches i == 1 as well and may go one deeper, with a chance of .3 each
      // time, so the chain ends soon.
      if (i == 1 && monkey.Roll(.3f)) co_await Play(2);
      if (monkey.Roll(.1f)) co_await MoveTo(object, {monkey.Range(-3, 3), 0}, .1f);
      co_await Seconds(monkey.Range(0, .1f));
    }
  }
};

COMPONENT(Ape)

void AddApe(Object* parent) {
  // A soft limit: with 400 in the zoo a family still adds its four apes.
  if (zoo.size() > kMostObjects) return;
  if (monkey.Roll(.2f)) return void(Object::Instantiate("family", parent));
  Object& object = Object::Create("ape", parent);
  object.layer = monkey.Roll(.5f) ? Herds::LEFT : Herds::RIGHT;
  object.position.x = monkey.Range(-3, 3);
  object.Add<Body>().radius = .5f;
  object.Add<Ape>();
}

// ---- what a monkey can think of
void Adopt(Object& parent, Object& child) {
  // Adopting one's own ancestor, or oneself, would close a ring, so that is left out.
  for (const Object* above = &parent; above; above = above->Parent())
    if (above == &child) return;
  child.SetParent(monkey.Roll(.5f) ? &parent : nullptr, monkey.Roll(.5f));
}

void MoveBy(Ape& ape, Object& target) {
  const TweenOptions thenMore{.done = [&ape] {
    ape.Lives();
    Mischief();
  }};
  if (monkey.Roll(.5f)) ape.MoveTo(target, {monkey.Range(-3, 3), monkey.Range(-3, 3)}, .1f, thenMore);
  if (monkey.Roll(.2f)) ape.Shake(target, .1f, 1, thenMore);
  if (monkey.Roll(.2f)) ape.Animate(target, .1f, [&ape](float) { ape.Lives(), Mischief(); });
}

void Delay(Ape& ape) {
  const Action action = [&ape] {
    Promise(ape.object.Shown(), "delays end when their object is hidden");
    ape.Lives();
    Mischief();
  };
  monkey.Roll(.5f) ? ape.After(.05f, action) : ape.AtEndOfFrame(action);
}

void Mischief() {
  if (depth > kDeepest || !monkey.Roll(.15f) || zoo.empty()) return;
  const auto any = [] { return zoo[std::size_t(monkey.Index(int(zoo.size())))].Get(); };
  Object *object = any(), *other = any();
  // Either may have been destroyed earlier in this frame.
  if (!object || !other) return;
  Ape *ape = object->Find<Ape>(), *friendly = other->Find<Ape>();
  ++depth;
  // Twenty equally likely cases, some of which share an action: Destroy comes at 5 percent, Hide
  // at 10 and Show at 15.
  switch (monkey.Index(20)) {
    case 0: object->Destroy(); break;
    case 1:
    case 2: object->Hide(); break;
    case 3:
    case 4:
    case 5: object->Show(); break;
    case 6: AddApe(monkey.Roll(.5f) ? object : nullptr); break;
    case 7:
    case 8:
      if (ape) ape->Enable(monkey.Roll(.5f));
      break;
    case 9:
      if (ape) Delay(*ape);
      break;
    case 10:
      if (ape && friendly && object->Shown()) ape->Start(friendly->Play(2));
      break;
    case 11:
      if (ape) ape->StopRoutines();
      break;
    case 12: Adopt(*other, *object); break;
    case 13:
      if (friendly) MoveBy(*friendly, *object);
      break;
    case 14: (*rumour)(); break;
    case 15:
      if (ape && monkey.Roll(.3f)) ape->Remove();
      break;
    case 16: monkey.Roll(.5f) ? object->SetFirst() : object->SetLast(); break;
    case 17:
      if (Body* body = object->Find<Body>()) body->Enable(monkey.Roll(.5f));
      break;
    case 18:
      if (ape && object->Shown()) ape->Start(ape->Wait(question));
      break;
    case 19:
      // The old question is taken out before it is answered: routines woken by Give may start new
      // waits, which then belong to the new one, and no question is answered twice.
      std::exchange(question, {}).Give(1);
      if (monkey.Roll(.1f)) LoadScene("zoo");
      if (monkey.Roll(.1f)) object->Keep();
      break;
  }
  --depth;
}

class Monkey : public EngineTest {
protected:
  Monkey() {
    LetMeet(Herds::LEFT, Herds::RIGHT);
    WriteContent("family", R"({ "name": "mother", "Ape": {}, "Body": { "size": [1, 1] }, "children": [
      { "name": "child", "repeat": 2, "Ape": {} }, { "name": "shy", "shown": false, "Ape": {} } ] })");
    WriteContent("scenes/zoo", R"({ "children": [ { "use": "family", "repeat": 5, "step": [1, 0] } ] })");
    // Errors that the engine logs count as broken promises, except the one that the monkey's own
    // endless showing and hiding provokes.
    SetLogListener([](LogKind kind, const std::string& line) {
      const bool isOwnFault = line.find("keep") != std::string::npos;  // "... keeps showing and hiding itself"
      if (kind == LogKind::ERROR && !isOwnFault && brokenPromise.empty()) brokenPromise = line;
    });
  }

  static void PlaySeed(unsigned seed) {
    Signal<> signal;
    rumour = &signal;
    monkey.Seed(seed);
    Time::rate = 30;
    for (int i = 0; i < 30; ++i) AddApe(nullptr);
    // At 30 frames a second this is two seconds of game time.
    for (int frame = 0; frame < 60; ++frame) {
      Mischief();
      RunFrame();
      std::erase_if(zoo, [](const Ref<Object>& object) { return !object; });
    }
    // The engine lets go of the apes while signal still exists; afterwards the count of living
    // apes must be back at 0.
    ResetEngine();
    zoo.clear();
    Promise(apesAlive == 0, "nothing outlives its scene");
  }

  static double Setting(const char* name, double otherwise) {
    const char* text = std::getenv(name);
    // Text that is no number gives 0.
    return text ? std::atof(text) : otherwise;
  }
};
}  // namespace

TEST_F(Monkey, BreaksNoPromise) {
  using Clock = std::chrono::steady_clock;
  const auto end = Clock::now() + std::chrono::duration<double>(Setting("MONKEY_SECONDS", 3));
  auto seed = unsigned(Setting("MONKEY_SEED", std::random_device()() % 1000000));
  std::printf("the monkey begins with seed %u\n", seed);  // also tells where a crash can be found again
  std::fflush(stdout);
  // The time is checked between seeds, so a seed that has begun is played to its end. A given seed
  // is the first of a row, not the only one.
  for (; Clock::now() < end; ++seed) {
    PlaySeed(seed);
    ASSERT_EQ(brokenPromise, "") << "MONKEY_SEED=" << seed;
  }
}
