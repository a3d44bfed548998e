// How the balls of the machine fall, roll and collide. Places are world units from the middle of its glass.
#pragma once
#include <memory>

#include "engine/base/vec2.h"

class b2Body;
class b2World;

class BallBody {  // lives as long as its basin
public:
  explicit BallBody(b2Body& body) : body(&body) {}

  Vec2 Position() const;
  float Angle() const;  // degrees

  void Drop(Vec2 place, float angle);  // from rest, and through everything until it is made solid
  void MakeSolid();
  void Push(Vec2 force, Vec2 point, float torque);  // for the next step
  void CheckOutPool();                              // puts it back when it has got through the glass
  void Sink(Vec2 place);                            // slowly, out through the gate
  void Remove();                                    // until it is dropped again

private:
  b2Body* body;
  void Put(Vec2 place, float radians);
};

class PoolBasin {
public:
  PoolBasin();
  ~PoolBasin();
  BallBody AddBall();
  void Step(float seconds);

private:
  std::unique_ptr<b2World> world;
};
