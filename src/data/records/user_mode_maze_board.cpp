// The floor on which the run stands: its tiles, and the ways between them.
#include <algorithm>

#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "data/campaign/campaign_utils.h"
#include "data/modes/mode_maze_data.h"
#include "data/records/bot_team.h"
#include "data/records/user_hero_data.h"
#include "data/records/user_mode_maze_data.h"
#include "data/user_data.h"
#include "engine/base/json_values.h"
#include "engine/base/log.h"
#include "engine/base/random.h"

namespace {
// The neighbours that are wanted, of all tiles that count; each once.
std::vector<int> NeighbourTiles(const MazeBoard& board, bool isAllDirection, const auto& counts, const auto& isWanted) {
  std::vector<int> found;
  for (const auto& [index, tile] : board) {
    if (!counts(tile)) continue;
    for (const int beside : UserModeMazeData::GetAroundBlocks(index, isAllDirection))
      if (const MazeBlockData* other = board.Find(beside); other && isWanted(*other))
        if (!std::ranges::count(found, beside)) found.push_back(beside);
  }
  return found;
}

int RelicPoolOf(MazeBlockType monster) {
  if (monster == MazeBlockType::NormalMonsters) return 1;
  if (monster == MazeBlockType::Boss) return 3;
  return chance.Roll(0.6f) ? 1 : 2;
}

// The offer with each useless relic replaced by one that isn't in it, as far as there are such.
std::vector<RelicModelData> WithOthersFor(const auto& isUseless, std::vector<RelicModelData> offer,
                                          const std::vector<RelicModelData>& others) {
  const auto isMissing = [&](const RelicModelData& other) {
    return std::ranges::none_of(offer, [&](RelicModelData in) { return in.id == other.id && !isUseless(in); });
  };
  for (RelicModelData& relic : offer)
    if (isUseless(relic))
      if (const auto other = std::ranges::find_if(others, isMissing); other != others.end()) relic = *other;
  std::erase_if(offer, isUseless);
  return offer;
}
}  // namespace

// ---- the floor
bool UserModeMazeData::HasWholeBoard() const {
  return blocks.size() == ModeMazeData::TOTAL_BLOCKS && std::ranges::all_of(blocks, [](const auto& entry) {
           const auto& [index, tile] = entry;
           return index >= 0 && index < ModeMazeData::TOTAL_BLOCKS && tile.index == index &&
                  tile.type >= MazeBlockType::None && tile.type <= MazeBlockType::EyeStaff;
         });
}

void UserModeMazeData::GenerateNewMaze() {
  if (const MazeFloorData* floor = GetFloorData())
    isDataChanged |= Guarded("GenerateNewMaze", [&] { blocks = floor->GenerateMaze(); });
}

int UserModeMazeData::CountDefeatedMonsters() const {
  return int(std::ranges::count_if(blocks, [](const auto& tile) {
    return tile.second.IsMonster() && tile.second.state == MazeBlockState::Completed;
  }));
}

bool UserModeMazeData::IsCompleteFloor() const {
  const MazeFloorData* floor = GetFloorData();
  if (!floor) return false;
  return floor->type == MazeFloorType::Rewarded ? isRewarded : CountDefeatedMonsters() >= floor->monsters;
}

// ---- tiles
MazeMonsterData* UserModeMazeData::GetMonsterData(int index) {
  MazeBlockData* tile = GetBlockData(index);
  return tile && tile->monsters ? &*tile->monsters : nullptr;
}

MazeMonsterData* UserModeMazeData::GenerateMonsterData(int index) {
  MazeBlockData* tile = GetBlockData(index);
  const MazeFloorData* floor = GetFloorData();
  if (!tile || tile->monsters || !floor) return GetMonsterData(index);
  const ModeMazeData& settings = *GameData::staticData.maze;
  if (power <= 0) {
    User().heroes.CheckPowerTeamTB();  // it is still 0 for who has never fought turn by turn
    power = float(std::min(User().heroes.highestTeamPower, settings.maxEnemyPower));
  }
  const MazeBlockDetail* detail = settings.GetBlockDetail(tile->type);
  const float wanted = power * floor->powerNormalMonsters * (detail ? detail->specialMonsterPower : 1);
  const bool isBoss = tile->type == MazeBlockType::Boss;
  isDataChanged = true;
  return &tile->monsters.emplace(index, tile->type, CreateRandomTeamTB(wanted, !isBoss, isBoss));
}

void UserModeMazeData::OpenBlock(int index) {
  if (MazeBlockData* tile = GetBlockData(index)) {
    tile->state = MazeBlockState::Revealed;
    isDataChanged = true;
  }
}

void UserModeMazeData::CompleteBlock(int index) {
  if (MazeBlockData* tile = GetBlockData(index)) {
    tile->state = MazeBlockState::Completed;
    isDataChanged = true;
  }
}

void UserModeMazeData::RevealAllMonsters() {
  for (const auto& [index, tile] : blocks)
    if (tile.IsMonster() && tile.state == MazeBlockState::Unrevealed) OpenBlock(index);
}

void UserModeMazeData::Freeze(int index) {
  if (MazeMonsterData* team = GetMonsterData(index)) team->isFreeze = isDataChanged = true;
}

void UserModeMazeData::HealBlock(int index, float healMaxHp) {
  MazeMonsterData* team = GetMonsterData(index);
  if (!team) return;
  for (auto& [slot, bot] : team->heroes) bot.hpRemaining = std::min(bot.hpRemaining + healMaxHp, 1.0f);
  isDataChanged = true;
}

void UserModeMazeData::DamageToBlock(int index, float damageMaxHp) {
  MazeMonsterData* team = GetMonsterData(index);
  if (!team) return;
  const float damage = team->type == MazeBlockType::Boss ? damageMaxHp / 2 : damageMaxHp;
  for (auto& [slot, bot] : team->heroes) bot.hpRemaining = std::max(bot.hpRemaining - damage, 0.0f);
  isDataChanged = true;
  if (!blocks.at(index).IsMonsterKilled()) return;
  CompleteBlock(index);
  KillMonsters();
}

void UserModeMazeData::KillMonsters() {
  ++monsterKills;
  isDataChanged = true;
}

void UserModeMazeData::GenerateRelics(int index) {
  MazeBlockData* tile = GetBlockData(index);
  if (!tile) return;
  if (!relics) relics.emplace();
  const auto isUseless = [this](const RelicModelData& relic) { return relics->GetLevel(relic.id) >= relic.level; };
  if (tile->relics && std::ranges::none_of(*tile->relics, isUseless)) return;
  const std::vector<RelicModelData> drawn = relics->RandomRelics(RelicPoolOf(tile->type));
  tile->relics = tile->relics ? WithOthersFor(isUseless, *tile->relics, drawn) : drawn;
  isDataChanged = true;
}

void UserModeMazeData::PickRelic(int blockIndex, RelicModelData data) {
  MazeBlockData* tile = GetBlockData(blockIndex);
  if (!tile || !relics || tile->isPickedRelic) return;
  relics->AddRelic(data);
  tile->isPickedRelic = isDataChanged = true;
  DebugCustom::Log("CurRelics=" + ToText(relics->acquiredRelics));
}

// ---- ways
std::vector<int> UserModeMazeData::GetAroundBlocks(int index, bool isAllDirection) {
  constexpr int kColumns = ModeMazeData::kColumns;
  std::vector<int> around;
  const auto addLeftAndRight = [&](int middle) {
    if (index % kColumns != 0) around.push_back(middle - 1);
    if (index % kColumns != kColumns - 1) around.push_back(middle + 1);
  };
  for (const int aboveOrBelow : {index - kColumns, index + kColumns}) {
    if (aboveOrBelow < 0 || aboveOrBelow >= ModeMazeData::TOTAL_BLOCKS) continue;
    around.push_back(aboveOrBelow);
    if (isAllDirection) addLeftAndRight(aboveOrBelow);
  }
  addLeftAndRight(index);
  return around;
}

bool UserModeMazeData::HasPathTo(int index) const {
  return std::ranges::any_of(GetAroundBlocks(index, false), [&](int beside) {
    const MazeBlockData* tile = blocks.Find(beside);
    return tile && tile->IsPath();
  });
}

std::vector<int> UserModeMazeData::GetReadyBlocks() const {
  return NeighbourTiles(
      blocks, false, [](const MazeBlockData& tile) { return tile.IsPath(); },
      [](const MazeBlockData& tile) { return tile.state == MazeBlockState::Unrevealed; });
}

std::vector<int> UserModeMazeData::GetForbiddenBlockAroundMonster(bool isAllDirection) const {
  return NeighbourTiles(
      blocks, isAllDirection,
      [&](const MazeBlockData& tile) {
        return tile.IsRevealedMonster() && tile.HasUnfrozenTeam() && HasPathTo(tile.index);
      },
      [](const MazeBlockData& tile) { return tile.state != MazeBlockState::Revealed; });
}

std::vector<int> UserModeMazeData::GetRevealedMonsters() const {
  std::vector<int> found;
  for (const auto& [index, tile] : blocks)
    if (tile.IsRevealedMonster()) found.push_back(index);
  return found;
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
