// What a player sees of his battles: how many enemies, and where they fall.
#pragma once
#include <set>

#include "battle_realtime/controller/base_mode.h"
#include "battle_realtime/units/base_enemy.h"
#include "core/event_dispatcher.h"
#include "core/ids/event_id.h"
#include "tools/lane_player.h"

struct LaneSight {
  int battles = 0, looks = 0, seen = 0;
  int fallen = 0, fallenLow = 0, fallenOnTop = 0;  // low: more than three tenths down the screen
  double seconds = 0;
  std::set<std::string> clipsOfBoss;

  double InView() const { return double(seen) / looks; }
  double Enemies() const { return double(fallen) / battles; }
  double Seconds() const { return seconds / battles; }
  double ShareLow() const { return double(fallenLow) / fallen; }
  double ShareOnTop() const { return double(fallenOnTop) / fallen; }

  void operator+=(const LaneSight& more) {
    battles += more.battles, looks += more.looks, seen += more.seen, seconds += more.seconds;
    fallen += more.fallen, fallenLow += more.fallenLow, fallenOnTop += more.fallenOnTop;
  }
};

class LaneWatch {
public:
  LaneSight sight{.battles = 1};

  explicit LaneWatch(BaseMode& mode) : ear(Object::Create("watch", &mode.object).Add<Group>()) {
    Listen(EventID::EnemyDie, *ear, [this](Ref<BaseUnit> enemy) {
      const float height = enemy->object.World().y;
      ++sight.fallen;
      sight.fallenLow += height < HeightOnScreen(.3f);
      sight.fallenOnTop += height >= HeightOnScreen(kHud);
    });
  }
  ~LaneWatch() { ear->object.Destroy(); }
  LaneWatch(const LaneWatch&) = delete;

  void Look() {  // at even times
    ++sight.looks;
    sight.seconds = Time::now - start;
    for (const Ref<BaseUnit>& enemy : GameController::Instance()->GetEnemies()) {
      sight.seen += !enemy->IsDead() && enemy->object.World().y < HeightOnScreen(kHud);
      if (enemy->id < int(EnemyID::BOSS_M1_BASEBALL)) continue;
      const Clips& clips = *enemy->object.FindBelow<Clips>().front();
      for (const int track : {0, 1}) sight.clipsOfBoss.insert(clips.Current(track));
      if (enemy->HpPercent() < kWeak) sight.clipsOfBoss.insert(clips.Current() + ", when weak");
    }
  }

private:
  static constexpr float kHud = .1f;   // of the screen: the counters and the stage's plate hide the lane there
  static constexpr float kWeak = .3f;  // of its HP: the witch fights in another way then

  Ref<Group> ear;
  double start = Time::now;
};
