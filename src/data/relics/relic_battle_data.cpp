#include "data/relics/relic_battle_data.h"

#include "data/game_data.h"
#include "data/relics/relic_data.h"
#include "engine/base/json_values.h"
#include "engine/base/random.h"

namespace {
const RelicData* FindRelicKind(int id) { return GameData::staticData.relics->Find(RelicID(id)); }

int HighestLevelAmong(const std::vector<RelicModelData>& picks, int id) {
  int level = 0;
  for (const RelicModelData& pick : picks)
    if (pick.id == id) level = std::max(level, pick.level);
  return level;
}

struct RelicCandidate {
  int pool, held, maxLevel;
  bool IsNewOf(int wantedPool) const { return pool == wantedPool && held == 0; }
  bool CanReachLevel2() const { return pool == 1 && held == 1 && maxLevel > 1; }
  bool CanReachLevel3(int wantedPool) const { return pool == wantedPool && held <= 2 && maxLevel > 2; }
};

struct RelicPool {
  std::size_t size;
  bool (*isPrimary)(const RelicCandidate&);
  bool (*isFillUp)(const RelicCandidate&);  // when there are too few of those
};
constexpr RelicPool kRelicPools[] = {
    {3, [](const RelicCandidate& kind) { return kind.IsNewOf(1) || kind.CanReachLevel2(); },
     [](const RelicCandidate&) { return false; }},
    {15, [](const RelicCandidate& kind) { return kind.IsNewOf(2) || kind.CanReachLevel2(); },
     [](const RelicCandidate& kind) { return kind.IsNewOf(1) && kind.maxLevel > 1; }},
    {10, [](const RelicCandidate& kind) { return kind.IsNewOf(3) || kind.CanReachLevel3(2); },
     [](const RelicCandidate& kind) { return kind.CanReachLevel3(1); }}};
}  // namespace

const RelicData* RelicModelData::GetStaticData() const { return GameData::staticData.relics->GetData(RelicID(id)); }

void RelicBattleData::AddRelic(RelicModelData data) { acquiredRelics[data.id].push_back(data); }

int RelicBattleData::GetLevel(int relicId) const {
  const std::vector<RelicModelData>* picks = acquiredRelics.Find(relicId);
  const RelicData* kind = FindRelicKind(relicId);
  if (!picks || !kind) return 0;
  return std::clamp(HighestLevelAmong(*picks, relicId), kind->GetMinLevel(), kind->GetMaxLevel());
}

float RelicBattleData::GetValue(int relicId) const {
  const std::vector<RelicModelData>* picks = acquiredRelics.Find(relicId);
  const RelicData* kind = FindRelicKind(relicId);
  if (!picks || !kind) return 0;
  float value = 0;
  for (const RelicModelData& pick : *picks)
    if (pick.id == relicId && pick.level >= 1 && pick.level <= int(kind->values.size()))
      value = std::max(value, kind->values[std::size_t(pick.level - 1)]);
  return value;
}

std::vector<RelicModelData> RelicBattleData::GetHighestLevelRelics() const {
  std::vector<RelicModelData> acting;
  for (const auto& [id, picks] : acquiredRelics)
    if (const int level = HighestLevelAmong(picks, id); level > 0 && FindRelicKind(id)) acting.push_back({id, level});
  return acting;
}

std::vector<RelicModelData> RelicBattleData::GetAllPicks() const {
  std::vector<RelicModelData> all;
  for (const auto& [id, picks] : acquiredRelics) all.insert(all.end(), picks.begin(), picks.end());
  return all;
}

std::vector<RelicModelData> RelicBattleData::RandomRelics(int pool) const {
  std::vector<RelicModelData> offers;
  if (pool >= 1 && pool <= int(std::size(kRelicPools))) {
    const RelicPool& rules = kRelicPools[pool - 1];
    for (const auto isCandidate : {rules.isPrimary, rules.isFillUp}) {
      std::vector<RelicModelData> candidates;
      for (const RelicData& kind : *GameData::staticData.relics)
        if (const int held = GetLevel(int(kind.id)); isCandidate({kind.pool, held, kind.GetMaxLevel()}))
          candidates.push_back({int(kind.id), pool == 1 ? held + 1 : pool});
      chance.Shuffle(candidates);
      offers.insert(offers.end(), candidates.begin(), candidates.end());
    }
    offers.resize(std::min(offers.size(), rules.size));
    chance.Shuffle(offers);
  }
  DebugCustom::LogFormat("[RandomRelic] Pool={0}, data={1}", pool, ToText(offers));
  return offers;
}
