// The crowd on our engine, as the game itself would write it: objects with components, hooks, routines and a pool.
#include <cstdlib>

#include "crowd.h"
#include "engine/contacts/body.h"
#include "engine/objects/clock.h"
#include "engine/objects/frame.h"

namespace {
// Plays the crowd battle with the engine's own objects, and RunFrame drives it through their
// hooks. Walkers move and heal, Archers sends pooled shots at the nearest of them, and the
// contacts of Feet and Shot call back into Walker, which counts touches and kills in the shared
// report. The engine's y grows upwards, so heights from crowd.h are negated here.
ENUM(CrowdLayer, BODY = 24, FEET, SHOT, CASTLE)  // beyond the game's own layers, which meet in other ways

CrowdRandom crowdRandom;
// Points to a local of main and has to be set before the first frame, since Stand and TakeHit
// write through it.
CrowdReport* report = nullptr;

Body& AddBody(Object& object, CrowdLayer layer, float radius, Vec2 size = {}) {
  object.layer = layer;
  Body& body = object.Add<Body>();
  body.radius = radius;
  body.size = size;
  return body;
}

class Walker : public Component {
public:
  float hp = kMaxHp, speed = kWalk;

  void Enter(float y) {
    object.position = {crowdRandom(kHalfWidth, kWidth - kHalfWidth), -y};
    hp = kMaxHp;
    speed = kWalk;
    // Regenerate never ends by itself. Without this stop, an enemy that enters again would have
    // its old timer beside the new one and heal twice as often.
    StopRoutines();
    Start(Regenerate());
  }
  void OnFrame() override { object.position.y -= speed * Time::frame; }
  void Stand() {
    ++report->touches;
    speed = 0;
  }
  void TakeHit() {
    if (--hp > 0) return;
    ++report->kills;
    Enter(0);
  }

private:
  Routine Regenerate() {
    while (true) {
      co_await Seconds(kHealEvery);
      hp = std::min(kMaxHp, hp + 1);
    }
  }
};

class Feet : public Component {  // the sensor that finds the castle
  // The feet are a child object because a layer belongs to a whole object, and the enemy's own is
  // BODY. The Walker sits on the parent.
  void OnEnter(Body&) override { object.Parent()->Get<Walker>().Stand(); }
};

class Shot : public Component {
public:
  void Fly(Vec2 from, Vec2 target) {
    way = (target - from).Normal() * kBulletSpeed;
    object.position = from;
    object.Show();
  }
  void OnFrame() override {
    object.position += way * Time::frame;
    const Vec2 at = object.position;
    if (at.x < 0 || at.x > kWidth || at.y > 0 || at.y < -kHeight) object.Hide();
  }
  void OnEnter(Body& body) override {
    object.Hide();
    // Build lets SHOT meet nothing but BODY, so the object that was hit has a Walker.
    body.object.Get<Walker>().TakeHit();
  }
  // The one place that fills the pool. A hit and leaving the lane both just hide the shot, and
  // that brings it back here.
  void OnDisable() override { Pool().push_back(*this); }

  static std::vector<Ref<Shot>>& Pool() {
    static std::vector<Ref<Shot>> pool;
    return pool;
  }
  static Shot& Take() {
    if (Pool().empty()) {
      Object& object = Object::Create("shot");
      AddBody(object, CrowdLayer::SHOT, kBulletRadius).fast = true;
      object.Add<Shot>();
      // Hiding the new shot puts it into the pool through OnDisable, so the code below finds one
      // in either case.
      object.Hide();
    }
    Shot& shot = *Pool().back();
    Pool().pop_back();
    return shot;
  }

private:
  Vec2 way;
};

class Archers : public Component {
public:
  std::vector<Ref<Walker>> walkers;

private:
  int step = 0;
  void OnFrame() override {
    if (step++ % kFireEvery == 0)
      for (const float x : kShooterX) Shot::Take().Fly({x, -kCastleTop}, Nearest({x, -kCastleTop}));
  }
  Vec2 Nearest(Vec2 from) const {
    Vec2 nearest;
    float least = 1e9f;
    for (const Ref<Walker>& walker : walkers) {
      const Vec2 at = walker->object.position, away = at - from;
      if (away.Dot(away) >= least) continue;
      least = away.Dot(away);
      nearest = at;
    }
    return nearest;
  }
};

void Build(int enemies) {
  LetMeet(CrowdLayer::BODY, CrowdLayer::SHOT);
  LetMeet(CrowdLayer::FEET, CrowdLayer::CASTLE);
  Object& castle = Object::Create("castle");
  // The centre of the box: -(11.8 + 12.8) / 2 = -12.3, with a height of 1. Sizes are whole widths
  // and heights here, not halves.
  castle.position = {kWidth / 2, -(kCastleTop + kHeight) / 2};
  AddBody(castle, CrowdLayer::CASTLE, 0, {kWidth, kHeight - kCastleTop});
  Archers& archers = Object::Create("archers").Add<Archers>();
  for (int i = 0; i < enemies; ++i) {
    Object& object = Object::Create("enemy");
    AddBody(object, CrowdLayer::BODY, 0, {2 * kHalfWidth, 2 * kHalfHeight});
    Object& feet = Object::Create("feet", &object);
    AddBody(feet, CrowdLayer::FEET, kFeetRadius);
    feet.Add<Feet>();
    Walker& walker = object.Add<Walker>();
    walker.Enter(crowdRandom(-kColumn, 0));
    archers.walkers.push_back(walker);
  }
}
}  // namespace

int main(int count, char** words) {
  CrowdReport figures(count > 1 ? std::atoi(words[1]) : 300);
  report = &figures;
  Build(figures.enemies);
  for (int step = 0; step < CrowdReport::kSteps; ++step) {
    figures.Step(step);
    RunFrame();
  }
  figures.Step(CrowdReport::kSteps);
}
