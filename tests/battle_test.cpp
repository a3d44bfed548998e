#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "engine/base/random.h"
#include "engine/contacts/body.h"
#include "engine_fixture.h"

namespace {
ENUM(Camps, GUARDS = 28, RAIDERS, ARROWS)

// A small battle in which everything that could differ from run to run has a say: order, chance, clocks, contacts.
struct Raider : Component {
  int hp = 3;
  void OnPhysicsStep() override { object.position.y -= .8f * Time::step; }
};

struct Arrow : Component {
  void OnEnter(Body& other) override {
    Raider& raider = other.object.Get<Raider>();
    if (--raider.hp == 0) raider.object.Destroy();
    object.Destroy();
  }
};

struct Guard : Component {
  void OnEnable() override { Start(Shoot()); }
  void OnEnter(Body& other) override { other.object.position.y += 1; }  // pushes raiders back
  Routine Shoot() {
    while (true) {
      co_await Seconds(chance.Range(.1f, .3f));
      Object& arrow = Object::Create("arrow");
      arrow.layer = Camps::ARROWS;
      arrow.position = object.position;
      Body& body = arrow.Add<Body>();
      body.radius = .05f;
      body.fast = true;
      MoveTo(arrow, {chance.Range(-3, 3), 6}, .4f, {.ease = Ease::LINEAR, .done = [&arrow] { arrow.Destroy(); }});
      arrow.Add<Arrow>();
    }
  }
};

template <class T>
Object& AddFighter(Object& field, Camps camp, float y) {
  Object& fighter = Object::Create(NameOf(camp), &field);
  fighter.layer = camp;
  fighter.position = {chance.Range(-3, 3), y};
  fighter.Add<Body>().radius = .3f;
  fighter.Add<T>();
  return fighter;
}

class Battles : public EngineTest {
protected:
  // Every place and every hit point at every half second goes into the result.
  std::string Fight() {
    Time::rate = 30;
    chance.Seed(5);
    Object& field = Object::Create("field");
    for (int i = 0; i < 5; ++i) AddFighter<Guard>(field, Camps::GUARDS, -3);
    for (int i = 0; i < 80; ++i) AddFighter<Raider>(field, Camps::RAIDERS, chance.Range(0, 5));
    std::uint64_t sum = 0;
    const auto add = [&sum](float value) {
      std::uint32_t bits = 0;
      std::memcpy(&bits, &value, sizeof bits);
      sum = (sum ^ bits) * 1099511628211u;
    };
    for (int i = 0; i < 20; ++i) {
      Play(.5);
      for (const Raider* raider : field.FindBelow<Raider>()) {
        add(raider->object.position.x);
        add(raider->object.position.y);
        add(float(raider->hp));
      }
    }
    const std::size_t left = field.FindBelow<Raider>().size();
    EXPECT_GT(left, 0u);
    EXPECT_LT(left, 70u);
    for (Object* root : RootObjects()) root->Destroy();
    return std::to_string(sum);
  }
};
}  // namespace

TEST_F(Battles, EndTheSameWheneverAndWhereverTheyAreFought) {
  LetMeet(Camps::GUARDS, Camps::RAIDERS);
  LetMeet(Camps::ARROWS, Camps::RAIDERS);
  const std::string first = Fight();
  std::printf("battle %s\n", first.c_str());
  if (std::getenv("BATTLE_ONCE")) return;

  Time::scale = 0;  // the game was paused and played at double speed before the next battle
  Frames(77);
  Time::scale = 2;
  Frames(5);
  Time::scale = 1;
  EXPECT_EQ(Fight(), first) << "the second battle of one process";

  const std::string program = std::filesystem::read_symlink("/proc/self/exe");
  FILE* other = popen(
      ("BATTLE_ONCE=1 GTEST_TOTAL_SHARDS=1 GTEST_SHARD_INDEX=0 '" + program + "' --gtest_filter=Battles.*").c_str(),
      "r");
  std::string output;
  for (char text[256]; std::fgets(text, sizeof text, other);) output += text;
  EXPECT_EQ(pclose(other), 0);
  EXPECT_NE(output.find("battle " + first + "\n"), std::string::npos) << "in another process: " << output;
}
