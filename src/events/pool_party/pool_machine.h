// The glass full of balls. A play shakes them and takes the one nearest the gate; between visits they stay where they
// lie. cells/pool_machine.
#pragma once
#include <deque>

#include "engine/engine.h"
#include "events/pool_party/pool_basin.h"
#include "events/pool_party/user_event_pool_party.h"

class PoolMachine : public Component {
public:
  Signal<> counted;  // balls have come or gone
  Signal<> rested;   // all new balls are in, or a taken one has paid
  Signal<int> lotteryDrawn;

  std::vector<PoolBallType> GetRemainingBalls() const;  // with those that are about to drop
  bool IsAnimating() const { return move.use_count() > 1; }

  void LoadProgression();  // once
  void FillPool();
  void Play();          // its flower has been spent
  void GiveOwedBall();  // of a play that was cut short

  std::string sfxPlay;
  FIELDS(sfxPlay, topPoint, gatePoint, groupBalls, txRemaining, fxWaterSplash)
  void OnEnable() override;
  void OnPhysicsStep() override;
  void OnDisable() override { SaveProgression(true); }

private:
  struct PoolBall {
    BallBody rigid;
    Ref<Object> picture;  // hidden: it waits to be used again
    PoolBallType type = PoolBallType::Blue;
    bool isCreateDone = false, isTaken = false;
  };
  Ref<Object> topPoint, gatePoint, groupBalls, fxWaterSplash;
  Ref<Text> txRemaining;
  PoolBasin basin;
  std::deque<PoolBall> balls;
  std::deque<PoolBallType> waiting;  // to drop
  // Each routine that runs holds a copy. So however one ends, the machine is at rest again.
  std::shared_ptr<bool> move = std::make_shared<bool>();

  std::vector<PoolBall*> Remaining();
  PoolBall& DropBall(PoolBallType type, Vec2 place, float angle);
  Routine RoutineAddBalls(std::vector<PoolBallType> types);
  Routine RoutinePlay(PoolBall* ball = nullptr);  // none: the nearest after a shake
  Routine RoutineRoll();
  PoolBall* NextBall();
  void SetTextRemainingBalls();
  void SaveProgression(bool isSaveToServer);
};
