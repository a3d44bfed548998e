// What the records of heroes and of turrets have in common: the owned units and the way to new ones.
#pragma once
#include "core/protected_number.h"
#include "core/saved_id.h"
#include "data/records/base_user_data.h"
#include "data/records/user_hero.h"
#include "data/records/user_turret.h"
#include "data/reward.h"

template <class Unit>
class UnitCollection : public BaseUserData {
public:
  using ID = typename Unit::ID;

  // A save may hold units that only a newer version has. They stay in it, but here the player does not own them.
  Unit* GetData(ID id);  // an owned one, none is logged. The pointer holds until a new unit comes
  const Unit* Find(ID id) const;
  bool IsAcquired(ID id) const { return Find(id); }
  std::vector<const Unit*> GetOwned() const;  // in the order in which they came

  int GetQuantityFragmentHave(ID id) const;
  void ReceiveFragments(ID id, int quantity);
  void ConsumeFragments(ID id, int quantity);  // callers ask first
  int GetCountViewAds(ID id) const;

  // What evolving takes: fragments of the unit and stones of its faction.
  static RewardData Fragments(ID id, int count);
  static RewardData EvolutionStones(ID id, int count);
  static std::vector<RewardData> GetEvolveCosts(const Unit& unit);  // to its next grade

  // What the player may do now, for the buttons and their red dots.
  bool IsReadyEvolve(ID id) const;
  bool IsNotifyReadyEvolve() const;
  bool IsReadySummon(ID id) const;
  bool IsNotifyReadySummon() const;

  void ValidateData() override;

  IdMap<Unit> acquired;
  IdMap<ProtectedInt> fragments;  // none has a count of 0
  IdMap<int> countViewAds;        // towards units that ads unlock

protected:
  ~UnitCollection() = default;
  void Receive(ID id, Quality quality, int level);  // one that is already there stays as it is
  void CountViewAd(ID id);

  // Somewhat more than the highest may have been won in a later version, and stays. Far more is damage.
  void LimitGrowth(ProtectedInt& value, int lowest, int highest) {
    if (value < lowest || value > 2 * highest) this->Limit(value, lowest, highest);
  }
};

extern template class UnitCollection<UserHero>;
extern template class UnitCollection<UserTurret>;
