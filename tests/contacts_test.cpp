/*
 * Tests how bodies meet: which components are told of an enter or exit, in what order, and what
 * the circle, box and line queries find. Toucher writes each call into a shared trace. Told
 * empties that trace, runs one frame and returns what the frame brought, so a test moves or
 * resizes something and then reads the effect of just that step. The fixture lets only ENEMY and
 * SHOT meet, so bodies on other pairs of layers may overlap unnoticed.
 */
#include "engine/base/random.h"
#include "engine/contacts/body.h"
#include "engine_fixture.h"

namespace {
ENUM(Sides, CASTLE, ENEMY = 20, SHOT)

struct Toucher : Component {
  Action onEnter;
  void OnEnter(Body& other) override {
    // Noted before onEnter runs, because that action may hide or destroy this very object.
    Tracer::trace += object.name + "+" + other.object.name + " ";
    if (onEnter) onEnter();
  }
  void OnExit(Body& other) override { Tracer::trace += object.name + "-" + other.object.name + " "; }
};

class Contacts : public EngineTest {
protected:
  Contacts() { LetMeet(Sides::ENEMY, Sides::SHOT); }

  // A radius of 0 makes the body a box, whose size the test then sets itself.
  static Toucher& Circle(const std::string& name, Sides side, Vec2 place, float radius = .5f, bool fast = false) {
    Object& object = Object::Create(name);
    object.layer = side;
    object.position = place;
    Body& body = object.Add<Body>();
    body.radius = radius;
    body.fast = fast;
    return object.Add<Toucher>();
  }
  std::string Told() {
    Tracer::Take();
    Frames(1);
    return Tracer::Take();
  }
};
}  // namespace

TEST_F(Contacts, AreToldPairByPairInCreationOrder) {
  Toucher &one = Circle("a", Sides::ENEMY, {0, 0}), &two = Circle("b", Sides::ENEMY, {.2f, 0});
  Toucher& shot = Circle("s", Sides::SHOT, {.1f, 0});
  Circle("castle", Sides::CASTLE, {0, 0});
  // Both enemies overlap each other and the castle, but only their pairs with the shot are told,
  // the older object first in each pair. The next frame is silent, since lasting contact is no
  // news.
  EXPECT_EQ(Told(), "a+s s+a b+s s+b ");
  EXPECT_EQ(Told(), "");
  one.object.position.x = -1;
  two.object.Get<Body>().radius = .01f;
  // With both radii at .01, the .1 between b and s is more than their sum of .02, so shrinking
  // alone ends a contact, without any movement.
  shot.object.Get<Body>().radius = .01f;
  EXPECT_EQ(Told(), "a-s s-a b-s s-b ");
}

TEST_F(Contacts, GiveNoExitToTheOneThatIsHiddenAndANewEnterWhenItIsShown) {
  Toucher& enemy = Circle("e", Sides::ENEMY, {0, 0});
  Toucher& sensor = Circle("s", Sides::SHOT, {0, 0});
  EXPECT_EQ(Told(), "e+s s+e ");
  enemy.object.Hide();
  EXPECT_EQ(Told(), "s-e ");
  enemy.object.Show();
  EXPECT_EQ(Told(), "e+s s+e ");
  sensor.object.Get<Body>().Enable(false);
  sensor.object.Get<Body>().Enable(true);
  // Turned off and on within one frame, the sensor still ends its contact and begins a new one:
  // the enemy gets the exit, the sensor itself gets none, and then both get an enter.
  EXPECT_EQ(Told(), "e-s e+s s+e ");
  sensor.object.Destroy();
  EXPECT_EQ(Told(), "");
}

TEST_F(Contacts, SpendAFastBodyOnTheNearestOfItsPath) {
  Circle("far", Sides::ENEMY, {0, 1});
  Circle("near", Sides::ENEMY, {0, 0});
  Toucher& bullet = Circle("b", Sides::SHOT, {0, -3}, .1f, true);
  bullet.onEnter = [&] { bullet.object.Hide(); };
  EXPECT_EQ(Told(), "");
  // One frame carries the bullet from -3 to 3, across both enemies. It meets "near" at 0 before
  // "far" at 1, although "far" was created first.
  bullet.object.position.y = 3;
  EXPECT_EQ(Told(), "b+near ");  // hidden by that, so neither of the others is told
  bullet.object.position.y = -9;
  bullet.object.Show();
  EXPECT_EQ(Told(), "");  // appearing somewhere is no path
}

TEST_F(Contacts, StopTellingAnObjectThatOneOfItsComponentsDestroys) {
  Toucher& enemy = Circle("e", Sides::ENEMY, {0, 0});
  enemy.onEnter = [&] { enemy.object.Destroy(); };
  // This second Toucher would write "e+s" once more; it must hear nothing after the first has
  // destroyed their object, and neither must the shot.
  enemy.object.Add<Toucher>();
  Circle("s", Sides::SHOT, {0, 0});
  EXPECT_EQ(Told(), "e+s ");
}

TEST_F(Contacts, GrowAndTurnWithTheirParents) {
  Object& parent = Object::Create("parent");
  parent.scale = {-2, 2};
  parent.angle = 90;
  Toucher& wall = Circle("wall", Sides::ENEMY, {}, 0);
  wall.object.SetParent(&parent, false);
  wall.object.angle = 45;
  wall.object.Get<Body>().size = {4, .1f};
  // A length of 4 around an offset of 1 reaches from -1 to 3 along the wall's own axis, which are
  // the outermost points tried below.
  wall.object.Get<Body>().offset = {1, 0};
  const auto touches = [](Vec2 place) { return !BodiesInCircle(place, .1f, Sides::ENEMY).empty(); };
  for (const float along : {-1.f, 0.f, 1.f, 3.f}) {
    const Vec2 place = wall.object.ToWorld({along, 0});
    EXPECT_TRUE(touches(place)) << along;
    // Half a unit across the wall is a whole one in the world, as the parent doubles it, and thus
    // well outside the thin box.
    EXPECT_FALSE(touches(place + (wall.object.ToWorld({0, 1}) - wall.object.World()) * .5f)) << along;
  }
}

TEST_F(Contacts, QueriesAnswerInCreationOrderUpToTheirLimit) {
  std::vector<Body*> all;
  // Created at 3, 1 and 2, so that an answer sorted by place or by distance would differ from the
  // order of creation.
  for (const float x : {3.f, 1.f, 2.f}) all.push_back(&Circle("e", Sides::ENEMY, {x, 0}).object.Get<Body>());
  Circle("hidden", Sides::ENEMY, {2, 0}).object.Hide();
  EXPECT_EQ(BodiesInCircle({2, 0}, 2, Sides::ENEMY), all);
  // The limit of 2 keeps the two created first, although the third stands right in the middle of
  // the box.
  EXPECT_EQ(BodiesInBox({2, 0}, {4, 1}, 0, Sides::ENEMY, 2), (std::vector{all[0], all[1]}));
  // Turned by 90 degrees the box is only .1 wide around x = 2, and the circles at 1 and 3 reach no
  // nearer than 1.5 and 2.5.
  EXPECT_TRUE(BodiesInBox({2, 0}, {4, .1f}, 90, Sides::ENEMY, 5) == std::vector{all[2]});
  EXPECT_TRUE(BodiesInCircle({2, 0}, 2, Sides::SHOT).empty());
}

TEST_F(Contacts, ALineStopsWhereItEntersTheFirstBody) {
  Toucher& big = Circle("big", Sides::ENEMY, {5, 0}, 3);
  Toucher& small = Circle("small", Sides::ENEMY, {4, 0}, .5f);  // its centre is nearer, its edge is not
  LineHit hit = FirstOnLine({0, 0}, {10, 0}, Sides::ENEMY);
  EXPECT_EQ(hit.body, &big.object.Get<Body>());
  // The big circle begins at 5 - 3 = 2, the small one only at 4 - .5 = 3.5.
  EXPECT_NEAR(hit.point.x, 2, 1e-4f);
  big.object.Destroy();
  small.object.Get<Body>().radius = 0;
  small.object.Get<Body>().size = {1, 1};
  small.object.angle = 45;
  hit = FirstOnLine({0, 0}, {10, 0}, Sides::ENEMY);
  // Turned by 45 degrees, the unit square points a corner at the line, half a diagonal or about
  // .707 before its centre. The line therefore enters at about 3.293, and one that ends at 3 finds
  // nothing.
  EXPECT_NEAR(hit.point.x, 4 - std::sqrt(.5f), 1e-4f);
  EXPECT_EQ(FirstOnLine({0, 0}, {3, 0}, Sides::ENEMY).body, nullptr);
  EXPECT_EQ(FirstOnLine({0, 0}, {-9, 0}, Sides::ENEMY).body, nullptr);
}

// Random circles and turned boxes: the path of a fast body must meet what many small steps would meet.
TEST_F(Contacts, SeeTheWholePathOfAFastBody) {
  Random random(7);
  Toucher &target = Circle("t", Sides::ENEMY, {}), &mover = Circle("m", Sides::SHOT, {}, 1, true);
  const auto shape = [&](Toucher& toucher, float largest) {
    Body& body = toucher.object.Get<Body>();
    body.radius = random.Roll(.5f) ? random.Range(.1f, largest) : 0;
    body.size = {random.Range(.1f, 2 * largest), random.Range(.1f, 2 * largest)};
    toucher.object.angle = random.Range(0, 360);
  };
  const auto place = [&](float reach) { return Vec2{random.Range(-reach, reach), random.Range(-reach, reach)}; };
  const auto touchesAt = [&](Vec2 at) {
    const Body& body = mover.object.Get<Body>();
    return !(body.radius > 0 ? BodiesInCircle(at, body.radius, Sides::ENEMY)
                             : BodiesInBox(at, body.size, mover.object.angle, Sides::ENEMY))
                .empty();
  };
  int touched = 0, wrong = 0;
  for (int round = 0; round < 1000; ++round) {
    shape(target, 1.5f);
    shape(mover, .5f);
    target.object.position = place(1);
    const Vec2 from = place(5), to = place(5);
    // Hidden during the jump to the start, so that the way from the last round's end is not taken
    // for a path.
    mover.object.Hide();
    mover.object.position = from;
    mover.object.Show();
    bool meets = Told().find("m+t") != std::string::npos;
    mover.object.position = to;
    // A body already touched at the start is told in the first frame and not again in the second,
    // so both answers count together.
    meets |= Told().find("m+t") != std::string::npos;
    bool expected = false;
    // Paths are at most about 14.1 long, so the 200 steps are no wider than about .07.
    for (int i = 0; i <= 200 && !expected; ++i) expected = touchesAt(from + (to - from) * (float(i) / 200));
    touched += expected;
    wrong += meets != expected;
  }
  // Without enough real touches, a sweep that finds nothing would pass as well.
  EXPECT_GT(touched, 100);
  EXPECT_LE(wrong, 5);  // some graze each other between two small steps
}
