#include "data/records/user_artifact_data.h"

#include <algorithm>

#include "core/ids/artifacts.h"
#include "data/game_data.h"
#include "data/units/artifact_data.h"

void UserArtifactData::ReceiveFragment(ArtifactID id, int quantity) {
  if (id <= ArtifactID::None || quantity == 0) return;
  (id >= ArtifactID::UniversalR ? universal : fragments)[int(id)] += quantity;
  isDataChanged = true;
}

void UserArtifactData::ReceiveNewArtifact(ArtifactID sourceId, int quantity) {
  if (sourceId <= ArtifactID::None || quantity <= 0) return;
  int last = 0;
  for (const UserArtifact& artifact : inventory) last = std::max(last, artifact.id);
  for (int i = 1; i <= quantity; ++i) inventory.push_back({.id = last + i, .sourceId = int(sourceId)});
  isDataChanged = true;
}

int UserArtifactData::GetFragments(ArtifactID id) const {
  const int* held = (id >= ArtifactID::UniversalR ? universal : fragments).Find(int(id));
  return held ? *held : 0;
}

bool UserArtifactData::IsReadyExchange(ArtifactID id) const {
  const int required = ArtifactUtils::GetRequiredFragments(id);
  return required > 0 && GetFragments(id) >= required;
}

bool UserArtifactData::IsNotifyExchangeFragment() const {
  const auto isReady = [this](const auto& held) { return IsReadyExchange(ArtifactID(held.first)); };
  return std::ranges::any_of(fragments, isReady) || std::ranges::any_of(universal, isReady);
}

// ---- single pieces
const UserArtifact* UserArtifactData::Find(int id) const {
  const auto found = std::ranges::find(inventory, id, &UserArtifact::id);
  return found == inventory.end() ? nullptr : &*found;
}

void UserArtifactData::Equip(int id, int heroId) {
  if (!Find(id)) return;
  Unequip(heroId);
  std::ranges::find(inventory, id, &UserArtifact::id)->equippedHeroId = heroId;
}

void UserArtifactData::Unequip(int heroId) {
  for (UserArtifact& artifact : inventory)
    if (artifact.equippedHeroId == heroId) artifact.equippedHeroId = 0;
  isDataChanged = true;
}

void UserArtifactData::AddExp(int id, int exp) {
  for (UserArtifact& artifact : inventory)
    if (artifact.id == id) artifact.exp += exp;
  isDataChanged = true;
}

// ---- summons
void UserArtifactData::CountSummons(int count) {
  totalSummons += count;
  isDataChanged = true;
}

void UserArtifactData::CountGuarantee() {
  ++claimedGuarantee;
  isDataChanged = true;
}

int UserArtifact::GetLevel() const {
  const ArtifactData* kind = GameData::staticData.artifacts->GetData(Kind());
  return kind ? kind->GetTierData().GetLevel(exp) : 1;
}
