#include "engine_fixture.h"

namespace {
class Objects : public EngineTest {};

// Does something in one of its hooks.
struct Acts : Component {
  std::function<void()> onEnable, onFrame, onDisable, onDestroy;
  int enabled = 0, disabled = 0, destroyed = 0;

  void OnEnable() override {
    ++enabled;
    if (onEnable) onEnable();
  }
  void OnFrame() override {
    if (onFrame) onFrame();
  }
  void OnDisable() override {
    ++disabled;
    if (onDisable) onDisable();
  }
  void OnDestroy() override {
    ++destroyed;
    if (onDestroy) onDestroy();
  }
};
}  // namespace

TEST_F(Objects, RunTheirHooksParentsFirstInsideTheCausingCall) {
  Object& a = Object::Create("a");
  a.Hide();
  Object& b = Object::Create("b", &a);
  a.Add<Tracer>();
  b.Add<Tracer>();
  EXPECT_EQ(Tracer::Take(), "");
  a.Show();
  EXPECT_EQ(Tracer::Take(), "a.create a.enable b.create b.enable ");
  Frames(1);
  EXPECT_EQ(Tracer::Take(), "a.start b.start a.physics b.physics a.frame b.frame a.late b.late ");
  a.Hide();
  a.Show();
  EXPECT_EQ(Tracer::Take(), "a.disable b.disable a.enable b.enable ");
  a.Destroy();
  EXPECT_EQ(Tracer::Take(), "a.disable b.disable a.destroy b.destroy ");
}

TEST_F(Objects, GetTheirStepsFromTheNextFrameOn) {
  Acts& maker = Object::Create("maker").Add<Acts>();
  maker.onFrame = [&] {
    if (!maker.object.FindPart("new")) Object::Create("new", &maker.object).Add<Tracer>();
  };
  Frames(1);
  EXPECT_EQ(Tracer::Take(), "new.create new.enable ");
  Frames(1);
  EXPECT_EQ(Tracer::Take(), "new.start new.physics new.frame new.late ");
}

TEST_F(Objects, ReadAsNoneWhenDestroyReturnsAndThrowOnUse) {
  Object& hero = Object::Create("hero");
  const Ref<Object> ref = hero;
  const Ref<Tracer> component = hero.Add<Tracer>();
  hero.Destroy();
  EXPECT_FALSE(ref || component);
  EXPECT_EQ(ErrorOf([&] { ref->Show(); }), "used a Object that is gone");
  EXPECT_EQ(ErrorOf([&] { *Ref<Tracer>(); }), "used a Tracer that is gone");
  hero.SetLast();  // their memory lasts until the frame ends: late calls do nothing
  hero.SetParent(&Object::Create("other"));
  Frames(1);
  const Ref<Object> next = Object::Create("takes the same place in memory");
  EXPECT_FALSE(ref);
}

TEST_F(Objects, HideAndShowThemselvesWhenTheirHookReturns) {
  Acts& shy = Object::Create("shy").Add<Acts>();
  shy.onEnable = [&] {
    shy.object.Hide();
    EXPECT_EQ(shy.disabled, 1);  // from the hiding below; the one asked for here is yet to come
  };
  shy.object.Hide();
  shy.object.Show();
  EXPECT_FALSE(shy.object.Shown());
  EXPECT_EQ(shy.enabled, shy.disabled);
  shy.onEnable = nullptr;
  shy.onDisable = [&] { shy.object.Show(); };
  shy.object.Show();
  shy.object.Hide();
  EXPECT_TRUE(shy.object.Shown());
  EXPECT_EQ(shy.enabled, shy.disabled + 1);
}

TEST_F(Objects, ThatKeepShowingAndHidingThemselvesEndHidden) {
  Acts& restless = Object::Create("restless").Add<Acts>();
  restless.onEnable = [&] { restless.object.Hide(); };
  restless.onDisable = [&] { restless.object.Show(); };
  ExpectError("restless");
  restless.object.Hide();
  EXPECT_FALSE(restless.object.Shown());
  EXPECT_EQ(restless.enabled, restless.disabled);
  restless.onEnable = restless.onDisable = nullptr;
}

TEST_F(Objects, ShowNoChildThatIsSwitchedOnBelowAHiddenParent) {
  Acts& tabs = Object::Create("tabs").Add<Acts>();
  Object& gems = Object::Create("gems", &tabs.object);
  gems.Hide();
  gems.Add<Tracer>();
  tabs.onDisable = [&] { gems.Show(); };
  tabs.object.Hide();
  EXPECT_EQ(Tracer::Take(), "");
  tabs.object.Show();
  EXPECT_EQ(Tracer::Take(), "gems.create gems.enable ");
}

TEST_F(Objects, MayDestroyThemselvesOrTheirParentsInAnyHook) {
  const auto count = [](const std::string& trace, const std::string& hook) {
    int found = 0;
    for (std::size_t at = 0; (at = trace.find(hook, at)) != std::string::npos; ++at) ++found;
    return found;
  };
  for (auto hook : {&Acts::onEnable, &Acts::onFrame, &Acts::onDisable, &Acts::onDestroy})
    for (const bool wholeTree : {false, true}) {
      Object& root = Object::Create("root");
      Object& object = Object::Create("actor", &root);
      object.Add<Tracer>();
      Acts& actor = object.Add<Acts>();
      const Ref<Object> victim = wholeTree ? root : object, self = object;
      actor.*hook = [victim] {
        if (victim) victim->Destroy();
      };
      if (hook == &Acts::onDestroy) {
        object.Destroy();
      } else {
        actor.Enable(false);
        if (self) actor.Enable(true);
        Frames(1);
      }
      EXPECT_FALSE(victim || self);
      const std::string trace = Tracer::Take();
      EXPECT_EQ(count(trace, ".enable"), count(trace, ".disable")) << trace;
      EXPECT_EQ(count(trace, ".destroy"), 1) << trace;
    }
}

TEST_F(Objects, DestroyATreeEvenWhenTheHookItWaitedForLeavesIt) {
  Object& root = Object::Create("root");
  Acts& leaver = Object::Create("leaver", &root).Add<Acts>();
  leaver.onDisable = [&] {
    root.Destroy();
    leaver.object.SetParent(nullptr);
  };
  const Ref<Object> tree = root;
  leaver.Enable(false);
  EXPECT_FALSE(tree);
  EXPECT_TRUE(leaver.object.Shown());
  leaver.onDisable = nullptr;
}

TEST_F(Objects, GivenToADyingParentDieAndThoseMovedOutLiveOn) {
  Acts& bullet = Object::Create("bullet").Add<Acts>();
  const Ref<Object> trail = Object::Create("trail", &bullet.object);
  Ref<Object> spark, late;
  bullet.onDestroy = [&] {
    trail->SetParent(nullptr);
    spark = Object::Create("spark", &bullet.object);
    late = Object::Create("late");
    late->SetParent(&bullet.object);
  };
  bullet.object.Destroy();
  EXPECT_TRUE(trail && trail->Shown());
  EXPECT_FALSE(spark || late);
}

TEST_F(Objects, KeepTheOrderOfSiblingsThatMoveWhileAllAreShown) {
  Object& hand = Object::Create("hand");
  hand.Hide();
  std::vector<Acts*> cards;
  for (const char* name : {"a", "b", "c"}) {
    Acts& card = *cards.emplace_back(&Object::Create(name, &hand).Add<Acts>());
    card.onEnable = [&card] { card.object.name == "b" ? card.object.SetFirst() : card.object.SetLast(); };
  }
  hand.Show();
  std::string order;
  for (const Object* card : hand.Children()) order += card->name;
  EXPECT_EQ(order, "bac");
  for (const Acts* card : cards) EXPECT_EQ(card->enabled, 1);
}

TEST_F(Objects, LookTheSameBelowANewParent) {
  Object &hero = Object::Create("hero"), &pet = Object::Create("pet", &hero), &horse = Object::Create("horse");
  hero.position = {3, 1};
  hero.scale = {-2, 2};  // looks to the left
  hero.angle = 30;
  horse.scale = {.5f, .5f};
  horse.angle = 45;
  pet.position = {1, 0};
  pet.angle = 20;
  for (Object* parent : {&horse, &hero, static_cast<Object*>(nullptr), &hero}) {
    const Vec2 nose = pet.ToWorld({1, 0}), back = pet.ToWorld({0, 1});
    const float angle = pet.WorldAngle();
    pet.SetParent(parent);
    EXPECT_LT((pet.ToWorld({1, 0}) - nose).Length() + (pet.ToWorld({0, 1}) - back).Length(), 1e-4f);
    EXPECT_NEAR(pet.WorldAngle(), angle, 1e-4f);
  }
  pet.SetParent(&horse, false);
  EXPECT_EQ(pet.World(), horse.World());
}

TEST_F(Objects, FindTheNearestPartOfAName) {
  Object& root = Object::Create("root");
  Object& far = Object::Create("label", &Object::Create("panel", &root));
  Object& near = Object::Create("label", &root);
  EXPECT_EQ(root.FindPart("label"), &near);
  near.Destroy();
  EXPECT_EQ(root.FindPart("label"), &far);
  EXPECT_EQ(ErrorOf([&] { root.Part("title"); }), "root has no part title");
  EXPECT_EQ(ErrorOf([&] { far.Get<Tracer>(); }), "label has no Tracer");
  EXPECT_EQ(ErrorOf([&] { root.SetParent(&far); }), "root cannot be inside itself");
}

TEST_F(Objects, FindOnlyWhatIsShown) {
  Object& first = Object::Create("first");
  Tracer &one = first.Add<Tracer>(), &two = Object::Create("second").Add<Tracer>();
  EXPECT_EQ(FindShown<Tracer>(), &one);
  first.Hide();
  EXPECT_EQ(FindShown<Tracer>(), &two);
}

TEST_F(Objects, LoseSingleComponentsEvenInsideTheirHooks) {
  Object& hero = Object::Create("hero");
  Acts& curse = hero.Add<Acts>();
  Tracer& other = hero.Add<Tracer>();
  const Ref<Acts> ref = curse;
  curse.onFrame = [&] {
    curse.Remove();
    EXPECT_EQ(curse.destroyed, 1);
  };
  Frames(2);
  EXPECT_FALSE(ref);
  EXPECT_EQ(hero.Find<Acts>(), nullptr);
  EXPECT_EQ(&hero.Get<Tracer>(), &other);
}

TEST_F(Objects, GoOnWhenAHookThrows) {
  Acts& clumsy = Object::Create("clumsy").Add<Acts>();
  clumsy.onFrame = [] { throw std::runtime_error("dropped the sword"); };
  Object::Create("other").Add<Tracer>();
  ExpectError("OnFrame of clumsy: dropped the sword");
  Frames(1);
  EXPECT_NE(Tracer::Take().find("other.frame"), std::string::npos);
  clumsy.onFrame = nullptr;
}
