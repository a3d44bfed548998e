// The crowd on Box2D: everything that moves is a dynamic body, and every shape but the castle's is a sensor.
#include <box2d/box2d.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <vector>

#include "crowd.h"

namespace {
// Plays the shared crowd battle on Box2D and prints its figures. The constructor of Battle fills
// the world with the castle and the enemies, and Play then repeats one order: enemy timers, a
// volley on every sixth step, the world's step, the landing of bullets. While the world steps,
// BeginContact stops enemies at the castle and notes in each bullet whom it hit. LandBullets turns
// these notes into damage, kills and bullets to use again.
enum Layer : uint16 { BODY = 1, FEET = 2, SHOT = 4, CASTLE = 8 };

struct Thing {  // what a b2Body's user data points to
  b2Body* body = nullptr;
  virtual ~Thing() = default;
  virtual void Step() {}  // the script step of each frame
};

struct Enemy : Thing {
  float hp = kMaxHp, untilHeal = kHealEvery;

  // The body must exist before this call. It serves both the first entry and the return after
  // death, so whatever an enemy's life changes has to be reset here, the speed too, which the
  // castle sets to zero.
  void Enter(float x, float y) {
    hp = kMaxHp, untilHeal = kHealEvery;
    body->SetTransform({x, y}, 0);
    body->SetLinearVelocity({0, kWalk});
  }
  void Step() override {
    untilHeal -= kStep;
    if (untilHeal > 0) return;
    // Adding the interval instead of setting it keeps the small overshoot, so rounding does not
    // make the timer drift.
    untilHeal += kHealEvery;
    hp = std::min(kMaxHp, hp + 1);
  }
};

struct Bullet : Thing {
  Enemy* hit = nullptr;
};

// The result is the squared distance: 3 across and 4 down give 25. That is enough to tell which of
// two is nearer, but it is no length.
float Distance(const Thing& a, const Thing& b) {
  return b2DistanceSquared(a.body->GetPosition(), b.body->GetPosition());
}

void AddShape(b2Body* body, const b2Shape& shape, Layer is, Layer meets) {
  b2FixtureDef def;
  // Sensors report contacts without pushing, which lets enemies overlap freely. Two shapes meet
  // only if each one's mask holds the other's category, so both sides have to name each other.
  def.shape = &shape, def.density = 1, def.isSensor = is != CASTLE;
  def.filter.categoryBits = is, def.filter.maskBits = meets;
  body->CreateFixture(&def);
}

void AddCircle(b2Body* body, float radius, Layer is, Layer meets) {
  b2CircleShape circle;
  circle.m_radius = radius;
  AddShape(body, circle, is, meets);
}

void AddBox(b2Body* body, float halfWidth, float halfHeight, Layer is, Layer meets) {
  b2PolygonShape box;
  box.SetAsBox(halfWidth, halfHeight);
  AddShape(body, box, is, meets);
}

class Battle : b2ContactListener {
public:
  explicit Battle(int count) : report(count) {
    world.SetContactListener(this);
    b2BodyDef castle;
    castle.position = {kWidth / 2, (kCastleTop + kHeight) / 2};
    AddBox(world.CreateBody(&castle), kWidth / 2, (kHeight - kCastleTop) / 2, CASTLE, FEET);
    for (int i = 0; i < count; ++i) {
      Enemy& enemy = *enemies.emplace_back(std::make_unique<Enemy>());
      enemy.body = NewBody(enemy);
      AddBox(enemy.body, kHalfWidth, kHalfHeight, BODY, SHOT);
      AddCircle(enemy.body, kFeetRadius, FEET, CASTLE);
      // x is drawn before y, in statements of their own, which fixes the order of the random
      // numbers. grid.cpp draws in the same order and so starts with the same crowd.
      const float x = random(kHalfWidth, kWidth - kHalfWidth);
      enemy.Enter(x, random(-kColumn, 0));
    }
  }

  void Play() {
    for (int number = 0; number < CrowdReport::kSteps; ++number) {
      report.Step(number);
      for (auto& enemy : enemies) enemy->Step();
      if (number % kFireEvery == 0) {
        for (float x : kShooterX) Fire({x, kCastleTop});
      }
      world.Step(kStep, 8, 3);
      LandBullets();
    }
    report.Step(CrowdReport::kSteps);
  }

private:
  b2Body* NewBody(Thing& thing) {
    b2BodyDef def;
    // The address is stored as a Thing and read back in BeginContact as an Enemy or a Bullet, so
    // Thing has to remain their first base.
    def.type = b2_dynamicBody, def.fixedRotation = true, def.userData.pointer = reinterpret_cast<uintptr_t>(&thing);
    return world.CreateBody(&def);
  }

  void BeginContact(b2Contact* contact) override {
    b2Fixture *a = contact->GetFixtureA(), *b = contact->GetFixtureB();
    // After the swap `a` has the lower layer. The pairs that can meet are BODY with SHOT and FEET
    // with CASTLE, so `a` is the enemy in both. The castle's body has no user data, hence its case
    // returns before the bullet is read.
    if (a->GetFilterData().categoryBits > b->GetFilterData().categoryBits) std::swap(a, b);
    Enemy& enemy = *reinterpret_cast<Enemy*>(a->GetBody()->GetUserData().pointer);
    if (b->GetFilterData().categoryBits == CASTLE) {
      ++report.touches;
      enemy.body->SetLinearVelocity({0, 0});
      return;
    }
    Bullet& bullet = *reinterpret_cast<Bullet*>(b->GetBody()->GetUserData().pointer);
    if (!bullet.hit || Distance(bullet, enemy) < Distance(bullet, *bullet.hit)) bullet.hit = &enemy;
  }

  void Fire(b2Vec2 from) {
    const auto distance = [&](const auto& enemy) { return b2DistanceSquared(from, enemy->body->GetPosition()); };
    const Enemy& target = **std::min_element(enemies.begin(), enemies.end(),
                                             [&](const auto& a, const auto& b) { return distance(a) < distance(b); });
    Bullet& bullet = TakeBullet();
    b2Vec2 way = target.body->GetPosition() - from;
    way.Normalize();
    bullet.hit = nullptr;
    bullet.body->SetTransform(from, 0);
    bullet.body->SetEnabled(true);
    bullet.body->SetLinearVelocity(kBulletSpeed * way);
    flying.push_back(&bullet);
  }

  Bullet& TakeBullet() {
    if (resting.empty()) {
      Bullet& bullet = *bullets.emplace_back(std::make_unique<Bullet>());
      bullet.body = NewBody(bullet);
      AddCircle(bullet.body, kBulletRadius, SHOT, BODY);
      return bullet;
    }
    Bullet& bullet = *resting.back();
    resting.pop_back();
    return bullet;
  }

  void LandBullets() {
    // This runs after the world's step because Box2D forbids moving or disabling a body inside a
    // contact callback. A disabled body makes no contacts while it rests.
    std::erase_if(flying, [&](Bullet* bullet) {
      if (bullet->hit && --bullet->hit->hp <= 0) {  // dead: the same object enters again at the top
        ++report.kills;
        bullet->hit->Enter(random(kHalfWidth, kWidth - kHalfWidth), 0);
      }
      const b2Vec2 at = bullet->body->GetPosition();
      if (!bullet->hit && at.x >= 0 && at.x <= kWidth && at.y >= 0 && at.y <= kHeight) return false;
      bullet->body->SetEnabled(false);
      resting.push_back(bullet);
      return true;
    });
  }

  b2World world{{0, 0}};
  CrowdRandom random;
  CrowdReport report;
  std::vector<std::unique_ptr<Enemy>> enemies;
  std::vector<std::unique_ptr<Bullet>> bullets;
  std::vector<Bullet*> resting, flying;
};
}  // namespace

int main(int count, char** arguments) { Battle(count > 1 ? std::atoi(arguments[1]) : 300).Play(); }
