/*
 * Checks what a change of scene does: which hooks run and in what order, who survives it, what
 * listeners hear and how a faulty scene file ends. The tests ask with LoadScene and then run
 * frames, as the change comes with a frame and not within the call. What happened is mostly read
 * from the one trace that Tracer, Newcomer and the listeners write to.
 */
#include "engine_fixture.h"

namespace {
class Scenes : public EngineTest {
protected:
  Scenes() {
    WriteContent("scenes/home", R"({ "children": [ { "name": "new1", "Tracer": {}, "children": [
      { "name": "child", "Tracer": {} } ] }, { "name": "new2", "Tracer": {} } ] })");
  }
};

struct Hooks : Component {
  Action onCreate, onDestroy;
  void OnCreate() override {
    if (onCreate) onCreate();
  }
  void OnDestroy() override {
    if (onDestroy) onDestroy();
  }
};

// Made by a scene's file: listens for the end of the very load that made it.
struct Newcomer : Component {
  void OnCreate() override {
    Tracer::trace += "in:" + SceneName() + " ";
    SceneLoaded().Connect(*this, [] { Tracer::trace += "newcomer "; });
  }
  void OnStart() override { Tracer::trace += "start "; }
};
COMPONENT(Newcomer)
}  // namespace

TEST_F(Scenes, ChangeInAFixedOrder) {
  Object::Create("old").Add<Tracer>();
  Object& manager = Object::Create("manager");
  manager.Keep();
  Hooks& kept = manager.Add<Hooks>();
  SceneEnded().Connect(kept, [] { Tracer::trace += "ended:" + SceneName() + " "; });
  SceneLoaded().Connect(kept, [] { Tracer::trace += "loaded:" + SceneName() + " "; });
  Frames(1);
  // Drops the trace of old's first frame, so that the next reading begins with the frame of the
  // change.
  Tracer::Take();
  LoadScene("home");
  Frames(1);
  EXPECT_EQ(Tracer::Take(),
            "old.physics old.frame old.late old.disable old.destroy ended: "
            "new1.create new1.enable child.create child.enable new2.create new2.enable loaded:home ");
  Frames(1);
  EXPECT_TRUE(Tracer::Take().starts_with("new1.start child.start new2.start new1.physics "));
  EXPECT_TRUE(manager.Shown());
  EXPECT_EQ(RootObjects().size(), 4u);  // the manager, the two new ones, and the place of what is not yet shown
}

TEST_F(Scenes, TellThatTheyAreLoadedAlsoToThoseWhoCameWithThem) {
  WriteContent("scenes/battle", R"({ "children": [ { "Newcomer": {} } ] })");
  Hooks& older = Object::Create("older").Add<Hooks>();
  older.object.Keep();
  SceneLoaded().Connect(older, [] { Tracer::trace += "older "; });
  LoadScene("battle");
  Frames(2);
  EXPECT_EQ(Tracer::Take(), "in:battle older newcomer start ");  // in the order in which they began to listen
}

TEST_F(Scenes, TakeWithThemWhatTheirLastHooksMake) {
  Hooks& enemy = Object::Create("enemy").Add<Hooks>();
  Ref<Object> trail = Object::Create("trail", &enemy.object), explosion;
  // Runs while the old scene is being destroyed: the trail leaves its dying parent and the
  // explosion is brand new, yet both must be gone after the load.
  enemy.onDestroy = [&] {
    trail->SetParent(nullptr);
    explosion = Object::Create("explosion");
  };
  LoadScene("home");
  Frames(1);
  EXPECT_FALSE(trail || explosion);
}

TEST_F(Scenes, AskedForWhileOneLoadsComeWithTheNextFrame) {
  Hooks& manager = Object::Create("manager").Add<Hooks>();
  manager.object.Keep();
  // This request comes from within the load of home, so it has to wait: home stands after the
  // first frame, login after the second.
  SceneLoaded().Connect(manager, [] {
    if (SceneName() == "home") LoadScene("login");
  });
  WriteContent("scenes/login", "{}");
  LoadScene("home");
  Frames(1);
  EXPECT_EQ(SceneName(), "home");
  Frames(1);
  EXPECT_EQ(SceneName(), "login");
}

TEST_F(Scenes, ThatCannotBeReadLeaveTheGameAliveAndEmpty) {
  WriteContent("scenes/broken", "{ \"children\": [ { \"Tracer\": {} },\n { \"Tracker\": {} } ] }");
  Object::Create("old");
  LoadScene("broken");
  ExpectError("scene: content/scenes/broken.json:2: children.1.Tracker is no component class");
  Frames(1);
  EXPECT_EQ(Tracer::Take(), "");
  EXPECT_EQ(FindShown<Component>(), nullptr);
  LoadScene("home");
  Frames(2);
  EXPECT_NE(FindShown<Tracer>(), nullptr);
}
