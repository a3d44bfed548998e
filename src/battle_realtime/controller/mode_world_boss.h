// The battle against the world boss: for a minute and a half everybody hits it as hard as he can. The damage is the
// score; it pays gold and a chest for each milestone, and the best one of the week stands on the leaderboard.
#pragma once
#include "battle_realtime/controller/base_mode.h"

class WorldBossRobot;

class ModeWorldBoss : public BaseMode {
public:
  void StartGame() override;
  void Pause() override {}  // it can't be held
  bool StandsStill() const override { return false; }
  std::optional<float> TimeLeft() const override;
  std::optional<std::vector<RewardData>> LostByLeaving() const override { return GetWinRewards(); }
  bool HasTakenTicket() const override;

  // ---- of the score so far
  int ChestsWon() const;
  std::int64_t NextMilestone() const;  // none after the last one: 0
  int Rage() const;                    // of the boss

  FIELDS(rewardMilestones)
  void OnCreate() override;
  void OnFrame() override;

protected:
  void SetLayoutMap() override { LayGroundOfCurrentMap(); }
  void Finish(bool isWin) override;
  const char* ResultScreen(bool) const override;
  std::optional<WorldBossScore> BestScore() const override;

private:
  std::vector<std::int64_t> rewardMilestones;  // ascending; the first is where the bar begins
  Ref<WorldBossRobot> boss;
  bool isTimerOn = false;  // from its first attack on

  std::vector<RewardData> GetGold() const;  // or nothing
  std::vector<RewardData> GetWinRewards() const;
  void SaveBestScore();
};
