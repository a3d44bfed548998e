// The current stage of the dungeon. Heroes keep their HP and energy for the next fight, and enemies who are not beaten
// their wounds. Blessings last for this one fight.
#include "battle_turnbased/controller/base_mode_tb.h"
#include "battle_turnbased/modes/results_tb.h"
#include "core/debug_custom.h"
#include "data/modes/dungeon_bot_data.h"
#include "data/modes/dungeon_data.h"
#include "data/records/item_utils.h"
#include "data/records/user_challenge_data.h"
#include "data/user_data.h"

namespace {
class ModeDungeon : public BaseModeTB {
  UserChallengeData& run = User().challenges;
  const int stageIndex = run.dungeonStageIndex;  // read when the fight begins: the run may end before it does
  const StatsModifiers blessings = run.GetDungeonBlessingModifiers();

  bool IsRunGoingOn() const { return !run.dungeonBotTeams.empty(); }  // a new one has no enemies yet
  void Replay() override { IsRunGoingOn() ? BaseModeTB::Replay() : BackToHome(); }

  StatsModifiers GetModifiers(const BaseUnitTB& unit) const override {
    return BaseModeTB::GetModifiers(unit) + (unit.isTeamA ? blessings : StatsModifiers());
  }

  int GetBeginningEnergy(const BaseUnitTB& unit) const override {
    if (!unit.isTeamA) return BaseModeTB::GetBeginningEnergy(unit);  // he may bear the name of one of the player's
    const int energy = run.GetDungeonHeroEnergy(int(unit.battleData.id));
    DebugCustom::LogFormat("[Dungeon] Energy {0} = {1}", unit.object.name, energy);
    return energy;
  }

  void SaveData(bool isTeamAWin) override {
    const bool isWin = isTeamAWin || GetAliveHeroes(false).empty();
    std::vector<RewardData> rewards;
    if (isWin) rewards = ItemUtils::Receive(GameData::staticData.dungeon->GetRewards(stageIndex), "mode_dungeon");
    if (IsRunGoingOn()) SaveRun(isWin);
    User().Save(true);
    isWin ? ShowVictoryTB(rewards) : ShowDefeatTB();
  }

  void SaveRun(bool isWin) {
    run.ResetBlessings();
    for (const Ref<BaseUnitTB>& hero : unitTeamA) {
      run.SetDungeonHeroHp(int(hero->battleData.id), hero->HpPercent());
      run.SetDungeonHeroEnergy(int(hero->battleData.id), hero->energy);
    }
    if (isWin) return run.WinDungeonStage();
    for (DungeonBotData& bot : run.dungeonBotTeams)
      for (const Ref<BaseUnitTB>& enemy : unitTeamB)
        if (enemy->slotIndex == bot.index) bot.hpRemaining = enemy->HpPercent();
  }
};
COMPONENT(ModeDungeon)
}  // namespace
