#include "data/modes/maze_board.h"

#include <algorithm>

#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "data/game_data.h"
#include "data/modes/mode_maze_data.h"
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
