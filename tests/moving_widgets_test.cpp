// Widgets that count, grow, blink, turn and hide by themselves.
#include "core/widgets/ping_pong_scale.h"
#include "core/widgets/text_value_change.h"
#include "engine/draw/frames.h"
#include "engine/objects/model.h"
#include "engine/ui/text.h"
#include "engine_fixture.h"

namespace {
class MovingWidgets : public EngineTest {
protected:
  Object& Make(const std::string& components) {
    const std::string file = "cells/moving_" + std::to_string(++made);  // what was read once is remembered
    WriteContent(file, "{" + components + "}");
    return Object::Instantiate(file);
  }

private:
  int made = 0;
};

TEST_F(MovingWidgets, ANumberWaitsForItsDelayAndInAPause) {
  Object& object = Object::Create("gold");
  const std::string& shown = object.Add<Text>().text;
  TextValueChange& number = object.Add<TextValueChange>();
  number.SetNumber(0);
  number.SetStringSub(" kg");
  EXPECT_TRUE(number.UpdateNumber(1000, 2, 1));
  EXPECT_FALSE(number.UpdateNumber(1000, 5)) << "it is on its way";
  Play(.9);
  EXPECT_EQ(shown, "0 kg");
  Play(1);
  number.SetPause(true);
  const std::string held = shown;
  Play(1);
  EXPECT_EQ(shown, held);
  number.SetPause(false);
  Play(1.3);
  EXPECT_EQ(shown, "1000 kg");
  EXPECT_FALSE(number.UpdateNumber(1000, 2)) << "it is there";
  number.UpdateNumber(800, 1);
  number.UpdateNumber(1000, 1);  // in the same frame
  Play(1.1);
  EXPECT_EQ(shown, "1000 kg");
}

TEST_F(MovingWidgets, APulseGrowsOnceOrAgainAndAgain) {
  Object& object = Object::Create("badge");
  object.scale = {2, 2};
  PingPongScale& pulse = object.Add<PingPongScale>();
  const auto largest = [&](double seconds) {
    float most = 0;
    for (int frame = 0; frame < seconds * Time::rate; ++frame, Frames(1)) most = std::max(most, object.scale.x);
    return most;
  };
  pulse.PlayAnimation();
  EXPECT_FLOAT_EQ(largest(.5), 2.6f);
  EXPECT_EQ(object.scale, Vec2(2, 2));
  EXPECT_EQ(largest(1), 2);
  pulse.PlayAnimation(true);
  largest(1);
  EXPECT_FLOAT_EQ(largest(.5), 2.6f);
}

TEST_F(MovingWidgets, APulseAskedForWhileHiddenKeepsItsSize) {
  Object& number = Object::Create("number");
  number.Hide();
  number.Add<PingPongScale>().PlayAnimation();
  number.Show();
  Play(1);
  EXPECT_EQ(number.scale, Vec2(1, 1));
}

TEST_F(MovingWidgets, DecorationsRunByThemselves) {
  const Group& blinking = Make(R"("PingPongAlpha": {})").Get<Group>();
  Play(.3);
  EXPECT_NEAR(blinking.alpha, .7f, .05f);
  Play(.3);
  EXPECT_NEAR(blinking.alpha, .4f, .05f);
  Play(.6);
  EXPECT_NEAR(blinking.alpha, 1, .05f);

  const Object& turning = Make(R"("AutoRotate": { "isClockwise": true })");
  Play(.5);
  EXPECT_NEAR(turning.angle, -50, 2);

  const Object& passing = Make(R"("AutoHide": {})");
  Play(.9);
  EXPECT_TRUE(passing.Shown());
  Play(.2);
  EXPECT_FALSE(passing.Shown());
}
}  // namespace
