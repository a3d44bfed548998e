#include "data/campaign/stage_recipe.h"

#include <algorithm>

#include "data/campaign/campaign_utils.h"
#include "data/units/static_unit_data.h"

namespace {
// Makes one stage of a map.
class StageMaker {
public:
  StageMaker(const StageRecipe& recipe, int numberStages, int stage)
      : recipe(recipe), numberStages(numberStages), stage(stage) {}

  CampaignStageData Make(int id, const StagePlan& plan, const StagePlan& escort);

private:
  int At(const StageRecipe::Rise& rise) const {
    const float part = numberStages > 1 ? float(stage - 1) / float(numberStages - 1) : 0;
    return int(std::nearbyint(float(rise[0]) + part * float(rise[1] - rise[0])));
  }
  int Level() const { return recipe.level.at(std::size_t(stage - 1)); }
  EnemyID Choose(EnemyCategory who) const;
  CampaignSpawnWaveData MakeWave(const std::vector<StagePlan::Group>& groups);
  void AddGroup(const StagePlan::Group& group, EnemyID id, std::vector<GroupSpawnData>& to) const;
  void AddNewcomers(CampaignStageData& to) const;
  void AddRearguard(CampaignSpawnWaveData& to) const;
  void AddBoss(const StageRecipe::Boss& boss, const StagePlan& escort, CampaignStageData& to);

  const StageRecipe& recipe;
  int numberStages, stage;
  int groupsMade = 0;
};

// Enemies of the same category take turns. Before the first of a category has come, another one stands in.
EnemyID StageMaker::Choose(EnemyCategory who) const {
  std::vector<EnemyID> known, fitting;
  for (const StageRecipe::Newcomer& enemy : recipe.enemies) {
    if (enemy.stage > stage) continue;
    known.push_back(enemy.id);
    if (GameData::staticData.units->GetEnemyData(enemy.id)->category == who) fitting.push_back(enemy.id);
  }
  const std::vector<EnemyID>& from = fitting.empty() ? known : fitting;
  return from.at(std::size_t(stage + groupsMade) % from.size());
}

CampaignSpawnWaveData StageMaker::MakeWave(const std::vector<StagePlan::Group>& groups) {
  CampaignSpawnWaveData wave;
  for (const StagePlan::Group& group : groups) {
    AddGroup(group, Choose(group.who), wave.groups);
    ++groupsMade;
  }
  return wave;
}

// A greater crowd comes in the same time. On a lane it takes the neighbouring ones too, or they would hide each other.
void StageMaker::AddGroup(const StagePlan::Group& group, EnemyID id, std::vector<GroupSpawnData>& to) const {
  constexpr int kCrowdOfAFile = 130, kMostFiles = 3;
  const int crowd = group.isElite ? 100 : At(recipe.crowd), count = std::max(1, group.count * crowd / 100);
  const bool isOnLane = group.lane != LineSpawn::NONE;
  const int files = isOnLane ? std::clamp(crowd / kCrowdOfAFile, 1, std::min(kMostFiles, count)) : 1;
  const int leftmost = std::clamp(int(group.lane) - files / 2, 0, int(LineSpawn::LINE6) + 1 - files);
  const float every = group.every * 100 / float(crowd);
  for (int file = 0; file < files; ++file)
    to.push_back({.id = id,
                  .type = group.isElite ? EnemyType::ELITE : EnemyType::NORMAL,
                  .level = Level(),
                  .timeStart = group.start + every * float(file),
                  .intervalSpawn = every * float(files),
                  .totalMonsters = group.isElite ? 1 : (count + files - 1 - file) / files,
                  .lineSpawn = isOnLane ? LineSpawn(leftmost + file) : LineSpawn::NONE});
}

// The same small parade for each of them.
void StageMaker::AddNewcomers(CampaignStageData& to) const {
  TemplateWaveData parade;
  AddGroup({.count = 3, .every = 1.5f, .lane = LineSpawn::LINE3}, EnemyID::NONE, parade.groups);
  for (const StageRecipe::Newcomer& enemy : recipe.enemies)
    if (enemy.stage == stage && stage > 1)
      to.waves.push_back(
          {.isUseLevelEnemyObj = true, .levelEnemyNormalInWave = Level(), .listTemplateWave = {{parade, enemy.id}}});
}

void StageMaker::AddRearguard(CampaignSpawnWaveData& to) const {
  if (const int level = At(recipe.rearguardLevel); level > 0)
    to.groups.push_back(
        {.id = Choose(EnemyCategory::TANKER), .level = level, .timeStart = 1, .lineSpawn = LineSpawn::LINE3});
}

void StageMaker::AddBoss(const StageRecipe::Boss& boss, const StagePlan& escort, CampaignStageData& to) {
  CampaignSpawnWaveData wave = MakeWave(escort.waves.at(0));
  wave.groups.insert(wave.groups.begin(), {.id = boss.id,
                                           .type = EnemyType::BOSS,  // only these end the battle
                                           .level = boss.level,
                                           .timeStart = 3,
                                           .lineSpawn = LineSpawn::LINE3});
  wave.isBoss = to.isStageBoss = true;
  wave.quantityBoss = 1;
  to.waves.push_back(std::move(wave));
}

CampaignStageData StageMaker::Make(int id, const StagePlan& plan, const StagePlan& escort) {
  constexpr int kGems = 10, kBossGems = 50;
  constexpr int kLastLesson = 104;  // the first tutorials lead from victory to victory, without ads between them
  CampaignStageData made;
  made.id = id;
  AddNewcomers(made);
  for (const auto& groups : plan.waves) made.waves.push_back(MakeWave(groups));
  AddRearguard(made.waves.back());
  for (const StageRecipe::Boss& boss : recipe.bosses)
    if (boss.stage == stage) AddBoss(boss, escort, made);

  made.gold = At(recipe.gold);
  made.gems = made.isStageBoss ? kBossGems : kGems;
  made.expAccount = At(recipe.expAccount);
  for (const StageRecipe::Gift& gift : recipe.gifts)
    if (gift.stage == stage) made.completeRewards = gift.rewards;
  made.isHideButtonWatchAds = id <= kLastLesson;
  made.goldPerMinute = At(recipe.goldPerMinute);
  made.expAccountPerMinute = At(recipe.expAccountPerMinute);
  made.tokenPerHour = At(recipe.tokenPerHour);
  made.gearDropData = recipe.gearDropData;

  for (const CampaignSpawnWaveData& wave : made.waves)
    for (const GroupSpawnData& group : wave.GetAllGroups())
      if (group.type != EnemyType::BOSS && std::ranges::find(made.enemyIDs, group.id) == made.enemyIDs.end())
        made.enemyIDs.push_back(group.id);
  return made;
}

// What would leave a stage without enemies; "" when nothing does.
std::string FaultOf(const StageRecipe& recipe, int numberStages) {
  if (recipe.plans.empty()) return "stages.plans is empty";
  for (const StageRecipe::Newcomer& enemy : recipe.enemies)
    if (!GameData::staticData.units->enemies.Find(enemy.id))
      return Format("stages.enemies: there is no enemy {0}", NameOf(enemy.id));
  const bool hasFirst = std::ranges::count(recipe.enemies, 1, &StageRecipe::Newcomer::stage) > 0;
  if (!hasFirst) return "stages.enemies has nobody for stage 1";
  return int(recipe.level.size()) == numberStages ? "" : "stages.level needs a number for each stage";
}
}  // namespace

std::vector<CampaignStageData> StageRecipe::MakeStages(int mapIndex, int numberStages,
                                                       const StagePlans& allPlans) const {
  if (const std::string fault = FaultOf(*this, numberStages); !fault.empty())
    throw std::runtime_error(Format("map {0}: {1}", mapIndex + 1, fault));
  const auto planOf = [&](const std::string& name) -> const StagePlan& {
    if (const StagePlan* plan = allPlans.Find(name)) return *plan;
    throw std::runtime_error(Format("map {0}: there is no plan {1}", mapIndex + 1, name));
  };
  std::vector<CampaignStageData> stages;
  for (int stage = 1; stage <= numberStages; ++stage)
    stages.push_back(StageMaker(*this, numberStages, stage)
                         .Make(CampaignUtils::GetStageId(mapIndex, stage - 1),
                               planOf(plans.at(std::size_t(stage - 1) % plans.size())), planOf("escort")));
  return stages;
}
