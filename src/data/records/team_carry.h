// The HP and energy that heroes carry from fight to fight, in the dungeon and in the maze. It looks into the mode's
// record, so ask for it when it is needed:
//   if (const auto carry = TeamCarry::Of(mode)) hp = carry->GetHpPercent(heroId);
#pragma once
#include "core/ids/game_mode.h"
#include "core/saved_id.h"

class TeamCarry {
public:
  static constexpr float kFullHp = 1;  // as a run begins
  static constexpr int kFirstEnergy = 50, kFullEnergy = 100;

  static std::optional<TeamCarry> Of(GameMode mode);  // none where each battle begins afresh
  TeamCarry(IdMap<float>& hp, OrderedMap<int, int>& energy, bool& isDataChanged)
      : hp(hp), energy(energy), isDataChanged(isDataChanged) {}

  float GetHpPercent(SavedId hero) const { return hp.ValueOr(hero, kFullHp); }
  bool IsAlive(SavedId hero) const { return GetHpPercent(hero) > 0; }
  bool IsFresh() const { return hp.empty(); }  // no fight of this run has ended yet

  // Both keep what they are given within its limits.
  void SetHpPercent(SavedId hero, float percent) const;
  void SetEnergy(SavedId hero, int amount) const;

private:
  IdMap<float>& hp;
  OrderedMap<int, int>& energy;
  bool& isDataChanged;
};
