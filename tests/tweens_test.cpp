#include "engine_fixture.h"

namespace {
struct Mover : Component {
  float seen = -1;
  Routine Watch(float seconds) {
    co_await MoveTo(object, {3, 0}, seconds);
    seen = object.position.x;
  }
};

class Tweens : public EngineTest {
protected:
  Mover& mover = Object::Create("mover").Add<Mover>();
  Object& target = Object::Create("target");
};
}  // namespace

TEST_F(Tweens, EndInTheSameFrameAsADelayOfTheirLength) {
  Time::rate = 30;
  std::uint64_t delayEnded = 0;
  mover.Start(mover.Watch(.3f));
  mover.After(.3f, [&] { delayEnded = Time::frames; });
  Frames(8);
  EXPECT_EQ(mover.seen, -1);
  Frames(1);
  EXPECT_EQ(mover.seen, 3);
  EXPECT_EQ(delayEnded, Time::frames);
}

TEST_F(Tweens, EndSilentlyWithTheirTarget) {
  int steps = 0, done = 0;
  const TweenOptions countDone{.done = [&] { ++done; }};
  mover.Animate(target, .1f, [&](float) { ++steps; }, countDone);
  mover.MoveTo(target, {1, 1}, .1f, countDone);
  Frames(1);
  target.Hide();
  target.Show();
  Play(1);
  EXPECT_EQ(steps, 1);
  mover.Animate(target, .1f, [&](float part) { part == 1 ? target.Destroy() : void(); }, countDone);
  Play(1);
  EXPECT_EQ(done, 0);
}

TEST_F(Tweens, MoveOnWithoutTheOneWhoAskedButNeverCallHim) {
  int calls = 0;
  mover.MoveTo(target, {1, 0}, .1f, {.done = [&] { ++calls; }});
  mover.Animate(target, .1f, [&](float) { ++calls; });
  mover.object.Destroy();
  Play(1);
  EXPECT_EQ(target.position, (Vec2{1, 0}));
  EXPECT_EQ(calls, 0);
}

TEST_F(Tweens, OfAShakeLeaveTheTargetInItsPlace) {
  const Vec2 place{.1f, .7f};
  target.position = place;
  mover.Shake(target, .3f, 100);
  Frames(5);
  EXPECT_NE(target.position, place);
  Play(1);
  EXPECT_EQ(target.position, place);
  mover.Shake(target, .3f, 100);
  Frames(5);
  mover.Shake(target, .3f, 100);  // while it still shakes
  Frames(5);
  target.Hide();
  Frames(1);
  EXPECT_LT((target.position - place).Length(), 1e-3f);
}

TEST_F(Tweens, RunInRealTimeWhileTheGameIsPaused) {
  Time::scale = 0;
  mover.MoveTo(target, {1, 0}, .1f);
  mover.ScaleTo(target, {2, 2}, .1f, {.delay = .1f, .realTime = true});
  Play(.1);
  EXPECT_EQ(target.scale, (Vec2{1, 1}));
  Play(.1);
  EXPECT_EQ(target.scale, (Vec2{2, 2}));
  EXPECT_EQ(target.position, Vec2());
}
