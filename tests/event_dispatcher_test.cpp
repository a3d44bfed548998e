#include "core/event_dispatcher.h"

#include "engine_fixture.h"

namespace {
class Events : public EngineTest {
protected:
  std::string heard;
  Ref<Component> owner;

  void SetUp() override {
    EngineTest::SetUp();
    owner = Object::Create("listener").Add<Tracer>();
  }
  auto ListenerCalled(const std::string& name) {
    return [this, name](int param) { heard += name + std::to_string(param) + " "; };
  }
  void ListenAs(const std::string& name, EventID event = EventID::LevelUp) {
    Listen(event, *owner, ListenerCalled(name));
  }
};
}  // namespace

TEST_F(Events, ReachTheLastListenerFirst) {
  ListenAs("a");
  ListenAs("b");
  ListenAs("other", EventID::NewDay);
  Listen(EventID::LevelUp, *owner, [this] { heard += "plain "; });
  PostEvent(EventID::LevelUp, 7);
  EXPECT_EQ(heard, "plain b7 a7 ");
}

TEST_F(Events, DropAListenerThatThrows) {
  ListenAs("a");
  Listen(EventID::LevelUp, *owner, [](int) { throw std::runtime_error("broken"); });
  Listen(EventID::LevelUp, *owner, [this](std::string) { heard += "never "; });  // an int is posted
  ExpectError("Remove listener at LevelUp that cause the exception, message: broken");
  ExpectError("Remove listener at LevelUp that cause the exception, message: bad any_cast");
  for (int thrower = 0; thrower < 2; ++thrower) ExpectError("listener");
  PostEvent(EventID::LevelUp, 1);
  PostEvent(EventID::LevelUp, 2);
  EXPECT_EQ(heard, "a1 a2 ");
}

TEST_F(Events, CountOnlyWhatIsListenedTo) {
  for (const char* name : {"a", "b", "c"}) ListenAs(name);
  ListenAs("other", EventID::NewDay);
  EventDispatcher& bus = EventDispatcher::Instance();
  EXPECT_EQ(bus.ListenerCount(), 2);
  const auto remove = [&](EventID event, const EventDispatcher::Callback& callback) {
    bus.RemoveListener(event, *owner, callback);
  };
  const auto afresh = CallbackOf(ListenerCalled("afresh"));  // equal to those that listen
  remove(EventID::NewDay, afresh);
  remove(EventID::NewDay, afresh);  // only warns
  remove(EventID::LevelUp, [](const std::any&) {});
  remove(EventID::LevelUp, afresh);
  bus.RemoveRedundancies();
  PostEvent(EventID::LevelUp, 1);
  EXPECT_EQ(heard, "c1 b1 ");
  EXPECT_EQ(bus.ListenerCount(), 1);
  EXPECT_THROW(remove(EventID::LevelUp, nullptr), std::logic_error);
  bus.ClearAllListener();
  EXPECT_EQ(bus.ListenerCount(), 0);
  EXPECT_THROW(PostEvent(EventID::None), std::logic_error);
  EXPECT_THROW(bus.RegisterListener(EventID::LevelUp, *owner, nullptr), std::logic_error);
}

TEST_F(Events, EndWithTheirSceneAndTheirOwner) {
  Object& survivor = Object::Create("manager");
  survivor.Keep();
  Listen(EventID::LevelUp, survivor.Add<Tracer>(), [this] { heard += "survivor "; });
  ListenAs("a");
  owner->object.Destroy();
  PostEvent(EventID::LevelUp, 1);
  EXPECT_EQ(heard, "survivor ");
  WriteContent("scenes/Next", R"({ "name": "Next" })");
  LoadScene("Next");
  Frames(1);
  EXPECT_TRUE(EventDispatcher::IsNull());
  PostEvent(EventID::LevelUp, 2);
  EXPECT_EQ(heard, "survivor ");
}
