/*
 * Checks in which order a signal tells its listeners, when a connection ends, and what happens if
 * a listener destroys, connects or throws while it is told. Listeners write their object's name
 * and a mark into Tracer::trace, and Tracer::Take returns and empties it, so the expected strings
 * spell out the order of calls.
 */
#include "engine_fixture.h"

namespace {
struct SignalListener : Component {
  Signal<int>* news = nullptr;
  void OnEnable() override {
    if (news) Hear("e");
  }
  void Hear(const std::string& mark) {
    news->Connect(*this, [this, mark](int) { Tracer::trace += object.name + mark + " "; });
  }
};

class Signals : public EngineTest {
protected:
  SignalListener& AddListener(const std::string& name) {
    Object& object = Object::Create(name);
    // Hidden first, so that OnEnable waits until news is set and the lasting connection is made.
    // That fixes the order: "a" is connected before "ae".
    object.Hide();
    SignalListener& listener = object.Add<SignalListener>();
    listener.news = &news;
    listener.Hear("");  // for its whole life
    object.Show();      // and once more while it is enabled
    return listener;
  }
  Signal<int> news;
};
}  // namespace

TEST_F(Signals, TellTheLastListenerFirstUnlessMadeOtherwise) {
  AddListener("a");
  AddListener("b");
  news(1);
  EXPECT_EQ(Tracer::Take(), "be b ae a ");
  // The new signal starts without connections, so a and b are silent from here on.
  news = Signal<int>(Telling::FIRST_FIRST);
  AddListener("c");
  AddListener("d");
  news(1);
  EXPECT_EQ(Tracer::Take(), "c ce d de ");
}

TEST_F(Signals, ForgetWhatOnEnableConnectedAtOnDisable) {
  SignalListener& a = AddListener("a");
  a.object.Hide();
  news(1);
  EXPECT_EQ(Tracer::Take(), "a ");  // hidden ones still hear: a skill button is shown by an event
  a.object.Show();
  a.Enable(false);
  a.Enable(true);
  news(1);
  EXPECT_EQ(Tracer::Take(), "ae a ");
}

TEST_F(Signals, MayDestroyConnectAndTellAgainWhileTheyAreTold) {
  SignalListener &a = AddListener("a"), &b = AddListener("b");
  int late = 0;
  // Connected last, it is told first. The inner news(1) reaches the hundred new ones, then "be b";
  // after the throw the outer telling goes on with "be b" again, and a is gone.
  news.Connect(b, [&](int depth) {
    if (depth > 0) return;
    a.object.Destroy();
    for (int i = 0; i < 100; ++i) news.Connect(b, [&](int) { ++late; });
    news(1);
    throw std::runtime_error("enough");
  });
  ExpectError("listener of b: enough");
  news(0);
  EXPECT_EQ(Tracer::Take(), "be b be b ");
  EXPECT_EQ(late, 100);  // told from the next news on, which came inside
}

TEST_F(Signals, MayDropThoseThatThrow) {
  int calls = 0;
  std::string report;
  news.DropThrowingListeners([&](const std::string& owner) { report += owner + ": " + CaughtMessage(); });
  news.Connect(AddListener("a"), [&](int) {
    ++calls;
    throw std::runtime_error("oops");
  });
  news(1);
  news(1);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(report, "a: oops");
}
