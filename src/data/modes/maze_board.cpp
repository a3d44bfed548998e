#include "data/modes/maze_board.h"

#include <algorithm>
#include <cmath>

#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/mode_maze_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/user_data.h"
#include "engine/base/random.h"

MazeMonsterData::MazeMonsterData(int index, MazeBlockType type, const TeamDataTB& teamData) : index(index), type(type) {
  std::vector<SlotDataTB> slots = teamData.slots;
  std::ranges::sort(slots, {}, &SlotDataTB::slotIndex);
  for (const SlotDataTB& slot : slots) heroes[slot.slotIndex] = DungeonBotData(slot);
}

std::vector<DungeonBotData> MazeMonsterData::GetListHeroes() const {
  std::vector<DungeonBotData> bots;
  for (const auto& [slot, bot] : heroes) bots.push_back(bot);
  std::ranges::stable_sort(bots, {}, &DungeonBotData::index);
  return bots;
}

TeamDataTB MazeMonsterData::GetLivingTeam() const {
  TeamDataTB team;
  for (const DungeonBotData& bot : GetListHeroes())
    if (bot.hpRemaining > 0) team.slots.push_back({bot.index, bot.GetBattleHeroData()});
  return team;
}

float MazeMonsterData::GetMeanHp() const {
  float sum = 0;
  for (const auto& [slot, bot] : heroes) sum += bot.hpRemaining;
  return heroes.empty() ? 0 : sum / float(heroes.size());
}

bool MazeBlockData::IsMonsterKilled() const {
  return IsMonster() && monsters &&
         std::ranges::all_of(monsters->heroes, [](const auto& bot) { return bot.second.hpRemaining <= 0; });
}

std::vector<RewardData> MazeBlockData::GetCompleteRewards() const {
  if (!IsMonster()) return {};
  const ModeMazeData& maze = *GameData::staticData.maze;
  const int floor = User().maze.floorIndex;
  const float rate = maze.GetRateRewards(type, floor);
  const float tokens = (1 + chance.Range(-0.15f, 0.15f)) * (rate * float(maze.tokenRewardByMonsters));
  DebugCustom::LogFormat("[Rewards] type={0}, floor={1}, rate={2}", NameOf(type), floor, rate);
  return {{ItemType::GOLD, CampaignUtils::GetIdleGold(rate * maze.goldRewardByMonsters)},
          {ItemType::TOKEN_LEVEL_UP, CampaignUtils::GetIdleTokens(rate * maze.expRewardByMonsters)},
          {ItemType::MAZE_TOKEN, int(std::nearbyint(tokens))}};
}
