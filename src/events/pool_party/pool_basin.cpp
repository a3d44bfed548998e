/*
 * Runs the balls in a Box2D world: a fixed ring of glass with dynamic circles inside. PoolBasin
 * owns the world and with it the bodies, while a BallBody is only a pointer that can be copied. A
 * ball is dropped as a sensor, made solid, pushed about, sunk and then disabled; its body is never
 * destroyed, so Drop can bring it back.
 */
#include "events/pool_party/pool_basin.h"

#include <box2d/box2d.h>

#include <array>
#include <cmath>

namespace {
constexpr float kGlassRadius = 3.2f, kBallRadius = .36f;  // as content/sprites/pool.json paints them
constexpr float kBallMass = .3f, kBasinGravity = 7.5f, kSinkingGravity = .34f;
// A centre beyond 3.4 is outside the glass at 3.2. At 3 it is inside again, though its edge still
// overlaps the glass and the solver pushes it further in.
constexpr float kStrayDistance = 3.4f, kReturnDistance = 3;
constexpr float kRadiansOfDegree = b2_pi / 180;
}  // namespace

PoolBasin::PoolBasin() : world(std::make_unique<b2World>(b2Vec2(0, -kBasinGravity))) {
  std::array<b2Vec2, 48> corners;
  for (std::size_t i = 0; i < corners.size(); ++i) {
    const float turn = -2 * b2_pi * float(i) / corners.size();  // clockwise: solid from the inside
    corners[i] = {kGlassRadius * std::cos(turn), kGlassRadius * std::sin(turn)};
  }
  b2ChainShape glass;
  glass.CreateLoop(corners.data(), corners.size());
  const b2BodyDef still;
  // Box2D copies the shape into the fixture, so the local one may go.
  world->CreateBody(&still)->CreateFixture(&glass, 0);
}

// Defined here because the unique_ptr needs the full b2World to delete it, and the header only
// declares that class.
PoolBasin::~PoolBasin() = default;

BallBody PoolBasin::AddBall() {
  b2BodyDef moving;
  moving.type = b2_dynamicBody;
  moving.linearDamping = .1f;
  moving.angularDamping = 1.5f;
  b2CircleShape circle;
  circle.m_radius = kBallRadius;
  b2FixtureDef rubber;
  rubber.shape = &circle;
  // Mass over area, so that each ball weighs .3 whatever its radius: .3 / (3.14 * .36 * .36) is
  // about .74.
  rubber.density = kBallMass / (b2_pi * kBallRadius * kBallRadius);
  rubber.friction = .2f;
  rubber.restitution = .55f;
  b2Body& body = *world->CreateBody(&moving);
  body.CreateFixture(&rubber);
  return BallBody(body);
}

void PoolBasin::Step(float seconds) {
  constexpr int kVelocityRounds = 8, kPositionRounds = 3;
  world->Step(seconds, kVelocityRounds, kPositionRounds);
}

Vec2 BallBody::Position() const { return {body->GetPosition().x, body->GetPosition().y}; }
// Brings any number of turns into -180 to 180: 270 becomes -90.
float BallBody::Angle() const { return std::remainder(body->GetAngle() / kRadiansOfDegree, 360.f); }

// Stops the movement but not the spin, which Drop clears for itself. A sleeping body would hang at
// its new place, so it is woken.
void BallBody::Put(Vec2 place, float radians) {
  body->SetTransform({place.x, place.y}, radians);
  body->SetLinearVelocity({0, 0});
  body->SetAwake(true);
}

// Undoes what Sink and Remove left behind, as the body may be a used one.
void BallBody::Drop(Vec2 place, float angle) {
  body->SetEnabled(true);
  body->SetGravityScale(1);
  body->SetAngularVelocity(0);
  body->GetFixtureList()->SetSensor(true);
  Put(place, angle * kRadiansOfDegree);
}

void BallBody::MakeSolid() { body->GetFixtureList()->SetSensor(false); }

void BallBody::Push(Vec2 force, Vec2 point, float torque) {
  // A point off the centre makes the ball spin as well.
  body->ApplyForce({force.x, force.y}, {point.x, point.y}, true);
  body->ApplyTorque(torque, true);
}

void BallBody::CheckOutPool() {
  const float distance = body->GetPosition().Length();
  // Moves it along the line to the middle: a ball 4 units out is scaled by .75 to 3.
  if (distance > kStrayDistance) Put(Position() * (kReturnDistance / distance), body->GetAngle());
}

void BallBody::Sink(Vec2 place) {
  // The neighbours are woken while the contacts still stand; a sleeping pile would not notice that
  // its support has gone.
  for (b2ContactEdge* edge = body->GetContactList(); edge; edge = edge->next) edge->other->SetAwake(true);
  body->GetFixtureList()->SetSensor(true);
  body->SetGravityScale(kSinkingGravity);
  Put(place, body->GetAngle());
}

void BallBody::Remove() { body->SetEnabled(false); }
