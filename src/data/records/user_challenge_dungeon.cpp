#include "core/debug_custom.h"
#include "core/ids/items.h"
#include "core/master_info.h"
#include "data/modes/dungeon_bot_data.h"
#include "data/modes/dungeon_data.h"
#include "data/records/team_carry.h"
#include "data/records/user_challenge_data.h"
#include "data/records/user_item_data.h"
#include "data/stats.h"
#include "data/user_data.h"

namespace {
constexpr int kLastStage = DungeonData::TOTAL_STAGES - 1;
bool IsLastOfFloor(int stage) { return stage % DungeonData::STAGES_PER_FLOOR == DungeonData::STAGES_PER_FLOOR - 1; }
}  // namespace

DateTime UserChallengeData::GetDungeonDayStart() {
  return DungeonData::cycle.StartOf(DungeonData::cycle.IndexAt(MasterInfo::GetCurrentDateTime()));
}
DateTime UserChallengeData::GetDungeonDayEnd() { return GetDungeonDayStart().AddDays(DungeonData::cycle.days); }

void UserChallengeData::BeginDungeonRun() {
  SendBackFirstTeam(GameMode::DUNGEON);
  ResetDungeon();
  dungeonDateIndex = DungeonData::cycle.IndexAt(MasterInfo::GetCurrentDateTime());
}

bool UserChallengeData::HasConqueredDungeon() const {
  return dungeonStageIndex >= kLastStage && isPassedCurDungeonStage;
}

void UserChallengeData::WinDungeonStage() {
  if (HasConqueredDungeon()) return;
  isPassedCurDungeonStage = IsLastOfFloor(dungeonStageIndex);
  if (isPassedCurDungeonStage)
    ++countCompleteDungeon;
  else
    ++dungeonStageIndex;
  dungeonBotTeams.clear();
  isDataChanged = isWinDungeonRecently = true;
  DebugCustom::LogFormat("dungeonStageIndex={0}, isPassed={1}", dungeonStageIndex, isPassedCurDungeonStage);
}

void UserChallengeData::GoToNextDungeonFloor() {
  if (dungeonStageIndex >= kLastStage || !isPassedCurDungeonStage) return;
  isPassedCurDungeonStage = false;
  ++dungeonStageIndex;
  isDataChanged = true;
  DebugCustom::LogFormat("GoToNextDungeonFloor={0}", dungeonStageIndex / DungeonData::STAGES_PER_FLOOR);
}

void UserChallengeData::ResetDungeon() {
  DebugCustom::Log("ResetDungeon");
  isPassedCurDungeonStage = false;
  dungeonPower = dungeonStageIndex = 0;
  dungeonBotTeams.clear();
  dungeonTeamHp.clear();
  dungeonTeamEnergy.clear();
  dungeonBlessings.clear();
  User().items.RemoveConsumable(ItemType::DUNGEON_STONE);
  isDataChanged = true;
}

void UserChallengeData::SaveDungeonPower(int power) {
  dungeonPower = power;
  isDataChanged = true;
}
void UserChallengeData::SetDungeonBotTeam(const std::vector<DungeonBotData>& team) {
  dungeonBotTeams = team;
  isDataChanged = true;
}

// ---- what the heroes carry from fight to fight
float UserChallengeData::GetDungeonHeroHpPercent(int heroId) const {
  return dungeonTeamHp.ValueOr(heroId, TeamCarry::kFullHp);
}
void UserChallengeData::SetDungeonHeroHp(int heroId, float percent) {
  TeamCarry(dungeonTeamHp, dungeonTeamEnergy, isDataChanged).SetHpPercent(heroId, percent);
}
int UserChallengeData::GetDungeonHeroEnergy(int heroId) const {
  return dungeonTeamEnergy.ValueOr(heroId, TeamCarry::kFirstEnergy);
}
void UserChallengeData::SetDungeonHeroEnergy(int heroId, int energy) {
  TeamCarry(dungeonTeamHp, dungeonTeamEnergy, isDataChanged).SetEnergy(heroId, energy);
}

// ---- blessings
int UserChallengeData::GetPurchasedBlessing(StatsModifierType type) const { return dungeonBlessings.ValueOr(type, 0); }
void UserChallengeData::PurchaseBlessing(StatsModifierType type, int count) {
  if (count <= 0) return;
  dungeonBlessings[type] += count;
  isDataChanged = true;
}
void UserChallengeData::ResetBlessings() {
  dungeonBlessings.clear();
  isDataChanged = true;
}
StatsModifiers UserChallengeData::GetDungeonBlessingModifiers() const {
  StatsModifiers modifiers;
  for (const auto& [type, count] : dungeonBlessings)
    modifiers.push_back({type, DungeonData::GetBlessingValue(type, count)});
  if (!modifiers.empty()) DebugCustom::Log("DungeonBlessing=" + ToText(modifiers));
  return modifiers;
}
