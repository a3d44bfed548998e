// The player's artifacts.
#pragma once
#include "core/ids.h"
#include "data/records/base_user_data.h"
#include "engine/base/type_rules.h"

struct UserArtifact {
  ArtifactID Kind() const { return ArtifactID(sourceId); }
  int GetLevel() const;

  int id = 0;        // of this very piece
  int sourceId = 0;  // its ArtifactID; a newer version may have more of them
  int exp = 0;
  int equippedHeroId = 0;
  FIELDS(id, sourceId, exp, equippedHeroId)
};

class UserArtifactData : public BaseUserData {
public:
  void ReceiveFragment(ArtifactID id, int quantity);
  void ReceiveNewArtifact(ArtifactID sourceId, int quantity);
  int GetFragments(ArtifactID id) const;
  bool IsReadyExchange(ArtifactID id) const;  // its fragments are enough for an artifact
  bool IsNotifyExchangeFragment() const;

  const UserArtifact* Find(int id) const;
  void Equip(int id, int heroId);  // the hero takes off what he wore, and whoever wore this one loses it
  void Unequip(int heroId);
  void AddExp(int id, int exp);

  void CountSummons(int count);
  void CountGuarantee();

  std::vector<UserArtifact> inventory;
  OrderedMap<int, int> fragments, universal;
  int totalSummons = 0, claimedGuarantee = 0;
  FIELDS(inventory, fragments, universal, totalSummons, claimedGuarantee)
};
