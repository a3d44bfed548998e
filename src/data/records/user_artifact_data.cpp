#include "data/records/user_artifact_data.h"

#include <algorithm>

void UserArtifactData::ReceiveFragment(int id, int quantity) {
  constexpr int kUniversal = 1000;
  if (id <= 0 || quantity == 0) return;
  (id >= kUniversal ? universal : fragments)[id] += quantity;
  isDataChanged = true;
}

void UserArtifactData::ReceiveNewArtifact(int sourceId, int quantity) {
  if (sourceId <= 0 || quantity <= 0) return;
  int last = 0;
  for (const UserArtifact& artifact : inventory) last = std::max(last, artifact.id);
  for (int i = 1; i <= quantity; ++i) inventory.push_back({.id = last + i, .sourceId = sourceId});
  isDataChanged = true;
}
