/*
 * Checks the event bus: the order in which listeners are called, how they are removed, and when
 * they end with their owner or scene. Listeners write their name and the received number into a
 * shared string, so one comparison shows who was called and in what order.
 */
#include "core/event_dispatcher.h"

#include "core/ids/event_id.h"
#include "engine_fixture.h"

namespace {
class Events : public EngineTest {
protected:
  std::string heard;
  Ref<Component> owner;

  void SetUp() override {
    EngineTest::SetUp();
    // A Tracer serves as the owner because listening needs a component; its trace is not read
    // here.
    owner = Object::Create("listener").Add<Tracer>();
  }
  auto ListenerCalled(const std::string& name) {
    return [this, name](int param) { heard += name + std::to_string(param) + " "; };
  }
  void ListenAs(const std::string& name, Event<int> event = EventID::OpenChest) {
    Listen(event, *owner, ListenerCalled(name));
  }
};
}  // namespace

TEST_F(Events, ReachTheLastListenerFirst) {
  ListenAs("a");
  ListenAs("b");
  ListenAs("other", EventID::AdjustGold);
  Listen(EventID::OpenChest, *owner, [this] { heard += "plain "; });
  PostEvent(EventID::OpenChest, 7);
  EXPECT_EQ(heard, "plain b7 a7 ");
}

TEST_F(Events, DropAListenerThatThrows) {
  ListenAs("a");
  Listen(EventID::OpenChest, *owner, [](int) { throw std::runtime_error("broken"); });
  // The full message must be announced first: its line also contains "listener", and an error uses
  // up the first announcement that fits. One pair is enough for two posts, since the broken
  // listener is gone by the second.
  ExpectError("Remove listener at OpenChest that cause the exception, message: broken");
  ExpectError("listener");
  PostEvent(EventID::OpenChest, 1);
  PostEvent(EventID::OpenChest, 2);
  EXPECT_EQ(heard, "a1 a2 ");
}

TEST_F(Events, CountOnlyWhatIsListenedTo) {
  for (const char* name : {"a", "b", "c"}) ListenAs(name);
  ListenAs("other", EventID::AdjustGold);
  EventDispatcher& bus = EventDispatcher::Instance();
  // Counts events that have listeners: four listeners on two events give 2.
  EXPECT_EQ(bus.ListenerCount(), 2);
  const auto remove = [&](AnyEvent event, const EventDispatcher::Callback& callback) {
    bus.RemoveListener(event, *owner, callback);
  };
  // Equality goes by the kind of callable, not by the name it captured, so this one can stand for
  // "a", "b" or "c". Removal takes the oldest match, "a", while the unrelated lambda matches
  // nothing.
  const auto afresh = CallbackOf(ListenerCalled("afresh"));  // equal to those that listen
  remove(EventID::AdjustGold, afresh);
  remove(EventID::AdjustGold, afresh);  // only warns
  remove(EventID::OpenChest, [](const std::any&) {});
  remove(EventID::OpenChest, afresh);
  bus.RemoveRedundancies();
  PostEvent(EventID::OpenChest, 1);
  EXPECT_EQ(heard, "c1 b1 ");
  EXPECT_EQ(bus.ListenerCount(), 1);
  EXPECT_THROW(remove(EventID::OpenChest, nullptr), std::logic_error);
  bus.ClearAllListener();
  EXPECT_EQ(bus.ListenerCount(), 0);
  EXPECT_THROW(PostEvent(EventID::None), std::logic_error);
  EXPECT_THROW(bus.RegisterListener(EventID::OpenChest, *owner, nullptr), std::logic_error);
}

TEST_F(Events, EndWithTheirSceneAndTheirOwner) {
  Object& survivor = Object::Create("manager");
  survivor.Keep();
  Listen(EventID::OpenChest, survivor.Add<Tracer>(), [this] { heard += "survivor "; });
  ListenAs("a");
  owner->object.Destroy();
  PostEvent(EventID::OpenChest, 1);
  EXPECT_EQ(heard, "survivor ");
  WriteContent("scenes/Next", R"({ "name": "Next" })");
  LoadScene("Next");
  Frames(1);
  // Keep saves the object but not its subscription: the bus ends with the scene, and a later post
  // reaches nobody.
  EXPECT_TRUE(EventDispatcher::IsNull());
  PostEvent(EventID::OpenChest, 2);
  EXPECT_EQ(heard, "survivor ");
}
