// Bosses that come down the lane to their first attack and from then on fly, swim or run from one to the next. After
// some normal attacks comes a special one: that, and when it is over, is all that each of them has to tell.
//   void BeginSpecial() override { clips->Play("beam"); }
//   void OnAttackDone(const std::string& clip) override { ... if (clip == "beam") FlyOn(); }
#pragma once
#include "battle_realtime/bosses/base_boss.h"
#include "battle_realtime/bosses/flight_path.h"

class FlyingBoss : public BaseBoss {
public:
  void Active(Vec2 spawnPosition) override;
  void OnFrame() override;
  void OnUnitExitSensor(BaseUnit&) override {}  // it comes and goes as it likes

  FIELDS_OF(BaseBoss, attacksBeforeSpecial, restSeconds, flightPace, path, comesDown)

protected:
  virtual void BeginSpecial() = 0;
  virtual bool IsSpecialDue() const { return attacks >= attacksBeforeSpecial; }  // asked before each flight
  void FlyOn();                                                                  // after a rest, to its next attack

  void UpdateAttack() override {}  // each attack follows a flight
  void BeginAttack() override;
  void ReleaseNormalAttack() override;
  void OnAttackDone(const std::string& clip) override;

private:
  int attacksBeforeSpecial = 4;
  float restSeconds = 1;
  float flightPace = 1.8f;  // times the speed at which it came: 0.03 of it in each of 60 steps
  FlightPath path;
  bool comesDown = false;  // for its normal attacks, and climbs before the special one

  int attacks = 0;  // since the last special one
  bool isOnItsWay = false, isSpecialNext = false;

  void TakeOff();
  void PlanFlight();
};
