// What the pause can do with a battle, whether it is fought on the lane or turn by turn.
#pragma once
#include <optional>

#include "data/reward.h"
#include "engine/objects/object.h"

class PausableBattle : public Component {
public:
  virtual void Pause() = 0;
  virtual void Resume() = 0;
  virtual bool StandsStill() const { return true; }  // in a pause
  virtual bool MayReplay() const { return false; }   // at once, as often as the player likes
  virtual bool MayLeave() const { return true; }     // before its end
  // What he has earned so far in a battle that is one of today's: he is asked before he gives it away. None: nothing is
  // lost by leaving.
  virtual std::optional<std::vector<RewardData>> LostByLeaving() const { return {}; }
  virtual bool HasTakenTicket() const { return false; }     // which is lost, too
  virtual std::string WhyEarnedMore() const { return ""; }  // than the battle has counted before his eyes
  virtual void Replay() = 0;
  virtual void BackToHome() = 0;
  virtual const char* WayOut() const { return "Home"; }  // what the button says that leads there
};
