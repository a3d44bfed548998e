// How a new floor of the maze is laid out.
#include <algorithm>
#include <numeric>

#include "core/debug_custom.h"
#include "data/game_data.h"
#include "data/modes/mode_maze_data.h"
#include "engine/base/json_values.h"
#include "engine/base/random.h"

namespace {
class MazeLayout {
public:
  explicit MazeLayout(const MazeFloorData& floor) : floor(floor), freeTiles(ModeMazeData::TOTAL_BLOCKS) {
    std::iota(freeTiles.begin(), freeTiles.end(), 0);
    for (const int index : freeTiles) board[index].index = index;
    chance.Shuffle(freeTiles);
  }

  MazeBoard Make() {
    const bool isRewarded = floor.type == MazeFloorType::Rewarded;
    if (floor.floorIndex < int(settings.floors.size()) - 1) {
      const int gate = isRewarded ? kGateBelowChest : Draw(1).front();
      board.at(gate) = {gate, MazeBlockType::Gate, MazeBlockState::Revealed};
      DebugCustom::LogFormat("Gate={0}", gate);
    }
    if (isRewarded) {
      for (auto& [index, tile] : board) tile.state = MazeBlockState::Revealed;
      return board;
    }
    PlaceMonsters();
    for (const int tile : Draw(floor.items)) Place(tile, RandomKind(MazeBlockType::Bomb, MazeBlockType::EyeStaff));
    for (const int tile : Draw(floor.temples)) Place(tile, MazeBlockType::Temple);
    for (const int tile : Draw(floor.heals)) Place(tile, MazeBlockType::Heal);
    for (const int tile : Draw(floor.goblins)) Place(tile, MazeBlockType::Goblin);
    for (const int tile : Draw(floor.bags)) Place(tile, MazeBlockType::BagRewards);
    return board;
  }

private:
  static constexpr int kGateBelowChest = 27;

  void PlaceMonsters() {
    const int normal = floor.maxNormalMonsters >= 1 ? chance.Whole(1, floor.maxNormalMonsters) : 0;
    for (const int tile : Draw(normal)) Place(tile, MazeBlockType::NormalMonsters);
    for (const int tile : Draw(floor.monsters - normal - floor.boss))
      Place(tile, RandomKind(MazeBlockType::Bomber, MazeBlockType::Gladiator));
    const std::vector<int> bosses = Draw(floor.boss);
    for (const int tile : bosses) Place(tile, MazeBlockType::Boss);
    if (floor.boss > 0) DebugCustom::Log("Boss=" + ToText(bosses));
  }

  // So many of the free tiles, or what is left.
  std::vector<int> Draw(int count) {
    const auto first = freeTiles.end() - std::clamp(count, 0, int(freeTiles.size()));
    std::vector<int> drawn(first, freeTiles.end());
    freeTiles.erase(first, freeTiles.end());
    return drawn;
  }

  MazeBlockType RandomKind(MazeBlockType first, MazeBlockType last) const {
    std::vector<MazeBlockType> kinds;
    for (const MazeBlockDetail& kind : settings.blocks) {
      if (kind.type < first || kind.type > last) continue;
      if (kind.type == MazeBlockType::Watcher && floor.floorIndex == 0) continue;
      const auto placed = std::ranges::count(board, kind.type, [](const auto& tile) { return tile.second.type; });
      if (kind.maxCountOnFloor == 0 || placed < kind.maxCountOnFloor) kinds.push_back(kind.type);
    }
    if (kinds.empty()) throw std::runtime_error(Format("floor {0} has more tiles than kinds", floor.floorIndex));
    return kinds[std::size_t(chance.Index(int(kinds.size())))];
  }

  void Place(int index, MazeBlockType type) {
    MazeBlockData& tile = board.at(index);
    tile.type = type;
    if (type == MazeBlockType::Watcher || type == MazeBlockType::Gladiator) tile.state = MazeBlockState::Revealed;
    const char* group = tile.IsMonster() ? "Monster" : tile.IsItem() ? "Item" : "Utility";
    DebugCustom::LogFormat("[{0}] index={1}, type={2}", group, index, NameOf(type));
  }

  const ModeMazeData& settings = *GameData::staticData.maze;
  const MazeFloorData& floor;
  std::vector<int> freeTiles;  // in random order
  MazeBoard board;
};
}  // namespace

MazeBoard MazeFloorData::GenerateMaze() const {
  DebugCustom::LogFormat("[GenerateMaze] floorIndex={0}", floorIndex);
  return MazeLayout(*this).Make();
}
