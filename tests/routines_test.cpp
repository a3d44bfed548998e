#include "engine_fixture.h"

namespace {
struct SaysItsEnd {  // a local of a routine: it goes with the routine, however that ends
  ~SaysItsEnd() { Tracer::trace += "ended "; }
};

struct Worker : Component {
  int steps = 0;

  Routine Repeat(float seconds) {
    while (true) {
      ++steps;
      co_await Seconds(seconds);
    }
  }
  Routine Walk(int frames) {
    for (int i = 0; i < frames; ++i) {
      ++steps;
      co_await NextFrame();
    }
  }
  Routine Act(Action action) {
    const SaysItsEnd end;
    co_await NextFrame();
    action();
    Tracer::trace += "acted ";
    co_await NextFrame();
    Tracer::trace += "went on ";
  }
  Routine Say(std::string word, Wait wait) {
    co_await wait;
    Tracer::trace += word + " ";
  }
  Routine Ask(Answer<std::string> answer) { Tracer::trace += co_await answer + " "; }
};

class Routines : public EngineTest {
protected:
  Worker& worker = Object::Create("worker").Add<Worker>();
};
}  // namespace

TEST_F(Routines, WaitTheSameNumberOfFramesAtAnyHour) {
  for (const int rate : {30, 60})
    for (const double hour : {0, 1, 25}) {
      Time::rate = rate;
      Time::now = 100 + hour * 3600;
      Worker& repeater = Object::Create("repeater").Add<Worker>();
      repeater.Start(repeater.Repeat(.1f));
      for (int i = 1; i <= 100; ++i) {
        Frames(rate / 10 - 1);
        ASSERT_EQ(repeater.steps, i) << rate << " frames/s, hour " << hour;
        Frames(1);
        ASSERT_EQ(repeater.steps, i + 1) << rate << " frames/s, hour " << hour;
      }
      repeater.object.Destroy();
    }
}

TEST_F(Routines, TakeTheirFirstStepInsideStartButDelaysNeverDo) {
  worker.Start(worker.Walk(2));
  EXPECT_EQ(worker.steps, 1);
  worker.After(0, [&] { worker.steps = 100; });
  EXPECT_EQ(worker.steps, 1);
  Frames(1);
  EXPECT_EQ(worker.steps, 100);
}

TEST_F(Routines, EndAtTheirNextWaitWhenTheyStopHideOrDestroyTheirOwner) {
  RoutineId id = 0;
  const Action actions[] = {
      [&] { worker.Stop(id); },
      [&] { worker.StopRoutines(); },
      [&] { worker.object.Hide(), worker.object.Show(); },
      [&] { worker.object.Destroy(); },
  };
  for (const Action& action : actions) {
    id = worker.Start(worker.Act(action));
    Frames(3);
    EXPECT_EQ(Tracer::Take(), "acted ended ");
  }
}

TEST_F(Routines, EndWithTheObjectWhoseMemberTheyAre) {
  Worker& hero = Object::Create("hero").Add<Worker>();
  worker.Start(hero.Act([] {}));  // the bullet's routine, the hero's member
  hero.object.Destroy();
  Frames(3);
  EXPECT_EQ(Tracer::Take(), "ended ");
}

TEST_F(Routines, EndBeforeTheMemoryOfTheirOwnersGoes) {
  struct Holder : Component {
    std::string last = "a text too long for the small buffer";
    Routine Hold(Ref<Object> other) {
      struct AtEnd {
        Holder& holder;
        Ref<Object> other;
        ~AtEnd() {
          Tracer::trace += holder.last.back();
          if (other) other->Destroy();
        }
      } atEnd{*this, other};
      co_await Seconds(9);
    }
  };
  Object& victim = Object::Create("victim");
  Holder &older = victim.Add<Holder>(), &younger = worker.object.Add<Holder>();
  older.Start(older.Hold(nullptr));
  younger.Start(younger.Hold(victim));  // when this one is swept away at the end of a frame, the other's owner dies
  worker.object.Hide();
  Frames(3);
  EXPECT_EQ(Tracer::Take(), "rr");
}

TEST_F(Routines, AwaitOthersAndCatchWhatTheyThrow) {
  struct Foreman : Component {
    std::string log;
    Routine Inner(int frames) {
      for (int i = 0; i < frames; ++i) co_await NextFrame();
      log += "inner" + std::to_string(frames) + " ";
      if (frames == 2) throw std::runtime_error("tired");
    }
    Routine Outer() {
      co_await Inner(0);
      try {
        co_await Inner(2);
      } catch (const std::exception& error) {
        log += std::string(error.what()) + " ";
      }
      co_await Inner(1);
      log += "done";
    }
  };
  Foreman& foreman = worker.object.Add<Foreman>();
  foreman.Start(foreman.Outer());
  Frames(2);
  EXPECT_EQ(foreman.log, "inner0 inner2 tired ");
  Frames(1);
  EXPECT_EQ(foreman.log, "inner0 inner2 tired inner1 done");
  ExpectError("routine of worker: tired");
  foreman.Start(foreman.Inner(2));
  Frames(2);
}

TEST_F(Routines, GoOnByDueTimeThenInTheOrderInWhichTheyBeganToWait) {
  Time::rate = 10;
  worker.Start(worker.Say("late", Seconds(.19f)));
  worker.Start(worker.Say("real", RealSeconds(.12f)));
  worker.Start(worker.Say("first", Seconds(.15f)));
  worker.Start(worker.Say("second", Seconds(.15f)));
  worker.After(.13f, [] { Tracer::trace += "early "; });
  Frames(1);
  EXPECT_EQ(Tracer::Take(), "");
  worker.Start(worker.Say("next", NextFrame()));
  Frames(1);
  EXPECT_EQ(Tracer::Take(), "next early first second late real ");
}

TEST_F(Routines, WaitForPlacesInTheFrame) {
  Time::rate = 30;  // two physics steps a frame
  worker.object.Add<Tracer>();
  Frames(1);
  Tracer::Take();
  worker.Start(worker.Say("[end]", EndOfFrame()));
  worker.Start(worker.Say("[next]", NextFrame()));
  worker.Start(worker.Say("[step]", NextPhysicsStep()));
  worker.AtEndOfFrame([&] { worker.AtEndOfFrame([] { Tracer::trace += "[later]"; }); });
  Frames(1);
  EXPECT_EQ(Tracer::Take(), "worker.physics [step] worker.physics worker.frame [next] worker.late [end] ");
  Frames(1);
  EXPECT_TRUE(Tracer::Take().ends_with("worker.late [later]"));
}

TEST_F(Routines, OfTheGameRestWhileItIsPausedAndRealOnesDoNot) {
  Time::scale = 0;
  worker.Start(worker.Say("game", Seconds(.1f)));
  worker.Start(worker.Say("real", RealSeconds(.1f)));
  worker.Start(worker.Say("frame", NextFrame()));
  worker.Start(worker.Say("physics", NextPhysicsStep()));
  Play(1);
  EXPECT_EQ(Tracer::Take(), "frame real ");
  Time::scale = 2;
  Frames(3);
  EXPECT_EQ(Tracer::Take(), "physics game ");
}

TEST_F(Routines, GetTheirAnswerOnceInALaterFrame) {
  const Answer<std::string> answer, failed, tooLate;
  for (const auto& each : {answer, failed, tooLate}) worker.Start(worker.Ask(each));
  Frames(2);
  answer.Give("yes");
  answer.Give("no");
  failed.Fail("no net");
  EXPECT_EQ(Tracer::Take(), "");
  ExpectError("routine of worker: no net");
  Frames(1);
  EXPECT_EQ(Tracer::Take(), "yes ");
  worker.object.Destroy();
  tooLate.Give("who asked?");
  Frames(2);
  EXPECT_EQ(Tracer::Take(), "");
}

TEST_F(Routines, AndDelaysOfHiddenObjectsNeverBegin) {
  worker.object.Hide();
  worker.After(0, [&] { worker.steps = 100; });
  worker.Start(worker.Repeat(0));
  worker.object.Show();
  Frames(2);
  EXPECT_EQ(worker.steps, 0);
}

TEST_F(Routines, GoOnWhenOnlyTheirComponentIsSwitchedOff) {
  worker.Start(worker.Walk(9));
  worker.Enable(false);
  Frames(3);
  EXPECT_EQ(worker.steps, 4);
}
