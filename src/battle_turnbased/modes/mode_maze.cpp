// A fight against the monsters on one tile of the maze. Heroes keep their HP and energy for the next one, and so do
// monsters that are not beaten.
#include "battle_turnbased/controller/base_mode_tb.h"
#include "battle_turnbased/modes/results_tb.h"
#include "core/debug_custom.h"
#include "core/home_arrival.h"
#include "core/shown_numbers.h"
#include "data/modes/dynamic_value.h"
#include "data/records/item_utils.h"
#include "data/records/user_mode_maze_data.h"
#include "data/rules/maze_death.h"
#include "data/user_data.h"
#include "engine/ui/text.h"

namespace {
class ModeMaze : public BaseModeTB {
  // All is read when the fight begins: the run may end before it does.
  const int dateIndex = User().maze.dateIndex, blockIndex = DynamicValue::Instance().lastChallengeMazeIndex;
  StatsModifiers ofPotions, ofMonsters;
  std::vector<RewardData> winRewards;

  bool IsRunGoingOn() const { return dateIndex == User().maze.dateIndex; }

  void LoadTeams() override {
    UserModeMazeData& maze = User().maze;
    if (const MazeBlockData* tile = maze.GetBlockData(blockIndex)) winRewards = tile->GetCompleteRewards();
    ofMonsters = MazeRules::GetModeModifiers(blockIndex);
    ofPotions = ModeMazeData::GetPotionModifiers(maze.usedPotions);
    if (maze.usedPotions > 0)
      DebugCustom::LogFormat("[MAZE POTION] {0} buffs={1}", maze.usedPotions, ToText(ofPotions));
  }

  std::optional<RelicBattleData> GetRelicBattleData() const override { return User().maze.relics; }

  StatsModifiers GetModifiers(const BaseUnitTB& unit) const override {
    return BaseModeTB::GetModifiers(unit) + (unit.isTeamA ? ofPotions : ofMonsters);
  }

  int GetBeginningEnergy(const BaseUnitTB& unit) const override {
    if (!unit.isTeamA) return BaseModeTB::GetBeginningEnergy(unit);  // he may bear the name of one of the player's
    const int energy = User().maze.GetHeroEnergy(int(unit.battleData.id));
    DebugCustom::LogFormat("[Maze] Energy {0} = {1}", unit.object.name, energy);
    return energy;
  }

  void SaveData(bool isTeamAWin) override {
    const bool isWin = isTeamAWin || GetAliveHeroes(false).empty();
    if (IsRunGoingOn()) SaveRun(isWin);
    std::vector<RewardData> rewards;
    if (isWin) rewards = ItemUtils::Receive(winRewards, "mode_maze");
    User().Save(true);
    isWin ? ShowVictoryTB(rewards) : ShowDefeatTB();
  }

  void SaveRun(bool isWin) {
    UserModeMazeData& maze = User().maze;
    for (const Ref<BaseUnitTB>& hero : unitTeamA) {
      maze.SetHeroHpPercent(int(hero->battleData.id), hero->HpPercent());
      maze.SetHeroEnergy(int(hero->battleData.id), hero->energy);
    }
    if (isWin) return BuryMonsters();
    if (MazeMonsterData* team = maze.GetMonsterData(blockIndex))
      for (const Ref<BaseUnitTB>& monster : unitTeamB)
        if (DungeonBotData* bot = team->heroes.Find(monster->slotIndex)) bot->hpRemaining = monster->HpPercent();
  }

  void BuryMonsters() const {
    UserModeMazeData& maze = User().maze;
    const UserModeMazeData before = maze;
    maze.CompleteBlock(blockIndex);
    maze.KillMonsters();
    ThisRun<MazeDeath>() = {before, MazeRules::ProcessDeath(blockIndex)};
  }

  void Replay() override { IsRunGoingOn() ? BaseModeTB::Replay() : BackToHome(); }

  void BackToHome() override {
    ThisRun<HomeArrival>().homeNavigation = HomeNavigation::OPEN_MAZE;
    BaseModeTB::BackToHome();
  }
};
COMPONENT(ModeMaze)

// Whom the heroes have met, below the round.
class UIModeMaze : public Component {
public:
  FIELDS(holder, icMonster, txMonsterName, txBattleTime)
  void OnEnable() override {
    const DynamicValue& battle = DynamicValue::Instance();
    const MazeBlockData* tile = User().maze.GetBlockData(battle.lastChallengeMazeIndex);
    const bool isFought = tile && battle.curGameMode == GameMode::MAZE;
    const MazeBlockDetail* detail = isFought ? GameData::staticData.maze->GetBlockDetail(tile->type) : nullptr;
    holder->SetShown(detail);
    if (!detail) return;
    icMonster->sprite = detail->icon;
    txMonsterName->text = detail->GetName();
  }

  void UpdateBattleTime(float remainingTime) {  // for fights with a limit; the maze's have none
    txBattleTime->text = ToStringTimer(TimeSpan::OfSeconds(remainingTime));
    txBattleTime->object.Parent()->Show();
  }

private:
  Ref<Object> holder;
  Ref<Image> icMonster;
  Ref<Text> txMonsterName, txBattleTime;
};
COMPONENT(UIModeMaze)
}  // namespace
