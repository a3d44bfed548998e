// The player's talents, the points that raise them, and the store in which a point gathers each hour.
#pragma once
#include "core/ids.h"
#include "core/ids/units.h"
#include "core/protected_number.h"
#include "core/saved_id.h"
#include "data/records/base_user_data.h"
#include "engine/base/date_time.h"

class UserAbilityData : public BaseUserData {
public:
  int GetQuantityHave(ItemType type) const;
  void Receive(ItemType type, int quantity);
  void Consume(ItemType type, int quantity);
  void AdjustTalentPoints(int quantity);  // up or down, never below none

  int GetTalentLevel(TalentID id) const;
  int GetTotalTalentLevels() const;
  std::vector<TalentID> GetUnmaxTalent(Tier tier) const;  // those that can still rise

  // The next draw raises a talent by one level. Ask for its prices first: they rise with it.
  int GetGoldRequireUpgradeNextTalent() const;
  int GetTalentPointRequireUpgradeNextTalent() const;
  TalentID UpgradeRandomTalent();  // NONE: all are at their highest level
  void UpgradeTalent(TalentID id);

  // Once the campaign has passed 3-10.
  void ActiveTalentSystem();
  int HoursToRecover() const;              // full hours since the store last got a point
  void RecoverTalentPoints(int quantity);  // puts a point for each into the store
  void ClaimIdleTalentPoints();
  void ViewAdsFasterRecoverTalentPoint();  // half an hour sooner
  bool IsNotifyTalent() const;             // points wait in the store, or will when it is opened

  void ValidateData() override;
  void RefreshNewDay() override;

  ProtectedInt talentPoints;
  IdMap<int> upgradedTalents;  // levels by TalentID
  bool isActiveTalentSystem = false;
  ProtectedInt idleTalentPoints;          // in the store
  DateTime lastTimeRecoverTalentPoints;   // since then the next point grows
  bool isRecoveringTalentPoints = false;  // not while the store is full
  ProtectedInt countViewAdsFastRecover;   // today
  FIELDS(talentPoints, upgradedTalents, isActiveTalentSystem, idleTalentPoints, lastTimeRecoverTalentPoints,
         isRecoveringTalentPoints, countViewAdsFastRecover)

private:
  void Adjust(ItemType type, int change);
  void StartRecovering();
};
